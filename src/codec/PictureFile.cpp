#include "codec/PictureFile.h"

#include "codec/FileHeaders.h"
#include "codec/Library.h"
#include "codec/Orientation.h"
#include "codec/RawFile.h"
#include "codec/metadata/JpegMetadata.h"
#include "codec/tiff/TiffFile.h"

#include <FreeImage.h>
#include <QBuffer>
#include <QFileInfo>
#include <QImageReader>
#include <QtEndian>
#include <opencv2/core.hpp>

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>

namespace codec {
namespace {

struct SFormatFacts
{
    FREE_IMAGE_FORMAT format;
    int previewFlags;
    int fullFlags;
    /// More than even a blank picture achieves.
    int mostPixelsPerByte;
};

/// FreeImage's default, the fast decoder, reads red and blue nearly a level too low, which turns lifted shadows green.
constexpr int kJpegFlags = JPEG_ACCURATE;

constexpr std::array kFormats{
    SFormatFacts{FIF_JPEG, kJpegFlags, kJpegFlags, 1'000},
    SFormatFacts{FIF_PNG, 0, 0, 10'000},
    SFormatFacts{FIF_TIFF, 0, 0, 10'000},
    SFormatFacts{FIF_BMP, 0, 0, 200},
    SFormatFacts{FIF_GIF, 0, 0, 4'000},
    SFormatFacts{FIF_HDR, 0, 0, 20},
    SFormatFacts{FIF_EXR, 0, 0, 2'000},
    SFormatFacts{FIF_PCD, PCD_BASEDIV16, 0, 1},
    SFormatFacts{FIF_RAW, 0, 0, 1'000},
};

constexpr int64_t kMostPixels = 400'000'000;
/// Up to here, finding out costs less than a wrong refusal would.
constexpr int64_t kAlwaysTriedPixels = 4'000'000;

/// An open file that notices when a reader asks for more than there is: most of FreeImage's readers go on, and
/// hand out a picture whose lower part is blank.
class CSource
{
public:
    explicit CSource(const QString& path) : m_path(path)
    {
        prepareLibrary();
        if (!QFileInfo(path).isFile())
            return;
        QFile file(path);
        adopt(std::fopen(QFile::encodeName(path).constData(), "rbe"), file);
        if (m_formatByContent == FIF_RAW && isFinishedTiff(path))
            m_formatByContent = FIF_TIFF;
    }

    /// A file in memory, which must outlive this.
    explicit CSource(QByteArray& bytes)
    {
        prepareLibrary();
        QBuffer buffer(&bytes);
        if (!bytes.isEmpty())
            adopt(fmemopen(bytes.data(), bytes.size(), "rb"), buffer);
    }

    FREE_IMAGE_FORMAT formatByContent() const { return m_formatByContent; }

    /// Null for a file that cannot be opened or is of no format that we read.
    const SFormatFacts* facts() const
    {
        const FREE_IMAGE_FORMAT format = m_formatByContent != FIF_UNKNOWN
                                             ? m_formatByContent
                                             : FreeImage_GetFIFFromFilename(QFile::encodeName(m_path).constData());
        const auto* found = std::ranges::find(kFormats, format, &SFormatFacts::format);
        return m_file && found != kFormats.end() ? found : nullptr;
    }

    /// The reader finds `tail` behind the end of the file.
    Bitmap load(FREE_IMAGE_FORMAT format, int flags, QByteArrayView tail = {})
    {
        std::rewind(m_file.get());
        m_tail = tail;
        m_overruns = 0;
        m_readsAhead = format == FIF_JPEG;
        return Bitmap(FreeImage_LoadFromHandle(format, &m_io, this, flags));
    }

    /// How often the last `load` ran into the end of the file.
    int overruns() const { return m_overruns; }

    bool couldHold(cv::Size size) const
    {
        const int64_t pixels = int64_t(size.width) * size.height;
        const int64_t most = std::clamp(m_fileSize * facts()->mostPixelsPerByte, kAlwaysTriedPixels, kMostPixels);
        return !size.empty() && pixels <= most;
    }

    const QString& path() const { return m_path; }

    /// Makes FreeImage read other bytes than the file has at this place.
    void substitute(qint64 position, QByteArrayView bytes)
    {
        for (const char byte : bytes)
            m_substitutes[position++] = byte;
    }

    /// The steps that turn a JPEG upright.
    int flip() const { return m_flip; }

private:
    /// `device` is a second way to the same bytes.
    void adopt(std::FILE* file, QIODevice& device)
    {
        m_file.reset(file);
        m_fileSize = device.size();
        if (m_file)
            m_formatByContent = FreeImage_GetFileTypeFromHandle(&m_io, this);
        if (m_formatByContent != FIF_JPEG)
            return;
        if (device.open(QIODevice::ReadOnly))
            screen(segmentsOf(device));
        else
            m_file.reset();
    }

    /// FreeImage's readers of metadata crash on what they do not expect, so it is handed none.
    void screen(const std::vector<SJpegSegment>& segments)
    {
        // It takes no notice of such a segment.
        constexpr quint8 kUnused = 0xEF;
        constexpr int kMarkerAndLength = 3;
        m_flip = flipOf(jpegMetadata(segments).orientation);
        for (const SJpegSegment& segment : segments) {
            if (isMetadata(segment))
                substitute(segment.start - kMarkerAndLength, QByteArray(1, char(kUnused)));
        }
    }

    static std::FILE* fileOf(fi_handle source) { return static_cast<CSource*>(source)->m_file.get(); }

    static unsigned read(void* buffer, unsigned size, unsigned count, fi_handle handle)
    {
        auto* source = static_cast<CSource*>(handle);
        const auto& substitutes = source->m_substitutes;
        const qint64 start = substitutes.empty() ? 0 : std::ftell(fileOf(handle));
        size_t got = std::fread(buffer, size, count, fileOf(handle));
        for (auto at = substitutes.lower_bound(start);
             at != substitutes.end() && size_t(at->first - start) < got * size; ++at)
            static_cast<char*>(buffer)[at->first - start] = at->second;
        if (got == 0 && size == 1) {
            got = std::min<size_t>(count, source->m_tail.size());
            std::ranges::copy(source->m_tail.first(qsizetype(got)), static_cast<char*>(buffer));
            source->m_tail = source->m_tail.sliced(qsizetype(got));
        }
        if (size > 0 && got < count && (got == 0 || !source->m_readsAhead))
            ++source->m_overruns;
        return unsigned(got);
    }

    QString m_path;
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> m_file{nullptr, std::fclose};
    FreeImageIO m_io{
        read, nullptr,
        [](fi_handle source, long offset, int origin) { return std::fseek(fileOf(source), offset, origin); },
        [](fi_handle source) { return std::ftell(fileOf(source)); }};
    int64_t m_fileSize = 0;
    FREE_IMAGE_FORMAT m_formatByContent = FIF_UNKNOWN;
    std::map<qint64, char> m_substitutes;
    QByteArrayView m_tail;
    int m_flip = 0;
    int m_overruns = 0;
    bool m_readsAhead = false;
};

/// FreeImage knows only the older BMP headers, and refuses some run-length files.
Bitmap loadBmpWithQt(const CSource& source)
{
    constexpr int kLengthOffset = 2;
    QFile file(source.path());
    if (!file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray start = file.peek(kLengthOffset + 4);
    if (start.size() < kLengthOffset + 4 || qFromLittleEndian<quint32>(start.data() + kLengthOffset) > file.size())
        return {};
    QImageReader reader(&file, "BMP");
    QImage picture;
    if (!source.couldHold(cv::Size(reader.size().width(), reader.size().height())) || !reader.read(&picture))
        return {};
    picture.convertTo(QImage::Format_BGR888);
    return bitmapOf(cv::Mat(picture.height(), picture.width(), CV_8UC3, picture.bits(), picture.bytesPerLine()),
                    EOrder::Bgr);
}

/// For the formats whose readers cannot be trusted with the header alone.
SPreview loadUnasked(CSource& source, FREE_IMAGE_FORMAT format)
{
    const std::optional<cv::Size> size = (format == FIF_EXR ? declaredExrSize : declaredGifSize)(source.path());
    if (!size || !source.couldHold(*size))
        return {};
    Bitmap bitmap = source.load(format, 0);
    return source.overruns() == 0 ? SPreview{std::move(bitmap), *size} : SPreview{};
}

SPreview withOwnSize(Bitmap bitmap)
{
    const cv::Size size = sizeOf(bitmap.get());
    return {std::move(bitmap), size};
}

/// For a JPEG that lacks its end marker. The picture is whole if it comes out the same whatever follows the file.
Bitmap loadUnendedJpeg(CSource& source, int flags)
{
    static const QByteArray kEnd = QByteArray::fromHex("FFD9");
    // With every restart marker, since a decoder that waits for one skips all else.
    static const QByteArray kNoise = [] {
        const QByteArray noise = QByteArray::fromHex("D55A3C96").repeated(50);
        QByteArray tail = noise;
        for (int marker = 0xD0; marker <= 0xD7; ++marker)
            tail.append('\xFF').append(char(marker)).append(noise);
        return tail + kEnd;
    }();
    Bitmap bitmap = source.load(FIF_JPEG, flags, kEnd);
    const Bitmap other = source.load(FIF_JPEG, flags, kNoise);
    if (!bitmap || !other)
        return {};
    const int type = CV_8UC(int(FreeImage_GetBPP(bitmap.get()) / 8));
    const double difference = cv::norm(scanLinesOf(bitmap.get(), type), scanLinesOf(other.get(), type), cv::NORM_INF);
    return difference == 0 ? std::move(bitmap) : nullptr;
}

SPreview loadHeaderFirst(CSource& source, FREE_IMAGE_FORMAT format, int flags)
{
    const Bitmap header = source.load(format, FIF_LOAD_NOPIXELS);
    if (!header)
        return {};
    cv::Size size = sizeOf(header.get());
    if (!source.couldHold(size))
        return {};

    const QByteArray profile = format == FIF_PNG ? profileOfPng(source.path()) : profileOf(header.get());
    if (format == FIF_PNG && !profile.isEmpty())
        flags |= PNG_IGNOREGAMMA;

    Bitmap bitmap = source.load(format, flags);
    if (format == FIF_JPEG) {
        if (bitmap && source.overruns() > 0)
            bitmap = loadUnendedJpeg(source, flags);
        bitmap = upright(std::move(bitmap), source.flip());
    }
    if (!bitmap || source.overruns() > 0)
        return {};
    attachProfile(bitmap.get(), profile);
    if (format != FIF_JPEG)
        return withOwnSize(std::move(bitmap));
    if (source.flip() & Transpose)
        std::swap(size.width, size.height);
    return {std::move(bitmap), size};
}

SPreview loadJpeg(CSource& source, int flags, int leastSide)
{
    // FreeImage takes the side that a reduced decode must keep from the upper half of its flags.
    return loadHeaderFirst(source, FIF_JPEG, flags | std::clamp(leastSide, 0, 0x7FFF) << 16);
}

/// FreeImage turns no Radiance file, and refuses six of the eight directions. So it is shown the usual one.
Bitmap loadRadiance(CSource& source)
{
    const std::optional<SRadianceSizeLine> line = findRadianceSizeLine(source.path());
    if (!line)
        return {};
    if (line->flip == 0)
        return loadHeaderFirst(source, FIF_HDR, 0).bitmap;
    source.substitute(line->firstAxis, "-Y");
    source.substitute(line->secondAxis, "+X");
    const Bitmap stored = loadHeaderFirst(source, FIF_HDR, 0).bitmap;
    if (!stored)
        return {};
    // A bitmap's rows are upside down already.
    return bitmapOf(upright(scanLinesOf(stored.get(), CV_32FC3), line->flip ^ MirrorRows), EOrder::Rgb);
}

/// Not through FreeImage's RAW reader, so that an embedded JPEG passes the same checks as any other.
SPreview loadEmbedded(const QString& path, int leastSide)
{
    SEmbeddedPreview preview = embeddedPreviewOf(path);
    CSource jpeg(preview.jpeg);
    return jpeg.formatByContent() == FIF_JPEG ? loadJpeg(jpeg, kJpegFlags, leastSide)
                                              : withOwnSize(bitmapOf(preview.pixels, EOrder::Bgr));
}

SPreview load(const QString& path, bool preview, int leastSide)
{
    CSource source(path);
    const SFormatFacts* facts = source.facts();
    if (!facts)
        return {};
    const int flags = preview ? facts->previewFlags : facts->fullFlags;
    switch (facts->format) {
    case FIF_RAW:
        // Not through FreeImage, which would also read the metadata of the embedded JPEG.
        if (!preview)
            return withOwnSize(bitmapOf(developLinear(path), EOrder::Bgr));
        if (SPreview embedded = loadEmbedded(path, leastSide); embedded.bitmap)
            return embedded;
        return withOwnSize(bitmapOf(developPreview(path), EOrder::Bgr));
    case FIF_EXR:
    case FIF_GIF:
        return loadUnasked(source, facts->format);
    case FIF_BMP:
        if (SPreview picture = loadHeaderFirst(source, FIF_BMP, flags); picture.bitmap || source.overruns() > 0)
            return picture;
        return withOwnSize(loadBmpWithQt(source));
    case FIF_JPEG:
        return loadJpeg(source, flags, leastSide);
    case FIF_PNG:
        return holdsItsPngChunks(path) ? loadHeaderFirst(source, FIF_PNG, flags) : SPreview{};
    case FIF_TIFF:
        return withOwnSize(readTiff(path, [&](cv::Size size) { return source.couldHold(size); }));
    case FIF_HDR:
        return withOwnSize(loadRadiance(source));
    default:
        return loadHeaderFirst(source, facts->format, flags);
    }
}

/// The libraries below FreeImage throw through it, and not only standard exceptions.
template <typename Read>
auto guarded(Read read) -> decltype(read())
{
    try {
        return read();
    } catch (...) {
        return {};
    }
}

} // namespace

bool isRawFile(const QString& path)
{
    return guarded([&] { return CSource(path).formatByContent() == FIF_RAW; });
}

Bitmap g_loadFDib(const QString& path, bool preview)
{
    return guarded([&] { return load(path, preview, 0).bitmap; });
}

SPreview loadReducedPreview(const QString& path, int side)
{
    return guarded([&] { return load(path, true, side); });
}

Bitmap loadEmbeddedPreview(const QString& path)
{
    return guarded([&] { return isRawFile(path) ? loadEmbedded(path, 0).bitmap : nullptr; });
}

} // namespace codec
