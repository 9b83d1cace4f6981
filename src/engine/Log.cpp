#include "engine/Log.h"

#include <QFile>
#include <QTime>

#include <cstdio>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

/// A message passes when its level and the log's detail add up to this.
constexpr int kThreshold = 4;

} // namespace

CLog::CStream::~CStream()
{
    if (!m_sText.isEmpty())
        m_Log.logMessage(m_sText, m_eLevel, m_iChannel);
}

CLog::CStream& CLog::CStream::operator<<(const QString& text)
{
    m_sText += text;
    return *this;
}

CLog::CLog(const QString& name, CBase* base, bool debugOutput, bool suppressFile)
    : CIPEElement(base), m_sName(name), m_bDebugOutput(debugOutput)
{
    if (suppressFile)
        return;
    m_pFile = std::make_unique<QFile>(name);
    if (!m_pFile->open(QIODevice::WriteOnly | QIODevice::Truncate))
        m_pFile.reset();
}

CLog::~CLog() = default;

void CLog::addListener(ILogListener* listener)
{
    const std::scoped_lock lock(m_Mutex);
    m_Listeners.append(listener);
}

void CLog::removeListener(ILogListener* listener)
{
    const std::scoped_lock lock(m_Mutex);
    m_Listeners.removeOne(listener);
}

void CLog::logMessage(const QString& message, ELogMessageLevel level, int channel)
{
    if (static_cast<int>(level) + static_cast<int>(m_eDetail.load()) < kThreshold)
        return;

    const std::scoped_lock lock(m_Mutex);
    // A copy, since a listener may remove itself.
    const QVector<ILogListener*> listeners = m_Listeners;
    for (ILogListener* listener : listeners)
        listener->messageLogged(message, level, channel, m_sName);

    if (!m_bEnabled)
        return;
    if (m_bDebugOutput || channel == kMessageChannel) {
        std::puts(qPrintable(message));
        std::fflush(stdout);
    }
    if (m_pFile)
        writeToFile(message);
}

void CLog::logProgress(int channel, int percent)
{
    logMessage(QString::number(percent), ELogMessageLevel::Information, channel);
}

void CLog::writeToFile(const QString& message)
{
    const QString stamp = m_bTimeStamps ? QTime::currentTime().toString(u"HH:mm:ss: ") : QString();
    m_pFile->write((stamp + message + u"\r\n"_s).toUtf8());
    m_pFile->flush();
}

} // namespace ZOR
