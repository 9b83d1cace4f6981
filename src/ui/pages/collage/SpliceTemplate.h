#pragma once

#include <QLabel>

/// One choice in the collage panel: a template's thumbnail or a background colour.
class CSpliceTemplate : public QLabel
{
    Q_OBJECT

public:
    enum class EKind { Thumbnail, Swatch };

    static constexpr QSize kThumbnailSize{83, 73};
    static constexpr QSize kSwatchSize{25, 24};

    CSpliceTemplate(QWidget* parent, EKind kind);

    void updateImg(const QPixmap& picture);
    void updateBackground(bool highlighted);
    [[nodiscard]] bool isHighlighted() const { return m_bHighlighted; }

signals:
    /// It was pressed.
    void updateTemplate();

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    EKind m_kind;
    QPixmap m_picture;
    bool m_bHighlighted = false;
};
