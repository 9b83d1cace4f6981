/*
 * Feeds arbitrary bytes to the readers of replies: the HTTP client through a fake server, the
 * joiner of chunks, the API parser and the render server's link through a local socket. Each
 * reader is paired with a function that gives seeds, and the constants at the end register both
 * under a name during static initialization. What is asserted has to hold for any input, so a
 * refused reply passes as well as a good one.
 */
#include "Target.h"
#include "client/jobs/RenderServerLink.h"
#include "engine/Log.h"
#include "net/Chunks.h"
#include "net/Download.h"
#include "online/ApiReply.h"
#include "platform/Assert.h"
#include "platform/Folders.h"
#include "platform/SafeFile.h"
#include "support/net/FakeServer.h"

#include <QDataStream>
#include <QFile>
#include <QLocalServer>

#include <ctime>

using namespace std::chrono_literals;

namespace {

void receiveHttpReply(const QByteArray& input)
{
    const test::CFakeServer server([&](const test::SHttpRequest&) { return test::SHttpReply{input}; });
    const net::SDownloadOptions options{
        .budget = 10s, .largestBody = 200, .progress = [](unsigned percent) { SOLVANE_ASSERT(percent <= 100); }};
    std::string body;
    if (net::http_download(server.url("/").toStdString(), body, options) != net::kHttpOk)
        return;
    // The limit of 200 bytes is low enough for a small input to go past it.
    SOLVANE_ASSERT(body.size() <= options.largestBody);
    // A plain body is the tail of the reply. Joined chunks need not be, because their size lines
    // are cut out from between them.
    SOLVANE_ASSERT(input.endsWith(QByteArray::fromStdString(body)) || input.toLower().contains("chunked"));
}

QByteArrayList httpSeeds()
{
    return {test::httpReply("a body").bytes, "HTTP/1.0 200 OK\r\n\r\nno length",
            test::chunkedReply({"a ", "body"}).bytes};
}

void readChunks(const QByteArray& input)
{
    // Joining takes size lines away and adds nothing, so the result cannot outgrow the input. A
    // refusal counts as an empty body.
    SOLVANE_ASSERT(std::ssize(net::joinChunks(input.toStdString()).value_or("")) <= input.size());
}

QByteArrayList chunkSeeds()
{
    // Sizes are hexadecimal, so A announces ten bytes and the whole joins to ab0123456789, past an
    // extension and a trailer.
    return {"2\r\nab\r\nA;name=value\r\n0123456789\r\n0\r\nTrailer: x\r\n\r\n"};
}

void readApiReply(const QByteArray& input)
{
    const online::CApiReply reply(input);
    for (const char* name : {"result", "msg", "token", "album_id"})
        SOLVANE_ASSERT(reply.has(name) || (reply.text(name).isEmpty() && !reply.isString(name)));
    SOLVANE_ASSERT(!reply.albums().contains(QString()));

    // A parser that starts anew at every character takes seconds when the end of the input goes on and on.
    constexpr int kRepeats = 1 << 16;
    constexpr std::clock_t kLimit = CLOCKS_PER_SEC / 2;
    // The last two bytes, 65536 times over, add 128 KiB that go on in whatever state the input
    // ended in.
    const QByteArray endless = input + input.right(2).repeated(kRepeats);
    const std::clock_t start = std::clock();
    const online::CApiReply slow(endless);
    SOLVANE_ASSERT(std::clock() - start < kLimit);
}

QByteArrayList apiSeeds()
{
    return {R"({"result":1,"token":"t\u00e9","msg":null,"album_id":-2.5e3})",
            R"({"result":"-1","album_list":[{"album_id":7,"album_name":"a"},{"album_id":"b"},3]})",
            R"({"a":"\"quoted"})"};
}

void receiveRenderReply(const QByteArray& input)
{
    using namespace ZOR::renderserver;
    for (const char* name : {kResultCache, kMergeCache}) {
        if (const QString path = platform::cachePath(name); !QFile::exists(path))
            SOLVANE_ASSERT(platform::writeFileSafely(path, QByteArray(4096, '\1')));
    }
    QLocalServer server;
    ZOR::CLog log("fuzz", nullptr, false, true);
    log.m_bEnabled = false;
    ZOR::CRenderServerLink link(log);
    // The set-up itself runs inside this assertion. The server has to listen before the link
    // connects, and the connection has to be pending before it can be fetched.
    SOLVANE_ASSERT(server.listen(kSocket) && link.connect() && server.waitForNewConnection(10'000));

    QLocalSocket* peer = server.nextPendingConnection();
    peer->write(input);
    // abort drops what is still buffered, so the bytes are pushed out first.
    peer->flush();
    peer->abort();
    const std::atomic<bool> stop = false;
    const ZOR::SRenderReply reply = link.awaitReply(stop);
    SOLVANE_ASSERT(reply.outcome.ok() == (reply.picture != nullptr));
}

template <typename... Fields>
QByteArray message(const QString& command, const Fields&... fields)
{
    QByteArray body;
    QDataStream stream(&body, QIODevice::WriteOnly);
    stream.setVersion(QDataStream::Qt_4_6);
    ((stream << command << 0) << ... << fields);
    QByteArray size;
    QDataStream(&size, QIODevice::WriteOnly) << qint32(body.size());
    return size + body;
}

QByteArrayList renderSeeds()
{
    // The first seed holds two messages back to back.
    return {message("pipeline_info", QString("50"), 1, 3) + message("update_tom_result", 24, 4, 2, 0),
            message("update_tom_result", 24, 4, 2, 96, 4, 2, 0, 4.f, 1.f, 0.f, 2.f, 0.f)};
}

const fuzz::CRegistration kHttpReplies("http-reply", {receiveHttpReply, httpSeeds});
const fuzz::CRegistration kChunks("http-chunks", {readChunks, chunkSeeds});
const fuzz::CRegistration kApiReplies("api-reply", {readApiReply, apiSeeds});
const fuzz::CRegistration kRenderReplies("render-reply", {receiveRenderReply, renderSeeds});

} // namespace
