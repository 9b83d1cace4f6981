#pragma once

#include <QSize>

class QWidget;

/// The size and the place of the main window on the user's screen.
namespace window_place {

/// How small the window may become. On a small screen it may always become small enough to be maximised, and while it
/// is, nothing holds it.
QSize leastSize(const QWidget& window);

/// Takes up the place that `remember` has stored, or as much of it as the screen has free.
void restore(QWidget& window);
void remember(const QWidget& window);

} // namespace window_place
