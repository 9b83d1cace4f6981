#include "platform/Folders.h"
#include "platform/InstanceLock.h"
#include "platform/Settings.h"
#include "support/Files.h"
#include "support/Wait.h"

#include <QDir>
#include <QProcess>
#include <gtest/gtest.h>

namespace {

constexpr int kPatienceMs = 60000;

/// A copy of the editor whose engine console is switched on, so that it can be told to exit.
QString installWithConsole(const test::CTemporaryFolder& folder)
{
    folder.write("Resources/main.cfg",
                 test::contentsOf(platform::resourcePath("main.cfg")) + "\n[ZOR]\nConsole=true\n");
    for (const QFileInfo& entry : QDir(platform::resourcePath()).entryInfoList(QDir::AllEntries | QDir::NoDotAndDotDot))
        QFile::link(entry.filePath(), folder.path("Resources/" + entry.fileName()));
    QDir().mkpath(folder.path("bin"));
    QFile::copy(platform::programPath("Solvane"), folder.path("bin/Solvane"));
    return folder.path("bin/Solvane");
}

} // namespace

TEST(Startup, RunsOnceForEachUserAndShutsDownInOrder)
{
    const test::CTemporaryFolder folder;
    const QString program = installWithConsole(folder);
    folder.write("config/version.cfg", "[Main]\r\nVersion=2.3.4\r\n");
    folder.write("config/downloadstation.cfg", "[Station]\nStationName=shop\n");
    QProcess first;
    first.start(program, {});
    ASSERT_TRUE(test::waitUntil([] { return test::contentsOf(platform::settingsFilePath()).contains("bNeedUpdate"); }));

    EXPECT_EQ(QProcess::execute(program, {}), 0);
    EXPECT_TRUE(QFile::exists(platform::lockFilePath()));
    EXPECT_EQ(first.state(), QProcess::Running);

    first.write("exit\n");
    ASSERT_TRUE(first.waitForFinished(kPatienceMs));
    EXPECT_EQ(first.exitStatus(), QProcess::NormalExit);
    EXPECT_EQ(first.exitCode(), 0) << first.readAllStandardError().toStdString();
    EXPECT_FALSE(QFile::exists(platform::lockFilePath()));

    const QByteArray usage = test::contentsOf(platform::settingsPath("act_recoder.rec"));
    EXPECT_EQ(usage.count("2.3.4-shop"), 1) << usage.constData();
}

TEST(Startup, OutlivesTheReaderOfItsOutput)
{
    const test::CTemporaryFolder folder;
    QProcess editor;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("QT_LOGGING_RULES", "solvane.startup.debug=true");
    editor.setProcessEnvironment(environment);
    editor.start("bash", {"-c", "set -o pipefail; \"$0\" 2>&1 | true", installWithConsole(folder)});
    ASSERT_TRUE(test::waitUntil([] { return test::contentsOf(platform::settingsFilePath()).contains("bNeedUpdate"); }));
    editor.write("exit\n");
    ASSERT_TRUE(editor.waitForFinished(kPatienceMs));
    EXPECT_EQ(editor.exitCode(), 0);
}

TEST(Startup, GivesNoFileThePlaceOfAMissingStream)
{
    const test::CTemporaryFolder folder;
    QProcess editor;
    editor.start("sh", {"-c", "exec \"$0\" >&- 2>&-", installWithConsole(folder)});
    ASSERT_TRUE(test::waitUntil([] { return test::contentsOf(platform::settingsFilePath()).contains("bNeedUpdate"); }));
    for (const char* stream : {"1", "2"})
        EXPECT_EQ(QFile::symLinkTarget(QString("/proc/%1/fd/%2").arg(editor.processId()).arg(stream)), "/dev/null");
    editor.write("exit\n");
    EXPECT_TRUE(editor.waitForFinished(kPatienceMs));
}

TEST(Startup, FailsAloudWhenItCannotOpenItsLockFile)
{
    QDir().mkdir(platform::lockFilePath());
    QProcess editor;
    editor.start(platform::programPath("Solvane"), {});
    ASSERT_TRUE(editor.waitForFinished(kPatienceMs));
    EXPECT_EQ(editor.exitCode(), 1);
    EXPECT_TRUE(editor.readAllStandardError().contains(platform::lockFilePath().toUtf8()));
}
