#include "app/CheckUpdateThread.h"

#include "net/Deliveries.h"
#include "platform/FolderLock.h"
#include "platform/Settings.h"
#include "support/Wait.h"
#include "support/net/FakeServer.h"
#include "support/net/Installation.h"

#include <QElapsedTimer>
#include <gtest/gtest.h>

namespace {

using platform::setting::kNeedUpdate;

bool isOffered()
{
    return platform::CSettings().value(kNeedUpdate).toBool();
}

TEST(UpdateCheck, NotesForTheNextStartWhetherThereIsANewerVersion)
{
    const test::CInstallation installation;
    const test::CFakeServer server([](const auto&) { return test::httpReply("1.2.9 a 1.2.10 b"); });
    const QByteArray address = "\nUpdateURL=" + server.url("/patchlist.cfg");

    EXPECT_EQ(BeginUpdateDetected(), EUpdateCheck::NoVersionFile);
    installation.configure("Version=0.0.0" + address);
    EXPECT_EQ(BeginUpdateDetected(), EUpdateCheck::NoInstalledVersion);
    installation.configure("Version=1.0.0\nUpdateURL=");
    EXPECT_EQ(BeginUpdateDetected(), EUpdateCheck::UpToDate);
    EXPECT_TRUE(server.requests().empty());

    for (const auto& [lines, offered] : {std::pair<QByteArray, bool>("Version=1.2.9" + address, true),
                                         {"Version=1.2.9\nUpdateURL=" + server.url("").replace("http", "gone"), true},
                                         {"Version=1.2.10" + address, false}}) {
        installation.configure(lines);
        checkUpdateThread check;
        check.start();
        check.wait();
        EXPECT_EQ(isOffered(), offered) << lines.data();
    }
}

TEST(UpdateCheck, EndsAtOnceWhenTheEditorDoes)
{
    const test::CInstallation installation;
    const test::CFakeServer silent([](const auto&) { return test::SHttpReply{.bytes = "", .staysOpen = true}; });
    installation.configure("Version=1.0.0\nUpdateURL=" + silent.url("/patchlist.cfg"));
    QElapsedTimer clock;
    {
        checkUpdateThread check;
        check.start();
        ASSERT_TRUE(test::waitUntil([&] { return !silent.requests().empty(); }));
        clock.start();
    }
    EXPECT_LT(clock.elapsed(), 2500);
}

TEST(UpdateCheck, ReadsAChunkedListAndTakesNoWebPageForOne)
{
    const test::CInstallation installation;
    const std::pair<test::SHttpReply, EUpdateCheck> cases[] = {
        {test::chunkedReply({"1.0.0 a\n1.0.1 b\n"}), EUpdateCheck::NewerVersion},
        {test::httpReply("\n<html>Guest portal 2.4.1 </html>"), EUpdateCheck::NoAnswer}};
    for (const auto& row : cases) {
        const test::CFakeServer server([&](const auto&) { return row.first; });
        installation.configure("Version=1.0.0\nUpdateURL=" + server.url("/patchlist.cfg"));
        EXPECT_EQ(BeginUpdateDetected(), row.second) << row.first.bytes.data();
    }
}

TEST(UpdateCheck, FinishesAnInterruptedUpdateUnlessAnotherProgramIsAtIt)
{
    const test::CInstallation installation;
    installation.configure("Version=1.0.0\n");
    const QString updater = installation.write("bin/update", "old");
    installation.write("bin/tmp.app", "new");
    installation.write("bin/old.dat", "");
    ASSERT_TRUE(net::leaveToFinish({.script = "echo ran >> log\n \ndel old.dat", .hasUpdater = true},
                                   test::contentsOf(installation.path("config/version.cfg"))));
    {
        const platform::CFolderLock other(installation.path());
        BeginUpdateDetected();
        EXPECT_EQ(test::contentsOf(updater), "old");
    }
    BeginUpdateDetected();
    BeginUpdateDetected();
    EXPECT_EQ(test::contentsOf(updater), "new");
    EXPECT_TRUE(QFileInfo(updater).isExecutable());
    EXPECT_EQ(test::contentsOf(installation.path("bin/log")), "ran\n");
    EXPECT_EQ(QDir(installation.path("bin")).entryList(QDir::Files), QStringList({"log", "update"}));
}

TEST(UpdateCheck, LeavesALineRunningWhenTheEditorEnds)
{
    const test::CInstallation installation;
    installation.configure("Version=1.0.0\n");
    ASSERT_TRUE(net::leaveToFinish(
        {.script = "echo begun >> log; while [ ! -f go ]; do sleep 0.05; done; echo ended >> log\necho next >> log"},
        test::contentsOf(installation.path("config/version.cfg"))));
    const auto log = [&] { return test::contentsOf(installation.path("bin/log")); };
    {
        checkUpdateThread check;
        check.start();
        ASSERT_TRUE(test::waitUntil([&] { return log() == "begun\n"; }));
    }
    EXPECT_EQ(log(), "begun\n");
    installation.write("bin/go", "");
    BeginUpdateDetected();
    EXPECT_EQ(log(), "begun\nended\nnext\n");
}

} // namespace
