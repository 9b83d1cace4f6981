#pragma once

#include "ui/adjust/PanelWidgets.h"

#include <QAbstractButton>
#include <QApplication>
#include <QLineEdit>
#include <QMouseEvent>
#include <QSlider>
#include <QTest>

#include <stdexcept>

/// Works the controls of a tool panel with the mouse and the keyboard. For tests that link the panels.
namespace test {

template <class Widget = QWidget>
Widget& child(const QObject& parent, const QString& name)
{
    auto* found = parent.findChild<Widget*>(name);
    if (!found)
        throw std::runtime_error("no control named " + name.toStdString());
    return *found;
}

inline void click(const QObject& panel, const QString& button)
{
    QTest::mouseClick(&child<QAbstractButton>(panel, button), Qt::LeftButton);
}

/// Moves the pointer with the left button held.
inline void dragTo(QWidget& widget, QPoint position)
{
    QMouseEvent move(QEvent::MouseMove, position, widget.mapToGlobal(position), Qt::NoButton, Qt::LeftButton, {});
    QApplication::sendEvent(&widget, &move);
}

inline void drag(QWidget& widget, QPoint from, QPoint to)
{
    QTest::mousePress(&widget, Qt::LeftButton, {}, from);
    dragTo(widget, to);
    QTest::mouseRelease(&widget, Qt::LeftButton, {}, to);
}

/// Grabs the handle, takes it to exactly `value`, which whole pixels seldom could, and lets go.
inline void dragSlider(const QObject& panel, const QString& name, int value)
{
    auto& slider = child<QSlider>(panel, name);
    QTest::mousePress(&slider, Qt::LeftButton, {}, panel::handleRect(slider).center());
    slider.setSliderPosition(value);
    QTest::mouseRelease(&slider, Qt::LeftButton, {}, panel::handleRect(slider).center());
}

/// Replaces the text of a box without finishing the entry.
inline QLineEdit& typeInto(const QObject& panel, const QString& name, const QString& text)
{
    auto& edit = child<QLineEdit>(panel, name);
    edit.setFocus();
    edit.selectAll();
    QTest::keyClick(&edit, Qt::Key_Backspace);
    QTest::keyClicks(&edit, text);
    return edit;
}

inline void enter(const QObject& panel, const QString& name, const QString& text)
{
    QTest::keyClick(&typeInto(panel, name, text), Qt::Key_Return);
}

} // namespace test
