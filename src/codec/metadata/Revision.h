#pragma once

#include "codec/ColorTransform.h"

#include <opencv2/core/types.hpp>

/// Making a source's metadata true of the edited, upright picture that is written. Nothing of the unedited picture
/// stays in it: a preview would show what was cropped away.
namespace codec {

struct SWrittenPicture
{
    cv::Size size;
    EColorSpace colorSpace;
    /// Whether the source's count of pixels to the millimetre of its sensor still holds.
    bool hasSourceSize;
};

/// For a whole EXIF segment; empty when it is too damaged to be passed on.
QByteArray revisedExif(QByteArray segment, const SWrittenPicture& picture);

QByteArray revisedXmp(const QByteArray& packet, const SWrittenPicture& picture);

} // namespace codec
