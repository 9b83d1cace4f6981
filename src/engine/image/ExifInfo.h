#pragma once

#include "codec/ExifInfo.h"

namespace ZOR {

/// The EXIF summary of an imported picture.
struct _ExifInfo : codec::SExifInfo
{};

} // namespace ZOR
