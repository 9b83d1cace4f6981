/*
 * Builds picture files in memory: JPEG files with Exif and a colour profile, TIFF files, and DNG
 * files with embedded previews. Qt encodes the plain pictures, and CTiffBuilder gathers the tags
 * for TIFF, Exif and DNG alike. dngOf draws on most of the rest: it turns a scene into sensor
 * values, adds the tags needed to develop them, and can embed a preview made by the other
 * functions.
 */
#include "support/codec/PictureFiles.h"

#include "support/Pictures.h"

#include <QBuffer>
#include <QImage>
#include <opencv2/imgproc.hpp>

#include <cmath>

namespace test {
namespace {

enum ETag {
    SubfileType = 254,
    Compression = 259,
    Make = 271,
    Model = 272,
    Orientation = 274,
    DateTime = 306,
    Artist = 315,
    SubDirectory = 330,
    ExtraSamples = 338,
    SampleFormat = 339,
    CfaSize = 33421,
    CfaPattern = 33422,
    ExposureTime = 33434,
    FNumber = 33437,
    ExifDirectory = 34665,
    Iso = 34855,
    FocalLength = 37386,
    DngVersion = 50706,
    WhiteLevel = 50717,
    ColorMatrix = 50721,
    AsShotNeutral = 50728,
};
enum EPhotometric { Grey = 1, Rgb = 2, YCbCr = 6, ColorFilterArray = 32803 };

// Reads one block of memory, so the matrix must be continuous. A view of some columns is not, but
// a clone is.
QByteArray bytesOf(const cv::Mat& continuous)
{
    return {continuous.ptr<char>(), qsizetype(continuous.total() * continuous.elemSize())};
}

/// Red, green, green, blue; the red and blue cells catch half and four fifths of the light.
cv::Mat mosaicOf(const cv::Mat& scene)
{
    const cv::Vec3d sensitivity(0.8, 1, 0.5);
    cv::Mat_<uint16_t> mosaic(scene.size());
    mosaic.forEach([&](uint16_t& cell, const int* at) {
        // Channels are in BGR order. Row 0, column 0 gives 2, red; its neighbours to the right and
        // below give 1, green; row 1, column 1 gives 0, blue.
        const int channel = 2 - at[0] % 2 - at[1] % 2;
        const double level = scene.at<cv::Vec3b>(at[0], at[1])[channel] / 255.0;
        // Undoes the sRGB curve, as the cells hold linear light. White on a red cell becomes 0.5 *
        // 65535, cut to 32767.
        const double linear = level <= 0.04045 ? level / 12.92 : std::pow((level + 0.055) / 1.055, 2.4);
        cell = uint16_t(linear * sensitivity[channel] * 65535);
    });
    return mosaic;
}

} // namespace

QByteArray encoded(const cv::Mat& picture, const char* format)
{
    QBuffer buffer;
    toQImage(picture).save(&buffer, format, 100);
    return buffer.data();
}

QByteArray withSegment(const QByteArray& jpeg, int marker, const QByteArray& contents)
{
    // The length counts its own two bytes but not the marker, and is written high byte first: 300
    // bytes of contents give 302, as 1 and 46. At most 65533 bytes of contents fit.
    const qsizetype length = contents.size() + 2;
    return jpeg.first(2) + char(0xFF) + char(marker) + char(length >> 8) + char(length) + contents + jpeg.sliced(2);
}

CTiffBuilder withCameraFacts(CTiffBuilder main, const SCameraFacts& facts)
{
    CTiffBuilder exposure;
    exposure.fractions(ExposureTime, {{1, 250}}).fractions(FNumber, {{28, 10}}).fractions(FocalLength, {{50, 1}});
    exposure.shorts(Iso, {facts.iso});
    main.text(Make, "Maker").text(Model, "Model One").text(DateTime, "2024:05:06 07:08:09").text(Artist, "Ada");
    return main.shorts(Orientation, {facts.orientation}).directory(ExifDirectory, exposure);
}

QByteArray cameraJpeg(const cv::Mat& stored, const SCameraFacts& facts)
{
    QByteArray jpeg = encoded(stored, "JPEG");
    // The profile is marked as piece 1 of 1, so it must fit into one segment together with the 14
    // bytes before it.
    if (!facts.profile.isEmpty())
        jpeg = withSegment(jpeg, 0xE2, QByteArray("ICC_PROFILE\0\1\1", 14) + facts.profile);
    // Each segment goes right behind the first two bytes, so Exif, added last, comes first in the
    // file.
    return withSegment(jpeg, 0xE1, QByteArray("Exif\0\0", 6) + withCameraFacts({}, facts).file());
}

CTiffBuilder tiffOf(const cv::Mat& picture)
{
    const int channels = picture.channels();
    // The clone is continuous, as bytesOf needs, even when the picture is a view into a larger
    // one.
    cv::Mat samples = picture.clone();
    if (channels > 1)
        cv::cvtColor(picture, samples, channels == 3 ? cv::COLOR_BGR2RGB : cv::COLOR_BGRA2RGBA);
    CTiffBuilder tiff;
    tiff.strip(picture.cols, picture.rows, channels, int(8 * picture.elemSize1()), channels == 1 ? Grey : Rgb,
               bytesOf(samples));
    if (channels == 4)
        tiff.shorts(ExtraSamples, {2});
    if (picture.depth() == CV_32F || picture.depth() == CV_64F)
        tiff.shorts(SampleFormat, std::vector(channels, 3));
    return tiff;
}

QByteArray dngOf(const cv::Mat& scene, int orientation, const cv::Mat& preview, EPreview form, CTiffBuilder dng)
{
    dng.strip(scene.cols, scene.rows, 1, 16, ColorFilterArray, bytesOf(mosaicOf(scene)));
    dng.longs(SubfileType, {0}).text(Make, "Maker").text(Model, "Model One").shorts(Orientation, {orientation});
    // The pattern must match mosaicOf: 0, 1 and 2 are red, green and blue. Explicit lengths keep
    // the zeros in the strings.
    dng.bytes(DngVersion, {"\1\4\0\0", 4}).shorts(CfaSize, {2, 2}).bytes(CfaPattern, {"\0\1\1\2", 4});
    // The neutral is mosaicOf's sensitivity in RGB order. Dividing by it makes white neutral
    // again, so the two must change together.
    dng.longs(WhiteLevel, {65535}).fractions(AsShotNeutral, {{1, 2}, {1, 1}, {4, 5}});

    // From XYZ to the sRGB primaries, which are this camera's.
    std::vector<CTiffBuilder::Fraction> matrix;
    for (const int entry : {32406, -15372, -4986, -9689, 18758, 415, 557, -2040, 10570})
        matrix.emplace_back(entry, 10000);
    dng.fractions(ColorMatrix, matrix, true);

    if (!preview.empty() && form == EPreview::Plain) {
        CTiffBuilder embedded = tiffOf(preview);
        dng.directory(SubDirectory, embedded.longs(SubfileType, {1}));
    } else if (!preview.empty()) {
        // The strip is a whole JPEG file. If that has Exif, its orientation is 1, whatever the
        // DNG's own is.
        CTiffBuilder embedded;
        embedded.strip(preview.cols, preview.rows, 3, 8, YCbCr,
                       form == EPreview::CameraJpeg ? cameraJpeg(preview) : encoded(preview, "JPEG"));
        dng.directory(SubDirectory, embedded.longs(SubfileType, {1}).shorts(Compression, {7}));
    }
    return dng.file();
}

} // namespace test
