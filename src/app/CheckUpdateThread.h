#pragma once

#include "net/VersionFile.h"

#include <QThread>

#include <atomic>

enum class EUpdateCheck {
    UpToDate = 0,
    NewerVersion = 1,
    NoAnswer = 2,
    NoVersionFile = 4,
    NoInstalledVersion = 5,
};

/// Finishes what an interrupted update has left to do, then asks the update server for a newer version, and gives the
/// newest. Blocks. Another thread may set `cancel`, after which it soon returns.
EUpdateCheck BeginUpdateDetected(const std::atomic<bool>* cancel = nullptr, net::VERSION* newest = nullptr);

/// Looks once for a newer version, and notes in the settings whether the next start is to offer one.
class checkUpdateThread : public QThread
{
public:
    using QThread::QThread;
    ~checkUpdateThread() override;

    /// Ends without the server's answer. What is still left of an interrupted update waits for the next start.
    void cancel();

protected:
    void run() override;

private:
    std::atomic<bool> m_bCancelled = false;
};
