#pragma once

#include <QSlider>

/// A slider that has the arrow keys to itself while it has the focus. A plain one loses Left and Right to the window,
/// which steps through the pictures with them.
class CSlider : public QSlider
{
public:
    using QSlider::QSlider;

    bool event(QEvent* event) override;
};

/// For the `hideEvent` of a widget that holds sliders. Qt would hand their focus on to the next control, which would
/// then take the arrow keys although the user never chose it.
void dropFocusOf(const QWidget& hidden, const QHideEvent& event);
