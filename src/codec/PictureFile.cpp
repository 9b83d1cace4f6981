/*
 * Opens a picture file, finds its format by content and lets that format's reader decode it. The
 * public functions go through `withFormat`, those that decode whole pictures by way of `load`,
 * which passes on the wishes in `SRequest`. Ordinary exceptions become a message and an empty
 * result in `guarded`. Two kinds pass through it: `SDeclaredSize`, which carries a result, and
 * `SReaderLost`, which each caller but `isRawFile` turns into an empty picture or size.
 */
#include "codec/PictureFile.h"

#include "codec/MessageHandler.h"
#include "codec/RawFile.h"
#include "codec/formats/Formats.h"

#include <QFile>
#include <QFileInfo>

#include <algorithm>
#include <stdexcept>

namespace codec {
namespace {

struct SRequest
{
    bool preview = false;
    int leastSide = 0;
    bool sizeOnly = false;
};

// The two exceptions that are passed on have to be caught ahead of the general case, which would
// otherwise be free to swallow them.
template <typename Read>
auto guarded(Read read) -> decltype(read())
{
    try {
        return read();
    } catch (const SDeclaredSize&) {
        throw;
    } catch (const SReaderLost&) {
        throw;
    } catch (const std::exception& error) {
        reportMessage({}, QString::fromLocal8Bit(error.what()));
        return {};
    }
}

/// Calls `read(the file, its format)`.
template <typename Read>
auto withFormat(const QString& path, Read read) -> decltype(read(std::declval<SReading>(), nullptr))
{
    return guarded([&]() -> decltype(read(std::declval<SReading>(), nullptr)) {
        QFile file(path);
        // Anything but a plain file, such as a pipe, might never end.
        if (!QFileInfo(path).isFile() || !file.open(QIODevice::ReadOnly))
            return {};
        // Lives only as long as this call, so `read` must not keep the pointer to it.
        CRawFile cameraFile(path);
        const SFormat* format = formatOf(file, cameraFile);
        return read({.file = file, .path = path, .cameraFile = &cameraFile}, format);
    });
}

SPicture load(const QString& path, const SRequest& request)
try {
    return withFormat(path, [&](SReading reading, const SFormat* format) {
        reading.preview = request.preview;
        reading.leastSide = request.leastSide;
        reading.sizeOnly = request.sizeOnly;
        return format ? format->read(reading) : SPicture();
    });
} catch (const SReaderLost&) {
    return {};
}

} // namespace

void SReading::claim(cv::Size size, int mostPixelsPerByte) const
{
    constexpr qint64 kMostPixels = 400'000'000;
    // Up to here, finding out costs less than a wrong refusal would.
    constexpr qint64 kAlwaysTriedPixels = 4'000'000;
    // A file of 1,000 bytes at 100 pixels per byte would be allowed 100,000 pixels, which is
    // raised to 4,000,000: 2000 x 2000 passes and 2001 x 2000 does not.
    const qint64 most = std::clamp(file.size() * mostPixelsPerByte, kAlwaysTriedPixels, kMostPixels);
    if (size.width <= 0 || size.height <= 0 || qint64(size.width) * size.height > most)
        throw std::runtime_error("The file cannot hold a picture of the size that it claims");
    // Leaves the reader before it decodes anything, but only after the check, so that a refused
    // size is not handed out.
    if (sizeOnly)
        throw SDeclaredSize{size};
}

bool isRawFile(const QString& path)
{
    return withFormat(path, [](const SReading&, const SFormat* format) { return isRaw(format); });
}

SPicture g_loadFDib(const QString& path, bool preview)
{
    return load(path, {.preview = preview});
}

SPicture loadReducedPreview(const QString& path, int side)
{
    return load(path, {.preview = true, .leastSide = side});
}

// The size arrives in one of two ways: thrown by `claim` or, from a reader that returns without
// calling it, as the `fullSize` of the picture. After a failure that is an empty size.
cv::Size pictureSizeOf(const QString& path)
try {
    return load(path, {.preview = true, .sizeOnly = true}).fullSize;
} catch (const SDeclaredSize& declared) {
    return declared.size;
}

SPicture loadEmbeddedPreview(const QString& path)
try {
    return withFormat(path, [](const SReading& reading, const SFormat* format) {
        return isRaw(format) ? readEmbeddedPreview(reading) : SPicture();
    });
} catch (const SReaderLost&) {
    return {};
}

} // namespace codec
