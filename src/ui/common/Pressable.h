#pragma once

class QWidget;

namespace pressable {

/// Lets a screen reader do with a control what a click on it does. Qt lets it only toggle the check mark of a checkable
/// button, which opens no page and no section, and a thumbnail that is pressed with the mouse is no control to it.
void makeButton(QWidget* widget);

} // namespace pressable
