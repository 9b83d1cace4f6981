/*
 * Puts metadata into small source files, exports a picture with it and looks at what the new file
 * holds. exported() loads the source's metadata, writes the cropped picture with it, reads the
 * file back and leaves its metadata in written, which tag() then searches; so tag() speaks of the
 * last export only. The photo is 48 by 32 and the export 20 by 30, so facts about the source's
 * size must not come through unchanged.
 */
#include "codec/PictureFile.h"
#include "codec/PictureWriter.h"
#include "codec/metadata/ExifBlock.h"
#include "codec/metadata/JpegSegments.h"
#include "codec/metadata/Revision.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <QBuffer>
#include <QImage>
#include <QStringEncoder>
#include <QtEndian>
#include <gtest/gtest.h>

#include <random>

namespace codec {
namespace {

using test::CTiffBuilder;

// The values of these three tags lead to directories of their own, which tag() can step into.
constexpr int kExifDirectory = 0x8769;
constexpr int kInteropDirectory = 0xA005;
constexpr int kGpsDirectory = 0x8825;

constexpr int kImageWidth = 0x100;
constexpr int kModel = 0x110;
constexpr int kSoftware = 0x131;
constexpr int kIso = 0x8827;
constexpr int kMakerNote = 0x927C;
constexpr int kColorSpace = 0xA001;
constexpr int kPixelWidth = 0xA002;
constexpr int kPixelHeight = 0xA003;
constexpr int kFocalPlaneResolution = 0xA20E;
constexpr int kFocalLengthIn35mmFilm = 0xA405;
// Tag numbers count within their own directory, so this 1 does not clash with kLatitudeRef.
constexpr int kInteropIndex = 1;
constexpr int kRelatedWidth = 0x1001;
constexpr int kLatitudeRef = 1;
constexpr int kLatitude = 2;
constexpr int kLongitudeRef = 3;
constexpr int kGpsTime = 7;

// One IPTC entry: a marker, the record, the number, the length with its high byte first, and the
// value. A length of 300 becomes 01 2C; two bytes hold it, so a value must stay below 65536 bytes.
QByteArray dataset(char record, int number, const QByteArray& value)
{
    return QByteArray("\x1C") + record + char(number) + char(value.size() >> 8) + char(value.size()) + value;
}

QByteArray resource(const QByteArray& hexId, const QByteArray& data)
{
    // The six zeros are two bytes for an empty name and four for the length, which therefore goes
    // in at 4 + 2 + 2 = 8. Data of odd length gets a zero behind it that the length does not
    // count.
    QByteArray head = "8BIM" + QByteArray::fromHex(hexId) + QByteArray(6, 0);
    qToBigEndian(quint32(data.size()), head.data() + 8);
    return head + data + QByteArray(data.size() % 2, 0);
}

class ExportedMetadata : public testing::Test
{
protected:
    QByteArray jpegWith(const CTiffBuilder& exif) const
    {
        // The size is given because the text holds zeros, at the first of which it would otherwise
        // end.
        return test::withSegment(jpeg, 0xE1, QByteArray("Exif\0\0", 6) + exif.file());
    }

    QByteArray exported(const QByteArray& source, const QString& name = "out.jpg", SWriteOptions options = {})
    {
        // The source's file name has no suffix, so it does not tell the format.
        options.metadata = std::make_shared<SMetadata>(loadMetadata(folder.write("source", source)));
        EXPECT_EQ(writePicture(cropped, folder.path(name), options).error, "");
        EXPECT_EQ(g_loadFDib(folder.path(name), false).fullSize, cropped.size());
        written = loadMetadata(folder.path(name));
        return test::contentsOf(folder.path(name));
    }

    /// From the EXIF data of the last export: a text, or numbers with blanks between them; empty when it is missing.
    std::string tag(int number, std::initializer_list<int> directories = {})
    {
        const CExifBlock block({written.exif.data(), size_t(written.exif.size())});
        size_t directory = block.firstDirectory();
        // Each number leads one directory deeper: {kExifDirectory, kInteropDirectory} goes from
        // the main directory through the EXIF one to the interoperability one.
        for (const int child : directories)
            directory = block.child(directory, quint16(child));
        std::string value = block.text(directory, quint16(number)).constData();
        // A fraction counts as two numbers, so 9/1 reads "9 1".
        for (const quint32 part : block.numbers(directory, quint16(number)))
            value += (value.empty() ? "" : " ") + std::to_string(part);
        return value;
    }

    test::CTemporaryFolder folder;
    const cv::Mat photo = test::gradient(48, 32);
    const cv::Mat cropped = photo(cv::Rect(0, 0, 20, 30));
    const QByteArray jpeg = test::encoded(photo, "JPEG");
    const QByteArray preview = test::encoded(test::photoLike(16, 16), "JPEG");
    SMetadata written;
};

TEST_F(ExportedMetadata, NoStrangersTagMakesAnExportFail)
{
    const auto misplaced = [](CTiffBuilder tags) {
        // By the standard these three belong in the EXIF directory; here they are added to the
        // main one.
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
    // The PNG was the last source, so this file shows which of its texts were carried: the title,
    // but not the raw profile.
    EXPECT_EQ(QImage(folder.path("out.png")).textKeys(), QStringList{"Title"});
}

TEST_F(ExportedMetadata, SurvivesDamageAnywhereInTheSourcesSegments)
{
    CTiffBuilder exif;
    exif.blob(kMakerNote, preview.first(200))
        .longs(kPixelWidth, {48})
        .directory(kInteropDirectory, CTiffBuilder().text(1, "R98"));
    QByteArray source = jpegWith(CTiffBuilder().shorts(0x112, {1}).shorts(0x13E, {1}).directory(kExifDirectory, exif));
    source = test::withSegment(source, 0xED, QByteArray("Photoshop 3.0\0", 14) + resource("0404", dataset(2, 5, "a")));
    source = test::withSegment(source, 0xE1, kXmpSignature.toByteArray() + "<exif:ColorSpace>1</exif:ColorSpace>");
    // A fixed seed damages the same bytes in each run, so the round in the trace is enough to find
    // a failure again.
    std::mt19937 random(1);
    for (int round = 0; round < 300; ++round) {
        SCOPED_TRACE(round);
        QByteArray damaged = source;
        // The positions begin after the first two bytes and span the length that the segments
        // added to the plain JPEG.
        for (int count = 0; count < 3; ++count)
            damaged[2 + qsizetype(random() % (source.size() - jpeg.size()))] = char(random());
        // The formats take turns: round 4 writes the PNG. The checks are those inside exported().
        exported(damaged, std::array{"out.jpg", "out.png", "out.tif"}[round % 3]);
    }
}

TEST_F(ExportedMetadata, KeepsAMakerNoteButNotThePreviewInIt)
{
    QByteArray length(4, 0);
    qToBigEndian(quint32(preview.size()), length.data());
    // Tag 0202 of type 4 with one value, which is the length of the preview and follows directly.
    const QByteArray entry = QByteArray::fromHex("0202 0004 00000001");
    // Some cameras overwrite the first byte.
    for (const QByteArray& stored : {preview, '\2' + preview.sliced(1)}) {
        // These three bytes begin like a JPEG but lead to none, so a search for the mere signature
        // would wipe too much.
        const QByteArray before = "Maker \xFF\xD8\xFF is no picture" + entry;
        const QByteArray note = before + length + stored + "lens data";
        const QByteArray file =
            exported(jpegWith(CTiffBuilder().directory(kExifDirectory, CTiffBuilder().blob(kMakerNote, note))));
        // The length and the preview turn into as many zeros instead of being cut out, so "lens
        // data" keeps its place and offsets within the note stay right.
        EXPECT_TRUE(file.contains(before + QByteArray(4 + preview.size(), 0) + "lens data"));
    }
}

TEST_F(ExportedMetadata, CarriesNoUncompressedThumbnail)
{
    // An empty main directory, then one with a strip of six bytes at 44.
    const QByteArray exif = QByteArray::fromHex("457869660000 4d4d002a00000008 0000 0000000e"
                                                "0002 0111000400000001 0000002c 0117000400000001 00000006 00000000");
    // The offset counts from the TIFF header: 8 bytes of header, 6 of the empty directory and 2 +
    // 2 * 12 + 4 = 30 of the second one make 44, where "pixels" begins.
    const QByteArray file = exported(test::withSegment(jpeg, 0xE1, exif + "pixels, and more"));
    // The strip's six bytes are blanked, and what lies behind them stays.
    EXPECT_TRUE(file.contains(QByteArray(6, 0) + ", and more"));
}

TEST_F(ExportedMetadata, AThumbnailWhoseEndWrapsAroundIsNotRead)
{
    // An empty main directory, then one whose thumbnail starts at 0xFFFFFF00 and has 0x101 bytes.
    const QByteArray exif =
        QByteArray::fromHex("457869660000 4d4d002a00000008 0000 0000000e 0003 0103000300000001 00060000"
                            "0201000400000001 ffffff00 0202000400000001 00000101 00000000");
    // In 32 bits 0xFFFFFF00 + 0x101 wraps around to 1, which would seem to lie well within the
    // data. The picture itself must still load.
    EXPECT_TRUE(g_loadFDib(folder.write("a.jpg", test::withSegment(jpeg, 0xE1, exif + QByteArray(300, 0))), false));
}

TEST_F(ExportedMetadata, ExifTellsTheSizeAndColourSpaceThatWereWritten)
{
    CTiffBuilder exif;
    // These facts hold for the source only, so a value that was merely copied can be told from one
    // that was written anew.
    exif.shorts(kColorSpace, {2})
        .longs(kPixelWidth, {48})
        .shorts(kPixelHeight, {32})
        .fractions(kFocalPlaneResolution, {{9, 1}})
        .shorts(kFocalLengthIn35mmFilm, {35});
    exif.fractions(0xA500, {{22, 10}})
        .directory(kInteropDirectory, CTiffBuilder().text(1, "THM").shorts(kRelatedWidth, {48}));
    const QByteArray source = jpegWith(CTiffBuilder().longs(kImageWidth, {48}).directory(kExifDirectory, exif));
    // 65535 is EXIF's code for an uncalibrated space, which stands for all but sRGB here. The
    // index then tells Adobe RGB, R03, from sRGB, R98, and must be missing for ProPhoto, although
    // the source had one.
    const std::tuple<EColorSpace, const char*, const char*> cases[]{
        {EColorSpace::ProPhoto, "65535", ""}, {EColorSpace::AdobeRgb, "65535", "R03"}, {EColorSpace::Srgb, "1", "R98"}};
    for (const auto& [space, code, index] : cases) {
        exported(source, "out.jpg", {.colorSpace = space});
        EXPECT_EQ(tag(kColorSpace, {kExifDirectory}), code);
        EXPECT_EQ(tag(kInteropIndex, {kExifDirectory, kInteropDirectory}), index);
    }
    EXPECT_EQ(tag(kPixelWidth, {kExifDirectory}), "20");
    EXPECT_EQ(tag(kPixelHeight, {kExifDirectory}), "30");
    EXPECT_EQ(tag(kImageWidth), "20");
    EXPECT_EQ(tag(kRelatedWidth, {kExifDirectory, kInteropDirectory}), "20");
    // The resolution on the sensor goes when the written size is not the source's, while the
    // equivalent focal length stays.
    EXPECT_EQ(tag(kFocalPlaneResolution, {kExifDirectory}), "");
    EXPECT_EQ(tag(kFocalLengthIn35mmFilm, {kExifDirectory}), "35");
}

TEST_F(ExportedMetadata, APictureThatWasOnlyTurnedKeepsItsPixelsToTheMillimetre)
{
    const CTiffBuilder exif =
        CTiffBuilder().directory(kExifDirectory, CTiffBuilder().fractions(kFocalPlaneResolution, {{9, 1}}));
    // The source is 30 by 20 and the export 20 by 30: the sides are swapped, but no pixels are
    // lost, so the resolution still holds.
    const QByteArray sideways = test::encoded(cropped.t(), "JPEG");
    exported(test::withSegment(sideways, 0xE1, QByteArray("Exif\0\0", 6) + exif.file()));
    EXPECT_EQ(tag(kFocalPlaneResolution, {kExifDirectory}), "9 1");
}

TEST_F(ExportedMetadata, ACommentEndsAtItsFirstZero)
{
    const QByteArray padded = QByteArray("Harbour").leftJustified(50'000, 0);
    // The segment's length of 9 counts its own two bytes and the seven of the word; the 49,993
    // zeros behind it are gone.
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
    // The second name only begins like exif:ColorSpace, so a comparison of the start alone would
    // remove it wrongly.
    const QByteArray kept = "<dc:title>Caf\xC3\xA9</dc:title><exif:ColorSpaceOfMine>1</exif:ColorSpaceOfMine>";
    // The spellings vary on purpose: either kind of quote, blanks around the equals sign, and a >
    // inside a quoted value that does not end the tag.
    const QByteArray xmp = start +
                           R"( exif:PixelXDimension="48" tiff:ImageLength = '32' photoshop:ICCProfile="sRGB">)" +
                           "<exif:ColorSpace>1</exif:ColorSpace><exif:PixelYDimension rdf:resource='a > b'/>" + kept +
                           "<xap:Thumbnails><li><xapGImg:image>/9j/4AAQ</xapGImg:image></li></xap:Thumbnails></d>";
    const QByteArray source = test::withSegment(jpeg, 0xE1, kXmpSignature.toByteArray() + xmp);
    for (const char* name : {"out.jpg", "out.png", "out.tif"})
        EXPECT_TRUE(exported(source, name).contains(start + '>' + kept + "</d>")) << name;
}

TEST_F(ExportedMetadata, XmpEndsAtATagThatIsNeverClosed)
{
    // Thousands of them would otherwise hold an export up for minutes, each looking for its end.
    const QByteArray xmp = "<d><dc:title>Harbour</dc:title>";
    // Everything from the first open thumbnail tag on is dropped, the second one included.
    EXPECT_EQ(revisedXmp(xmp + "<xmp:Thumbnails <xmp:Thumbnails ", {}), xmp);
}

TEST_F(ExportedMetadata, XmpClaimsNoFilmAndNoBrightnessMapThatStayedBehind)
{
    // A file may choose its prefixes: Camera and map are bound to their namespaces here, while
    // GCamera and hdrgm below are used without a binding. Both forms have to be recognised.
    const QByteArray start = R"(<d xmlns:Camera="http://ns.google.com/photos/1.0/camera/")"
                             R"( xmlns:map='http://ns.adobe.com/hdr-gain-map/1.0/')";
    // Facts from the same namespace that say nothing about a film stay.
    const QByteArray keptFacts = R"( Camera:BurstID="7" GPano:PoseHeadingDegrees="90")";
    // In the title the names are mere text, so they must not be taken for tags.
    const QByteArray kept = "<dc:title>hdrgm: MotionPhoto</dc:title><Camera:BurstPrimary>1</Camera:BurstPrimary>";
    const QByteArray xmp = start + R"( Camera:MotionPhoto="1" Camera:MotionPhotoVersion='1' map:Version="1.0")" +
                           R"( GCamera:MicroVideoOffset = "4096" hdrgm:HDRCapacityMax='2.3')" + keptFacts + '>' +
                           "<Camera:MotionPhotoPresentationTimestampUs>5</Camera:MotionPhotoPresentationTimestampUs>" +
                           kept + "<map:GainMapMax><rdf:Seq><rdf:li>2</rdf:li></rdf:Seq></map:GainMapMax></d>";
    const QByteArray source = test::withSegment(jpeg, 0xE1, kXmpSignature.toByteArray() + xmp);
    for (const char* name : {"out.jpg", "out.png", "out.tif"})
        EXPECT_TRUE(exported(source, name).contains(start + keptFacts + '>' + kept + "</d>")) << name;
}

TEST_F(ExportedMetadata, ATiffKeepsItsResolutionAndXmpWhateverItsLayout)
{
    constexpr int kRgb = 2;
    constexpr int kIndexed = 3;
    const QByteArray rights = "<dc:rights>Ada</dc:rights>";
    // The strips have just the bytes their layout needs: 2 pixels of 5 samples at 8 bits take 10,
    // of 3 at 12 bits 9, and of 4 at 4 bits 4. The palette has 3 * 16 = 48 entries.
    const std::pair<const char*, CTiffBuilder> cases[]{
        {"spare samples", CTiffBuilder().strip(2, 1, 5, 8, kRgb, "ten bytes.")},
        {"twelve bits", CTiffBuilder().strip(2, 1, 3, 12, kRgb, "nine byte")},
        {"palette with spare samples",
         CTiffBuilder().strip(2, 1, 4, 4, kIndexed, "four").shorts(320, std::vector(48, 9))},
    };
    for (auto [what, tiff] : cases) {
        tiff.fractions(282, {{300, 1}}).fractions(283, {{300, 1}}).bytes(700, rights);
        EXPECT_TRUE(exported(tiff.file(), "out.tif").contains(rights)) << what;
        // 300 dots per inch are 300 / 0.0254, or about 11811, per metre.
        EXPECT_EQ(written.dotsPerMeter, cv::Size(11811, 11811)) << what;
    }
}

TEST_F(ExportedMetadata, IptcKeepsItsCharacterSetAndEveryAuthorButNoPreview)
{
    // Entry 1:90 names the character set, without which the accent in the caption could be
    // misread. The author's entry may occur more than once, so both must come through.
    const QByteArray texts =
        dataset(1, 90, "\x1B%G") + dataset(2, 80, "Ada") + dataset(2, 80, "Ben") + dataset(2, 120, "Caf\xC3\xA9");
    // The preview is hidden twice, as a resource of its own and as entry 2:202 among the texts.
    const QByteArray resources = resource("040c", preview) + resource("0404", texts + dataset(2, 202, preview));
    const QByteArray file = exported(test::withSegment(jpeg, 0xED, QByteArray("Photoshop 3.0\0", 14) + resources));
    // The whole resource is compared, its length included, so nothing may be left behind the
    // texts.
    EXPECT_TRUE(file.contains(resource("0404", texts)));
    EXPECT_FALSE(file.contains(preview.right(40)));
    EXPECT_EQ(written.iptc, texts);
}

TEST_F(ExportedMetadata, ACameraFileGivesItsTruePlaceOrNone)
{
    const auto exportWith = [&](CTiffBuilder place) {
        // Degrees, minutes and seconds without a hemisphere; each call below decides whether the
        // letters are there.
        place.fractions(2, {{48, 1}, {51, 1}, {30, 1}}).fractions(4, {{2, 1}, {17, 1}, {40, 1}});
        exported(test::dngOf(test::gradient(96, 64), 1, photo, test::EPreview::JpegWithoutExif,
                             CTiffBuilder().directory(kGpsDirectory, place)));
    };
    exportWith(CTiffBuilder().text(1, "S").text(3, "W"));
    EXPECT_EQ(tag(kLatitudeRef, {kGpsDirectory}) + tag(kLatitude, {kGpsDirectory}), "S48 1 51 1 30 1");
    EXPECT_EQ(tag(kLongitudeRef, {kGpsDirectory}), "W");
    // The source gave no time, so none may be made up; the same goes for the speed and the
    // software.
    EXPECT_EQ(tag(kGpsTime, {kGpsDirectory}), "");
    EXPECT_EQ(tag(kIso, {kExifDirectory}), "");
    EXPECT_EQ(tag(kSoftware), "");

    // Without its letters the position could lie on either side of the equator, so no latitude is
    // written.
    exportWith({});
    EXPECT_EQ(tag(kLatitude, {kGpsDirectory}), "");
    // Only the place is held back; the camera's model still arrives.
    EXPECT_EQ(tag(kModel), "Model One");
}

} // namespace
} // namespace codec
