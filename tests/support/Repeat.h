#pragma once

#include <QList>
#include <QRect>

/// Qt reads its scale and its screens when a process starts, so a test that needs others gets a process of its own:
///
///     if (!test::runsOnScreens({{0, 0, 1366, 768}}))
///         return;
namespace test {

/// Runs the current test again, in a process with one more environment variable.
void repeatWith(const char* variable, const QString& value);

/// True in the process that has these screens.
bool runsOnScreens(const QList<QRect>& screens);

} // namespace test
