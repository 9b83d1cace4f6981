#pragma once

#include <QString>

namespace platform {

/// Keeps other processes, whoever runs them, from holding the same folder. The system ends it with the process.
/// It is a lock on the file "update.lock" in the folder.
class CFolderLock
{
public:
    /// Waits for a second at most, because a holder that was killed while it started another program leaves the lock
    /// to that one for a moment.
    explicit CFolderLock(const QString& folder);
    ~CFolderLock();
    Q_DISABLE_COPY_MOVE(CFolderLock)

    /// Neither this nor `isHeldByAnother` is true for a user who may not write the folder.
    [[nodiscard]] bool isHeld() const { return m_iFile >= 0 && !m_bHeldByAnother; }
    [[nodiscard]] bool isHeldByAnother() const { return m_bHeldByAnother; }

private:
    int m_iFile;
    bool m_bHeldByAnother = false;
};

} // namespace platform
