/*
 * Follows the offer of an update from the check that finds a version to the start of the updater.
 * Each test sets up an installation of its own, whose configuration names the installed version,
 * and asks isUpdateWaiting() after each change. The offer has to outlast a refusal and a failed
 * start, and to end once the newest version is installed or the user may not write where the
 * update goes.
 */
#include "app/UpdateOffer.h"

#include "DialogScript.h"
#include "app/CheckUpdateThread.h"
#include "platform/Settings.h"
#include "support/Wait.h"
#include "support/net/FakeServer.h"
#include "support/net/Installation.h"
#include "ui/common/Resources.h"

#include <gtest/gtest.h>

#include <unistd.h>

using platform::setting::kNeedUpdate;

TEST(UpdateOffer, StandsUntilTheUpdaterReallyStarts)
{
    resources::registerBundle();
    const test::CInstallation installation;
    test::CDialogScript dialogs;
    installation.configure("Version=1.0.0");
    checkUpdateThread check;
    EXPECT_FALSE(isUpdateWaiting());
    platform::CSettings().setValue(kNeedUpdate, true);

    // bin/update is not written until later, so even a Yes cannot start it. The offer must stand
    // after both answers.
    for (const EAnswer answer : {EAnswer::No, EAnswer::Yes}) {
        dialogs.expectNote(kNoteUpdate, answer);
        EXPECT_FALSE(offerUpdate(check));
        EXPECT_TRUE(isUpdateWaiting());
    }

    // The script makes `ran` in its working directory, and the test looks for it in bin, so the
    // updater has to be started from there. It runs as a process of its own, hence the wait.
    QFile::setPermissions(installation.write("bin/update", "#!/bin/sh\ntouch ran\n"),
                          QFile::ReadOwner | QFile::ExeOwner);
    dialogs.expectNote(kNoteUpdate, EAnswer::Yes);
    EXPECT_TRUE(offerUpdate(check));
    EXPECT_FALSE(isUpdateWaiting());
    EXPECT_TRUE(test::waitUntil([&] { return QFile::exists(installation.path("bin/ran")); }));
}

TEST(UpdateOffer, EndsOnceAnotherUserHasInstalledTheVersion)
{
    const test::CInstallation installation;
    const test::CFakeServer server([](const auto&) { return test::httpReply("1.0.1 a 1.0.2 b"); });
    const QByteArray address = "\nUpdateURL=" + server.url("/list");
    installation.configure("Version=1.0.0" + address);
    checkUpdateThread check;
    // Waiting for the thread right away makes the check complete before the offer is asked about.
    check.start();
    check.wait();
    EXPECT_TRUE(isUpdateWaiting());
    // The list also names 1.0.2, so reaching 1.0.1 does not end the offer. No second check runs:
    // the installed version is read anew each time.
    installation.configure("Version=1.0.1" + address);
    EXPECT_TRUE(isUpdateWaiting());
    installation.configure("Version=1.0.2" + address);
    EXPECT_FALSE(isUpdateWaiting());
}

TEST(UpdateOffer, IsMadeOnlyToThoseWhoCanInstallIt)
{
    const test::CInstallation installation;
    installation.configure("Version=1.0.0");
    platform::CSettings().setValue(kNeedUpdate, true);
    EXPECT_TRUE(isUpdateWaiting());

    // For root, permissions are those of its real user.
    constexpr uid_t kNobody = 65534;
    ASSERT_TRUE(QDir().mkdir(installation.path("download")));
    for (const char* folder : {"config", "download"}) {
        QFile::setPermissions(installation.path(folder), QFile::ReadOwner | QFile::ExeOwner);
        // Only the real user changes. The effective one stays root, which is what allows the way
        // back below. Without root the call fails, and the permissions apply to the user as they
        // are.
        const bool isRoot = ::setresuid(kNobody, -1, -1) == 0;
        EXPECT_FALSE(isUpdateWaiting()) << folder;
        EXPECT_TRUE(!isRoot || ::setresuid(0, -1, -1) == 0);
        // Writing is allowed again before the next round, so each folder is tested as the only
        // obstacle.
        QFile::setPermissions(installation.path(folder), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        EXPECT_TRUE(isUpdateWaiting()) << folder;
    }
}
