#include "engine/CodecSession.h"

#include "codec/MessageHandler.h"
#include "engine/Log.h"

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

/// Held while a session begins or ends.
std::mutex g_sessionMutex;
/// Guards the logs. It is never held while the library is called, as the library calls back into it.
std::mutex g_logMutex;
std::vector<CLog*> g_logs;

void onPictureFileMessage(const QString& formatName, const QString& message)
{
    const std::scoped_lock lock(g_logMutex);
    if (g_logs.empty())
        return;
    CLog& log = *g_logs.front();
    const QString stars(23, u'*');
    const QString title = stars + " Picture File Error "_L1 + stars;
    log.logMessage(u'\n' + title);
    if (!formatName.isEmpty())
        log.logMessage(u"\t%1 Format"_s.arg(formatName));
    log.logMessage(message);
    log.logMessage(QString(title.size(), u'*') + u'\n');
}

} // namespace

CCodecSession::CCodecSession(CLog& log) : m_Log(log)
{
    const std::scoped_lock session(g_sessionMutex);
    if (g_logs.empty())
        codec::setMessageHandler(onPictureFileMessage);
    const std::scoped_lock lock(g_logMutex);
    g_logs.push_back(&log);
}

CCodecSession::~CCodecSession()
{
    const std::scoped_lock session(g_sessionMutex);
    const std::scoped_lock lock(g_logMutex);
    std::erase(g_logs, &m_Log);
}

} // namespace ZOR
