#pragma once

class QString;

namespace codec {

/// Rewrites a JPEG file for the web: at middle quality, with neither side above 1600 pixels and, when it has a
/// profile, converted to the one in `srgbProfilePath`. False when the file was left as it was.
bool prepareForUpload(const QString& path, const QString& srgbProfilePath);

} // namespace codec
