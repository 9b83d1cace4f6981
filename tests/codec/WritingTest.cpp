#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/PictureWriter.h"
#include "codec/UploadPicture.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <QColorSpace>
#include <QDir>
#include <QImageReader>
#include <QScopeGuard>
#include <gtest/gtest.h>
#include <malloc.h>
#include <opencv2/core.hpp>
#include <sys/mman.h>

namespace codec {
namespace {

class Writing : public testing::Test
{
protected:
    QString write(const cv::Mat& picture, const QString& name, const SWriteOptions& options = {}) const
    {
        EXPECT_EQ(writePicture(picture, folder.path(name), options).error, "");
        return folder.path(name);
    }

    /// Without colour conversion.
    static cv::Mat samplesIn(const QString& path)
    {
        const pixel::UniqueImage image = g_FDib2Ipl(g_loadFDib(path, false), {}, false);
        return image ? pixel::viewOf(image.get()).clone() : cv::Mat();
    }

    std::shared_ptr<const SMetadata> metadataOf(const QByteArray& file) const
    {
        return std::make_shared<SMetadata>(loadMetadata(folder.write("source.jpg", file)));
    }

    static QByteArray profileIn(const QString& path) { return g_loadFDib(path, false).profile; }

    test::CTemporaryFolder folder;
    const cv::Mat photo = test::gradient(67, 45);
};

TEST_F(Writing, PadsRowsWithZerosAndNotWithWhatLayInMemory)
{
    // Three bytes of padding follow each row.
    const cv::Mat black = cv::Mat::zeros(45, 67, CV_8UC3);
    write(cv::Mat(45, 68, CV_8UC3, cv::Scalar::all(255)), "white.bmp");
    constexpr int kHeaderSize = 54;
    EXPECT_EQ(test::contentsOf(write(black, "black.bmp")).sliced(kHeaderSize).count('\0'), 45 * 204);
}

TEST_F(Writing, AFileDoesNotDependOnWhatLayInMemory)
{
    for (const char* name : {"a.tif", "a.png", "a.jpg"}) {
        const auto writtenOver = [&](int memory) {
            mallopt(M_PERTURB, memory);
            return test::contentsOf(write(cv::Mat(30, 20, CV_8UC3, cv::Scalar(10, 90, 200)), name));
        };
        EXPECT_EQ(writtenOver(0x55), writtenOver(0xAA)) << name;
        mallopt(M_PERTURB, 0);
    }
}

TEST_F(Writing, TheSuffixChoosesTheFormatAndSixteenBitsGoWhereTheyFit)
{
    cv::Mat deep;
    photo.convertTo(deep, CV_16U, 256);
    const struct
    {
        const char* name;
        const char* signature;
        bool holdsSixteenBits;
        double tolerance;
    } cases[]{
        {"a.JPG", "\xFF\xD8", false, 3}, {"a.jpeg", "\xFF\xD8", false, 3}, {"a.bmp", "BM", false, 0},
        {"a.Png", "\x89PNG", true, 0},   {"a.tif", "II*", true, 0},        {"a.TIFF", "II*", true, 0},
    };
    for (const auto& [name, signature, holdsSixteenBits, tolerance] : cases) {
        SCOPED_TRACE(name);
        EXPECT_LE(test::meanDifference(samplesIn(write(photo, name)), photo), tolerance);
        const QString path = write(photo, name, {.sixteenBit = true});
        EXPECT_TRUE(test::contentsOf(path).startsWith(signature));
        EXPECT_LE(test::meanDifference(samplesIn(path), holdsSixteenBits ? deep : photo), tolerance);
    }
}

TEST_F(Writing, LowerQualityGivesASmallerJpeg)
{
    const auto bytesAt = [&](int quality) {
        return test::contentsOf(write(test::photoLike(64, 64), "a.jpg", {.quality = quality})).size();
    };
    EXPECT_GT(bytesAt(kHighQuality), bytesAt(kMiddleQuality));
    EXPECT_GT(bytesAt(kMiddleQuality), bytesAt(kLowQuality));
    EXPECT_EQ(bytesAt(5), bytesAt(kMiddleQuality));
}

TEST_F(Writing, TakesAQImageOfAnyFormat)
{
    for (const auto format : {QImage::Format_RGB888, QImage::Format_RGB32, QImage::Format_ARGB32_Premultiplied}) {
        ASSERT_TRUE(writePicture(test::toQImage(photo).convertToFormat(format), folder.path("a.png")));
        EXPECT_EQ(test::largestDifference(test::toMat(QImage(folder.path("a.png"))), photo), 0) << format;
    }
    EXPECT_FALSE(writePicture(QImage(), folder.path("b.png")));
}

TEST_F(Writing, ConvertsToTheProfileThatItEmbeds)
{
    const std::pair<EColorSpace, QColorSpace> spaces[]{{EColorSpace::Srgb, QColorSpace::SRgb},
                                                       {EColorSpace::AdobeRgb, QColorSpace::AdobeRgb},
                                                       {EColorSpace::ProPhoto, QColorSpace::ProPhotoRgb}};
    // Away from black, where the definitions of the ProPhoto curve differ.
    const cv::Mat light = photo * 0.7 + cv::Scalar::all(60);
    for (const auto& [space, qtSpace] : spaces) {
        SCOPED_TRACE(int(space));
        QImage expected = test::toQImage(light).convertToFormat(QImage::Format_RGB32);
        expected.setColorSpace(QColorSpace::SRgb);
        expected.convertToColorSpace(qtSpace);
        const QString path = write(light, "a.png", {.colorSpace = space});
        EXPECT_LE(test::largestDifference(samplesIn(path), test::toMat(expected)), 1);
        EXPECT_EQ(profileIn(path), readProfile(profileName(space)));
        EXPECT_EQ(test::largestDifference(samplesIn(write(light, "a.bmp", {.colorSpace = space})), light), 0);
    }
}

TEST_F(Writing, NeverLabelsUnconvertedPixelsWithAWideProfile)
{
    folder.write("Prophoto.icc", readProfile("Prophoto.icc"));
    const auto goBack = qScopeGuard([previous = QDir::currentPath()] { QDir::setCurrent(previous); });
    QDir::setCurrent(folder.path());
    const QString path = write(photo, "a.png", {.colorSpace = EColorSpace::ProPhoto});
    EXPECT_EQ(test::largestDifference(samplesIn(path), photo), 0);
    EXPECT_EQ(profileIn(path), "");
}

TEST_F(Writing, CopiedMetadataDoesNotTurnThePictureAgain)
{
    const QByteArray xmp = QByteArray("http://ns.adobe.com/xap/1.0/\0", 29) + R"(<x tiff:Orientation="6" a="6"/>)";
    const auto source = metadataOf(test::withSegment(test::cameraJpeg(photo, {.orientation = 6}), 0xE1, xmp));
    for (const char* name : {"out.jpg", "out.png", "out.tif"}) {
        const QString path = write(photo, name, {.metadata = source});
        EXPECT_EQ(samplesIn(path).size(), photo.size()) << name;
        EXPECT_TRUE(test::contentsOf(path).contains(R"(tiff:Orientation="1" a="6")")) << name;
    }
    EXPECT_TRUE(test::contentsOf(folder.path("out.jpg")).contains("Model One"));
    EXPECT_EQ(QImageReader(folder.path("out.jpg")).transformation(), QImageIOHandler::TransformationNone);
}

TEST_F(Writing, CarriesNoThumbnailOfTheUneditedPicture)
{
    // An empty main directory, then one that gives the thumbnail's place (44) and length.
    const QByteArray thumbnail = test::encoded(test::fourCorners(16, 16), "JPEG");
    QByteArray exif = QByteArray::fromHex("457869660000 4d4d002a00000008 0000 0000000e"
                                          "0002 0201000400000001 0000002c 0202000400000001");
    exif += QByteArray::fromHex(QByteArray::number(thumbnail.size(), 16).rightJustified(8, '0') + "00000000");
    const auto source = metadataOf(test::withSegment(test::encoded(photo, "JPEG"), 0xE1, exif + thumbnail));

    const QByteArray written = test::contentsOf(write(photo, "out.jpg", {.metadata = source}));
    EXPECT_TRUE(written.contains(exif.left(14)));
    EXPECT_FALSE(written.contains(thumbnail.right(40)));
}

TEST_F(Writing, AFailureLeavesTheOldFileAndNothingElse)
{
    const QString path = folder.write("a.jpg", "old bytes");
    EXPECT_FALSE(writePicture(cv::Mat(4, 4, CV_16UC3), path));
    EXPECT_FALSE(writePicture(cv::Mat(4, 4, CV_8UC1), path));
    EXPECT_FALSE(writePicture(test::gradient(70000, 1), path)) << "wider than a JPEG can be";
    EXPECT_FALSE(writePicture(test::gradient(1'000'001, 1), folder.path("a.png"))) << "wider than a PNG may be";
    EXPECT_FALSE(writePicture(photo, folder.path("a.gif")));
    EXPECT_FALSE(writePicture(photo, folder.path("missing/a.jpg")));

    const bool written = [&] {
        const test::CFullDisk disk(100);
        return bool(writePicture(photo, path));
    }();

    EXPECT_FALSE(written);
    EXPECT_EQ(test::contentsOf(path), "old bytes");
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files | QDir::Hidden), QStringList{"a.jpg"});
}

TEST_F(Writing, APictureTooLargeForABmpIsRefused)
{
    // Four gigabytes that nobody touches, and which therefore take no memory.
    const cv::Size size(40'000, 36'000);
    const size_t length = 3 * size_t(size.area());
    void* const pixels = mmap(nullptr, length, PROT_READ, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    ASSERT_NE(pixels, MAP_FAILED);
    EXPECT_FALSE(writePicture(cv::Mat(size, CV_8UC3, pixels), folder.path("a.bmp")));
    munmap(pixels, length);
}

TEST_F(Writing, AnUploadIsAtMost1600PixelsLongAndInSrgb)
{
    const QString srgb = "../Resources/sRGB.icc";
    const cv::Scalar green(40, 160, 70);
    const std::pair<cv::Size, cv::Size> sizes[]{
        {{1601, 1000}, {1600, 999}}, {{300, 2000}, {240, 1600}}, {{1600, 20}, {1600, 20}}, {{3000, 1}, {1600, 1}}};
    for (const auto& [before, after] : sizes) {
        const QString path = write({before, CV_8UC3, green}, "a.jpg", {.colorSpace = EColorSpace::AdobeRgb});
        ASSERT_TRUE(prepareForUpload(path, srgb));
        EXPECT_LE(test::largestDifference(samplesIn(path), {after, CV_8UC3, green}), 4) << before;
        EXPECT_EQ(profileIn(path), readProfile(srgb));
    }

    ASSERT_TRUE(prepareForUpload(write(photo, "plain.jpg"), srgb));
    EXPECT_EQ(profileIn(folder.path("plain.jpg")), "");
}

} // namespace
} // namespace codec
