/*
 * Maps a picture path to one file in a flat cache folder and decodes that file into an image.
 * Reading is guarded in steps: the header is checked against the bytes on disk before the pixels
 * are read. Clearing walks the same folder from the bottom up.
 */
#include "ui/shell/strip/ThumbnailCache.h"

#include "platform/Folders.h"

#include <QDataStream>
#include <QDir>

namespace thumbnail_cache {
namespace {

void deleteDir(const QString& path)
{
    const auto everything = QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot;
    for (const QFileInfo& entry : QDir(path).entryInfoList(everything)) {
        if (entry.isDir() && !entry.isSymLink())
            deleteDir(entry.filePath());
        else
            QFile::remove(entry.filePath());
    }
}

} // namespace

QString folder()
{
    return platform::cachePath("tessalytemp");
}

QString pathFor(const QString& picturePath)
{
    const QFileInfo picture(picturePath);
    // A picture named a.b.jpg gives a.bjpg.tn, because the dot before the suffix is not kept.
    return folder() + '/' + picture.completeBaseName() + picture.suffix() + ".tn";
}

QImage read(const QString& picturePath)
{
    QFile file(pathFor(picturePath));
    if (!file.open(QIODevice::ReadOnly))
        return {};
    qint32 width = 0;
    qint32 height = 0;
    qint32 byteCount = 0;
    QDataStream(&file) >> width >> height >> byteCount;

    // Three bytes a pixel, rounded up to a multiple of four: a width of 5 needs 15 bytes and gets
    // 16. The sum is done in 64 bits, so a huge width cannot overflow it.
    const qint64 rowBytes = (qint64{width} * 3 + 3) / 4 * 4;
    // The width test must come first, since it keeps rowBytes above zero for the division.
    // Dividing the byte count, rather than multiplying rowBytes by height, avoids another
    // overflow.
    if (width <= 0 || height <= 0 || byteCount / rowBytes < height || byteCount > file.bytesAvailable())
        return {};
    const QByteArray bytes = file.read(byteCount);
    if (bytes.size() != byteCount)
        return {};
    const auto* pixels = reinterpret_cast<const uchar*>(bytes.constData());
    // The image only borrows the bytes, which end with this function. Swapping the colours makes a
    // copy with its own memory, so the result may outlive them.
    return QImage(pixels, width, height, rowBytes, QImage::Format_RGB888).rgbSwapped();
}

void clear()
{
    // When the cache folder itself is a link, nothing is removed.
    if (!QFileInfo(folder()).isSymLink())
        deleteDir(folder());
}

} // namespace thumbnail_cache
