#include "codec/ColorTransform.h"
#include "codec/Conversion.h"
#include "codec/MessageHandler.h"
#include "codec/PictureFile.h"
#include "codec/PictureReader.h"
#include "codec/metadata/ExifFacts.h"
#include "codec/metadata/Metadata.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"
#include "support/codec/Profiles.h"

#include <QBuffer>
#include <QColorSpace>
#include <QElapsedTimer>
#include <QImage>
#include <QtEndian>
#include <gmock/gmock.h>
#include <opencv2/core.hpp>

#include <limits>

namespace codec {
namespace {

using test::CTiffBuilder;

constexpr int kProfileTag = 34675;

cv::Mat matOf(const pixel::UniqueImage& image)
{
    return image ? pixel::viewOf(image.get()).clone() : cv::Mat();
}

/// Two pixels of one colour above two black ones.
cv::Mat topRowOf(int type, const cv::Scalar& color)
{
    cv::Mat picture = cv::Mat::zeros(2, 2, type);
    picture.row(0) = color;
    return picture;
}

QByteArray patched(QByteArray file, qsizetype offset, const QByteArray& hex)
{
    const QByteArray bytes = QByteArray::fromHex(hex);
    return file.replace(offset, bytes.size(), bytes);
}

/// Two by two pixels: pure red above black, five bits a channel.
const QByteArray kSixteenBitBmp =
    QByteArray::fromHex("424d 3e000000 00000000 36000000 28000000 02000000 02000000 0100 1000 00000000 08000000"
                        "00000000 00000000 00000000 00000000 0000 0000 007c 007c");

/// The same picture, with the padding of its rows coded too.
const QByteArray kRunLengthBmp =
    QByteArray::fromHex("424d 48000000 00000000 3e000000 28000000 02000000 02000000 0100 0800 01000000 0a000000"
                        "00000000 00000000 02000000 00000000 00000000 0000ff00 0400 0000 0401 0000 0001");

/// One white pixel.
const QByteArray kGif =
    QByteArray::fromHex("474946383961 0100 0100 800000 ffffff 000000 21f9040000000000 2c 00000000 0100 0100 00"
                        "02 024401 00 3b");

QByteArray withVersion5Header(QByteArray bmp)
{
    constexpr int kGrowth = 124 - 40;
    bmp.insert(54, QByteArray(kGrowth, 0));
    qToLittleEndian(quint32(bmp.size()), bmp.data() + 2);
    qToLittleEndian(quint32(54 + kGrowth), bmp.data() + 10);
    qToLittleEndian(quint32(124), bmp.data() + 14);
    return bmp;
}

/// One uncompressed pixel of red 2, green 1 and blue 0.5; `lastRow` is what the header claims.
QByteArray exrFile(const QByteArray& lastRow = "00000000")
{
    const auto attribute = [](const QByteArray& name, const QByteArray& type, const QByteArray& hex) {
        const QByteArray value = QByteArray::fromHex(hex);
        return name + '\0' + type + '\0' + char(value.size()) + QByteArray(3, 0) + value;
    };
    const QByteArray half = "00 01000000 00000000 01000000 01000000";
    QByteArray file = QByteArray::fromHex("762f3101 02000000") +
                      attribute("channels", "chlist", "42" + half + "47" + half + "52" + half + "00") +
                      attribute("compression", "compression", "00") +
                      attribute("dataWindow", "box2i", QByteArray(24, '0') + lastRow) +
                      attribute("displayWindow", "box2i", QByteArray(32, '0')) +
                      attribute("lineOrder", "lineOrder", "00") + '\0';
    return file + char(file.size() + 8) + QByteArray::fromHex("00000000000000 00000000 06000000 0038 003c 0040");
}

class Reading : public testing::Test
{
protected:
    SPicture load(const QByteArray& contents, const QString& name = "picture") const
    {
        return g_loadFDib(folder.write(name, contents), false);
    }

    cv::Mat read(const QByteArray& contents, bool eightBit = false) const
    {
        return matOf(g_FDib2Ipl(load(contents), 0, eightBit));
    }

    test::CTemporaryFolder folder;
};

TEST_F(Reading, ConvertsEachPixelTypeByWhatItIs)
{
    const auto tiff = [](int type, const cv::Scalar& color) { return test::tiffOf(topRowOf(type, color)).file(); };
    const cv::Scalar deep(1000, 30000, 65535, 7);
    const cv::Mat photo = test::photoLike(7, 5);
    const struct
    {
        const char* what;
        QByteArray file;
        bool eightBit;
        cv::Mat expected;
    } cases[]{
        {"PNG", test::encoded(photo, "PNG"), false, photo},
        {"BMP with the newest header", withVersion5Header(test::encoded(photo, "BMP")), false, photo},
        {"BMP of 16 bits a pixel", kSixteenBitBmp, false, topRowOf(CV_8UC3, {0, 0, 255})},
        {"BMP with a run past the end of its row", kRunLengthBmp, false, topRowOf(CV_8UC3, {0, 0, 255})},
        {"GIF", kGif, false, cv::Mat(1, 1, CV_8UC3, cv::Scalar::all(255))},
        {"grey", tiff(CV_8UC1, 90), false, topRowOf(CV_8UC3, {90, 90, 90})},
        {"alpha", tiff(CV_8UC4, {1, 2, 3, 255}), false, topRowOf(CV_8UC3, {1, 2, 3})},
        {"deep grey", tiff(CV_16UC1, 30000), false, topRowOf(CV_8UC3, {116, 116, 116})},
        {"deep", tiff(CV_16UC3, deep), false, topRowOf(CV_16UC3, deep)},
        {"deep, narrowed", tiff(CV_16UC3, deep), true, topRowOf(CV_8UC3, {3, 117, 255})},
        {"deep alpha", tiff(CV_16UC4, deep), false, topRowOf(CV_16UC3, deep)},
        {"deep alpha, narrowed", tiff(CV_16UC4, deep), true, topRowOf(CV_8UC3, {3, 117, 255})},
    };
    for (const auto& [what, file, eightBit, expected] : cases)
        EXPECT_EQ(test::largestDifference(read(file, eightBit), expected), 0) << what;

    // The same bits a pixel as two of the types above.
    EXPECT_TRUE(read(tiff(CV_32FC1, 1)).empty());
    EXPECT_TRUE(read(tiff(CV_64FC1, 1)).empty());
}

TEST_F(Reading, AddsNoCastToTheShadowsOfAJpeg)
{
    cv::Mat3b shadow(64, 64);
    cv::RNG(1).fill(shadow, cv::RNG::UNIFORM, 2, 14);
    QBuffer jpeg;
    test::toQImage(shadow).save(&jpeg, "JPEG", 98);
    const cv::Scalar cast = cv::mean(read(jpeg.data())) - cv::mean(shadow);
    EXPECT_LT(cv::norm(cast), 0.3) << cast;
}

TEST_F(Reading, ConvertsAnEmbeddedProfileToSrgb)
{
    // Adobe RGB (102, 153, 51) is sRGB (67.4, 154.4, 34.4) by the two matrices and curves.
    const QByteArray adobe = readProfile("AdobeRGB.icc");
    const cv::Scalar stored(51, 153, 102);
    const cv::Scalar expected(34.4, 154.4, 67.4);
    const QByteArray deep = test::tiffOf(topRowOf(CV_16UC3, stored * 257)).blob(kProfileTag, adobe).file();
    EXPECT_LE(test::largestDifference(read(deep), topRowOf(CV_16UC3, expected * 257)), 257);
    EXPECT_LE(test::largestDifference(read(deep, true), topRowOf(CV_8UC3, expected)), 1);

    const QByteArray alpha = test::tiffOf(topRowOf(CV_16UC4, stored * 257)).blob(kProfileTag, adobe).file();
    QImage translucent(2, 2, QImage::Format_RGBA64);
    translucent.fill(Qt::transparent);
    for (const int x : {0, 1})
        translucent.setPixelColor(x, 0, QColor(102, 153, 51, 9));
    translucent.setColorSpace(QColorSpace::AdobeRgb);
    QBuffer png;
    translucent.save(&png, "PNG");
    for (const QByteArray& file : {alpha, png.data()}) {
        EXPECT_LE(test::largestDifference(read(file), read(deep)), 64);
        EXPECT_LE(test::largestDifference(read(file, true), read(deep, true)), 1);
    }

    const QByteArray turned = test::cameraJpeg(cv::Mat(8, 16, CV_8UC3, stored), {.orientation = 6, .profile = adobe});
    EXPECT_LE(test::largestDifference(read(turned), cv::Mat(16, 8, CV_8UC3, expected)), 3);

    EXPECT_EQ(test::largestDifference(matOf(g_FDib2Ipl(load(deep), {}, true)), topRowOf(CV_8UC3, stored)), 0);
    const cv::Mat plain = topRowOf(CV_8UC3, stored);
    EXPECT_EQ(test::largestDifference(read(test::tiffOf(plain).blob(kProfileTag, "damaged").file()), plain), 0);
}

TEST_F(Reading, LeavesOutAProfilesTablesInFloatingPoint)
{
    const cv::Mat photo = test::photoLike(32, 24);
    const auto converted = [&](test::EProfile kind) {
        return read(test::tiffOf(photo).blob(kProfileTag, test::profileOf(kind)).file()).clone();
    };
    const cv::Mat byMatrix = converted(test::EProfile::Matrix);
    EXPECT_EQ(test::largestDifference(converted(test::EProfile::FloatTable), byMatrix), 0);
    EXPECT_GT(test::largestDifference(converted(test::EProfile::Table), byMatrix), 0);
}

TEST_F(Reading, KeepsFloatValuesAndTamesThoseThatAreNoNumbers)
{
    EXPECT_EQ(matOf(toFloatImage(load(exrFile()))).at<cv::Vec3f>(0, 0), cv::Vec3f(0.5, 1, 2));

    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    cv::Mat scene;
    test::gradient(16, 16).convertTo(scene, CV_32F, 0.1, 0.5);
    cv::Mat expected = scene.clone();
    scene.at<cv::Vec3f>(3, 3) = {std::nanf(""), kInfinity, -kInfinity};
    expected.at<cv::Vec3f>(3, 3) = {0, 26, 0};
    const QByteArray file = test::tiffOf(scene).file();
    EXPECT_LE(test::largestDifference(matOf(toFloatImage(load(file))), expected), 1e-5);

    const cv::Mat mapped = matOf(toToneMappedImage(load(file)));
    ASSERT_EQ(mapped.type(), CV_8UC3);
    EXPECT_GT(mapped.at<cv::Vec3b>(0, 15)[2], mapped.at<cv::Vec3b>(0, 15)[1] + 100);
    EXPECT_GT(mapped.at<cv::Vec3b>(15, 0)[1], mapped.at<cv::Vec3b>(15, 0)[2] + 100);
}

TEST_F(Reading, EncodesLinearCameraSamplesWithTheSrgbCurve)
{
    SPicture picture = load(test::tiffOf(topRowOf(CV_16UC3, {199, 200, 65535})).file());
    const cv::Mat encoded = matOf(toGammaEncodedImage(std::move(picture), [](int) {}));
    EXPECT_EQ(test::largestDifference(encoded, topRowOf(CV_16UC3, {2571, 2584, 65535})), 0);
}

TEST_F(Reading, RefusesBadFilesAtOnce)
{
    const cv::Mat photo = test::photoLike(96, 64);
    const QByteArray jpeg = test::encoded(photo, "JPEG");
    const QByteArray bmp = test::encoded(photo, "BMP");
    const auto cut = [](const QByteArray& file) { return file.first(file.size() * 2 / 3); };
    const std::pair<const char*, QByteArray> cases[]{
        {"empty.jpg", ""},
        {"text.png", "This is not a picture."},
        {"text.nef", "This is not a picture."},
        {"text.pcd", "This is not a picture."},
        {"cut.jpg", cut(jpeg)},
        {"cut.png", cut(test::encoded(photo, "PNG"))},
        {"cut.bmp", cut(bmp)},
        {"cut-version-5.bmp", cut(withVersion5Header(bmp))},
        {"cut.tif", cut(test::tiffOf(photo).file())},
        {"cut.gif", kGif.chopped(4)},
        {"cut.exr", exrFile().chopped(3)},
        {"cut.dng", cut(test::dngOf(photo))},
        {"huge.jpg", patched(jpeg, jpeg.indexOf("\xFF\xC0") + 5, "fde8 fde8")},
        {"huge.bmp", patched(bmp, 18, "204e0000 204e0000")},
        {"huge-text.png", patched(test::encoded(photo, "PNG"), 33, "7f000000 74455874")},
        {"huge.gif", patched(kGif, kGif.indexOf(',') + 5, "ffff ffff")},
        {"huge.tif", test::tiffOf(photo).longs(256, {19000}).longs(257, {19000}).file()},
        {"huge.hdr", "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y 19000 +X 19000\nabcd"},
        {"huge.exr", exrFile("0000001b")},
        {"attribute-beyond-the-end.exr", patched(exrFile(), 24, "20202020")},
        {"another-format.jpg", "P6\n1 1\n255\nabc"},
        {"another-format.pfm", "PF\n1 1\n-1.0\nabcdabcdabcd"},
    };
    for (const auto& [name, contents] : cases) {
        QElapsedTimer timer;
        timer.start();
        EXPECT_FALSE(load(contents, name)) << name;
        EXPECT_LT(timer.elapsed(), 3000) << name;
    }
    EXPECT_FALSE(g_loadFDib(folder.path("missing.jpg"), false));
    EXPECT_FALSE(g_loadFDib(folder.path(), false));
}

TEST_F(Reading, SurvivesATiffWithAnIptcBlockAndSendsWarningsToTheHandler)
{
    // Large enough that reading past the end of the block leaves the process's memory.
    const QByteArray record = QByteArray::fromHex("1c02 78 7000") + QByteArray(0x7000, 'x');
    const cv::Mat photo = test::photoLike(8, 8);
    // Two units are one too many, which is a warning.
    constexpr int kResolutionUnit = 296;
    const QByteArray file =
        test::tiffOf(photo).blob(33723, record.repeated(200)).shorts(kResolutionUnit, {2, 2}).file();

    QStringList formats;
    setMessageHandler([&](const QString& format, const QString&) { formats << format; });
    const cv::Mat picture = read(file);
    setMessageHandler({});
    EXPECT_EQ(test::largestDifference(picture, photo), 0);
    EXPECT_THAT(formats, testing::Contains("TIFF"));
}

/// Small segments that lead a careless reader astray.
std::vector<std::pair<const char*, QByteArray>> harmfulExifSegments()
{
    enum ETag {
        Make = 0x010F,
        Orientation = 0x0112,
        ExposureTime = 0x829A,
        FNumber = 0x829D,
        Exif = 0x8769,
        Gps = 0x8825,
        FocalLength = 0x920A,
        MakerNote = 0x927C,
        Interop = 0xA005,
        Unknown = 0xC000,
    };
    // A directory with a note, whose only entry has no type and more values than there is memory.
    const QByteArray noted = QByteArray::fromHex("0100 7c92 0700 04000000 0100 0100 0000 00000040 00000000");
    const CTiffBuilder note = CTiffBuilder().blob(MakerNote, noted.sliced(10));
    // Two values do not fit into an entry. The space makes them pass for a directory themselves.
    const auto spareValue = [&](int place) {
        return CTiffBuilder().text(Make, "Canon").longs(Exif, {place, 0}).blob(Unknown, noted + QByteArray(2000, 0));
    };
    CTiffBuilder exposure;
    exposure.fractions(FNumber, {{std::numeric_limits<int>::min(), -1}}, true)
        .fractions(FocalLength, {})
        .shorts(ExposureTime, {50});
    const QByteArray plain = CTiffBuilder().text(Make, "Canon").file();
    // An empty main directory, then one whose thumbnail starts at 0xFFFFFF00 and has 0x101 bytes.
    const QByteArray thumbnail = QByteArray::fromHex("4d4d002a00000008 0000 0000000e 0003 0103000300000001 00060000"
                                                     "0201000400000001 ffffff00 0202000400000001 00000101 00000000");
    return {
        {"note in the main directory", CTiffBuilder(note).text(Make, "Canon").file()},
        {"note beside the exposure", CTiffBuilder().text(Make, "Canon").directory(Exif, note).file()},
        {"note beside the place", CTiffBuilder().text(Make, "Canon").directory(Gps, note).file()},
        {"note in a third level",
         CTiffBuilder().text(Make, "Canon").directory(Exif, CTiffBuilder().directory(Interop, note)).file()},
        {"pointer with a spare value", spareValue(int(spareValue(0).file().indexOf(noted))).file()},
        {"far too many entries", patched(plain, 8, "ffff")},
        {"thumbnail whose end wraps around", thumbnail + QByteArray(300, 0)},
        {"short orientation, absurd exposure",
         CTiffBuilder().bytes(Orientation, "\6").directory(Exif, exposure).file()},
    };
}

TEST_F(Reading, OpensAPictureWhateverItsMetadata)
{
    const cv::Mat photo = test::gradient(48, 32);
    const QByteArray jpeg = test::encoded(photo, "JPEG");
    std::vector<std::pair<const char*, QByteArray>> cases{
        {"thumbnail as a segment", test::withSegment(jpeg, 0xE0, QByteArray("JFXX\0\x10", 6) + jpeg)},
        {"XMP", test::withSegment(jpeg, 0xE1, QByteArray("http://ns.adobe.com/xap/1.0/\0<x/>", 33))},
        {"IPTC", test::withSegment(jpeg, 0xED, QByteArray::fromHex("1c02 78 0003") + "abc")},
    };
    for (const auto& [what, exif] : harmfulExifSegments())
        cases.emplace_back(what, test::withSegment(jpeg, 0xE1, QByteArray("Exif\0\0", 6) + exif));
    for (const auto& [what, file] : cases) {
        SCOPED_TRACE(what);
        // The start of an embedded picture is made up again on reading.
        CTiffBuilder preview;
        preview.strip(photo.cols, photo.rows, 3, 8, 6, QByteArray(2, 0) + file.sliced(2))
            .longs(254, {1})
            .shorts(259, {7});
        const CTiffBuilder withPreview = CTiffBuilder().directory(330, preview);
        for (const QByteArray& source : {file, test::dngOf(test::gradient(96, 64), 1, {}, {}, withPreview)}) {
            const QString path = folder.write("harmful", source);
            loadMetadata(path);
            EXPECT_TRUE(g_loadFDib(path, true));
            EXPECT_TRUE(g_loadFDib(path, false));
        }
    }
}

TEST_F(Reading, TurnsACameraFilesPlainPreviewUprightAndInventsNone)
{
    const cv::Mat scene = test::gradient(96, 64);
    const cv::Mat preview = test::fourCorners(48, 32);
    const std::pair<int, cv::RotateFlags> turns[]{
        {3, cv::ROTATE_180}, {6, cv::ROTATE_90_CLOCKWISE}, {8, cv::ROTATE_90_COUNTERCLOCKWISE}};
    for (const auto& [orientation, turn] : turns) {
        cv::Mat upright;
        cv::rotate(preview, upright, turn);
        const QString path = folder.write("a.dng", test::dngOf(scene, orientation, preview, test::EPreview::Plain));
        EXPECT_EQ(test::largestDifference(matOf(readRawPreview(path)), upright), 0) << orientation;
    }
    EXPECT_FALSE(readRawPreview(folder.write("bare.dng", test::dngOf(scene))));
}

TEST_F(Reading, ReadsNoMoreOfAPlanarPreviewThanItsPixels)
{
    // Compression 0 declares three planes. The marked bytes lie beyond them, where a read that is too long arrives.
    const cv::Mat grey(32, 48, CV_8UC3, cv::Scalar::all(90));
    const QByteArray file = test::dngOf(test::gradient(96, 64), 1, grey, test::EPreview::Plain);
    const qsizetype compression = file.lastIndexOf(QByteArray::fromHex("0301 0300 01000000")) + 8;
    const QString path = folder.write("a.dng", patched(file, compression, "00") + QByteArray(20'000, 'x'));
    EXPECT_EQ(test::largestDifference(matOf(readRawPreview(path)), grey), 0);
}

TEST_F(Reading, ReducesAPreviewButTellsItsUprightSize)
{
    const QString path = folder.write("a.jpg", test::cameraJpeg(test::gradient(800, 400), {.orientation = 8}));
    const SPicture preview = loadReducedPreview(path, 150);
    EXPECT_EQ(preview.pixels().size(), cv::Size(100, 200));
    EXPECT_EQ(preview.fullSize, cv::Size(400, 800));
}

TEST_F(Reading, APlainPictureKeepsItsChannels)
{
    for (const int type : {CV_8UC1, CV_8UC3, CV_8UC4}) {
        const cv::Mat picture = topRowOf(type, {10, 20, 30, 40});
        const QString path = folder.write("texture.tif", test::tiffOf(picture).file());
        EXPECT_EQ(test::largestDifference(matOf(readPlainPicture(path)), picture), 0) << picture.channels();
    }
    EXPECT_FALSE(readPlainPicture(folder.path("missing.png")));
}

TEST_F(Reading, TellsTheSameFactsInTheSameWordsWhateverTheFormat)
{
    const cv::Mat photo = test::gradient(48, 32);
    const auto factsOf = [&](const QByteArray& file) {
        const SExifInfo facts = loadMetadata(folder.write("a.tif", file)).facts;
        return QStringList{facts.iso,    facts.exposureTime, facts.fNumber, facts.focalLength,
                           facts.camera, facts.dateTime,     facts.artist}
            .join('|');
    };
    const QString expected = "400|1/250 sec|F2.8|50.0 mm|Maker,Model One|2024:05:06 07:08:09|Ada";
    const cv::Mat scene = test::gradient(96, 64);
    for (const QByteArray& file :
         {test::cameraJpeg(photo), test::withCameraFacts(test::tiffOf(photo)).file(), test::dngOf(scene, 1, photo),
          test::dngOf(scene, 1, {}, {}, test::withCameraFacts({}))})
        EXPECT_EQ(factsOf(file), expected);

    EXPECT_EQ(factsOf(test::encoded(photo, "JPEG")), "||||||");
    const QByteArray artistOnly = QByteArray("Exif\0\0", 6) + CTiffBuilder().text(315, "李雷").file();
    EXPECT_EQ(factsOf(test::withSegment(test::encoded(photo, "JPEG"), 0xE1, artistOnly)), "||||,||李雷");
}

TEST(ExifFacts, AreWrittenAsPhotographersReadThem)
{
    const std::pair<Fraction, const char*> exposures[]{
        {{10, 2500}, "1/250 sec"},
        {{3, 10}, "3/10 sec"},
        {{30, 1}, "30 sec"},
        {{25, 100000}, "1/4000 sec"},
        {{33333, 1000000}, "0.0333 sec"},
        {{1, 16000}, "1/16000 sec"},
        {{0, 0}, "0 sec"},
        {{20000, 0}, "0 sec"},
    };
    for (const auto& [seconds, text] : exposures)
        EXPECT_EQ(exposureText(seconds), text);
    for (const Fraction& fraction :
         {Fraction(1, 250), Fraction(3, 10), Fraction(1, 8000), Fraction(25, 1), Fraction(13, 10)})
        EXPECT_EQ(fractionOf(float(fraction.first) / float(fraction.second)), fraction);
    EXPECT_EQ(fractionOf(0x1p100F), Fraction(0, 0));
    EXPECT_EQ(apertureText(5.6) + focalLengthText(4.25) + focalLengthText(35.5), "F5.64.2 mm35.5 mm");
}

} // namespace
} // namespace codec
