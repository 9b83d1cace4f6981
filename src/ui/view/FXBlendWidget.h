#pragma once

#include <QWidget>

class QLabel;
class QSlider;

/// The slider that floats over the picture and says, in percent, how strongly the chosen effect is blended in.
class CFXBlendWidget : public QWidget
{
    Q_OBJECT

public:
    explicit CFXBlendWidget(QWidget* parent);

    /// Back to the whole effect.
    void reset();

signals:
    void strengthChanged(int percent);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QSlider* m_pFXBlendSlider;
    QLabel* m_pFXBlendLabel;
};
