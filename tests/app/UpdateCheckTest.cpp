#include "app/CheckUpdateThread.h"

#include "net/Deliveries.h"
#include "platform/Settings.h"
#include "support/net/FakeServer.h"
#include "support/net/Installation.h"

#include <gtest/gtest.h>

namespace {

TEST(UpdateCheck, NotesANewerVersionForTheNextStart)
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

    for (const auto& [version, offered] : {std::pair("Version=1.2.10", false), {"Version=1.2.9", true}}) {
        installation.configure(version + address);
        checkUpdateThread().start();
        EXPECT_EQ(platform::CSettings().value(platform::setting::kNeedUpdate).toBool(), offered);
    }
}

TEST(UpdateCheck, ReadsAChunkedListAndTakesNoWebPageForOne)
{
    const test::CInstallation installation;
    const std::pair<test::SHttpReply, EUpdateCheck> cases[] = {
        {test::chunkedReply({"1.0.0 a\n1.0.1 b\n"}), EUpdateCheck::NewerVersion},
        {test::httpReply("\n<html>Guest portal 2.4.1 </html>"), EUpdateCheck::UpToDate}};
    for (const auto& row : cases) {
        const test::CFakeServer server([&](const auto&) { return row.first; });
        installation.configure("Version=1.0.0\nUpdateURL=" + server.url("/patchlist.cfg"));
        EXPECT_EQ(BeginUpdateDetected(), row.second) << row.first.bytes.data();
    }
}

TEST(UpdateCheck, ActsOnlyOnFilesThatAnUpdateDelivered)
{
    const test::CInstallation installation;
    const QString updater = installation.write("bin/update", "old");
    installation.write("bin/tmp.app", "new");
    installation.write("bin/Special.bat", "echo ran >> log");
    ASSERT_TRUE(net::vouchFor("tmp.app", "something else"));
    BeginUpdateDetected();
    EXPECT_EQ(test::contentsOf(updater), "old");
    EXPECT_EQ(test::contentsOf(installation.path("bin/log")), "");

    ASSERT_TRUE(net::vouchFor("tmp.app", "new") && net::vouchFor("Special.bat", "echo ran >> log"));
    BeginUpdateDetected();
    BeginUpdateDetected();
    EXPECT_EQ(test::contentsOf(updater), "new");
    EXPECT_TRUE(QFileInfo(updater).isExecutable());
    EXPECT_EQ(test::contentsOf(installation.path("bin/log")), "ran\n");
    EXPECT_EQ(QDir(installation.path("bin")).entryList(QDir::Files), QStringList({"log", "update"}));
}

} // namespace
