/*
 * Signs in to the sharing services through the real login window, with a fake web API in place of
 * the server. A click on loginBtn asks for the address of the sign-in page, the window loads that
 * page, and the last page of the chain hands over a token that the tab then uses for albums and
 * uploads. The tests follow the token to the right tab, into the requests and into later dialogs,
 * and check which pages and replies must not yield one. Most steps end in settle from the fixture,
 * which waits until the current tab is free again.
 */
#include "ShareFixture.h"
#include "ui/common/InformationDlg.h"

#include <QDirIterator>
#include <QTimer>

class Login : public ShareFixture
{
protected:
    bool showsNotice() const
    {
        // Needs an open login window, since the result of login is used without a check.
        return test::child<QLabel>(*login(), "noticeHeading").text() == "The sign-in page is not available";
    }

    /// Dismisses every note that a token has expired.
    void dismissExpiryNotes(const std::function<void()>& onEach)
    {
        // The note is modal and blocks the test in an event loop of its own. The timer still fires
        // there and closes it, so this has to be set up before the step that brings the note.
        QObject::connect(&m_watch, &QTimer::timeout, [onEach] {
            if (auto* note = qobject_cast<CInformationDlg*>(QApplication::activeModalWidget())) {
                EXPECT_EQ(note->note(), kNoteTokenExpired);
                onEach();
                note->accept();
            }
        });
        m_watch.start(5);
    }

private:
    QTimer m_watch;
};

TEST_F(Login, EveryServiceSignsInAndUploadsAndNoTokenIsWrittenAnywhere)
{
    // Description, AlbumID, AlbumName, Title, Tags and IsPublic.
    const char* const expected[]{"text|10|Family|title||",     "text|||||",         "text|10|Family|||", "text|||||",
                                 "text|10|Family|name|tags|0", "text|10|Family|||", "text|||||"};
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    QStringList outcomes;
    open();
    for (int tab = kTabQzone; tab <= kTabTwitter; ++tab) {
        select(tab);
        clickAndSettle("loginBtn");
        type("descriptionStr", "text");
        for (const auto& [field, text] : {std::pair{"titleStr", "title"}, {"nameStr", "name"}, {"labelStr", "tags"}}) {
            // The tabs differ in their fields, so only those that exist are filled in.
            if (page().findChild<QWidget*>(field))
                type(field, text);
        }
        clickAndSettle("shareBut");
        outcomes << message();
    }
    // Closes the dialog before the capture ends, so that output from its destruction is searched
    // as well.
    view.reset();
    const std::string output = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();

    for (int tab = kTabQzone; tab <= kTabTwitter; ++tab) {
        SCOPED_TRACE(kServices[tab].pageName);
        EXPECT_EQ(outcomes[tab], "Uploaded success.");
        const test::SHttpRequest upload = api.requests("uploadphoto/" + keyOf(tab)).at(0);
        QByteArrayList fields;
        for (const char* name : {"Description", "AlbumID", "AlbumName", "Title", "Tags", "IsPublic"})
            fields << test::fieldOf(upload, name);
        EXPECT_EQ(fields.join('|'), expected[tab]);
        EXPECT_EQ(test::fieldOf(upload, "AccessToken"), api.tokenOf(keyOf(tab)));
    }
    // Four of the seven rows above have an album, and only those services are asked for a list.
    EXPECT_EQ(api.requests("getalbums").size(), 4U);
    EXPECT_EQ(output.find("secret"), std::string::npos) << output;
    // The tokens of the fake API contain the word "secret", so finding it in a file, hidden ones
    // included, means that one was written out.
    for (QDirIterator files(QDir::homePath(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         files.hasNext();)
        EXPECT_FALSE(test::contentsOf(files.next()).contains("secret")) << qPrintable(files.filePath());
}

TEST_F(Login, TheTokenGoesToTheTabThatAskedForItAndLastsForTheRun)
{
    open();
    test::click(page(), "loginBtn");
    select(kTabRenRen);
    // settle would not do here: it looks at the current tab, while the login belongs to the one
    // left behind.
    ASSERT_TRUE(test::waitUntil([&] { return !login() && enabledTabs() == 7; }));
    ASSERT_EQ(api.requests("getalbums").size(), 1U);
    // The token "secret+&=qzone" has to be percent-encoded, or its & and = would split the query.
    EXPECT_TRUE(api.requests("getalbums/qzone").at(0).target.endsWith("AccessToken=secret%2B%26%3Dqzone"));

    // A new dialog finds the token from the first one and loads the albums at once, with the other
    // tabs disabled meanwhile.
    open();
    EXPECT_TRUE(isSignedIn());
    EXPECT_EQ(message(), "Updating Album...");
    EXPECT_EQ(enabledTabs(), 1);
    settle();
    select(kTabRenRen);
    EXPECT_FALSE(isSignedIn());
    select(kTabQzone);
    EXPECT_EQ(message(), "");
}

TEST_F(Login, AnEarlierTokenDoesNotEndANewLogin)
{
    openSignedIn(kTabTencent);
    // This button begins a new login although a token is stored. If the old token ended it, the
    // upload below would carry "earlier" instead of the new one.
    clickAndSettle("cancelButton");
    clickAndSettle("shareBut");
    EXPECT_EQ(test::fieldOf(api.requests("uploadphoto").at(0), "AccessToken"), api.tokenOf("qq"));
}

TEST_F(Login, EndsWithoutATokenWhenTheLastPageGrantsNone)
{
    open();
    for (const int tab : {kTabSina, kTabTencent}) {
        // A token with a failing result and a good result without a token are both turned down.
        for (const char* lastPage : {R"({"result":"0","token":"t"})", R"({"result":"1"})"}) {
            api.answer("desktopcallback", lastPage);
            select(tab);
            clickAndSettle("loginBtn");
            EXPECT_FALSE(isSignedIn()) << lastPage;
        }
    }
}

TEST_F(Login, TakesNoTokenFromAnotherServersPage)
{
    api.answer("authorize", R"({"result":"1","token":"forged"})");
    open();
    test::click(page(), "loginBtn");
    // Waits for either outcome, the login ending or the page being shown, and the next line then
    // tells them apart.
    ASSERT_TRUE(test::waitUntil([&] { return !login() || test::child(*login(), "loginNotice").isHidden(); }));
    ASSERT_TRUE(login());
    QTest::keyClick(login()->focusWidget(), Qt::Key_Escape);
    settle();
    EXPECT_FALSE(isSignedIn());
}

TEST_F(Login, EndsWhenTheShareDialogCloses)
{
    // The server accepts the request but does not reply, which keeps the login open until the
    // dialog closes.
    api.answer("getlogin", {.bytes = "", .staysOpen = true});
    for (const int tab : {kTabSina, kTabTencent}) {
        open();
        select(tab);
        test::click(page(), "loginBtn");
        ASSERT_TRUE(login());
        test::click(*view, "closeButton");
        EXPECT_FALSE(login());
    }
}

TEST_F(Login, LoadsNothingButAWebAddressFromItsOwnServer)
{
    // A redirect to the server that plays the service's pages. It must not be followed, so that
    // server sees no request at the end.
    const QByteArray elsewhere = "Location: " + api.pages.url("/index.php/getlogin/qzone") + "\r\n";
    open();
    for (const test::SHttpReply& reply :
         {test::httpReply("file:///etc/passwd"), test::httpReply("while(1){}"),
          test::httpReply("<h1>Oops</h1>", "500 Error"), test::httpReply("", "302 Found", elsewhere)}) {
        api.answer("getlogin", reply);
        test::click(page(), "loginBtn");
        ASSERT_TRUE(test::waitUntil([&] { return showsNotice(); }));
        login()->close();
        settle();
    }
    EXPECT_TRUE(api.pages.requests().empty());
}

TEST_F(Login, ASecondLoginFreesTheTabOfTheFirst)
{
    api.answer("getlogin", {.bytes = "", .staysOpen = true});
    open();
    test::click(page(), "loginBtn");
    // The button of a tab is disabled while its own login runs. Starting another from the second
    // tab gives up the first and enables it again.
    EXPECT_FALSE(test::child(page(), "loginBtn").isEnabled());
    select(kTabSina);
    test::click(page(), "loginBtn");
    select(kTabQzone);
    EXPECT_TRUE(test::child(page(), "loginBtn").isEnabled());
}

TEST_F(Login, AnExpiredTokenIsForgottenAndASignInOffered)
{
    int notes = 0;
    dismissExpiryNotes([&] { ++notes; });
    // The code for an expired token comes as a string here and as a number below, and both have to
    // be understood.
    api.answer("getalbums", R"({"result":"-1"})");
    api.answer("uploadphoto", R"({"result":-1})");
    openSignedIn(kTabFlickr);
    EXPECT_EQ(notes, 1);
    // This tab opens without a note, and the expired token shows only when the upload is refused.
    openSignedIn(kTabTwitter);
    clickAndSettle("shareBut");
    EXPECT_EQ(notes, 2);
    EXPECT_EQ(enabledTabs(), 7);

    api.answerAsUsual();
    open();
    // Both stored tokens are gone from the new dialog, and no login window opens by itself.
    for (const int tab : {kTabFlickr, kTabTwitter}) {
        select(tab);
        EXPECT_FALSE(isSignedIn());
        EXPECT_FALSE(login());
    }
    clickAndSettle("loginBtn");
    clickAndSettle("shareBut");
    EXPECT_EQ(message(), "Uploaded success.");
    EXPECT_EQ(test::fieldOf(api.requests("uploadphoto").back(), "AccessToken"), api.tokenOf("twitter"));
    EXPECT_EQ(notes, 2);
}

TEST_F(Login, IsLookedUpOnlyForTheTabsThatAreShown)
{
    for (const SService& service : kServices)
        platform::storeSecret(service.tokenKey(), "earlier");
    open();
    // Uses isHidden, because isVisible would be false for a widget on any tab other than the
    // current one.
    const auto isLookedUp = [&](int tab) { return !test::child(*tabs().widget(tab), "shareWidget").isHidden(); };
    EXPECT_TRUE(isLookedUp(kTabQzone));
    // The other tabs cannot be selected while the first one is still busy.
    settle();
    select(kTabSina);
    EXPECT_TRUE(isLookedUp(kTabSina));
    EXPECT_FALSE(isLookedUp(kTabTwitter));
}

TEST_F(Login, LeadsThroughAnyPageOnceTheServiceHasShownItsOwn)
{
    const auto pageThatLeadsTo = [](const QByteArray& next) {
        // The script moves on 300 ms after loading, which gives the window time to show the first
        // page.
        return test::httpReply("<script>onload = () => setTimeout(() => location = '" + next + "', 300)</script>",
                               "200 OK", "Content-Type: text/html\r\n");
    };
    api.answer("authorize", pageThatLeadsTo(api.pages.url("/password")));
    api.answer("password", pageThatLeadsTo(""));
    open();
    select(kTabTencent);
    test::click(page(), "loginBtn");
    ASSERT_TRUE(test::waitUntil([&] { return !api.requests("/password").empty(); }));
    EXPECT_TRUE(test::child(*login(), "loginNotice").isHidden());
}

TEST_F(Login, WithoutAServerTheWindowSaysSo)
{
    const test::CInstallation unconfigured;
    open();
    test::click(page(), "loginBtn");
    // Checked right after the click with no waiting, so the notice has to be up as soon as the
    // window opens.
    EXPECT_TRUE(showsNotice());
}
