/*
 * Drives widgets by sending them events directly, so the handlers have run by the time a helper
 * returns. Positions are in the coordinates of the widget that gets the event and may lie outside
 * it.
 */
#pragma once

#include <QAbstractButton>
#include <QApplication>
#include <QMouseEvent>
#include <QTest>

#include <stdexcept>

/// Finds controls by name and works them with the mouse.
namespace test {

// Searches the whole tree below `parent` and matches the type as well as the name, so a control of
// another type counts as missing. Throwing ends the test with the name instead of a null
// dereference.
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

// The pointer jumps from `from` to `to` in a single move, with no positions between.
inline void drag(QWidget& widget, QPoint from, QPoint to)
{
    QTest::mousePress(&widget, Qt::LeftButton, {}, from);
    dragTo(widget, to);
    QTest::mouseRelease(&widget, Qt::LeftButton, {}, to);
}

/// The end of a drag that carries `data`.
inline void dropOn(QWidget& widget, QPoint position, const QMimeData& data)
{
    // A drop follows an enter event in Qt, so the widget gets its chance to accept first.
    QDragEnterEvent enter(position, Qt::CopyAction, &data, Qt::LeftButton, {});
    QApplication::sendEvent(&widget, &enter);
    QDropEvent release(position, Qt::CopyAction, &data, Qt::LeftButton, {});
    QApplication::sendEvent(&widget, &release);
}

inline void enterWithPointer(QWidget& widget)
{
    QEnterEvent enter({}, {}, {});
    QApplication::sendEvent(&widget, &enter);
}

inline void leaveWithPointer(QWidget& widget)
{
    QEvent leave(QEvent::Leave);
    QApplication::sendEvent(&widget, &leave);
}

} // namespace test
