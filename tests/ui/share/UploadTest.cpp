/*
 * Follows an upload from the share button to the message that reports its end, and the creation of
 * an album in the same way. The fake web API is told what to answer before a click, and the tests
 * then look at the message, at the tabs that can be used and at the requests that arrived. Replies
 * that stay open keep a post running, so that closing or replacing the dialog can be tried in the
 * middle of one. A second fixture sets the time limit to one second and leaves the requests
 * unanswered.
 */
#include "ShareFixture.h"

#include "online/BackgroundPost.h"
#include "support/FullDisk.h"

#include <QComboBox>
#include <QDir>
#include <QTimer>

class Upload : public ShareFixture
{
protected:
    void askForAlbum(const char* name)
    {
        // Queued before the click, because the click opens a modal dialog and does not return
        // until that is closed. The event loop of the dialog then runs this and fills it in.
        QTimer::singleShot(0, [name] {
            QWidget& dialog = *QApplication::activeModalWidget();
            QTest::keyClicks(&test::child(dialog, "nameStr"), name);
            test::click(dialog, "okButton");
        });
        test::click(page(), "newAlbumBut");
    }

    void createAlbum(const char* name)
    {
        askForAlbum(name);
        settle();
    }

    // A running post is a child of the dialog, and it is gone from there once it has ended.
    bool isPosting() const { return view->findChild<online::CBackgroundPost*>() != nullptr; }
};

TEST_F(Upload, EndsInTheMessageThatFitsTheReply)
{
    const std::pair<test::SHttpReply, const char*> cases[]{
        {test::httpReply(R"({"result":1})"), "Uploaded success."},
        {test::httpReply(R"({"result":"0"})"), "Uploaded failed."},
        {test::httpReply(R"({"result":"0","msg":"a repeat content!"})"), "Uploaded failed,can't send repeat content."},
        {test::httpReply("while(1){}"), "Uploaded failed."},
        {test::httpReply("<h1>Oops</h1>", "500 Error"), "Uploaded failed."},
    };
    openSignedIn(kTabRenRen);
    for (const auto& [reply, expected] : cases) {
        api.answer("uploadphoto", reply);
        test::click(page(), "shareBut");
        // Read before any event is handled, so the message and the disabled tabs must be set by
        // the click itself.
        EXPECT_EQ(message(), "Uploading...");
        EXPECT_EQ(enabledTabs(), 1);
        settle();
        EXPECT_EQ(message(), expected);
        EXPECT_EQ(enabledTabs(), 7);
    }
    EXPECT_EQ(test::fieldOf(api.requests("uploadphoto").at(0), "Description"), "");
    EXPECT_TRUE(view->close());
}

TEST_F(Upload, SinaWantsADescription)
{
    openSignedIn(kTabSina);
    clickAndSettle("shareBut");
    EXPECT_EQ(message(), "please input description");
    // The missing description is noticed before anything is sent.
    EXPECT_TRUE(api.requests("").empty());
}

TEST_F(Upload, AFailedSavePostsNothingNowOrLater)
{
    // The client has no picture to save.
    openSignedIn(kTabTwitter, false);
    clickAndSettle("shareBut");
    EXPECT_EQ(message(), "Uploaded failed.");
    // open has written this file, so the failed share must have removed it, and no old picture can
    // be posted in its place.
    EXPECT_FALSE(QFile::exists(picturePath));

    test::toQImage(test::gradient(8, 8)).save(picturePath);
    // The client reports a finished save too late, with a picture now in place. The share that
    // waited for it has already failed and must not start again.
    emit spy.client.saveOK(0, 0, ZOR::kCmdShare, true);
    clickAndSettle("shareBut");
    EXPECT_TRUE(api.requests("").empty());
}

TEST_F(Upload, FailsWhenThePictureCannotBePrepared)
{
    openSignedIn(kTabTwitter);
    {
        // The disk is full only within this block. The same share succeeds after it, so the
        // failure leaves nothing behind that blocks the tab.
        const test::CFullDisk disk(100);
        clickAndSettle("shareBut");
    }
    EXPECT_EQ(message(), "Uploaded failed.");
    EXPECT_TRUE(api.requests("uploadphoto").empty());
    clickAndSettle("shareBut");
    EXPECT_EQ(message(), "Uploaded success.");
}

TEST_F(Upload, LeavesNoPictureBehind)
{
    openSignedIn(kTabTwitter);
    clickAndSettle("shareBut");
    api.answer("uploadphoto", {.bytes = "", .staysOpen = true});
    test::click(page(), "shareBut");
    // The first upload has completed and the second is held open, so closing has to clear up after
    // one that is under way.
    ASSERT_TRUE(test::waitUntil([&] { return api.requests("uploadphoto").size() == 2; }));
    test::click(*view, "closeButton");
    // The post ends some time after the window closes, and the folder is checked only then.
    EXPECT_TRUE(test::waitUntil([&] { return !isPosting(); }));
    EXPECT_TRUE(QDir(platform::cachePath()).isEmpty());
}

TEST_F(Upload, GoesIntoTheChosenOneOfTwoAlbumsWithOneName)
{
    openSignedIn(kTabQzone);
    createAlbum("");
    EXPECT_EQ(message(), "The albumname can't be empty!");
    createAlbum("Trips");
    EXPECT_EQ(message(), "Create Album success!");
    EXPECT_EQ(test::formOf(api.requests("creatalbum/qzone").at(0)),
              (test::Form{{"AuthKey", "k&y 1"}, {"AccessToken", "earlier"}, {"AlbumName", "Trips"}, {"AlbumDes", ""}}));
    // A new album needs both a good result and an id: the first reply has only the id, the second
    // only the result.
    for (const char* refusal : {R"({"result":"0","album_id":"40"})", R"({"result":"1"})"}) {
        api.answer("creatalbum", refusal);
        createAlbum("Other");
        EXPECT_EQ(message(), "Create Album failed!");
    }

    auto& albums = test::child<QComboBox>(page(), "albumComboBox");
    EXPECT_EQ(albums.currentText(), "Family");
    // The last entry is chosen by its position, and the upload must carry the id of that entry,
    // 30, and not the one of the entry shown before.
    QTest::keyClick(&albums, Qt::Key_End);
    clickAndSettle("shareBut");
    EXPECT_EQ(test::fieldOf(api.requests("uploadphoto").at(0), "AlbumID"), "30");
}

TEST_F(Upload, IsBrokenOffByClosingAsIsANewAlbum)
{
    const std::pair<const char*, std::function<void()>> posts[]{
        {"uploadphoto", [&] { test::click(page(), "shareBut"); }}, {"creatalbum", [&] { askForAlbum("Trips"); }}};
    for (const auto& post : posts) {
        SCOPED_TRACE(post.first);
        // The reply begins but never completes, so the post is caught while it is reading.
        api.answer(post.first, {.bytes = "HTTP/1.1 200 OK\r\n\r\n{", .staysOpen = true});
        openSignedIn(kTabQzone);
        post.second();
        ASSERT_TRUE(test::waitUntil([&] { return !api.requests(post.first).empty(); }));
        test::click(*view, "closeButton");
        EXPECT_FALSE(view->isVisible());
        // The window is hidden at once while the post still exists, and the post then ends by
        // itself shortly after.
        EXPECT_TRUE(isPosting() && test::waitUntil([&] { return !isPosting(); }));
    }
}

class SilentServer : public ShareFixture
{
protected:
    // The limit of one second goes to the fake API setup. Requests to index.php are accepted but
    // get no reply.
    SilentServer() : ShareFixture(1) { api.answer("index.php", {.bytes = "", .staysOpen = true}); }
};

TEST_F(SilentServer, IsGivenUpOn)
{
    openSignedIn(kTabFacebook);
    EXPECT_EQ(enabledTabs(), 7);
    // With no reply coming, the tab gets free again only because the request runs out of time.
    clickAndSettle("shareBut");
    EXPECT_EQ(message(), "Uploaded failed.");
}

TEST_F(SilentServer, MayStillBeSilentWhenTheNextShareReplacesTheDialog)
{
    platform::storeSecret("qzoneToken", "earlier");
    open();
    // The first dialog has to be waiting for its albums when the second open destroys it.
    ASSERT_TRUE(test::waitUntil([&] { return !api.requests("getalbums").empty(); }));
    open();
    settle();
    // The second dialog sends a request of its own and does not rely on the one that was dropped.
    EXPECT_EQ(api.requests("getalbums").size(), 2U);
}
