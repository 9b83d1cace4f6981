#pragma once

// FIRST CUT

#include <QThread>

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
