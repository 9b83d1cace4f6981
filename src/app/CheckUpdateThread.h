#pragma once

#include <QThread>

#include <atomic>

enum class EUpdateCheck {
    UpToDate = 0,
    NewerVersion = 1,
    NoAnswer = 2,
    NoVersionFile = 4,
    NoInstalledVersion = 5,
};

/// Finishes what the last update left to do, then asks the update server for a newer version. Blocks.
/// Another thread may set `cancel`, after which the server is no longer waited for.
EUpdateCheck BeginUpdateDetected(const std::atomic<bool>* cancel = nullptr);

/// Looks once for a newer version, and notes in the settings whether the next start is to offer one.
class checkUpdateThread : public QThread
{
public:
    using QThread::QThread;
    ~checkUpdateThread() override;

    /// Ends without the server's answer. What the last update left to do is finished first.
    void cancel();

protected:
    void run() override;

private:
    std::atomic<bool> m_bCancelled = false;
};
