#pragma once

#include "engine/IPEElement.h"

#include <QString>
#include <QVector>

#include <atomic>
#include <memory>
#include <mutex>

class QFile;

namespace ZOR {

enum class ELogMessageLevel { Information = 1, Warning = 2, Error = 3 };

/// The least important messages that a log lets pass.
enum class ELoggingLevel { Errors = 1, Warnings = 2, Everything = 3 };

/// What a message is about; the client hands most of them on to the window. Ordinary messages use channel 0. On the
/// others the text is a percentage of that kind of work, unless it says otherwise here.
enum ELogChannel : int {
    kMessageChannel = 0,
    kImportChannel = 1,
    kMergeChannel = 2,
    kToneMappingChannel = 3,
    kNoiseChannel = 4,
    kEnhanceChannel = 5,
    kAlignmentChannel = 9,
    kCreativeChannel = 10,     ///< An empty text: an effect, frame or blur has begun.
    kWhiteBalanceChannel = 10, ///< "temperature,tint" in slider units.
};

class ILogListener
{
public:
    virtual ~ILogListener() = default;
    /// Called on the thread that logs, one message at a time.
    virtual void messageLogged(const QString& message, ELogMessageLevel level, int channel, const QString& logName) = 0;
};

/// Carries an engine's messages and progress to its listeners, standard output and, if asked, a file.
/// Any thread may use it.
class CLog : public CIPEElement
{
public:
    /// Collects text and logs it as one message when it goes out of scope.
    class CStream
    {
    public:
        CStream(CLog& log, ELogMessageLevel level, int channel) : m_Log(log), m_eLevel(level), m_iChannel(channel) {}
        ~CStream();
        Q_DISABLE_COPY_MOVE(CStream)
        CStream& operator<<(const QString& text);

    private:
        CLog& m_Log;
        ELogMessageLevel m_eLevel;
        int m_iChannel;
        QString m_sText;
    };

    /// Unless the file is suppressed, the name is also the path of the file, which starts empty.
    CLog(const QString& name, CBase* base, bool debugOutput, bool suppressFile);
    ~CLog() override;

    void setLogDetail(ELoggingLevel level) { m_eDetail = level; }
    void setTimeStampEnabled(bool on) { m_bTimeStamps = on; }
    /// Whether progress is echoed on standard output too.
    void setDebugOutputEnabled(bool on) { m_bDebugOutput = on; }

    void addListener(ILogListener* listener);
    /// Once this returns, the listener is not being called on another thread. An unknown one is ignored.
    void removeListener(ILogListener* listener);

    void logMessage(const QString& message, ELogMessageLevel level = ELogMessageLevel::Information,
                    int channel = kMessageChannel);
    void logProgress(int channel, int percent);
    CStream stream(ELogMessageLevel level, int channel) { return {*this, level, channel}; }

    /// False silences standard output and the file. Listeners still hear everything.
    std::atomic<bool> m_bEnabled = true;

private:
    void writeToFile(const QString& message);

    const QString m_sName;
    std::unique_ptr<QFile> m_pFile;
    std::atomic<ELoggingLevel> m_eDetail = ELoggingLevel::Warnings;
    std::atomic<bool> m_bDebugOutput;
    std::atomic<bool> m_bTimeStamps = true;
    QVector<ILogListener*> m_Listeners;
    std::recursive_mutex m_Mutex;
};

} // namespace ZOR
