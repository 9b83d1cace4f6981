#pragma once

#include <QWidget>

class QLabel;
class QSlider;

/// The slider that floats over the picture and says, in percent, how strongly the chosen effect is blended in.
class CFXBlendWidget : public QWidget
{
    Q_OBJECT

public:
    static constexpr int kFullStrength = 100;

    explicit CFXBlendWidget(QWidget* parent);

    int strength() const;
    void setStrength(int percent);

signals:
    void strengthChanged(int percent);

protected:
    void hideEvent(QHideEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QSlider* m_pFXBlendSlider;
    QLabel* m_pFXBlendLabel;
};
