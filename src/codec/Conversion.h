#pragma once

#include "codec/Picture.h"

#include <functional>
#include <optional>

/// From decoded files to the engine's pictures: interleaved BGR without alpha. Each takes the picture over, so that it
/// can work in its memory, gives null for none or one of a type that it does not know, and throws when memory runs out.
namespace codec {

/// For pictures of whole numbers. 16-bit colour stays 16-bit unless `eightBit` is set. With a rendering `intent`,
/// colours are converted from the embedded profile to sRGB where both can be read.
pixel::UniqueImage g_FDib2Ipl(SPicture picture, std::optional<int> intent, bool eightBit);

bool isFloatColor(const SPicture& picture);

/// Keeps the values of a float picture. Samples that are not numbers become 0, infinite ones the largest finite.
pixel::UniqueImage toFloatImage(SPicture picture);

/// An 8-bit impression of a float picture.
pixel::UniqueImage toToneMappedImage(SPicture picture);

/// Applies the sRGB curve to the linear 16-bit picture of a camera file; `progress` hears of 50 and 70 percent.
pixel::UniqueImage toGammaEncodedImage(SPicture picture, const std::function<void(int)>& progress);

/// For 16-bit pictures.
pixel::UniqueImage toEightBits(const IplImage* image);

/// Keeps grey and transparency: one, three or four 8-bit channels, and no colour conversion.
pixel::UniqueImage toPlainImage(SPicture picture);

} // namespace codec
