#pragma once

#include "platform/SafeFile.h"

#include <cstdint>
#include <span>

struct IplImage;

/// Radiance ".hdr" files. Any thread may write one.
namespace codec {

/// Writes a merged picture: `ratios` has three float planes (blue, green, red, each divided by the luminance) and
/// `luminance` one of the same size. A failure leaves an existing file as it was.
platform::SWriteResult saveHdr(const IplImage* ratios, const QString& path, const IplImage* luminance);

/// Appends the run-length coding of one component of one row.
void RGBE_WriteBytes_RLE(QByteArray& file, std::span<const uint8_t> bytes);

} // namespace codec
