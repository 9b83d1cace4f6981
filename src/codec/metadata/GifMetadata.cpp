/*
 * Collects a GIF's comments under numbered keywords, Comment0 to Comment99. Later ones are
 * dropped, so a file with countless comments cannot fill the map.
 */
#include "codec/formats/GifFile.h"
#include "codec/metadata/MetadataReaders.h"

namespace codec {

SMetadata readGifMetadata(const SReading& reading)
{
    constexpr size_t kMostComments = 100;
    SMetadata metadata;
    visitGif(reading.file, {.comment = [&](const QByteArray& text) {
                 if (const size_t count = metadata.comments.size(); count < kMostComments)
                     metadata.comments["Comment" + QByteArray::number(qsizetype(count))] = text;
             }});
    return metadata;
}

} // namespace codec
