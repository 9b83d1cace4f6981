#include "platform/SafeFile.h"

#include <QFile>
#include <QSaveFile>

#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace platform {

SWriteResult writeFileSafely(const QString& path, QByteArrayView bytes)
{
    return writeFileSafely(path, std::span(&bytes, 1));
}

SWriteResult writeFileSafely(const QString& path, std::span<const QByteArrayView> parts)
{
    // Unbuffered, because QSaveFile::commit overlooks an error in its own last flush.
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
        return {file.errorString()};
    for (QByteArrayView bytes : parts) {
        // On a disk that fills up, only a write that finds no room at all learns the reason.
        while (!bytes.isEmpty()) {
            const qint64 written = file.write(bytes.data(), bytes.size());
            if (written <= 0)
                return {file.errorString()};
            bytes = bytes.sliced(written);
        }
    }
    if (::fdatasync(file.handle()) != 0 && errno != EINVAL)
        return {qt_error_string(errno)};
    if (!file.commit())
        return {file.errorString()};
    return {};
}

bool flushDisk(const QString& folder)
{
    const int opened = ::open(QFile::encodeName(folder).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool isFlushed = ::syncfs(opened) == 0;
    if (opened >= 0)
        ::close(opened);
    return isFlushed;
}

void letOthersReadNewFiles()
{
    const mode_t strict = ::umask(0);
    ::umask(strict & (S_IWGRP | S_IWOTH));
}

} // namespace platform
