/*
 * Opens JPEG files that are cut short or that hold inks, split profiles, unknown segments or
 * thousands of scans, and follows two pictures through the writer and the upload step. load gives
 * the picture with its profile and is false after a refusal, while read copies out the pixels
 * alone. Damaged files are compared with the same file undamaged, so the loss of JPEG itself does
 * not count.
 */
#include "codec/ColorTransform.h"
#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/PictureWriter.h"
#include "codec/UploadPicture.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <QBuffer>
#include <QImage>
#include <QImageWriter>
#include <gtest/gtest.h>

#include <ctime>

namespace codec {
namespace {

QByteArray encoded(const QImage& picture, bool progressive)
{
    QBuffer file;
    QImageWriter writer(&file, "JPEG");
    // A progressive file spreads the picture over several scans, so a cut at its end costs detail
    // rather than the last rows, and needs a check of its own.
    writer.setProgressiveScanWrite(progressive);
    writer.write(picture);
    return file.data();
}

class Jpeg : public testing::Test
{
protected:
    SPicture load(const QByteArray& contents) const { return g_loadFDib(folder.write("a.jpg", contents), false); }

    cv::Mat read(const QByteArray& contents) const
    {
        const SPicture picture = load(contents);
        return picture ? picture.pixels().clone() : cv::Mat();
    }

    test::CTemporaryFolder folder;
};

TEST_F(Jpeg, OpensAJpegThatLacksOnlyItsEndMarker)
{
    for (const bool progressive : {false, true}) {
        SCOPED_TRACE(progressive);
        const QByteArray file = encoded(test::toQImage(test::photoLike(96, 64)), progressive);
        // The end marker is the two bytes FF D9. Without one or both of them the pixels are still
        // complete, but a third missing byte belongs to the picture's data.
        for (const int missing : {1, 2})
            EXPECT_EQ(test::largestDifference(read(file.chopped(missing)), read(file)), 0) << missing;
        for (const int missing : {3, 4, 10, 200})
            EXPECT_FALSE(load(file.chopped(missing))) << missing;
        // What an interrupted copy leaves.
        for (const qsizetype missing : {qsizetype(3), qsizetype(5), file.size() / 2}) {
            // The zeros bring the file back to its full length, so its size does not give the loss
            // away.
            EXPECT_FALSE(load(file.chopped(missing) + QByteArray(missing, 0))) << missing;
            // A file that lost one byte also ends in FF and opens, but here data is missing before
            // it.
            EXPECT_FALSE(load(file.chopped(missing) + '\xFF')) << missing;
        }
    }

    // Eight rows of pixels lie between its restart markers.
    const QByteArray restarting = QByteArray::fromBase64(
        "/9j/4AAQSkZJRgABAQAAAQABAAD/2wCDEAAoABwAHgAjAB4AGQAoACMAIQAjAC0AKwAoADAAPABkAEEAPAA3ADcAPAB7AFgAXQBJ"
        "AGQAkQCAAJkAlgCPAIAAjACKAKAAtADmAMMAoACqANoArQCKAIwAyAERAMsA2gDuAPUBAgEEAQIAmwDBARsBLwEYAPoBLADmAP0B"
        "AgD4/8EACwgAIAAQAQERAP/EABcAAQADAAAAAAAAAAAAAAAAAAQAAwX/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/90ABAAC/9oACAEB"
        "AAA/AM0x/9AZj//RpMf/0oY//9k=");
    EXPECT_EQ(test::largestDifference(read(restarting.chopped(2)), read(restarting)), 0);
    // Each cut falls right before a marker, where the rows so far are complete and only their
    // number shows that others are missing.
    for (const char* marker : {"\xFF\xD0", "\xFF\xD1", "\xFF\xD2"})
        EXPECT_FALSE(load(restarting.first(restarting.lastIndexOf(marker)))) << marker;
}

TEST_F(Jpeg, MixesInksAndRefusesUnknownColours)
{
    // Eight by eight pixels of 200, 100, 50 and 204, stored plainly and as YCCK.
    const char* inks[]{
        "/9j/7gAOQWRvYmUAZAAAAAAA/9sAQwABAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEB"
        "AQEBAQEB/8AAFAgACAAIBEMRAE0RAFkRAEsRAP/EABUAAQEAAAAAAAAAAAAAAAAAAAoI/8QAFBABAAAAAAAAAAAAAAAAAAAAAP/aAA4EQwBN"
        "AFkASwAAPwBICHxjyYH/2Q==",
        "/9j/7gAOQWRvYmUAZAAAAAAC/9sAQwABAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEB"
        "AQEBAQEB/9sAQwEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEB/8AAFAgA"
        "CAAIBAEiAAIRAQMRAQQiAP/EABYAAQEBAAAAAAAAAAAAAAAAAAAFCv/EABQQAQAAAAAAAAAAAAAAAAAAAAD/xAAUAQEAAAAAAAAAAAAAAAAA"
        "AAAJ/8QAFBEBAAAAAAAAAAAAAAAAAAAAAP/aAA4EAQACEQMRBAAAPwCwAVAJ7TAA/9k="};
    // The fourth value scales the other three: 200 * 204 / 255 = 160 is the red, 100 gives a green
    // of 80 and 50 a blue of 40. The expected colour lists blue first.
    for (const char* file : inks)
        EXPECT_EQ(test::largestDifference(read(QByteArray::fromBase64(file)), {8, 8, CV_8UC3, {40, 80, 160}}), 0);

    const char* twoComponents =
        "/9j/2wBDAAEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQH/wAAOCAAIAAgC"
        "ABEAAREA/8QAFQABAQAAAAAAAAAAAAAAAAAACAr/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/9oACgIAAAEAAD8ApAB9/9k=";
    EXPECT_FALSE(load(QByteArray::fromBase64(twoComponents)));
}

TEST_F(Jpeg, PutsTheSegmentsOfAProfileTogether)
{
    const QByteArray jpeg = test::encoded(test::gradient(16, 16), "JPEG");
    // Each part becomes an APP2 segment: the identifier of 12 bytes with its zero, one byte for
    // the part's number, one for the count of parts, and then its share of the profile.
    const auto withParts = [&](const std::vector<std::pair<QByteArray, QByteArray>>& parts) {
        QByteArray file = jpeg;
        for (const auto& [place, part] : parts)
            file = test::withSegment(file, 0xE2, QByteArray("ICC_PROFILE\0", 12) + place + part);
        return file;
    };
    // The numbers decide how the parts are joined, not their places in the file.
    EXPECT_EQ(load(withParts({{"\2\2", "file"}, {"\1\2", "pro"}})).profile, "profile");
    EXPECT_EQ(load(withParts({{"\1\2", "pro"}, {"\2\2", "file"}})).profile, "profile");
    // A missing part, a part given twice and a number above the count each cost the profile, but
    // not the picture.
    for (const auto& parts : {std::vector<std::pair<QByteArray, QByteArray>>{{"\1\2", "pro"}},
                              {{"\1\2", "pro"}, {"\1\2", "pro"}, {"\2\2", "file"}},
                              {{"\3\2", "pro"}, {"\2\2", "file"}}}) {
        const SPicture picture = load(withParts(parts));
        EXPECT_TRUE(picture);
        EXPECT_EQ(picture.profile, "");
    }

    // These are 200,000 bytes, while a JPEG segment holds less than 65,536, so the profile needs
    // at least four segments.
    const QByteArray longProfile = QByteArray("0123456789").repeated(20'000);
    ASSERT_TRUE(writePicture(test::gradient(16, 16), folder.path("long.jpg"), {.profile = longProfile}));
    EXPECT_EQ(g_loadFDib(folder.path("long.jpg"), false).profile, longProfile);
}

TEST_F(Jpeg, SkipsAnUnknownMarker)
{
    const QByteArray jpeg = test::encoded(test::photoLike(48, 32), "JPEG");
    EXPECT_EQ(test::largestDifference(read(test::withSegment(jpeg, 0xF0, "unknown")), read(jpeg)), 0);
}

TEST_F(Jpeg, GivesUpOnThousandsOfScans)
{
    QImage blank(4096, 4096, QImage::Format_Grayscale8);
    blank.fill(Qt::gray);
    const QByteArray file = encoded(blank, true);
    // Reaches from the last start-of-scan marker up to the end marker, which withScans takes off
    // and puts back behind the copies.
    const QByteArray lastScan = file.sliced(file.lastIndexOf("\xFF\xDA")).chopped(2);
    const auto withScans = [&](int count) { return file.chopped(2) + lastScan.repeated(count) + "\xFF\xD9"; };
    EXPECT_TRUE(load(withScans(10)));

    // The processor's time, which other programs do not lengthen.
    const std::clock_t start = std::clock();
    EXPECT_FALSE(load(withScans(5000)));
    // The division drops fractions, so anything below ten full seconds passes.
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 10);
}

TEST_F(Jpeg, AnUploadAveragesFineDetail)
{
    const QString path = folder.path("a.jpg");
    ASSERT_TRUE(writePicture(test::fineLines(3200, 20), path));
    // Works on the file in place, which is then loaded again from the same path. The profile's
    // path is relative, so the test needs a working directory that lies beside Resources.
    ASSERT_TRUE(prepareForUpload(path, "../Resources/sRGB.icc"));
    const cv::Mat middle = g_loadFDib(path, false).pixels().colRange(8, 1592).clone();
    // Fine lines turn into an even middle grey when neighbours are averaged, whereas picking
    // single columns would leave a pattern.
    EXPECT_LE(test::largestDifference(middle, {middle.size(), CV_8UC3, cv::Scalar::all(127)}), 3);
}

} // namespace
} // namespace codec
