#include "online/ReportInfo.h"
#include "online/UsageRecorder.h"
#include "support/Files.h"
#include "support/Wait.h"
#include "support/net/FakeServer.h"

#include <QElapsedTimer>
#include <QRegularExpression>
#include <gtest/gtest.h>

#include <thread>

using namespace online;

class Usage : public testing::Test
{
protected:
    void run(
        const char* url, const std::function<void()>& work = [] {})
    {
        initWithEnvInfo(qPrintable(folder.path()), url, {"0A:0B", "Some CPU", "2048", "MV_10_6", "Name", "1.0.0-web"});
        work();
        closeReporter();
    }

    /// The record file, with the start times and running times that look right masked.
    QString records() const
    {
        return QString(test::contentsOf(path))
            .replace(QRegularExpression(R"("\d{4}-\d\d-\d\d \d\d:\d\d:\d\d")"), "DATE")
            .replace(QRegularExpression(R"(time":"\d+")"), "time\":SECONDS");
    }

    test::CTemporaryFolder folder;
    const QString path = folder.path("act_recoder.rec");
};

TEST_F(Usage, AppendsOneRecordForEachRunThatOnlyTheUserCanRead)
{
    act_rpt(7);
    run(nullptr, [] {
        for (const unsigned short code : {202, 4095, 0, 202, 4096, 65535, 202})
            act_rpt(code);
    });
    act_rpt(7);
    run("");

    const auto record = [](const QString& actions) {
        return "\r\n{\r\n\t\"platform\":\"mac_os\",\r\n\t\"mac_add\":\"0A:0B\",\r\n\t\"cpu_id\":\"Some CPU\","
               "\r\n\t\"mem_size\":\"2048\",\r\n\t\"start\":DATE,\r\n\t\"osver\":\"MV_10_6\",\r\n\t\"pname\":\"Name\","
               "\r\n\t\"pver\":\"1.0.0-web\",\r\n\t\"action\":\r\n\t[" +
               actions + "\r\n\t],\r\n\t\"running_time\":SECONDS\r\n};";
    };
    EXPECT_EQ(records(), record("\r\n\t\t\"0|1\",\r\n\t\t\"202|3\",\r\n\t\t\"4095|1\"") + record(""));
    EXPECT_FALSE(QFile::permissions(path) & (QFile::ReadGroup | QFile::ReadOther));
}

TEST_F(Usage, APausedClockStandsUntilTheNextAction)
{
    run("", [] {
        const int before = pauseReporter();
        std::this_thread::sleep_for(std::chrono::seconds(1));
        EXPECT_EQ(pauseReporter(), before);
        act_rpt(4096);
        std::this_thread::sleep_for(std::chrono::seconds(1));
        EXPECT_GT(pauseReporter(), before);
    });
}

TEST_F(Usage, TheNextStartPostsTheRecordsAndEmptiesTheFile)
{
    // Far more than one send takes.
    const QByteArray earlier(8'000'000, 'r');
    folder.write("act_recoder.rec", earlier);
    const test::CFakeServer server([](const auto&) { return test::httpReply(""); });
    run(server.url("/report.php?a=1"), [&] { EXPECT_TRUE(test::waitUntil([&] { return QFile(path).size() == 0; })); });

    ASSERT_TRUE(test::waitUntil([&] { return server.requests().size() == 2; }));
    EXPECT_EQ(server.requests()[0].header,
              "POST /report.php?a=1 HTTP/1.1\r\nAccept: */*\r\nHost: " + server.url("").mid(7) +
                  "\r\nContent-Length: 8000003\r\nContent-Type: application/x-www-form-urlencoded\r\n"
                  "Connection: Close\r\n\r\n");
    EXPECT_TRUE(server.requests()[0].body == "hc=" + earlier);
    // The send at the end is not confirmed, so this run's record stays.
    EXPECT_TRUE(records().startsWith("\r\n{"));
    EXPECT_EQ(server.requests()[1].body, "hc=" + test::contentsOf(path));
}

TEST_F(Usage, KeepsRecordsThatWereNotConfirmed)
{
    for (const test::SHttpReply& reply : {test::httpReply("", "404 Not Found", "X-Note: 200 OK\r\n"),
                                          test::SHttpReply{}, test::SHttpReply{.bytes = "", .staysOpen = true}}) {
        folder.write("act_recoder.rec", "earlier");
        const test::CFakeServer server([&](const auto&) { return reply; });
        run(server.url("/report.php"));
        EXPECT_TRUE(records().startsWith("earlier\r\n{"));
    }
}

TEST_F(Usage, TheEndOfTheRunWaitsForNoServer)
{
    folder.write("act_recoder.rec", "earlier");
    const test::CUnreachableServer unreachable;
    const test::CFakeServer silent([](const auto&) { return test::SHttpReply{.bytes = "", .staysOpen = true}; });
    for (const QByteArray& url : {unreachable.url("/report.php"), silent.url("/report.php")}) {
        QElapsedTimer clock;
        run(url, [&] { clock.start(); });
        EXPECT_LT(clock.elapsed(), 2500) << url.data();
    }
    EXPECT_TRUE(records().startsWith("earlier\r\n{"));
}

TEST_F(Usage, ActionsBecomeTheirCodes)
{
    const std::pair<std::function<void(CReportInfo&)>, const char*> cases[]{
        {[](auto& usage) { usage.reportImageFormat("/a.b/c.JPEG"); }, "101"},
        {[](auto& usage) { usage.reportImageFormat("c.exr"); }, "123"},
        {[](auto& usage) { usage.reportImageFormat("c.fff"); }, "0"},
        {[](auto& usage) { usage.reportImageFormat("c;d.jpg"); }, ""},
        {[](auto& usage) { usage.reportImageFormat("a.tiff;b.jpg;c.jpg"); }, "801 813"},
        {[](auto& usage) { usage.reportImageFormat("a.kdc;b.kdc"); }, "800 830"},
        {[](auto& usage) { usage.reportImageFormat("a.hdr;;;;;"); }, "0 802"},
        {[](auto& usage) { usage.reportImageFormat("/a;b/c;d.png"); }, "103"},
        {[](auto& usage) { usage.reportImageFormat("/a;b/;1.png;/a;b/2;.png"); }, "800 812"},
        {[](auto& usage) { usage.reportMergeImageCount(10); }, "803"},
        {[](auto& usage) { usage.reportImageSize(9'999'999, 1); }, "201"},
        {[](auto& usage) { usage.reportImageSize(5000, 2000); }, "202"},
        {[](auto& usage) { usage.reportMergeImageSize(60'000, 60'000); }, "855"},
        {[](auto& usage) { usage.reportHDRTomType(7); }, "870"},
        {[](auto& usage) { usage.reportRAWTomType(3); }, "703"},
        {[](auto& usage) { usage.reportEffectID(12); }, "312"},
        {[](auto& usage) { usage.reportSpliceColor(3); }, "993"},
    };
    for (const auto& [action, expected] : cases) {
        QFile::remove(path);
        CReportInfo usage;
        run("", std::bind_front(action, std::ref(usage)));
        QStringList codes;
        for (const QRegularExpressionMatch& entry : QRegularExpression(R"("(\d+)\|1")").globalMatch(records()))
            codes << entry.captured(1);
        EXPECT_EQ(codes.join(' '), expected);
    }
}
