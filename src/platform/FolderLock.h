#pragma once

#include <QString>

namespace platform {

/// Keeps other processes, whoever runs them, from holding the same folder. The system ends it with the process.
class CFolderLock
{
public:
    /// Does not wait.
    explicit CFolderLock(const QString& folder);
    ~CFolderLock();
    Q_DISABLE_COPY_MOVE(CFolderLock)

    [[nodiscard]] bool isHeldByAnother() const { return m_bHeldByAnother; }

private:
    int m_iFolder;
    bool m_bHeldByAnother;
};

} // namespace platform
