#pragma once

#include "codec/ExifInfo.h"
#include "pixel/Image.h"

#include <QByteArray>

#include <exception>
#include <functional>
#include <memory>
#include <optional>

namespace reader {
enum class EDemosaic : int32_t;
enum class EQuestion : int32_t;
} // namespace reader

namespace codec {

class CInquiry;

/// The process that read a file has ended, or there was none to be had. The reason has been reported. Such a file is
/// refused, since it may be a camera file, and what else that passes for is a small picture at best.
struct SReaderLost : std::exception
{
    explicit SReaderLost(bool wasReading) : wasReading(wasReading) {}
    const char* what() const noexcept override { return "The reader of the file was lost"; }

    /// The file itself is to blame.
    bool wasReading;
};

/// The camera's own rendering, in one of two forms; both are empty when the file has none.
struct SEmbeddedPreview
{
    /// A whole file, always with an EXIF segment.
    QByteArray jpeg = {};
    /// Upright 8-bit BGR.
    cv::Mat pixels = {};
    /// What the file tells without its preview.
    SExifInfo facts = {};
};

/// The demosaiced sensor, as it lies in the camera.
struct SSensor
{
    /// Four samples of 16 bits a pixel, in the camera's own colours.
    cv::Mat pixels = {};
    /// What turns it upright: the bits of `EFlip`.
    int flip = 0;
    cv::Matx34f toLinearSrgb = {};
};

/// A file that may be a camera's. From the first question on it has a process of its own, which reads it with LibRaw.
/// If the file ends that process, keeps it busy or fills its memory, this question and all further ones throw
/// `SReaderLost`. One thread uses it.
class CRawFile
{
public:
    explicit CRawFile(const QString& path);
    explicit CRawFile(std::unique_ptr<CInquiry> inquiry);
    ~CRawFile();

    /// Also true of a file that has lost most of its sensor's data.
    bool isCameraFile();

    /// Upright; nothing when the file cannot be developed.
    std::optional<cv::Size> developedSize();

    SEmbeddedPreview embeddedPreview();

    /// For a file without a preview: upright 8-bit sRGB, in BGR order, with the camera's white balance and exposure, so
    /// that it looks as the full development will. Half the size takes a fraction of the time. Null when the file
    /// cannot be developed.
    pixel::UniqueImage developPreview(bool halfSize);

    /// Upright and in full, in 16-bit BGR: linear light with sRGB's colours and the camera's white balance. Null when
    /// the file cannot be developed.
    pixel::UniqueImage developLinear();

    /// Nothing when it is no camera file, or far too short for its sensor; without pixels when it is damaged.
    std::optional<SSensor> demosaic(reader::EDemosaic method, const std::function<void()>& onDecoded);

private:
    pixel::UniqueImage develop(reader::EQuestion development);

    std::unique_ptr<CInquiry> m_pInquiry;
};

/// The size of a camera file's development; nothing when it cannot be told. Any thread may ask.
std::optional<cv::Size> developedSizeOf(const QString& path);

/// Whether an embedded picture is made for a camera's own screen, and too small to stand for the photograph.
bool isThumbnail(cv::Size embedded);

} // namespace codec
