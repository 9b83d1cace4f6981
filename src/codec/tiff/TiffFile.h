#pragma once

class QString;

namespace codec {

class CRawFile;

/// LibRaw takes most uncompressed TIFF files that name a camera for camera files. This tells a finished picture with
/// a TIFF's suffix from the few cameras' own files of that suffix, which start with a small preview.
bool isFinishedTiff(const QString& path, CRawFile& cameraFile);

} // namespace codec
