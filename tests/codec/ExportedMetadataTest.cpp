#include "codec/PictureFile.h"
#include "codec/PictureWriter.h"
#include "codec/metadata/JpegSegments.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <FreeImage.h>
#include <QBuffer>
#include <QImage>
#include <QStringEncoder>
#include <QtEndian>
#include <gtest/gtest.h>

#include <random>

namespace codec {
namespace {

using test::CTiffBuilder;

constexpr int kExifDirectory = 0x8769;
constexpr int kMakerNote = 0x927C;

QByteArray dataset(char record, int number, const QByteArray& value)
{
    return QByteArray("\x1C") + record + char(number) + char(value.size() >> 8) + char(value.size()) + value;
}

QByteArray resource(const QByteArray& hexId, const QByteArray& data)
{
    QByteArray head = "8BIM" + QByteArray::fromHex(hexId) + QByteArray(6, 0);
    qToBigEndian(quint32(data.size()), head.data() + 8);
    return head + data + QByteArray(data.size() % 2, 0);
}

class ExportedMetadata : public testing::Test
{
protected:
    QByteArray jpegWith(const CTiffBuilder& exif) const
    {
        return test::withSegment(jpeg, 0xE1, QByteArray("Exif\0\0", 6) + exif.file());
    }

    QByteArray exported(const QByteArray& source, const QString& name = "out.jpg", SWriteOptions options = {})
    {
        options.metadata = std::make_shared<SMetadata>(loadMetadata(folder.write("source", source)));
        EXPECT_EQ(writePicture(cropped, folder.path(name), options).error, "");
        const QByteArray path = QFile::encodeName(folder.path(name));
        written.reset(FreeImage_Load(FreeImage_GetFileType(path.constData()), path.constData()));
        EXPECT_EQ(sizeOf(written.get()), cropped.size());
        return test::contentsOf(folder.path(name));
    }

    /// Of the last export, as FreeImage reads it.
    std::string tag(FREE_IMAGE_MDMODEL model, const char* key) const
    {
        FITAG* found = nullptr;
        if (!FreeImage_GetMetadata(model, written.get(), key, &found))
            return "none";
        return FreeImage_GetTagType(found) == FIDT_SHORT
                   ? std::to_string(*static_cast<const quint16*>(FreeImage_GetTagValue(found)))
                   : FreeImage_TagToString(model, found);
    }

    test::CTemporaryFolder folder;
    const cv::Mat photo = test::gradient(48, 32);
    const cv::Mat cropped = photo(cv::Rect(0, 0, 20, 30));
    const QByteArray jpeg = test::encoded(photo, "JPEG");
    const QByteArray preview = test::encoded(test::photoLike(16, 16), "JPEG");
    Bitmap written;
};

TEST_F(ExportedMetadata, NoStrangersTagMakesAnExportFail)
{
    const auto misplaced = [](CTiffBuilder tags) {
        return tags.text(0x9003, "2024:05:06 07:08:09").fractions(0x829A, {{1, 250}}).shorts(0x8827, {200});
    };
    QImage picture = test::toQImage(photo);
    picture.setText("Title", "Harbour");
    picture.setText("Raw profile type exif", "with a thumbnail");
    QBuffer png;
    picture.save(&png, "PNG");

    for (const QByteArray& source : {jpegWith(misplaced({})), misplaced(test::tiffOf(photo)).file(), png.data()}) {
        for (const char* name : {"out.tif", "out.jpg", "out.bmp", "out.png"})
            exported(source, name);
    }
    EXPECT_EQ(QImage(folder.path("out.png")).textKeys(), QStringList{"Title"});
}

TEST_F(ExportedMetadata, SurvivesDamageAnywhereInTheSourcesSegments)
{
    CTiffBuilder exif;
    exif.blob(kMakerNote, preview.first(200)).longs(0xA002, {48}).directory(0xA005, CTiffBuilder().text(1, "R98"));
    QByteArray source = jpegWith(CTiffBuilder().shorts(0x112, {1}).shorts(0x13E, {1}).directory(kExifDirectory, exif));
    source = test::withSegment(source, 0xED, QByteArray("Photoshop 3.0\0", 14) + resource("0404", dataset(2, 5, "a")));
    source = test::withSegment(source, 0xE1, kXmpSignature.toByteArray() + "<exif:ColorSpace>1</exif:ColorSpace>");
    std::mt19937 random(1);
    for (int round = 0; round < 300; ++round) {
        SCOPED_TRACE(round);
        QByteArray damaged = source;
        for (int count = 0; count < 3; ++count)
            damaged[2 + qsizetype(random() % (source.size() - jpeg.size()))] = char(random());
        exported(damaged, std::array{"out.jpg", "out.png", "out.tif"}[round % 3]);
    }
}

TEST_F(ExportedMetadata, KeepsAMakerNoteButNotThePreviewInIt)
{
    QByteArray length(4, 0);
    qToBigEndian(quint32(preview.size()), length.data());
    const QByteArray entry = QByteArray::fromHex("0202 0004 00000001");
    // Some cameras overwrite the first byte.
    for (const QByteArray& stored : {preview, '\2' + preview.sliced(1)}) {
        const QByteArray before = "Maker \xFF\xD8\xFF is no picture" + entry;
        const QByteArray note = before + length + stored + "lens data";
        const QByteArray file =
            exported(jpegWith(CTiffBuilder().directory(kExifDirectory, CTiffBuilder().blob(kMakerNote, note))));
        EXPECT_TRUE(file.contains(before + QByteArray(4 + preview.size(), 0) + "lens data"));
    }
}

TEST_F(ExportedMetadata, CarriesNoUncompressedThumbnail)
{
    // An empty main directory, then one with a strip of six bytes at 44.
    const QByteArray exif = QByteArray::fromHex("457869660000 4d4d002a00000008 0000 0000000e"
                                                "0002 0111000400000001 0000002c 0117000400000001 00000006 00000000");
    const QByteArray file = exported(test::withSegment(jpeg, 0xE1, exif + "pixels, and more"));
    EXPECT_TRUE(file.contains(QByteArray(6, 0) + ", and more"));
}

TEST_F(ExportedMetadata, AThumbnailWhoseEndWrapsAroundIsNotRead)
{
    // An empty main directory, then one whose thumbnail starts at 0xFFFFFF00 and has 0x101 bytes.
    const QByteArray exif =
        QByteArray::fromHex("457869660000 4d4d002a00000008 0000 0000000e 0003 0103000300000001 00060000"
                            "0201000400000001 ffffff00 0202000400000001 00000101 00000000");
    EXPECT_TRUE(g_loadFDib(folder.write("a.jpg", test::withSegment(jpeg, 0xE1, exif + QByteArray(300, 0))), false));
}

TEST_F(ExportedMetadata, ExifTellsTheSizeAndColourSpaceThatWereWritten)
{
    CTiffBuilder exif;
    exif.shorts(0xA001, {2}).longs(0xA002, {48}).shorts(0xA003, {32}).fractions(0xA20E, {{9, 1}}).shorts(0xA405, {35});
    exif.fractions(0xA500, {{22, 10}}).directory(0xA005, CTiffBuilder().text(1, "THM").shorts(0x1001, {48}));
    const QByteArray source = jpegWith(CTiffBuilder().longs(0x100, {48}).directory(kExifDirectory, exif));
    const std::tuple<EColorSpace, const char*, const char*> cases[]{{EColorSpace::ProPhoto, "65535", "none"},
                                                                    {EColorSpace::AdobeRgb, "65535", "R03"},
                                                                    {EColorSpace::Srgb, "1", "R98"}};
    for (const auto& [space, code, index] : cases) {
        exported(source, "out.jpg", {.colorSpace = space});
        EXPECT_EQ(tag(FIMD_EXIF_EXIF, "ColorSpace"), code);
        EXPECT_EQ(tag(FIMD_EXIF_INTEROP, "InteroperabilityIndex"), index);
    }
    EXPECT_EQ(tag(FIMD_EXIF_EXIF, "PixelXDimension"), "20");
    EXPECT_EQ(tag(FIMD_EXIF_EXIF, "PixelYDimension"), "30");
    EXPECT_EQ(tag(FIMD_EXIF_MAIN, "ImageWidth"), "20");
    EXPECT_EQ(tag(FIMD_EXIF_INTEROP, "RelatedImageWidth"), "20");
    EXPECT_EQ(tag(FIMD_EXIF_EXIF, "FocalPlaneXResolution"), "none");
    EXPECT_EQ(tag(FIMD_EXIF_EXIF, "FocalLengthIn35mmFilm"), "35");
}

TEST_F(ExportedMetadata, APictureThatWasOnlyTurnedKeepsItsPixelsToTheMillimetre)
{
    const CTiffBuilder exif = CTiffBuilder().directory(kExifDirectory, CTiffBuilder().fractions(0xA20E, {{9, 1}}));
    const QByteArray sideways = test::encoded(cropped.t(), "JPEG");
    exported(test::withSegment(sideways, 0xE1, QByteArray("Exif\0\0", 6) + exif.file()));
    EXPECT_EQ(tag(FIMD_EXIF_EXIF, "FocalPlaneXResolution"), "9");
}

TEST_F(ExportedMetadata, ACommentEndsAtItsFirstZero)
{
    const QByteArray padded = QByteArray("Harbour").leftJustified(50'000, 0);
    EXPECT_TRUE(exported(test::withSegment(jpeg, 0xFE, padded)).contains(QByteArray::fromHex("FFFE0009") + "Harbour"));
}

TEST_F(ExportedMetadata, XmpInUtf16IsCarriedAsUtf8)
{
    for (const auto encoding : {QStringEncoder::Utf16BE, QStringEncoder::Utf16LE}) {
        const QByteArray xmp =
            QStringEncoder(encoding)(u"<d exif:ColorSpace='1'><dc:rights>\u00A9 Ada</dc:rights></d>");
        EXPECT_TRUE(exported(test::withSegment(jpeg, 0xE1, kXmpSignature.toByteArray() + xmp))
                        .contains("<d><dc:rights>\xC2\xA9 Ada</dc:rights></d>"));
    }
}

TEST_F(ExportedMetadata, XmpLosesWhatOnlyHeldForTheSource)
{
    const QByteArray start = R"(<d xmlns:xap="http://ns.adobe.com/xap/1.0/")";
    const QByteArray kept = "<dc:title>Caf\xC3\xA9</dc:title><exif:ColorSpaceOfMine>1</exif:ColorSpaceOfMine>";
    const QByteArray xmp = start +
                           R"( exif:PixelXDimension="48" tiff:ImageLength = '32' photoshop:ICCProfile="sRGB">)" +
                           "<exif:ColorSpace>1</exif:ColorSpace><exif:PixelYDimension/>" + kept +
                           "<xap:Thumbnails><li><xapGImg:image>/9j/4AAQ</xapGImg:image></li></xap:Thumbnails></d>";
    const QByteArray source = test::withSegment(jpeg, 0xE1, kXmpSignature.toByteArray() + xmp);
    for (const char* name : {"out.jpg", "out.png", "out.tif"})
        EXPECT_TRUE(exported(source, name).contains(start + '>' + kept + "</d>")) << name;
}

TEST_F(ExportedMetadata, ATiffKeepsItsResolutionAndXmpWhateverItsLayout)
{
    constexpr int kRgb = 2;
    constexpr int kIndexed = 3;
    const QByteArray rights = "<dc:rights>Ada</dc:rights>";
    const std::pair<const char*, CTiffBuilder> cases[]{
        {"spare samples", CTiffBuilder().strip(2, 1, 5, 8, kRgb, "ten bytes.")},
        {"twelve bits", CTiffBuilder().strip(2, 1, 3, 12, kRgb, "nine byte")},
        {"palette with spare samples",
         CTiffBuilder().strip(2, 1, 4, 4, kIndexed, "four").shorts(320, std::vector(48, 9))},
    };
    for (auto [what, tiff] : cases) {
        tiff.fractions(282, {{300, 1}}).fractions(283, {{300, 1}}).bytes(700, rights);
        EXPECT_TRUE(exported(tiff.file(), "out.tif").contains(rights)) << what;
        EXPECT_EQ(FreeImage_GetDotsPerMeterX(written.get()), 11811U) << what;
    }
}

TEST_F(ExportedMetadata, IptcKeepsItsCharacterSetAndEveryAuthorButNoPreview)
{
    const QByteArray texts =
        dataset(1, 90, "\x1B%G") + dataset(2, 80, "Ada") + dataset(2, 80, "Ben") + dataset(2, 120, "Caf\xC3\xA9");
    const QByteArray resources = resource("040c", preview) + resource("0404", texts + dataset(2, 202, preview));
    const QByteArray file = exported(test::withSegment(jpeg, 0xED, QByteArray("Photoshop 3.0\0", 14) + resources));
    EXPECT_TRUE(file.contains(resource("0404", texts)));
    EXPECT_FALSE(file.contains(preview.right(40)));
    EXPECT_EQ(tag(FIMD_IPTC, "Caption-Abstract"), "Caf\xC3\xA9");
}

TEST_F(ExportedMetadata, ACameraFileGivesItsTruePlaceOrNone)
{
    const auto exportWith = [&](CTiffBuilder place) {
        place.fractions(2, {{48, 1}, {51, 1}, {30, 1}}).fractions(4, {{2, 1}, {17, 1}, {40, 1}});
        exported(test::dngOf(test::gradient(96, 64), 1, photo, test::EPreview::JpegWithoutExif,
                             CTiffBuilder().directory(0x8825, place)));
    };
    exportWith(CTiffBuilder().text(1, "S").text(3, "W"));
    EXPECT_EQ(tag(FIMD_EXIF_GPS, "GPSLatitudeRef") + tag(FIMD_EXIF_GPS, "GPSLatitude"), "S48:51:30.00");
    EXPECT_EQ(tag(FIMD_EXIF_GPS, "GPSLongitudeRef"), "W");
    EXPECT_EQ(tag(FIMD_EXIF_GPS, "GPSTimeStamp"), "none");
    EXPECT_EQ(tag(FIMD_EXIF_EXIF, "ISOSpeedRatings"), "none");
    EXPECT_EQ(tag(FIMD_EXIF_MAIN, "Software"), "none");

    exportWith({});
    EXPECT_EQ(tag(FIMD_EXIF_GPS, "GPSLatitude"), "none");
    EXPECT_EQ(tag(FIMD_EXIF_MAIN, "Model"), "Model One");
}

} // namespace
} // namespace codec
