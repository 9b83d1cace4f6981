#include "Target.h"
#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/RawFile.h"
#include "codec/metadata/Metadata.h"
#include "platform/Assert.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"
#include "support/codec/Profiles.h"

#include <opencv2/core.hpp>

namespace {

pixel::UniqueImage converted(codec::SPicture picture, bool eightBit)
{
    if (codec::isFloatColor(picture))
        return eightBit ? codec::toToneMappedImage(std::move(picture)) : codec::toFloatImage(std::move(picture));
    return codec::g_FDib2Ipl(std::move(picture), 0, eightBit);
}

void readPicture(const QByteArray& input)
{
    constexpr int kThumbnailSide = 20;
    // Without this one, in the current folder, no picture's own profile would be put to use.
    static const QString srgb = fuzz::write("bin/sRGB.icc", test::profileOf(test::EProfile::Matrix));
    // With its suffix, a TIFF file is not taken for a camera's.
    const QString path = fuzz::write("picture.tif", input);
    try {
        codec::loadMetadata(path);
    } catch (const codec::SReaderLost&) {
        // The sandbox has no reader of camera files, and so refuses what may be one.
    }
    codec::SPicture thumbnail = codec::loadReducedPreview(path, kThumbnailSide);
    SOLVANE_ASSERT(!thumbnail || thumbnail.fullSize == codec::pictureSizeOf(path));
    converted(std::move(thumbnail), true);
    converted(codec::g_loadFDib(path, true), false);
    converted(codec::g_loadFDib(path, false), false);
}

/// Uncompressed, so that changes reach the profile.
QByteArray tiffWith(test::EProfile profile)
{
    constexpr int kProfile = 34675;
    return test::tiffOf(test::gradient(4, 3)).blob(kProfile, test::profileOf(profile)).file();
}

/// Two strips and two unknown tags, each pair in one place.
QByteArray sharingTiff()
{
    constexpr int kPlace = 8;
    test::CTiffBuilder tiff;
    tiff.strip(8, 2, 1, 8, 1, {}).longs(273, {kPlace, kPlace}).longs(278, {1}).longs(279, {8, 8});
    QByteArray file = tiff.blob(40'000, "12345678").blob(40'001, "12345678").file();
    const qsizetype second = file.lastIndexOf(QByteArray::fromHex("419C 0700 08000000"));
    return file.replace(second + 8, 4, file.mid(second - 4, 4));
}

QByteArrayList pictureSeeds()
{
    const cv::Mat picture = test::gradient(32, 24);
    return {
        test::cameraJpeg(picture),
        test::encoded(picture, "PNG"),
        test::encoded(picture, "BMP"),
        test::withCameraFacts(test::tiffOf(picture)).file(),
        sharingTiff(),
        tiffWith(test::EProfile::Matrix),
        tiffWith(test::EProfile::Table),
        tiffWith(test::EProfile::FloatTable),
        tiffWith(test::EProfile::Grey),
        tiffWith(test::EProfile::Link),
        "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y 1 +X 2\n\x80\x40\x20\x80\x20\x40\x80\x81",
        QByteArray::fromHex("474946383961 0200 0100 80 00 00 000000FFFFFF 2C 0000 0000 0200 0100 00 02 02 4C0A 00 3B"),
        QByteArray(2048, 0) + "PCD_IPI"};
}

const fuzz::CRegistration kPictures("picture", {readPicture, pictureSeeds});

} // namespace
