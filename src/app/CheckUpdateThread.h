#pragma once

#include <QThread>

enum class EUpdateCheck {
    UpToDate = 0, ///< or the server cannot be asked
    NewerVersion = 1,
    NoVersionFile = 4,
    NoInstalledVersion = 5,
};

/// Finishes what the last update left to do, then asks the update server for a newer version. Blocks.
EUpdateCheck BeginUpdateDetected();

/// Looks once for a newer version, and notes it in the settings for the next start to offer.
class checkUpdateThread : public QThread
{
public:
    using QThread::QThread;
    /// Waits for a check that is still under way.
    ~checkUpdateThread() override;

protected:
    void run() override;
};
