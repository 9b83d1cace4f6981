#pragma once

#include <QByteArray>
#include <QString>

#include <atomic>

namespace platform {

/// Shell commands that are to be run one after the other, and gone on with after an interruption. Each is a line of a
/// file, with another line below it for the mark that it has ended. Only those can open the file who may write its
/// folder.
class CCommandFile
{
public:
    explicit CCommandFile(const QString& path);
    ~CCommandFile();
    Q_DISABLE_COPY_MOVE(CCommandFile)

    /// Replaces the text, also on the disk.
    [[nodiscard]] bool write(const QByteArray& text);

    /// Waits for the command that a killed program may have left running. False after a cancel, or without a file.
    [[nodiscard]] bool takeOver(const std::atomic<bool>* cancel);
    [[nodiscard]] QByteArray text() const;

    /// Puts a plus sign at `place`, where something else stands, so that it works on a full disk too.
    [[nodiscard]] bool mark(qint64 place);

    /// Runs the line that begins at `start`, and marks the `place` behind it once the command has ended, even if this
    /// program is killed before. False when the command could not be started or marked, or after a cancel, which leaves
    /// it running.
    [[nodiscard]] bool run(qint64 start, qint64 place, const QString& folder,
                           const std::atomic<bool>* cancel = nullptr);

private:
    int m_iFile;
};

} // namespace platform
