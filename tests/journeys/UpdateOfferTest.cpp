#include "app/UpdateOffer.h"

#include "DialogScript.h"
#include "platform/Settings.h"
#include "support/Wait.h"
#include "support/net/Installation.h"
#include "ui/common/Resources.h"

#include <QThread>
#include <gtest/gtest.h>

TEST(UpdateOffer, StandsUntilTheUpdaterReallyStarts)
{
    resources::registerBundle();
    const test::CInstallation installation;
    test::CDialogScript dialogs;
    QThread check;
    EXPECT_FALSE(isUpdateWaiting());
    platform::CSettings().setValue(platform::setting::kNeedUpdate, true);

    for (const EAnswer answer : {EAnswer::No, EAnswer::Yes}) {
        dialogs.expectNote(kNoteUpdate, answer);
        EXPECT_FALSE(offerUpdate(check));
        EXPECT_TRUE(isUpdateWaiting());
    }

    QFile::setPermissions(installation.write("bin/update", "#!/bin/sh\ntouch ran\n"),
                          QFile::ReadOwner | QFile::ExeOwner);
    dialogs.expectNote(kNoteUpdate, EAnswer::Yes);
    EXPECT_TRUE(offerUpdate(check));
    EXPECT_FALSE(isUpdateWaiting());
    EXPECT_TRUE(test::waitUntil([&] { return QFile::exists(installation.path("bin/ran")); }));
}
