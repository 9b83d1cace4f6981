#pragma once

#include "reader/Protocol.h"

#include <span>

namespace codec {

/// Mends the EXIF segment that LibRaw makes up for a preview without one: it puts garbage for the hemispheres,
/// zeros for what the camera did not record, and its own name for the camera's software.
void mendMadeUpExif(std::span<char> segment, const reader::SShot& shot);

} // namespace codec
