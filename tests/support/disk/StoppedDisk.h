#pragma once

#include <QStringList>

namespace test {

/// A network folder that stops answering: while this lives, every thread that looks at a file below `folder` waits.
///
/// Only the thread that has made it gets through, and what it looked at is noted. The window's thread may look at
/// nothing there. One at a time.
class CStoppedDisk
{
public:
    explicit CStoppedDisk(const QString& folder);
    ~CStoppedDisk();

    QStringList lookedAt() const;
    /// How many threads wait.
    int waiting() const;
};

} // namespace test
