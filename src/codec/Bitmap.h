#pragma once

#include <QByteArray>
#include <opencv2/core/mat.hpp>

#include <memory>

struct FIBITMAP;

/// A decoded file as FreeImage holds it: rows from the bottom up, with the profile and the metadata.
namespace codec {

struct SBitmapDeleter
{
    void operator()(FIBITMAP* bitmap) const;
};

using Bitmap = std::unique_ptr<FIBITMAP, SBitmapDeleter>;

cv::Size sizeOf(FIBITMAP* bitmap);

/// The rows as they lie in memory, bottom first; `type` is the OpenCV type of a pixel.
cv::Mat scanLinesOf(FIBITMAP* bitmap, int type);

enum class EOrder { Bgr, Rgb };

/// A copy of a picture whose top row comes first: grey or colour in 8 or 16 bits or floats, or 8-bit colour with
/// alpha. Null for an empty one.
Bitmap bitmapOf(const cv::Mat& picture, EOrder order);

/// Turned by `EFlip` steps, which may lose the profile.
Bitmap upright(Bitmap stored, int flip);

/// Empty when there is none.
QByteArray profileOf(FIBITMAP* bitmap);
void attachProfile(FIBITMAP* bitmap, const QByteArray& profile);

} // namespace codec
