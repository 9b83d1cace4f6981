#pragma once

#include <QImage>
#include <QLabel>

/// A picture with a name under it, one entry of an effect list. Its owner decides what a click means
/// and keeps the entry's id in the dynamic property "src_positionNumbers". GUI thread only.
class CEffectThumnail : public QLabel
{
    Q_OBJECT

public:
    static constexpr QSize kSize{70, 97};

    explicit CEffectThumnail(QWidget* parent = nullptr);

    void setEffectName(const QString& name);
    /// A thumbnail without a picture paints nothing at all.
    void updateImg(const QImage& image);
    void updateBackground(bool selected);
    bool isSelected() const { return m_bSelected; }

signals:
    /// The left button was pressed with no modifier key held.
    void pressClicked();

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    QImage m_image;
    QImage m_selectImage;
    QString m_sEffectName;
    bool m_bSelected = false;
};
