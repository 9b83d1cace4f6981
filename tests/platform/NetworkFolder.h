#pragma once

#include <QString>

#include <optional>
#include <sys/types.h>

namespace test {

struct SServer
{
    enum EUpload {
        OnClose,
        /// As in GNOME's folders, which say nothing of a failure.
        OnRead,
    };

    EUpload upload;
    /// For each file, of which it keeps what fits.
    off_t room;
    /// What it gives for the length of a file while that is read, instead of the truth.
    std::optional<off_t> answerLength = {};
    /// Whether a signal interrupts whatever waits for it, once.
    bool isInterrupted = false;
};

/// While it lives, `folder` is a network folder. One at a time.
class CNetworkFolder
{
public:
    CNetworkFolder(const QString& folder, const SServer& server);
    ~CNetworkFolder();
};

} // namespace test
