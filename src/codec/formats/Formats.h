#pragma once

#include "codec/formats/Readers.h"
#include "codec/metadata/Metadata.h"

class QFile;

namespace codec {

/// A format that we read. The table of them is in the source; a new one is a row there.
struct SFormat
{
    SPicture (*read)(const SReading& reading);
    SMetadata (*readMetadata)(const SReading& reading);
};

/// By the file's contents; null when they are of no format that we read. `file` is open, and at its start afterwards.
/// `cameraFile` is the same one, and throws `SReaderLost` if it cannot tell whether it is a camera's.
const SFormat* formatOf(QFile& file, CRawFile& cameraFile);

/// Many camera files are TIFF files as far as their first bytes go.
bool isRaw(const SFormat* format);

} // namespace codec
