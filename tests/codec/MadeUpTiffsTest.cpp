/*
 * Gives the TIFF reader small files that claim far more than they hold, and checks that it refuses
 * them or stays within bounds, while milder files of the same kind still open. Most tests load a
 * file through the fixture's opens; one asks tiffBlockSize directly, without decoding, and one
 * watches the peak memory of the process. The fixture collects the reader's messages, so a test
 * can also tell why a file was refused.
 */
#include "codec/MessageHandler.h"
#include "codec/PictureFile.h"
#include "codec/metadata/Metadata.h"
#include "codec/tiff/TiffSamples.h"
#include "support/Files.h"
#include "support/codec/TiffBuilder.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

namespace codec {
namespace {

using test::CTiffBuilder;

enum ETag {
    Compression = 259,
    StripStarts = 273,
    RowsPerStrip = 278,
    StripLengths = 279,
    TileWidth = 322,
    TileHeight = 323,
    Numbers = 339,
    Subsampling = 530,
    ExifDirectory = 34665
};
enum EModel { MinIsBlack = 1, Rgb = 2, YCbCr = 6 };
constexpr int kDeflate = 8;

/// Without the length that Qt puts before it.
QByteArray packed(const QByteArray& contents)
{
    return qCompress(contents).sliced(4);
}

/// The most that this process has ever taken.
long peakMegabytes()
{
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // Linux counts this in kilobytes. The value never falls, so a difference shows only what went
    // beyond the earlier peak.
    return usage.ru_maxrss / 1024;
}

/// Small files that no program writes, made to cost hours or all memory.
class MadeUpTiffs : public testing::Test
{
protected:
    MadeUpTiffs()
    {
        // The handler writes to this fixture, so the destructor must take it away before the list
        // is gone.
        setMessageHandler([this](const QString&, const QString& text) { messages << text; });
    }
    ~MadeUpTiffs() override { setMessageHandler({}); }

    bool opens(const QByteArray& file) const { return bool(g_loadFDib(folder.write("a.tif", file), false)); }

    test::CTemporaryFolder folder;
    // Grows over a whole test, so a test with several files has to clear it between them.
    QStringList messages;
};

TEST_F(MadeUpTiffs, MayShareSomeStripsButNotAll)
{
    // Each row is followed by the same million bytes, which are of no use.
    constexpr int kStart = 100'000;
    const QByteArray row = packed(QByteArray(64, 'a')).leftJustified(1'000'000, 0);
    // Three rows read 3 MB from the file, which is allowed. With 2,000 rows, a file of 1.1 MB
    // would have 2 GB read from it.
    for (const auto& [rows, isGood] : {std::pair(3, true), {2000, false}}) {
        CTiffBuilder tiff;
        tiff.strip(64, rows, 1, 8, MinIsBlack, {}).shorts(Compression, {kDeflate}).longs(RowsPerStrip, {1});
        // Each strip has the same start and length. For 2,000 rows the two lists take about 16,000
        // bytes, which fit before kStart.
        tiff.longs(StripStarts, std::vector(rows, kStart)).longs(StripLengths, std::vector(rows, int(row.size())));
        EXPECT_EQ(opens(tiff.file().leftJustified(kStart, 0) + row), isGood) << rows;
    }
}

TEST_F(MadeUpTiffs, TakeLittleMemory)
{
    constexpr int kMostMegabytes = 400;
    // A thousand unknown tags, which are then pointed to the same megabyte.
    CTiffBuilder tags;
    for (int tag = 40'000; tag < 41'000; ++tag)
        tags.blob(tag, "12345678");
    // Finds each entry by its type 7 and count 8, then sets the count to 1,048,576 and the offset
    // to 8. The megabyte added at the end keeps that range inside the file. Copying it for each
    // tag would take about 1,000 MB.
    const auto sharing = [](QByteArray file) {
        const QByteArray eightBytes = QByteArray::fromHex("0700 08000000");
        // The search can go on from the same place, because the changed entry no longer matches.
        for (qsizetype at = file.indexOf(eightBytes); at >= 0; at = file.indexOf(eightBytes, at))
            file.replace(at, 10, QByteArray::fromHex("0700 00001000 08000000"));
        return file + QByteArray(1 << 20, 0);
    };

    // Unpacks to a mere 100 bytes, while a buffer for the whole picture would take 20,000 x 20,000
    // x 3 bytes, or 1.2 GB, and the doubles 2000 x 2000 x 15 x 8, or 480 MB.
    const QByteArray nothing = packed(QByteArray(100, 0)) + QByteArray(40'000, 0);
    const std::pair<const char*, QByteArray> files[]{
        {"tags", sharing(CTiffBuilder(tags).strip(1, 1, 3, 8, Rgb, "rgb").file())},
        {"EXIF tags", sharing(CTiffBuilder().strip(1, 1, 3, 8, Rgb, "rgb").directory(ExifDirectory, tags).file())},
        {"400 megapixels",
         CTiffBuilder().strip(20'000, 20'000, 3, 8, Rgb, nothing).shorts(Compression, {kDeflate}).file()},
        {"fifteen doubles for each pixel", CTiffBuilder()
                                               .strip(2000, 2000, 15, 64, Rgb, nothing)
                                               .shorts(Compression, {kDeflate})
                                               .shorts(Numbers, {3})
                                               .file()},
        {"400 megapixels in YCbCr",
         CTiffBuilder().strip(20'000, 20'000, 3, 8, YCbCr, nothing).shorts(Compression, {kDeflate}).file()},
    };
    for (const auto& [what, file] : files) {
        // Taken anew for each file, so that one file's peak is not charged to the next. Whether
        // the files open is left aside here.
        const long before = peakMegabytes();
        const QString path = folder.write("a.tif", file);
        loadMetadata(path);
        g_loadFDib(path, false);
        EXPECT_LT(peakMegabytes() - before, kMostMegabytes) << what;
    }
}

TEST_F(MadeUpTiffs, MayUnpackToFarMoreOnlyAsADrawing)
{
    constexpr int kSide = 16'000;
    const QByteArray strip(80'000, 0);
    // The three would unpack to 768 MB, 1.5 GB and 3.8 GB from a strip of 80,000 bytes. Only the
    // first, plain colour in 8 bits, is accepted.
    for (const auto& [channels, bits, isGood] : {std::tuple(3, 8, true), {3, 16, false}, {15, 8, false}}) {
        CTiffBuilder tiff;
        tiff.strip(kSide, kSide, channels, bits, Rgb, strip).longs(RowsPerStrip, {100});
        const Tiff file = openTiff(folder.write("a.tif", tiff.file()));
        ASSERT_TRUE(file);
        // An empty size is the refusal. Only the size is asked for, so the test itself unpacks
        // nothing.
        EXPECT_EQ(!tiffBlockSize(file.get(), {kSide, kSide}).empty(), isGood) << channels << ' ' << bits;
    }
}

TEST_F(MadeUpTiffs, MayNotHideAPixelInAHugeTile)
{
    constexpr int kSide = 4800;
    // Serves both tile sizes: the large one needs its 69,120,000 bytes, the small one only the
    // first 16 x 16 x 3 = 768.
    const QByteArray tile = packed(QByteArray(3 * kSide * kSide, 0));
    for (const EModel model : {Rgb, YCbCr}) {
        for (const auto& [side, isGood] : {std::pair(16, true), {kSide, false}}) {
            CTiffBuilder tiff;
            tiff.strip(1, 1, 3, 8, model, tile).shorts(Compression, {kDeflate}).shorts(Subsampling, {1, 1});
            // A tile of 16 pixels a side is the usual overhang around one pixel, while one of
            // 4,800 is refused in both colour models.
            EXPECT_EQ(opens(tiff.longs(TileWidth, {side}).longs(TileHeight, {side}).file()), isGood) << model << side;
        }
    }
}

TEST_F(MadeUpTiffs, AreNotGivenToLibrariesThatTrustThem)
{
    for (const auto& [name, compression] : {std::pair("JBIG", 34661), {"LERC", 34887}}) {
        messages.clear();
        EXPECT_FALSE(opens(CTiffBuilder().strip(8, 8, 1, 1, 0, "12345678").shorts(Compression, {compression}).file()));
        // Exactly one message is expected, which shows that the file was refused for lack of a
        // decoder and not for its meaningless data.
        EXPECT_EQ(messages, QStringList(QString(name) + " strip decoding is not implemented"));
    }
}

} // namespace
} // namespace codec
