/*
 * Puts questions about one file to a CInquiry and turns each SAnswer into sizes, previews, pixels
 * or facts. For answers that carry bulk data, a callback learns the dimensions first and returns
 * the memory to fill; an empty matrix from it declines the data. The outcome then decides how much
 * of the answer is used. Questions from one CRawFile share its inquiry, and SReaderLost passes
 * through to the caller except in developedSizeOf.
 */
#include "codec/RawFile.h"

#include "codec/Inquiry.h"
#include "codec/Orientation.h"
#include "codec/metadata/ExifFacts.h"
#include "codec/metadata/MadeUpExif.h"

#include <QDateTime>
#include <opencv2/imgproc.hpp>

#include <cmath>
#include <limits>
#include <span>

namespace codec {

using reader::EOutcome;
using reader::EQuestion;
using reader::SAnswer;

namespace {

// Checked before memory is set aside for a picture. Both limits matter: 30000 by 20000 fits the
// sides but has 600 million pixels. The product is taken in 64 bits because two sides of 65535
// would overflow an int.
bool isPossible(const SAnswer& picture)
{
    // LibRaw counts pixels in 16 bits.
    constexpr int kLongestSide = 0xFFFF;
    constexpr qint64 kMostPixels = 400'000'000;
    return std::min(picture.width, picture.height) > 0 && std::max(picture.width, picture.height) <= kLongestSide &&
           qint64(picture.width) * picture.height <= kMostPixels;
}

/// Empty for anything but plain colour.
cv::Mat bgrOf(const SAnswer& preview, QByteArray& data)
{
    if (!isPossible(preview) || preview.bits != 8 || preview.channels != 3 ||
        qint64(preview.width) * preview.height * 3 > data.size())
        return {};
    cv::Mat bgr;
    // The inner matrix only wraps `data`, while the conversion writes to memory of its own, so the
    // result may outlive the buffer.
    cv::cvtColor(cv::Mat(preview.height, preview.width, CV_8UC3, data.data()), bgr, cv::COLOR_RGB2BGR);
    return bgr;
}

// Bytes beyond storedBytes are taken for a segment put in right after the two bytes that start a
// JPEG. With 1000 stored and 1060 received, 60 were added, and bytes 6 to 61 go to mendMadeUpExif.
// What the file lacked is then cut off the end. Both counts are capped at the buffer's size, so
// neither subtraction can go below zero.
QByteArray jpegOf(const SAnswer& preview, QByteArray jpeg)
{
    // The start of the picture, a marker and a length come before the contents of the first segment.
    constexpr qsizetype kFirstContents = 6;
    const auto added = jpeg.size() - qsizetype(std::min<uint64_t>(preview.storedBytes, jpeg.size()));
    if (added > kFirstContents && 2 + added <= jpeg.size())
        mendMadeUpExif(std::span(jpeg).first(2 + added).subspan(kFirstContents), preview.shot);
    return jpeg.chopped(qsizetype(std::min<uint64_t>(preview.missingBytes, jpeg.size())));
}

// A value of zero or less counts as unknown and leaves its field as it was. The comma in `camera`
// is there even when maker and model are empty.
SExifInfo factsOf(const reader::SShot& shot)
{
    const QString maker = decodedText(shot.maker);
    SExifInfo facts{.camera = maker + ',' + decodedText(shot.model), .artist = decodedText(shot.artist)};
    if (shot.iso > 0)
        facts.iso = QString::number(std::lround(shot.iso));
    if (shot.exposureTime > 0)
        facts.exposureTime = exposureText(fractionOf(shot.exposureTime));
    if (shot.aperture > 0)
        facts.fNumber = apertureText(shot.aperture);
    if (shot.focalLength > 0)
        facts.focalLength = focalLengthText(shot.focalLength);
    if (shot.time > 0)
        facts.dateTime = QDateTime::fromSecsSinceEpoch(shot.time).toString("yyyy:MM:dd HH:mm:ss");
    return facts;
}

cv::Matx34f toLinearSrgb(const SAnswer& sensor)
{
    // A sensor with one colour has its first sample copied to red, green and blue.
    if (sensor.colors == 1)
        return {1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0};
    cv::Matx34f matrix = cv::Matx34f::zeros();
    for (int row = 0; row < 3; ++row) {
        // With three colours the fourth column stays zero, so the fourth sample of a pixel adds
        // nothing.
        for (int color = 0; color < std::min(sensor.colors, 4); ++color)
            matrix(row, color) = sensor.toLinearSrgb[row][color];
    }
    return matrix;
}

} // namespace

CRawFile::CRawFile(const QString& path) : m_pInquiry(std::make_unique<CInquiry>(path, "RAW")) {}
CRawFile::CRawFile(std::unique_ptr<CInquiry> inquiry) : m_pInquiry(std::move(inquiry)) {}
CRawFile::~CRawFile() = default;

bool CRawFile::isCameraFile()
{
    return m_pInquiry->ask({EQuestion::Kind}).outcome != EOutcome::NoCameraFile;
}

std::optional<cv::Size> CRawFile::developedSize()
{
    const SAnswer answer = m_pInquiry->ask({EQuestion::Size});
    if (answer.outcome != EOutcome::Answered)
        return {};
    return cv::Size(answer.width, answer.height);
}

SEmbeddedPreview CRawFile::embeddedPreview()
{
    QByteArray data;
    const SAnswer preview = m_pInquiry->ask({EQuestion::Preview}, [&](const SAnswer& answer) {
        // The length becomes a column count, which cv::Mat keeps in an int.
        if (answer.bytes > uint64_t(std::numeric_limits<int>::max()))
            return cv::Mat();
        data.resize(qsizetype(answer.bytes));
        return cv::Mat(1, int(answer.bytes), CV_8U, data.data());
    });
    // These two outcomes give not even facts. Any other failure still returns what is known of the
    // shot.
    if (preview.outcome == EOutcome::NoCameraFile || preview.outcome == EOutcome::TooShort)
        return {};
    SEmbeddedPreview embedded{.facts = factsOf(preview.shot)};
    if (preview.outcome != EOutcome::Answered)
        return embedded;
    if (preview.isJpeg)
        embedded.jpeg = jpegOf(preview, std::move(data));
    else if (const cv::Mat stored = preview.missingBytes == 0 ? bgrOf(preview, data) : cv::Mat(); !stored.empty())
        embedded.pixels = upright(stored, preview.flip);
    return embedded;
}

pixel::UniqueImage CRawFile::developPreview(bool halfSize)
{
    return develop(halfSize ? EQuestion::HalfPicture : EQuestion::Picture);
}

pixel::UniqueImage CRawFile::developLinear()
{
    return develop(EQuestion::LinearPicture);
}

pixel::UniqueImage CRawFile::develop(EQuestion development)
{
    pixel::UniqueImage image;
    const SAnswer answer = m_pInquiry->ask({development}, [&](const SAnswer& picture) {
        if (!isPossible(picture) || (picture.channels != 1 && picture.channels != 3) ||
            (picture.bits != 8 && picture.bits != 16))
            return cv::Mat();
        const int depth = picture.bits == 8 ? CV_8U : CV_16U;
        // The image is owned out here and the callback returns just a view of it, so the samples
        // land in the result without another copy.
        image = pixel::createImageOfType({picture.width, picture.height}, CV_MAKETYPE(depth, picture.channels));
        return pixel::viewOf(image.get());
    });
    if (answer.outcome != EOutcome::Answered || !image || image->nChannels == 3)
        return image;
    const cv::Mat grey = pixel::viewOf(image.get());
    // Size and type must match what cvtColor produces. Otherwise it would allocate a matrix of its
    // own and leave this image unfilled.
    pixel::UniqueImage colored = pixel::createImageOfType(grey.size(), CV_MAKETYPE(grey.depth(), 3));
    cv::cvtColor(grey, pixel::viewOf(colored.get()), cv::COLOR_GRAY2BGR);
    return colored;
}

std::optional<SSensor> CRawFile::demosaic(reader::EDemosaic method, const std::function<void()>& onDecoded)
{
    SSensor sensor;
    const auto target = [&](const SAnswer& answer) {
        // Impossible dimensions leave the pixels empty, which RawImageSource::load reports as
        // DecodeFailed.
        if (isPossible(answer))
            sensor.pixels = pixel::createPixels({answer.width, answer.height}, CV_16UC4);
        return sensor.pixels;
    };
    const SAnswer answer = m_pInquiry->ask({EQuestion::Sensor, method}, target, onDecoded);
    if (answer.outcome == EOutcome::NoCameraFile || answer.outcome == EOutcome::TooShort)
        return {};
    sensor.flip = answer.flip;
    sensor.toLinearSrgb = toLinearSrgb(answer);
    return sensor;
}

std::optional<cv::Size> developedSizeOf(const QString& path)
try {
    return CRawFile(path).developedSize();
} catch (const SReaderLost&) {
    return {};
}

bool isThumbnail(cv::Size embedded)
{
    // The longer side counts: 320 by 240 is a thumbnail, 640 by 480 is not. An empty size passes
    // for one too.
    constexpr int kLongestSide = 320;
    return std::max(embedded.width, embedded.height) <= kLongestSide;
}

} // namespace codec
