#pragma once

#include <QCoreApplication>
#include <QWidget>

class QLabel;
class QPushButton;
class QSlider;

/// Small parts from which the adjustment panels are put together.
namespace panel {

/// From the edge of a section's body to the edge of its title, with which captions and boxes line up.
inline constexpr int kSideMargin = 6;

/// A new child of `parent` with an object name.
template <class Widget>
Widget* named(const QString& name, QWidget* parent)
{
    auto* widget = new Widget(parent);
    widget->setObjectName(name);
    return widget;
}

/// A text from the tables of the panels. They all share the translation context "CAdjustPanel".
QString translated(const char* text);

/// A small reset button, disabled at first.
QPushButton* resetButton(const char* name, QWidget* parent);
QLabel* captionLabel(const char* name, const QString& text, QWidget* parent);

/// The columns of a horizontal slider that its handle covers, over the whole height.
QRect handleRect(const QSlider& slider);

/// Stores the address of `partner` in a dynamic property of `object`.
void setWidgetProperty(QObject* object, const char* property, const QWidget* partner);

} // namespace panel
