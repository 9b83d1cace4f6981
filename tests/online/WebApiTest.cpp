#include "online/WebApi.h"

#include "online/ApiReply.h"
#include "online/BackgroundPost.h"
#include "support/NoThreads.h"
#include "support/Wait.h"
#include "support/net/FakeWebApi.h"
#include "support/net/SilentNameServer.h"

#include <QElapsedTimer>
#include <gtest/gtest.h>

using namespace online;
using test::Form;

TEST(WebApi, EscapesTheKeyAndTheTokenInQueries)
{
    const test::CFakeWebApi fake;
    const CWebApi api;
    EXPECT_EQ(api.loginPageRequest(kTwitter).toEncoded(),
              fake.second.url("/index.php/getlogin/twitter?AuthKey=k%26y%201&Rand=22222"));
    EXPECT_EQ(api.albumListRequest(kRenRen, "a+b#%2").toEncoded(),
              fake.first.url("/index.php/getalbums/renren?AuthKey=k%26y%201&Rand=22222&AccessToken=a%2Bb%23%252"));
    EXPECT_EQ(api.albumListRequest(kFacebook, "t").toEncoded(),
              fake.second.url("/index.php/getalbums/facebook?AuthKey=k%26y%201&AccessToken=t"));
}

TEST(WebApi, AnUploadHasTwelvePartsInOrder)
{
    const test::CFakeWebApi fake;
    const test::CTemporaryFolder folder;
    const QByteArray picture("J\0PEG", 5);
    SFormPost post = CWebApi().postToServer(kFlickr, folder.write("Photo.jpg", picture), "t",
                                            {"说明", "7", "Trips", "Title", "a b", "0", "", ""});
    double sent = 0;
    post.progress = [&](double bytes) { sent = bytes; };
    EXPECT_TRUE(post.send().completed);

    const test::SHttpRequest request = fake.first.requests().at(0);
    EXPECT_EQ(request.target, "/index.php/uploadphoto/flickr");
    EXPECT_EQ(test::formOf(request), (Form{{"AuthKey", "k&y 1"},
                                           {"AccessToken", "t"},
                                           {"Description", "说明"},
                                           {"Pic", picture},
                                           {"AlbumID", "7"},
                                           {"AlbumName", "Trips"},
                                           {"AlbumDes", "NULL"},
                                           {"Title", "Title"},
                                           {"Tags", "a b"},
                                           {"IsPublic", "0"},
                                           {"IsFamily", ""},
                                           {"IsFriend", ""}}));
    EXPECT_TRUE(request.body.contains("filename=\"Photo.jpg\"\r\nContent-Type: image/jpeg"));
    EXPECT_EQ(sent, request.body.size());
}

TEST(WebApi, APostGivesAnyReplyThatArrivesAndFollowsNoRedirect)
{
    test::CFakeWebApi fake;
    const QByteArray body("a\0b", 3);
    fake.answer("creatalbum", test::httpReply(body, "307 Moved", "Location: " + fake.pages.url("/") + "\r\n"));
    const SPostResult result = CWebApi().creatAlbum(kQzone, "t", "n", "").send();
    EXPECT_TRUE(result.completed);
    EXPECT_EQ(result.text, body);
    EXPECT_TRUE(fake.pages.requests().empty());
}

TEST(WebApi, APostFailsWithoutAServiceAFileOrAnAnswer)
{
    test::CFakeWebApi fake(1);
    const CWebApi api;
    EXPECT_EQ(api.creatAlbum(E_SERVER_TYPE{7}, "t", "n", "").send().text, "The URL is empty");
    EXPECT_EQ(api.postToServer(kSina, "missing.jpg", "t", {}).send().text, "upload failed");
    EXPECT_TRUE(fake.requests("").empty());

    fake.answer("suggest", {.bytes = "", .staysOpen = true});
    EXPECT_FALSE(api.reportSuggest("a", "b").send().completed);
}

TEST(WebApi, TheEndOfItsOwnerBreaksOffAPost)
{
    test::CFakeWebApi fake(600);
    fake.answer("suggest", {.bytes = "", .staysOpen = true});
    const test::CSilentNameServer nameServer;
    SFormPost post = CWebApi().reportSuggest("a", "b");
    const auto timeToBreakOff = [&](const std::function<bool()>& isWaiting) {
        QElapsedTimer clock;
        {
            QObject owner;
            CBackgroundPost::start(&owner, post, [](const SPostResult&) { FAIL(); });
            EXPECT_TRUE(test::waitUntil(isWaiting));
            clock.start();
        }
        return clock.elapsed();
    };
    EXPECT_LT(timeToBreakOff([&] { return !fake.requests("suggest").empty(); }), 30'000);
    post.address.setHost("slow.example");
    EXPECT_LT(timeToBreakOff([&] { return nameServer.wasAsked(); }), 30'000);
}

TEST(WebApi, APostFailsWhereNoThreadCanBeStarted)
{
    const test::CNoThreads none;
    QObject owner;
    std::optional<bool> completed;
    const auto done = [&](const SPostResult& result) { completed = result.completed; };
    CBackgroundPost::start(&owner, CWebApi().reportSuggest("a", "b"), done);
    EXPECT_EQ(completed, std::nullopt);
    EXPECT_TRUE(test::waitUntil([&] { return completed == false; }));
}

TEST(WebApi, TheShippedConfigurationNamesNoServer)
{
    const CWebApi api;
    for (const E_SERVER_TYPE service : {kQzone, kTwitter}) {
        EXPECT_TRUE(api.loginPageRequest(service).isEmpty());
        EXPECT_TRUE(api.postToServer(service, "a.jpg", "t", {}).address.isEmpty());
        EXPECT_FALSE(api.isOwnPage(service, QUrl()));
    }
    EXPECT_TRUE(api.reportSuggest("a", "b").address.isEmpty());
}

TEST(WebApi, OnlyTheSameSchemeHostAndPortAreTheServersOwn)
{
    const test::CInstallation installation;
    installation.configure("ApiURL=https://api.example\nSecondApiURL=file:///etc\nAuthKey=k\n");
    const CWebApi api;
    EXPECT_TRUE(api.isOwnPage(kSina, QUrl("https://API.example:443/any")));
    for (const char* page : {"http://api.example/", "https://api.example:8443/", "https://api.example.net/",
                             "https://api.example@other.example/"})
        EXPECT_FALSE(api.isOwnPage(kSina, QUrl(page))) << page;
    EXPECT_FALSE(api.serves(kTwitter));
}

TEST(ApiReply, ReadsDataAndRunsNothing)
{
    const std::pair<const char*, const char*> cases[]{
        {R"({"result":"1"})", "1"},
        {R"({"result":-1})", "-1"},
        {R"({"result":123456789012})", "123456789012"},
        {R"({"Result":"1"})", ""},
        {R"({"result":[1]})", ""},
        {R"({"result":0,"result":1})", "1"},
        {R"({"result":98765432109876543210})", "98765432109876543210"},
        {R"({"a\"":"b:1234567890123456","result":1})", "1"},
        {R"(["result"])", ""},
        {R"({result: 0 + 1})", ""},
        {"while(1){}", ""},
    };
    for (const auto& [text, result] : cases)
        EXPECT_EQ(CApiReply(text).text("result"), result) << text;
}

TEST(ApiReply, ReadsTheLargestReplyAtOnceAndNoLargerOne)
{
    const QByteArray start = R"({"result":1,"msg":")";
    const QByteArray quotes = QByteArray(R"(\")").repeated((kLargestReply - start.size() - 2) / 2);
    QElapsedTimer clock;
    clock.start();
    EXPECT_EQ(CApiReply(start + quotes).text("result"), "");
    EXPECT_EQ(CApiReply(start + quotes + "\"}").text("result"), "1");
    EXPECT_LT(clock.elapsed(), 10'000);
    EXPECT_EQ(CApiReply(start + quotes + quotes + "\"}").text("result"), "");
}

TEST(ApiReply, PairsEachAlbumNameWithItsOwnId)
{
    const CApiReply reply(R"({"album_list":[{"album_id":1,"album_name":"a"},{"album_name":"b","album_id":"2"},)"
                          R"({"album_name":"no id"},7]})");
    EXPECT_EQ(reply.albums(), (QMap<QString, QString>{{"1", "a"}, {"2", "b"}}));
}
