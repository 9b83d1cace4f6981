#pragma once

#include "support/ui/Input.h"
#include "ui/adjust/PanelWidgets.h"

#include <QLineEdit>
#include <QSlider>

/// Works the controls of a tool panel with the mouse and the keyboard. For tests that link the panels.
namespace test {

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
