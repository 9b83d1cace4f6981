/*
 * Reruns the current test in a child process with a changed environment, and fails here if it
 * fails there. When Qt's screens are not the wanted ones, runsOnScreens describes those in a file,
 * starts the child with it and returns false, so that the caller leaves the test's body to the
 * child.
 */
#include "support/Repeat.h"

#include "support/Files.h"

#include <QCoreApplication>
#include <QGuiApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QScreen>
#include <gtest/gtest.h>

#include <cstdlib>

namespace test {

void repeatWith(const char* variable, const QString& value)
{
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    // The path names this process by number, since /proc/self would be the shell. The value stands
    // in single quotes and so must not contain one.
    const QString command = QString("%1='%2' /proc/%3/exe --gtest_filter=%4.%5")
                                .arg(variable, value)
                                .arg(QCoreApplication::applicationPid())
                                .arg(test.test_suite_name(), test.name());
    // After a QProcess, the thread sanitizer loses track of the threads that are running.
    EXPECT_EQ(std::system(qPrintable(command)), 0);
}

bool runsOnScreens(const QList<QRect>& screens)
{
    QList<QRect> present;
    for (const QScreen* screen : QGuiApplication::screens())
        present << screen->geometry();
    if (present == screens)
        return true;

    QJsonArray list;
    for (const QRect& screen : screens)
        list << QJsonObject{{"name", QString::number(list.size())},
                            {"x", screen.x()},
                            {"y", screen.y()},
                            {"width", screen.width()},
                            {"height", screen.height()}};
    // The folder must outlive the child, which reads the file from it; std::system returns only
    // when the child has ended.
    const CTemporaryFolder folder;
    const QString file = folder.write("screens.json", QJsonDocument(QJsonObject{{"screens", list}}).toJson());
    repeatWith("SOLVANE_TEST_PLATFORM", "offscreen:configfile=" + file);
    return false;
}

} // namespace test
