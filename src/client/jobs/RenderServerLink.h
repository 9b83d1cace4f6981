#pragma once

#include "client/WorkerResult.h"
#include "engine/image/TomParam.h"

#include <QLocalSocket>

#include <atomic>
#include <optional>
#include <vector>

namespace ZOR {

class CLog;
struct SToneJob;

/// The names that the render server knows too. The socket is a local one, and the files lie in the cache folder.
namespace renderserver {
inline constexpr const char* kSocket = "zor_server";
inline constexpr const char* kResultMemory = "zor_share_server1";
inline constexpr const char* kSourceCache = "c:\\hdrsource.cache";
inline constexpr const char* kMergeCache = "c:\\hdrmerge.cache";
inline constexpr const char* kResultCache = "c:\\tomresult.cache";

void removeCaches();
} // namespace renderserver

struct SRenderReply
{
    SOutcome outcome = {};
    pixel::SharedImage picture = {};
    /// Empty unless the server has merged.
    SRadiance merged = {};
};

/// One conversation with the external render server (docs/client.md has the messages). Its calls block, and it
/// belongs to the thread that made it. The server's progress and the link's own remarks go to the log.
class CRenderServerLink
{
public:
    explicit CRenderServerLink(CLog& log) : m_log(log) {}

    /// False when nobody listens, or when the listener is another user's.
    bool connect();
    /// False when a cache file or the request could not be written.
    bool send(const SToneJob& job, const std::vector<pixel::SharedImage>& sources, const SRadiance& merged);
    /// Fails when the link is lost, when the reply makes no sense, or once `stop` is set.
    SRenderReply awaitReply(const std::atomic<bool>& stop);

private:
    bool awaitBytes(qint64 count, const std::atomic<bool>& stop);
    /// Nothing for a message other than the result.
    std::optional<SRenderReply> handle(const QByteArray& message);
    SRenderReply takeResult(QDataStream& fields);
    pixel::SharedImage readPicture(cv::Size size, qint64 byteCount);
    QString logSocketError();

    CLog& m_log;
    QLocalSocket m_socket;
};

} // namespace ZOR
