#include "codec/Bitmap.h"

#include "platform/Assert.h"

#include <FreeImage.h>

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
    return {sizeOf(bitmap), type, FreeImage_GetBits(bitmap), FreeImage_GetPitch(bitmap)};
}

QByteArray profileOf(FIBITMAP* bitmap)
{
    const FIICCPROFILE* profile = FreeImage_GetICCProfile(bitmap);
    return profile && profile->data ? QByteArray(static_cast<const char*>(profile->data), profile->size) : QByteArray();
}

void attachProfile(FIBITMAP* bitmap, const QByteArray& profile)
{
    if (!profile.isEmpty())
        FreeImage_CreateICCProfile(bitmap, const_cast<char*>(profile.constData()), profile.size());
}

} // namespace codec
