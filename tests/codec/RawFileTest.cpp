/*
 * Checks which picture a camera file yields: the embedded preview, a reduced development or the
 * full one. Files are put together in memory, as DNG by the test support and as minimal Fuji and
 * Canon files by the functions here, and then read from a temporary folder. The Fuji and Canon
 * files serve to show that sound data is developed and cut or damaged data refused. The last test
 * covers how exposure times are put into words.
 */
#include "codec/RawFile.h"

#include "codec/PictureFile.h"
#include "codec/PictureReader.h"
#include "codec/metadata/Metadata.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <QtEndian>
#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace codec {
namespace {

using test::CTiffBuilder;

class RawFile : public testing::Test
{
protected:
    // Asks for the picture itself and not for a preview, so the sensor's data has to be decoded.
    static SPicture develop(const QString& path) { return g_loadFDib(path, false); }

    test::CTemporaryFolder folder;
};

TEST_F(RawFile, AThumbnailDoesNotStandForThePhotograph)
{
    const cv::Mat scene = test::photoLike(480, 360);
    // Size of the embedded picture, then the size expected to be shown. A width of 320 is exactly
    // two thirds of 480 and does not suffice, whereas 321 does.
    const std::pair<cv::Size, cv::Size> sizes[]{{{320, 240}, scene.size()}, {{321, 240}, {321, 240}}};
    for (const auto& [embedded, shown] : sizes) {
        SCOPED_TRACE(embedded.width);
        const cv::Mat small(embedded, CV_8UC3, cv::Scalar::all(90));
        const QByteArray file = test::dngOf(scene, 1, small, test::EPreview::Plain);
        const QString path = folder.write("a.dng", file);
        EXPECT_EQ(g_loadFDib(path, true).pixels().size(), shown);
        EXPECT_EQ(loadReducedPreview(path, 100).fullSize, shown);
        EXPECT_EQ(pictureSizeOf(path), shown);

        // The camera's tonality is in it nevertheless, and it is better than nothing.
        EXPECT_EQ(test::largestDifference(pixel::viewOf(readRawPreview(path).get()), small), 0);
        // With its last 172,800 bytes gone the photograph cannot be developed, and even the
        // smaller thumbnail is shown.
        EXPECT_EQ(g_loadFDib(folder.write("cut.dng", file.chopped(scene.total())), true).fullSize, embedded);
    }
}

TEST_F(RawFile, AReducedDevelopmentLooksLikeTheWhole)
{
    const cv::Mat scene = test::fourCorners(640, 480);
    const QString path = folder.write("a.dng", test::dngOf(scene, 6));
    const SPicture reduced = loadReducedPreview(path, 320);
    // Orientation 6 turns 640 x 480 into 480 x 640, and half of that is 240 x 320. The longer side
    // still has the 320 pixels asked for.
    ASSERT_EQ(reduced.pixels().size(), cv::Size(240, 320));
    const cv::Mat whole = g_loadFDib(path, true).pixels().clone();
    // A place in the reduced picture lies at twice its coordinates in the whole one. The four
    // places sit near the corners, so a wrong turn would show as well.
    for (const cv::Point place : {cv::Point(20, 20), {220, 20}, {20, 300}, {220, 300}})
        EXPECT_LE(cv::norm(reduced.pixels().at<cv::Vec3b>(place), whole.at<cv::Vec3b>(2 * place), cv::NORM_INF), 1);
    // Half the size would be one pixel short of 321, so the whole picture comes.
    EXPECT_EQ(loadReducedPreview(path, 321).pixels().size(), whole.size());
}

TEST_F(RawFile, APreviewThatIsCutShortDoesNotShowWhatLayInMemory)
{
    // Its last pixels would lie beyond the end of the file.
    CTiffBuilder preview;
    // An uncompressed RGB picture of 64 x 48 in a single strip. It claims 9216 bytes from offset
    // 4000 on, thus up to 13,216.
    preview.longs(254, {1}).longs(256, {64}).longs(257, {48}).shorts(258, {8, 8, 8}).shorts(259, {1}).shorts(262, {2});
    preview.longs(273, {4000}).shorts(277, {3}).longs(278, {48}).longs(279, {64 * 48 * 3});
    const QByteArray file = test::dngOf(test::gradient(64, 48), 1, {}, {}, CTiffBuilder().directory(330, preview));
    // Guards the premise of the test: if the file grew beyond the strip's end, nothing would be
    // missing any more.
    ASSERT_LT(file.size(), 4000 + 64 * 48 * 3);
    EXPECT_FALSE(readRawPreview(folder.write("a.dng", file)));
    EXPECT_TRUE(readRawPreview(folder.write("b.dng", file + QByteArray(10'000, 'x'))));
}

/// With one strip, whose compressed samples are `data`.
QByteArray fujiFile(int stripLength, const QByteArray& data)
{
    constexpr int kWidth = 768;
    constexpr int kHeight = 96;
    // Where the directory starts: 28 bytes of signature, 72 of model name and 48 that begin with
    // this very number.
    constexpr int kStart = 148;
    const auto bigEndian = [](const auto&... numbers) {
        QByteArray bytes;
        (bytes.append(QByteArray::fromRawData(reinterpret_cast<const char*>(&numbers), sizeof numbers)), ...);
        return bytes;
    };
    const auto be16 = [](int number) { return qToBigEndian(quint16(number)); };
    const auto be32 = [](int number) { return qToBigEndian(quint32(number)); };

    CTiffBuilder tiff;
    tiff.text(271, "FUJIFILM").text(272, "X-T9").longs(0xF001, {kWidth}).longs(0xF002, {kHeight}).longs(0xF003, {14});
    // The strip is preceded by 32 bytes of its own header, 16 with the layout and 16 with the
    // length. The 0 is only a placeholder of the right width.
    tiff.longs(0xF007, {0}).longs(0xF008, {stripLength + 32});
    // The strips follow the directory directly, so their offset is its length. That is measured
    // with the placeholder in it and then entered, which does not change the length.
    const QByteArray directory = tiff.longs(0xF007, {int(tiff.file().size())}).file();
    const QByteArray strips = "IS" + QByteArray::fromHex("01000E") + bigEndian(be16(kHeight), be16(kWidth)) +
                              bigEndian(be16(kWidth), be16(768)) + '\1' + bigEndian(be16(kHeight / 6)) +
                              bigEndian(be32(stripLength)).leftJustified(16, 0);
    return QByteArray("FUJIFILMCCD-RAW 0201").leftJustified(28, '0') + QByteArray("X-T9").leftJustified(72, 0) +
           bigEndian(be32(kStart)).leftJustified(kStart - 100, 0) + directory + strips + data;
}

TEST_F(RawFile, RefusesDamageThatSeveralThreadsMeet)
{
    // The strip's declared length. The second file holds only 2000 of these bytes, the third has
    // all of them but as zeros, and the last declares 300 although more follow.
    constexpr int kLength = 100'000;
    const QByteArray ones(kLength, '\xFF');
    EXPECT_TRUE(develop(folder.write("whole.raf", fujiFile(kLength, ones))));
    EXPECT_FALSE(develop(folder.write("cut.raf", fujiFile(kLength, ones.first(2000)))));
    EXPECT_FALSE(develop(folder.write("damaged.raf", fujiFile(kLength, QByteArray(kLength, 0)))));
    EXPECT_FALSE(develop(folder.write("short strip.raf", fujiFile(300, ones))));
}

QByteArray bigEndian(std::initializer_list<quint32> numbers)
{
    QByteArray bytes;
    for (const quint32 number : numbers) {
        const quint32 stored = qToBigEndian(number);
        bytes.append(reinterpret_cast<const char*>(&stored), sizeof stored);
    }
    return bytes;
}

// The length in front counts its own 4 bytes and the 4 of the name too, so the name must have
// exactly four characters.
QByteArray box(const char* name, const QByteArray& contents)
{
    return bigEndian({quint32(8 + contents.size())}) + name + contents;
}

/// A CR3 without its last box, that of the sensor's data.
QByteArray canonFile()
{
    // The camera's make and model as a small TIFF, which goes into the box CMT1 below.
    const QByteArray facts = CTiffBuilder().text(271, "Canon").text(272, "X").file();
    const QByteArray sensor = bigEndian({0, 0x100'0000, 64, 64, 64, 64, 0x0E40'0000, 108, 0, 0});
    const QByteArray format = box("CRAW", QByteArray(82, 0) + box("CMP1", sensor));
    const auto fileOfLength = [&](quint32 length) {
        // The offset in co64 points behind the 8-byte head of a box that is appended to this file.
        // Whoever adds the data must therefore put it directly at the end.
        const QByteArray track = box("stsd", bigEndian({0, 1}) + format) + box("stsz", bigEndian({0, 1000, 1})) +
                                 box("co64", bigEndian({0, 1, 0, length + 8}));
        const QByteArray header =
            box("trak", box("mdia", box("hdlr", QByteArray(8, 0) + "vide") + box("minf", box("stbl", track)))) +
            box("uuid", QByteArray::fromHex("85c0b687820f11e08111f4ce462b6a48") + box("CMT1", facts));
        return box("ftyp", "crx ") + box("free", QByteArray(30'000, 0)) + box("moov", header);
    };
    // The length is a number of fixed width, so a first pass with 0 already has the final size,
    // and the second one enters it.
    return fileOfLength(quint32(fileOfLength(0).size()));
}

TEST_F(RawFile, DamageIsNotTakenForTheEndWhereAThreadHasReadTheLastByte)
{
    // All four planes are the same bytes.
    QByteArray data = bigEndian({0xFF01'0008, 0, 0});
    for (const quint32 plane : {0, 1, 2, 3})
        data += bigEndian({0xFF02'0008, 0, plane << 28 | 0x800'0000, 0xFF03'0008, 1000, 0x20'8000});
    // Here the offset lies behind the end of the file. In the next file the data ends with the
    // file's last byte, so reaching the end there is no failure.
    EXPECT_FALSE(develop(folder.write("cut.cr3", canonFile())));
    EXPECT_TRUE(develop(folder.write("a.cr3", canonFile() + box("mdat", data + QByteArray(1000, 0x7F)))));
}

TEST_F(RawFile, TellsTheExposureAsPhotographersDo)
{
    // The tag that points to the Exif directory.
    constexpr int kExif = 34665;
    const auto exposureOf = [&](const CTiffBuilder& exif, const cv::Mat& preview) {
        return loadMetadata(folder.write("a.dng", test::dngOf(test::gradient(64, 48), 1, preview,
                                                              test::EPreview::JpegWithoutExif,
                                                              CTiffBuilder().directory(kExif, exif))))
            .facts.exposureTime;
    };
    for (const cv::Mat& preview : {cv::Mat(), test::gradient(48, 32)}) {
        // The shutter speed is given as a power of two: 6 means 1/2^6 = 1/64 second, which is told
        // as the customary 1/60. An exposure time given as a fraction keeps its own number, even
        // 1/64.
        EXPECT_EQ(exposureOf(CTiffBuilder().fractions(0x9201, {{6, 1}}, true), preview), "1/60 sec");
        EXPECT_EQ(exposureOf(CTiffBuilder().fractions(0x829A, {{1, 64}}), preview), "1/64 sec");
        EXPECT_EQ(exposureOf(CTiffBuilder().fractions(0x829A, {{1, 75}}), preview), "1/75 sec");
    }
}

} // namespace
} // namespace codec
