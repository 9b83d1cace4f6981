/*
 * Sends a tone-mapping job to the render server and collects the picture that it makes. connect(),
 * send() and awaitReply() belong in this order, each after the one before has succeeded. Pixels go
 * through cache files and shared memory, while the socket carries messages that begin with their
 * length. awaitReply() works through the messages, logging the progress they report, and ends at
 * the first result, whose sizes are checked before pictures are allocated for it.
 */
#include "client/jobs/RenderServerLink.h"

#include "client/jobs/TMOThread.h"
#include "engine/Log.h"
#include "platform/Folders.h"
#include "platform/Peer.h"

#include <QDataStream>
#include <QFile>
#include <QSaveFile>
#include <QSharedMemory>
#include <QtEndian>

namespace ZOR {
namespace {

using namespace renderserver;

// Both ends have to agree on this. From Qt 4.6 on, QDataStream by default writes a float in eight
// bytes like a double, so another version can change the layout of the messages.
constexpr QDataStream::Version kStreamVersion = QDataStream::Qt_4_6;
constexpr int kConnectTimeoutMs = 1000;
// Waiting is cut into slices of this length, and the stop flag is looked at between them.
constexpr int kStopCheckMs = 50;
// A message starts with a big-endian 32-bit length that does not count itself.
constexpr qint64 kSizeField = sizeof(qint32);
/// Messages hold a few numbers and a line of text; pixels never travel over the socket.
constexpr qint32 kLargestMessage = 1 << 20;

// Writes the pixels one picture after another without a header, as the sizes travel in the
// request. QSaveFile replaces the old file only at commit(), so an early return never leaves a
// half-written cache under the name.
bool writeCache(const char* name, const std::vector<pixel::SharedImage>& pictures)
{
    // Unbuffered, because QSaveFile::commit overlooks an error in its own last flush.
    QSaveFile file(platform::cachePath(name));
    if (!file.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
        return false;
    for (const pixel::SharedImage& picture : pictures) {
        // A disk that fills up takes a part.
        if (file.write(picture->imageData, picture->imageSize) != picture->imageSize)
            return false;
    }
    return file.commit();
}

bool readInto(QFile& file, const pixel::SharedImage& picture)
{
    return file.read(picture->imageData, picture->imageSize) == picture->imageSize;
}

void writeLayout(QDataStream& stream, const std::vector<pixel::SharedImage>& pictures)
{
    // Only the first picture is described, together with the count, so the pictures of one cache
    // must share its layout. An empty list is sent as five zeros.
    const IplImage first = pictures.empty() ? IplImage{} : *pictures.front();
    stream << first.imageSize << first.width << first.height << first.depth << static_cast<qint32>(pictures.size());
}

QByteArray requestFor(const SToneJob& job, const std::vector<pixel::SharedImage>& sources, const SRadiance& merged)
{
    QByteArray request;
    QDataStream stream(&request, QIODevice::WriteOnly);
    stream.setVersion(kStreamVersion);
    // The leading zero keeps the place of the length, which is known only at the end. The last
    // flag is true when no earlier merge goes along with the request.
    stream << qint32{0} << false << QStringLiteral("tmo") << job.cmdId << job.path << job.align << job.antiGhost
           << !merged.ratios;
    for (const int value : job.values)
        stream << value;
    // The server reads one value more than the block has.
    stream << qint32{0};
    writeLayout(stream, sources);
    if (merged.ratios) {
        const tomParam& record = merged.record;
        writeLayout(stream, {merged.ratios});
        stream << record.maxLum << record.minLum << record.floorLum << record.evRange << record.lumOffset;
    }
    // The field does not count its own four bytes: a request of 200 bytes in all gets 196.
    qToBigEndian(static_cast<qint32>(request.size() - kSizeField), request.data());
    return request;
}

/// Whether `byteCount` is exactly that of three channels at this size, with rows padded to four bytes.
bool isSizeOf(qint64 byteCount, cv::Size size, int sampleBytes)
{
    // A width of 101 with one-byte samples gives 303 bytes, padded to 304, so at a height of 10
    // only 3040 passes.
    const qint64 row = (qint64{size.width} * 3 * sampleBytes + 3) / 4 * 4;
    // The test for an empty size comes first, because a width of 0 makes `row` 0 and the remainder
    // would divide by it. Dividing, instead of multiplying row by height, keeps huge sizes from
    // overflowing.
    return !size.empty() && byteCount % row == 0 && byteCount / row == size.height;
}

bool readMerged(cv::Size size, qint64 byteCount, SRadiance& merged)
{
    QFile file(platform::cachePath(kMergeCache));
    // `byteCount` is that of the ratios alone. Comparing it with the file first avoids allocating
    // planes for a size that the file cannot fill.
    if (!file.open(QIODevice::ReadOnly) || file.size() < byteCount)
        return false;
    merged.ratios = pixel::createPlanarImage(size, IPL_DEPTH_32F, 3);
    merged.record.lumPlane = pixel::createImage(size, IPL_DEPTH_32F, 1);
    // The order is the one in which send() writes this cache: ratios, then luminance. A file that
    // ends before the luminance plane is complete fails in the second read.
    return readInto(file, merged.ratios) && readInto(file, merged.record.lumPlane);
}

SRenderReply refusal()
{
    return {SOutcome::failure(QStringLiteral("The render server's reply cannot be used"))};
}

} // namespace

void renderserver::removeCaches()
{
    // A file that does not exist is no error here, as the result of the removal is not looked at.
    for (const char* name : {kSourceCache, kMergeCache, kResultCache})
        QFile::remove(platform::cachePath(name));
}

bool CRenderServerLink::connect()
{
    m_socket.connectToServer(kSocket);
    if (!m_socket.waitForConnected(kConnectTimeoutMs)) {
        logSocketError();
    } else if (platform::isPeerSameUser(m_socket.socketDescriptor())) {
        m_log.logMessage("Connect zor server successfully!");
        return true;
    }
    m_log.logMessage("Can not connect to zor server, please start it first.", ELogMessageLevel::Error);
    return false;
}

bool CRenderServerLink::send(const SToneJob& job, const std::vector<pixel::SharedImage>& sources,
                             const SRadiance& merged)
{
    // The caches have to be complete before the request goes out, since the server may open them
    // as soon as it has read it.
    if (!writeCache(kSourceCache, sources))
        return false;
    if (merged.ratios && !writeCache(kMergeCache, {merged.ratios, merged.record.lumPlane}))
        return false;
    // What an earlier job left must not pass for this one's result.
    QFile::remove(platform::cachePath(kResultCache));

    const QByteArray request = requestFor(job, sources, merged);
    if (m_socket.write(request) != request.size() || !m_socket.waitForBytesWritten(kConnectTimeoutMs))
        return false;
    m_log.logMessage("send to server \"tmo\"");
    return true;
}

SRenderReply CRenderServerLink::awaitReply(const std::atomic<bool>& stop)
{
    while (awaitBytes(kSizeField, stop)) {
        const auto size = qFromBigEndian<qint32>(m_socket.read(kSizeField).constData());
        // Checked before the wait below, which would otherwise go on for as many bytes as a wrong
        // length claims.
        if (size < 0 || size > kLargestMessage)
            return refusal();
        if (!awaitBytes(size, stop))
            break;
        if (const std::optional<SRenderReply> reply = handle(m_socket.read(size)))
            return *reply;
    }
    // A stop yields an empty text and logs nothing; a lost link yields the socket's error.
    return {SOutcome::failure(stop ? QString() : logSocketError())};
}

bool CRenderServerLink::awaitBytes(qint64 count, const std::atomic<bool>& stop)
{
    // The bytes at hand are counted before the connection is looked at, so a reply that the server
    // sent just before it closed is still read.
    while (!stop && m_socket.bytesAvailable() < count) {
        if (m_socket.state() != QLocalSocket::ConnectedState)
            return false;
        m_socket.waitForReadyRead(kStopCheckMs);
    }
    return !stop;
}

std::optional<SRenderReply> CRenderServerLink::handle(const QByteArray& message)
{
    QDataStream fields(message);
    fields.setVersion(kStreamVersion);
    QString command;
    qint32 ignored = 0;
    fields >> command >> ignored;

    if (command == "update_tom_result")
        return takeResult(fields);
    if (command == "pipeline_info") {
        QString text;
        qint32 level = 0;
        qint32 channel = 0;
        fields >> text >> level >> channel;
        // The level comes from the socket, so it is forced into 1 to 3 before the cast; a 7
        // becomes 3.
        m_log.logMessage(text, static_cast<ELogMessageLevel>(std::clamp(level, 1, 3)), channel);
    } else {
        m_log.logMessage(QStringLiteral("(TMO Client)receive unsupported command! cmd=%1").arg(command),
                         ELogMessageLevel::Error);
    }
    return {};
}

SRenderReply CRenderServerLink::takeResult(QDataStream& fields)
{
    SRenderReply reply;
    qint32 resultBytes = 0;
    qint32 mergedBytes = 0;
    cv::Size resultSize;
    cv::Size mergedSize;
    fields >> resultBytes >> resultSize.width >> resultSize.height >> mergedBytes;
    // Without a merge the message ends here, so the size and the record may be read only under
    // this condition.
    if (mergedBytes > 0) {
        tomParam& record = reply.merged.record;
        qint32 ignored = 0;
        fields >> mergedSize.width >> mergedSize.height >> ignored;
        fields >> record.maxLum >> record.minLum >> record.floorLum >> record.evRange >> record.lumOffset;
    }
    // The stream keeps its first error, so this one check covers all the reads above.
    if (fields.status() != QDataStream::Ok || !isSizeOf(resultBytes, resultSize, 1))
        return refusal();
    // The size must fit the byte count before readMerged() allocates planes from it.
    if (mergedBytes > 0 &&
        !(isSizeOf(mergedBytes, mergedSize, sizeof(float)) && readMerged(mergedSize, mergedBytes, reply.merged)))
        return refusal();

    reply.picture = readPicture(resultSize, resultBytes);
    return reply.picture ? reply : refusal();
}

pixel::SharedImage CRenderServerLink::readPicture(cv::Size size, qint64 byteCount)
{
    QSharedMemory memory(kResultMemory);
    // The result file is tried only when there is no segment to attach to. A segment that is too
    // small or cannot be locked ends in a refusal.
    if (memory.attach(QSharedMemory::ReadOnly)) {
        // A system may round a segment up to whole pages, so a larger one is accepted.
        if (memory.size() < byteCount || !memory.lock())
            return {};
        pixel::SharedImage picture = pixel::createImage(size, IPL_DEPTH_8U, 3);
        std::memcpy(picture->imageData, memory.constData(), picture->imageSize);
        memory.unlock();
        return picture;
    }

    m_log.logMessage("Unable to create shared memory segment.", ELogMessageLevel::Error);
    QFile file(platform::cachePath(kResultCache));
    if (!file.open(QIODevice::ReadOnly) || file.size() < byteCount)
        return {};
    const pixel::SharedImage picture = pixel::createImage(size, IPL_DEPTH_8U, 3);
    return readInto(file, picture) ? picture : nullptr;
}

// The text is returned as well as logged, because awaitReply() makes it the message of its
// failure.
QString CRenderServerLink::logSocketError()
{
    QString text;
    switch (m_socket.error()) {
    case QLocalSocket::ConnectionRefusedError:
        text = "The connection was refused by the peer. Make sure the fortune server is running, and check that the "
               "host name and port settings are correct.";
        break;
    case QLocalSocket::PeerClosedError:
        text = "The remote host closed!";
        break;
    case QLocalSocket::ServerNotFoundError:
        text = "The host was not found. Please check the host and port settings.";
        break;
    default:
        text = QStringLiteral("The following error occurred: %1.").arg(m_socket.errorString());
    }
    const bool closed = m_socket.error() == QLocalSocket::PeerClosedError;
    m_log.logMessage(text, closed ? ELogMessageLevel::Information : ELogMessageLevel::Error);
    return text;
}

} // namespace ZOR
