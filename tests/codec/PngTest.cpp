/*
 * Assembles PNG files byte by byte and checks what the loader, the reader and the metadata
 * functions make of them. SPng describes a small picture, and its file() joins the chunks that the
 * helpers pack and sum up. The fixture writes the result to a folder of its own and loads it from
 * there. Damaged, oversized and unreadable files follow the good ones, and at the end metadata
 * goes through the writer and back.
 */
#include "codec/ColorTransform.h"
#include "codec/PictureFile.h"
#include "codec/PictureWriter.h"
#include "codec/formats/Readers.h"
#include "codec/metadata/MetadataReaders.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <QBuffer>
#include <QtEndian>
#include <gtest/gtest.h>
#include <opencv2/core.hpp>
#include <zlib.h>

namespace codec {
namespace {

enum EColor { Grey = 0, Rgb = 2, Palette = 3, GreyAlpha = 4 };

QByteArray bigEndian(quint32 number)
{
    QByteArray bytes(4, 0);
    qToBigEndian(number, bytes.data());
    return bytes;
}

// The length counts the contents alone, while the checksum covers the type as well. A chunk is
// thus 12 bytes longer than its contents.
QByteArray chunk(const QByteArray& type, const QByteArray& contents)
{
    const QByteArray body = type + contents;
    const auto checksum = crc32(0, reinterpret_cast<const Bytef*>(body.constData()), uInt(body.size()));
    return bigEndian(quint32(contents.size())) + body + bigEndian(quint32(checksum));
}

// A plain string literal ends up here and not in the overload above, so "0009" means two bytes and
// not four characters.
QByteArray chunk(const QByteArray& type, const char* hex)
{
    return chunk(type, QByteArray::fromHex(hex));
}

QByteArray packed(const QByteArray& contents)
{
    // Behind the length that Qt puts before it.
    return qCompress(contents).sliced(4);
}

QByteArray profileChunk(const QByteArray& profile)
{
    // The two zeros end the name and give the compression method. The length 6 is spelled out
    // because a C string would stop at the first zero.
    return chunk("iCCP", QByteArray("name\0\0", 6) + packed(profile));
}

// The defaults alone make a valid file of two pixels. The cases below fill the fields by position,
// so their order matters.
struct SPng
{
    int bits = 8;
    EColor color = Rgb;
    /// Each row starts with the number of its filter.
    const char* rows = "00 643232 000000";
    // Complete chunks that go between the header and the pixels, which is where PNG wants palette,
    // transparency, gamma and profile.
    QByteArray chunks = {};
    cv::Size size = {2, 1};
    bool interlaced = false;

    QByteArray file() const
    {
        const QByteArray layout = QByteArray() + char(bits) + char(color) + '\0' + '\0' + char(interlaced);
        return "\x89PNG\r\n\x1A\n" + chunk("IHDR", bigEndian(size.width) + bigEndian(size.height) + layout) + chunks +
               chunk("IDAT", packed(QByteArray::fromHex(rows))) + chunk("IEND", "");
    }
};

/// A single row.
template <typename Sample = uint8_t>
cv::Mat rowOf(int channels, const std::vector<Sample>& samples)
{
    return cv::Mat(samples, true).reshape(channels, 1);
}

/// On a disk that fails behind the first `readable` bytes.
class CFailingFile : public QBuffer
{
public:
    // Without buffering, QIODevice does not read ahead, so a failure comes only when the reader
    // itself asks for bytes behind the limit.
    CFailingFile(const QByteArray& contents, qint64 readable) : m_readable(readable)
    {
        setData(contents);
        open(ReadOnly | Unbuffered);
    }

    int failures = 0;

private:
    qint64 readData(char* bytes, qint64 count) override
    {
        // A read that starts before the limit is cut short at it. Only the next one fails and is
        // counted.
        if (pos() < m_readable)
            return QBuffer::readData(bytes, std::min(count, m_readable - pos()));
        ++failures;
        return -1;
    }

    const qint64 m_readable;
};

class PngFiles : public testing::Test
{
protected:
    // Each call overwrites the same a.png, which lets a test look at the metadata of the file it
    // loaded last.
    SPicture load(const QByteArray& contents) const { return g_loadFDib(folder.write("a.png", contents), false); }

    test::CTemporaryFolder folder;
};

TEST_F(PngFiles, ComeAsGreyOrColourWithTheirAlphaInEveryLayout)
{
    const QByteArray linear = chunk("gAMA", "000186a0");
    // Rows are written in hex and samples of a byte or less are packed from the top bit: "40"
    // holds the one-bit levels 0 and 1. Expected colours are in the order blue, green, red, so the
    // entry 643232 appears as 50, 50, 100. With four bits, the linear level 3 of 15 is corrected
    // to 7 of 15 before it is widened: 7 * 17 = 119, where a correction after widening would give
    // 123.
    const QByteArray colors = chunk("PLTE", "643232 0a141e");
    // A linear level v becomes 255 (v / 255)^(1 / 2.2).
    const struct
    {
        const char* what;
        SPng file;
        cv::Mat expected;
    } cases[]{
        {"one bit", {1, Grey, "00 40"}, rowOf(1, {0, 255})},
        {"four linear bits, corrected as such", {4, Grey, "00 3f", linear}, rowOf(1, {7 * 17, 255})},
        {"deep grey", {16, Grey, "00 1234 0009"}, rowOf<uint16_t>(1, {4660, 9})},
        {"deep grey, one level clear",
         {16, Grey, "00 1234 0009", chunk("tRNS", "0009")},
         rowOf<uint16_t>(4, {4660, 4660, 4660, 65535, 9, 9, 9, 0})},
        {"grey with alpha", {8, GreyAlpha, "00 0507 0809"}, rowOf(4, {5, 5, 5, 7, 8, 8, 8, 9})},
        {"colour", {8, Rgb, "00 643232 0a141e"}, rowOf(3, {50, 50, 100, 30, 20, 10})},
        {"linear colour", {8, Rgb, "00 643232 000000", linear}, rowOf(3, {122, 122, 167, 0, 0, 0})},
        {"linear colour with a profile",
         {8, Rgb, "00 643232 000000", linear + profileChunk("any")},
         rowOf(3, {50, 50, 100, 0, 0, 0})},
        {"palette", {2, Palette, "00 10", colors}, rowOf(3, {50, 50, 100, 30, 20, 10})},
        {"linear palette", {8, Palette, "00 0000", linear + colors}, rowOf(3, {122, 122, 167, 122, 122, 167})},
        {"a grey beyond the palette", {8, Palette, "00 0164", colors}, rowOf(3, {30, 20, 10, 100, 100, 100})},
        {"palette with alpha",
         {1, Palette, "00 40", colors + chunk("tRNS", "80")},
         rowOf(4, {50, 50, 100, 128, 30, 20, 10, 255})},
        {"interlaced", {8, Grey, "00 01 00 02 00 0304", {}, {2, 2}, true}, rowOf(1, {1, 2, 3, 4}).reshape(1, 2)},
    };
    for (const auto& [what, file, expected] : cases) {
        const SPicture picture = load(file.file());
        ASSERT_TRUE(picture) << what;
        EXPECT_EQ(test::largestDifference(picture.pixels(), expected), 0) << what;
    }
}

TEST_F(PngFiles, ThatAreCutOrDamagedAreRefused)
{
    // An empty chunk: length, type and checksum of 4 bytes each. One more missing byte damages the
    // checksum of the pixels, and ten more reach into their compressed data.
    constexpr int kEndChunk = 12;
    const QByteArray whole = SPng().file();
    EXPECT_TRUE(load(whole));
    for (const int missing : {1, kEndChunk, kEndChunk + 1, kEndChunk + 10})
        EXPECT_FALSE(load(whole.chopped(missing))) << missing;
    EXPECT_FALSE(load(SPng{.size = {2, 2}}.file())) << "a row is missing";
    EXPECT_FALSE(load(SPng{.size = {30000, 10000}}.file())) << "more than the file could hold";
}

TEST_F(PngFiles, OnAFailingDiskAreSoonGivenUp)
{
    // The signature takes 8 bytes and the header chunk 12 + 13, together 33. The failure then
    // falls into the large chunk behind it, where a reader that kept trying would run up many
    // failures.
    constexpr int kHeaderEnd = 33;
    const QByteArray file = SPng{.chunks = chunk("teSt", QByteArray(100'000, 0))}.file();
    CFailingFile afterHeader(file, kHeaderEnd);
    EXPECT_THROW(readPng({afterHeader}), std::runtime_error);
    EXPECT_LT(afterHeader.failures, 10);

    // Byte 20 is the end of the width (8 + 8 + 4). With the height unread, no half-known size may
    // be reported.
    CFailingFile afterWidth(file, 20);
    EXPECT_EQ(readPngMetadata({afterWidth}).size, cv::Size());
}

TEST_F(PngFiles, OpenWithoutUnpackingHugeTextsAndProfiles)
{
    const QByteArray huge(9'000'000, 'a');
    const QByteArray text = chunk("zTXt", QByteArray("Title\0\0", 7) + packed(huge));
    const SPicture picture = load(SPng{.chunks = text + profileChunk(huge)}.file());
    EXPECT_TRUE(picture);
    EXPECT_EQ(picture.profile, "");
    EXPECT_EQ(loadMetadata(folder.path("a.png")).comments["Title"], "");

    // Each of these texts is shorter than the 9 million bytes above, but 26 of them would unpack
    // to 182 million. Two are kept, and the picture opens all the same.
    const QByteArray large = packed(huge.first(7'000'000));
    QByteArray texts;
    for (char keyword = 'a'; keyword <= 'z'; ++keyword)
        texts += chunk("zTXt", QByteArray(1, keyword) + QByteArray(2, 0) + large);
    EXPECT_TRUE(load(SPng{.chunks = texts}.file()));
    EXPECT_EQ(loadMetadata(folder.path("a.png")).comments.size(), 2);
}

TEST_F(PngFiles, KeepWhatIsKnownOfThePicture)
{
    // The two resolutions differ, so that exchanged axes would be noticed. They are about 300 and
    // 150 dots per inch.
    SMetadata known{.dotsPerMeter = {11811, 5906}, .xmp = "<x/>", .comments = {{"Author", "Ada"}, {"Title", "Sea"}}};
    known.facts.dateTime = "2024:05:06 07:08:09";
    const QString path = folder.path("a.png");
    ASSERT_TRUE(writePicture(test::gradient(5, 3), path, {.metadata = std::make_shared<SMetadata>(known)}));
    const SMetadata written = loadMetadata(path);
    EXPECT_EQ(written.dotsPerMeter, known.dotsPerMeter);
    EXPECT_EQ(written.xmp, known.xmp);
    EXPECT_EQ(written.comments, known.comments);
    EXPECT_EQ(written.facts, known.facts);
}

} // namespace
} // namespace codec
