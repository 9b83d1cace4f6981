/*
 * Checks the updater's parsing of versions, patch lists and addresses, and then its HTTP download
 * against servers run by the test itself. The parsers are pure text cases, while the download
 * tests give each reply to a fake server and compare result code and body. Time limits are chosen
 * in pairs: the one under test is short and the others long, so that a quick return can only come
 * from the limit that is meant. The wide margins keep a busy machine from failing a test.
 */
#include "net/Download.h"
#include "net/PatchList.h"

#include "platform/Peer.h"
#include "support/net/FakeServer.h"
#include "support/net/Installation.h"
#include "support/net/SilentNameServer.h"

#include <QElapsedTimer>
#include <QTcpServer>
#include <QUrl>
#include <gtest/gtest.h>

#include <thread>

#include <unistd.h>

namespace {

using namespace std::chrono_literals;

// A version packs its three numbers into 8, 8 and 16 bits, so 1.2.3 is 0x01020003. Larger numbers
// lose their upper bits: 300 is 0x12C and ends as 0x2C, 70000 is 0x11170 and ends as 0x1170.
// Spaces around the equals sign, a missing third number or further section headings before the
// line all give 0.
TEST(VersionFile, ReadsTheInstalledVersionWhateverTheLineEnd)
{
    const test::CInstallation installation;
    const std::pair<const char*, net::VERSION> cases[] = {
        {"Version=1.2.3\r\n", 0x01020003},    {"Version=1.2.3\n", 0x01020003}, {"Version=1.2.3", 0x01020003},
        {"Version=1.300.70000", 0x012C1170},  {"Version = 1.2.3\n", 0},        {"Version=1.2\n", 0},
        {"[Other]\n[Main]\nVersion=1.2.3", 0}};
    for (const auto& [lines, version] : cases) {
        installation.configure(lines);
        EXPECT_EQ(net::get_current_version(), version) << lines;
    }
    // Only the first equals sign separates key from value, and the line end is no part of the
    // value. Keys are case-sensitive, so "key" falls back to the given default.
    installation.configure("Key=a=b\r\n");
    EXPECT_EQ(net::get_setting("Key"), "a=b");
    EXPECT_EQ(net::get_setting("key", "none"), "none");
}

TEST(PatchList, KeepsTheNewerPairsInTheirOrder)
{
    // The installed version is 1.0.1, so the pair for 1.0.1 itself is dropped. 1.0.10 stays before
    // 1.0.2 because the order of the text is kept and nothing is sorted. The last version has no
    // partner and gets an empty one. Any white space separates the words, and the heading line
    // leaves no entry.
    const std::vector<net::UpdatePacket> expected{{0x0100000A, "u10"}, {0x01000002, "u2"}, {0x02000000, ""}};
    EXPECT_EQ(net::create_patch_list(0x01000001, "heading 9.9.9\n1.0.1 u1 1.0.10\r\nu10\t1.0.2 u2 2.0.0"), expected);
}

TEST(Url, SplitsPlainHttpAddressesOnly)
{
    const auto url = net::get_url_info("http://host:8080/a/b?c=d e");
    ASSERT_TRUE(url);
    // The path ends at the first space, since a space would end the target in the request line
    // too.
    EXPECT_EQ(std::tie(url->host, url->port, url->path), std::tuple("host", 8080, "/a/b?c=d"));
    EXPECT_EQ(net::get_url_info("http://host/")->port, 80);
    // Refused are an empty text, a missing path, another scheme, a port above 65535 and a host
    // with a line break, which would split the Host line of the request.
    for (const char* other : {"", "http://host", "https://host/a", "http://host:99999/a", "http://a\r\nb/c"})
        EXPECT_FALSE(net::get_url_info(other)) << other;
}

TEST(Download, SendsTheRequestAndReportsRisingProgress)
{
    const QByteArray packet(300000, 'x');
    const test::CFakeServer server([&](const auto&) { return test::httpReply(packet); });
    std::string body;
    // The leading 0 gives the first report something to be compared with.
    std::vector<unsigned> percents{0};
    const auto progress = [&](unsigned percent) {
        // Each report must be at least two points above the last, which limits a download to some
        // fifty calls however many pieces arrive.
        EXPECT_GE(percent, percents.back() + 2);
        percents.push_back(percent);
    };
    EXPECT_EQ(net::http_download(server.url("/p").toStdString(), body,
                                 {.budget = 60s, .isPacket = true, .progress = progress}),
              0);
    EXPECT_EQ(body, packet.toStdString());
    // With steps of two or more the last report may be 99 and never reach 100.
    EXPECT_GE(percents.back(), 99);
    EXPECT_EQ(
        server.requests().at(0).header,
        "GET /p HTTP/1.1\r\nAccept: */*\r\nHost: 127.0.0.1\r\nAccept-Encoding: gzip\r\nConnection: Close\r\n\r\n");
}

TEST(Download, JoinsChunksOnlyWhenAllHaveCome)
{
    // Body after the header, and the text it must yield, or null where the reply has to count as
    // incomplete. In the first row 0A announces ten bytes, and these contain "0" and a line end,
    // which must not pass for the last chunk. FFFFFFFFFFFFFFFF overflows 64 bits as soon as
    // anything is added to it, and 10000000000000000 is 2^64, which would wrap to 0 and look like
    // a proper end.
    const std::pair<QByteArray, const char*> cases[] = {
        {"2\r\na\n\r\n0A;name=value\r\n0\r\n3456789\r\n0\r\nTrailer: x\r\n\r\n", "a\n0\r\n3456789"},
        {"0\r\n\r\n", ""},
        {"", nullptr},
        {"2\r\nab\r\n", nullptr},
        {"2\r\nab\r\n0", nullptr},
        {"2\r\nabcd0\r\n\r\n", nullptr},
        {"0x2\r\nab\r\n0\r\n\r\n", nullptr},
        {"FFFFFFFFFFFFFFFF\r\nab\r\n0\r\n\r\n", nullptr},
        {"10000000000000000\r\n\r\n", nullptr}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.first.data());
        const test::CFakeServer server([&](const auto&) {
            // The false Content-Length has to give way to the chunked encoding, and both name and
            // value of that header are matched without regard to case.
            return test::SHttpReply{"HTTP/1.1 200 OK\r\nContent-Length: 1\r\ntransfer-encoding: Chunked\r\n\r\n" +
                                    row.first};
        });
        std::string body;
        const auto result =
            net::http_download(server.url("/").toStdString(), body, {.budget = 60s, .longestSilence = 60s});
        EXPECT_EQ(result, row.second ? net::kHttpOk : net::kHttpIncomplete);
        // The body is compared only where the download is to succeed.
        EXPECT_TRUE(!row.second || body == row.second) << body;
    }
}

TEST(Download, EndsEveryWaitAtACancelOrWhenTheRequestHasHadItsTime)
{
    const test::CSilentNameServer nameServer;
    const test::CUnreachableServer unreachable;
    const test::CFakeServer silent([](const test::SHttpRequest& request) {
        return test::SHttpReply{request.target == "/header" ? "" : "HTTP/1.1 200 OK\r\n\r\nand then", true};
    });
    // One address for each place where a download can hang: resolving the name, connecting,
    // waiting for the header and waiting for the rest of the body.
    for (const QByteArray& address :
         {QByteArray("http://slow.example/"), unreachable.url("/"), silent.url("/header"), silent.url("/body")}) {
        SCOPED_TRACE(address.data());
        const auto elapsed = [&](const net::SDownloadOptions& options) {
            QElapsedTimer clock;
            clock.start();
            std::string body;
            EXPECT_NE(net::http_download(address.toStdString(), body, options), net::kHttpOk);
            return clock.elapsed();
        };
        // Connecting and silence are allowed 20 s here, so a return within 10 s proves that the
        // budget of 300 ms ended the wait.
        EXPECT_LT(elapsed({.budget = 300ms, .connectTimeout = 20s, .longestSilence = 20s}), 10'000);

        std::atomic<bool> cancel = false;
        // Declared after `cancel`, the thread is joined before the flag it writes to is destroyed.
        const std::jthread user([&] {
            std::this_thread::sleep_for(300ms);
            cancel = true;
        });
        // With a budget of 60 s, only the flag can end the wait this early.
        EXPECT_LT(elapsed({.budget = 60s, .connectTimeout = 20s, .longestSilence = 20s, .cancel = &cancel}), 10'000);
    }
}

TEST(Download, TriesTheNextAddressWhileTheFirstIsSilent)
{
    const test::CUnreachableServer silent;
    const auto port = quint16(QUrl(silent.url("/")).port());
    QTcpServer second;
    // A URL has a single port for all addresses of its host, so the second server must listen on
    // the port of the silent one.
    ASSERT_TRUE(second.listen(QHostAddress("127.0.0.2"), port));
    net::CHttpConnection connection;
    const net::SUrl url{"two.example", port, "/"};
    EXPECT_EQ(connection.ConnectHttp(url, QDeadlineTimer(10s)), net::kHttpOk);
    second.close();
    // With the second server gone, its refusal must not hide that the first address never
    // answered: the result is still a timeout.
    EXPECT_EQ(connection.ConnectHttp(url, QDeadlineTimer(1s)), net::kHttpConnectTimedOut);
}

TEST(Download, ReachesTheLastOfAHostsAddresses)
{
    constexpr quint32 kLoopback = 0x7F000001;
    const test::CUnreachableServer silent;
    const auto port = quint16(QUrl(silent.url("/")).port());
    QTcpServer last;
    ASSERT_TRUE(last.listen(QHostAddress(kLoopback + 1), port));
    std::vector<quint32> addresses(7, kLoopback);
    addresses.push_back(kLoopback + 1);
    // A busy machine may stall for longer than a share.
    qintptr socket = -1;
    for (int attempt = 0; attempt < 5 && socket < 0; ++attempt)
        socket = platform::connectTo(addresses, port, QDeadlineTimer(1s), [] { return false; });
    // The socket is a bare descriptor, which the test has to close itself.
    EXPECT_GE(socket, 0);
    ::close(int(socket));
}

TEST(Download, CallsNoBrokenReplyASuccess)
{
    // A reply without a length is complete when the server closes, as in the first row. The 404
    // row carries "200 OK" in another header, which must not be taken for the status. Too few
    // bytes, too many bytes, a length beyond 64 bits, a header without its end and an encoding
    // other than plain chunked all count as failures.
    const std::pair<test::SHttpReply, unsigned> cases[] = {
        {{"HTTP/1.0 200 OK\r\n\r\nno length"}, 0},
        {{"HTTP/1.1 404 Not Found\r\nNote: 200 OK\r\n\r\n"}, 15},
        {{""}, 15},
        {{"HTTP/1.1 200 OK\r\nServer: x\r\n"}, 19},
        {{"HTTP/1.1 200 OK\r\nTransfer-Encoding: gzip, chunked\r\n\r\n0\r\n\r\n"}, 19},
        {{"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nshort"}, 19},
        {{"HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\nlong"}, 19},
        {{"HTTP/1.1 200 OK\r\nContent-Length: 99999999999999999999999\r\n\r\n"}, 19},
        {{"HTTP/1.1 200 OK\r\n\r\nand then", true}, 13}};
    for (const auto& row : cases) {
        const test::CFakeServer server([&](const auto&) { return row.first; });
        std::string body;
        // Only the reply that stays open is meant to run into the silence limit; the others get 60
        // s, so that a slow machine does not turn their result into a timeout.
        const net::SDownloadOptions options{.budget = 60s, .longestSilence = row.first.staysOpen ? 300ms : 60s};
        EXPECT_EQ(net::http_download(server.url("/").toStdString(), body, options), row.second)
            << row.first.bytes.data();
    }
}

} // namespace
