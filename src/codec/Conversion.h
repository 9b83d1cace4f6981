#pragma once

#include "codec/Bitmap.h"
#include "pixel/Image.h"

#include <functional>
#include <optional>

/// From decoded bitmaps to the engine's pictures: interleaved BGR, top row first, without alpha. Each gives null
/// for a null bitmap or one of a type that it does not know, and throws when memory runs out.
namespace codec {

/// For integer bitmaps. 16-bit colour stays 16-bit unless `eightBit` is set. With a rendering `intent`, colours
/// are converted from the embedded profile to sRGB where both can be read.
pixel::UniqueImage g_FDib2Ipl(FIBITMAP* bitmap, std::optional<int> intent, bool eightBit);

bool isFloatColor(FIBITMAP* bitmap);

/// Keeps the values of a float bitmap. Samples that are not numbers become 0, infinite ones the largest finite.
pixel::UniqueImage toFloatImage(FIBITMAP* bitmap);

/// An 8-bit impression of a float bitmap.
pixel::UniqueImage toToneMappedImage(FIBITMAP* bitmap);

/// Applies the sRGB curve to the linear 16-bit bitmap of a camera file; `progress` hears of 50 and 70 percent.
pixel::UniqueImage toGammaEncodedImage(FIBITMAP* bitmap, const std::function<void(int)>& progress);

/// For 16-bit pictures.
pixel::UniqueImage toEightBits(const IplImage* image);

/// Keeps grey and transparency: one, three or four 8-bit channels, and no colour conversion.
pixel::UniqueImage toPlainImage(FIBITMAP* bitmap);

} // namespace codec
