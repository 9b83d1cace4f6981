/*
 * Loads the metadata of a picture file of any known format. `loadMetadata` finds the format, lets
 * its reader fill an `SMetadata`, and then evens out the texts: XMP becomes UTF-8, and comments
 * end at their first zero.
 */
#include "codec/metadata/Metadata.h"

#include "codec/RawFile.h"
#include "codec/formats/Formats.h"

#include <QFile>
#include <QFileInfo>
#include <QStringDecoder>
#include <opencv2/core.hpp>

#include <cmath>

namespace codec {
namespace {

/// Older files may hold it in UTF-16.
QByteArray inUtf8(const QByteArray& xmp)
{
    const auto encoding = QStringConverter::encodingForData(xmp, u'<').value_or(QStringConverter::Utf8);
    // Building the result from a plain pointer cuts it at the first zero.
    if (encoding == QStringConverter::Utf8)
        return xmp.constData();
    return QString(QStringDecoder(encoding)(xmp)).toUtf8().constData();
}

} // namespace

int dotsPerMeterOf(double dots, double unit)
{
    // Halves round up; 300 dots to the inch give 11811.02, hence 11811.
    return cv::saturate_cast<int>(std::floor(dots / unit + 0.5));
}

SMetadata loadMetadata(const QString& path)
try {
    QFile file(path);
    if (!QFileInfo(path).isFile() || !file.open(QIODevice::ReadOnly))
        return {};
    CRawFile cameraFile(path);
    const SFormat* format = formatOf(file, cameraFile);
    SMetadata metadata = format && format->readMetadata
                             ? format->readMetadata({.file = file, .path = path, .cameraFile = &cameraFile})
                             : SMetadata();
    metadata.xmp = inUtf8(metadata.xmp);
    for (auto& [keyword, text] : metadata.comments)
        text.truncate(qsizetype(qstrlen(text)));
    return metadata;
} catch (const SReaderLost&) {
    // This handler has to stand before the general one, which would turn a lost reader into empty
    // metadata.
    throw;
} catch (const std::exception&) {
    return {};
}

} // namespace codec
