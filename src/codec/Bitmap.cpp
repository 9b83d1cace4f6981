/*
 * Copies OpenCV pictures into FreeImage bitmaps, turns bitmaps and carries their profiles.
 * scanLinesOf gives the other functions direct access to a bitmap's memory, whose rows run from
 * the bottom up, so bitmapOf fills them in reverse and upright adapts its mirrors.
 */
#include "codec/Bitmap.h"

#include "codec/Orientation.h"
#include "pixel/Bands.h"
#include "platform/Assert.h"

#include <FreeImage.h>
#include <opencv2/imgproc.hpp>

namespace codec {

void SBitmapDeleter::operator()(FIBITMAP* bitmap) const
{
    FreeImage_Unload(bitmap);
}

cv::Size sizeOf(FIBITMAP* bitmap)
{
    return {int(FreeImage_GetWidth(bitmap)), int(FreeImage_GetHeight(bitmap))};
}

cv::Mat scanLinesOf(FIBITMAP* bitmap, int type)
{
    SOLVANE_ASSERT(FreeImage_GetBPP(bitmap) == 8U * CV_ELEM_SIZE(type));
    // The matrix owns nothing, so the bitmap has to outlive it. The pitch is passed because
    // FreeImage pads rows to 4 bytes: five 24-bit pixels take 15 bytes, but their row takes 16.
    return {sizeOf(bitmap), type, FreeImage_GetBits(bitmap), FreeImage_GetPitch(bitmap)};
}

Bitmap bitmapOf(const cv::Mat& picture, EOrder order)
{
    const bool isGrey = picture.channels() == 1;
    const FREE_IMAGE_TYPE deep = isGrey ? FIT_UINT16 : FIT_RGB16;
    const FREE_IMAGE_TYPE floats = isGrey ? FIT_FLOAT : FIT_RGBF;
    const FREE_IMAGE_TYPE type = picture.depth() == CV_8U ? FIT_BITMAP : picture.depth() == CV_16U ? deep : floats;
    Bitmap bitmap(picture.empty() ? nullptr
                                  : FreeImage_AllocateT(type, picture.cols, picture.rows, int(8 * picture.elemSize())));
    if (!bitmap)
        return {};
    const cv::Mat lines = scanLinesOf(bitmap.get(), picture.type());
    // The bitmap holds 8-bit colour as BGR but 16-bit and float colour as RGB, so the same `order`
    // can need a swap at one depth and none at another.
    const bool swapped = !isGrey && order != (type == FIT_BITMAP ? EOrder::Bgr : EOrder::Rgb);
    pixel::forEachRow(picture.rows, [&](int y) {
        const cv::Mat line = lines.row(picture.rows - 1 - y);
        if (swapped)
            cv::cvtColor(picture.row(y), line, picture.channels() == 4 ? cv::COLOR_RGBA2BGRA : cv::COLOR_RGB2BGR);
        else
            picture.row(y).copyTo(line);
    });
    return bitmap;
}

Bitmap upright(Bitmap stored, int flip)
{
    if (!stored || flip == 0)
        return stored;
    const unsigned bits = FreeImage_GetBPP(stored.get());
    const int type = CV_8UC(int(bits / 8));
    // The bottom row, which comes first here, becomes a side when rows and columns change places.
    const int mirrors = flip & Transpose ? flip ^ Transpose ^ MirrorRows ^ MirrorColumns : flip;
    // With Transpose alone, both mirrors come first, because the turned bitmap is stored bottom up
    // too; Transpose with both mirrors needs none beforehand.
    const cv::Mat lines = upright(scanLinesOf(stored.get(), type), mirrors);
    if (!(flip & Transpose))
        return stored;
    // A bitmap 600 wide and 400 high needs one 400 wide and 600 high.
    Bitmap turned(FreeImage_Allocate(lines.rows, lines.cols, int(bits)));
    if (turned)
        cv::transpose(lines, scanLinesOf(turned.get(), type));
    return turned;
}

QByteArray profileOf(FIBITMAP* bitmap)
{
    const FIICCPROFILE* profile = FreeImage_GetICCProfile(bitmap);
    // The bytes are copied, so the result outlives the bitmap.
    return profile && profile->data ? QByteArray(static_cast<const char*>(profile->data), profile->size) : QByteArray();
}

void attachProfile(FIBITMAP* bitmap, const QByteArray& profile)
{
    if (!profile.isEmpty())
        FreeImage_CreateICCProfile(bitmap, const_cast<char*>(profile.constData()), profile.size());
}

} // namespace codec
