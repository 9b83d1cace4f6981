/*
 * Finds out from a file's first bytes which functions read it. The signatures point to the
 * constants above them, and the address of such a constant is what callers get and what `isRaw`
 * compares. Files that look like TIFF, or like nothing known, take a second step that asks whether
 * a camera made them.
 */
#include "codec/formats/Formats.h"

#include "codec/RawFile.h"
#include "codec/metadata/MetadataReaders.h"
#include "codec/tiff/TiffFile.h"

#include <QFile>

#include <algorithm>
#include <array>

namespace codec {
namespace {

constexpr SFormat kJpeg{readJpeg, readJpegMetadata};
constexpr SFormat kPng{readPng, readPngMetadata};
constexpr SFormat kBmp{readBmp, readBmpMetadata};
constexpr SFormat kGif{readGif, readGifMetadata};
// Formats without a metadata reader have null here, so callers must check before the call.
constexpr SFormat kRadiance{readRadiance, nullptr};
constexpr SFormat kExr{readExr, nullptr};
constexpr SFormat kPhotoCd{readPhotoCd, nullptr};
constexpr SFormat kTiff{readTiff, readTiffMetadata};
constexpr SFormat kRaw{readRaw, readRawMetadata};

struct SSignature
{
    const SFormat* format;
    QByteArrayView bytes;
    int offset = 0;
};

// Signatures with a zero byte give their length, as a view of a bare literal would stop at the
// zero.
constexpr std::array kSignatures{
    SSignature{&kJpeg, "\xFF\xD8"},
    SSignature{&kPng, "\x89PNG\r\n\x1A\n"},
    SSignature{&kBmp, "BM"},
    SSignature{&kBmp, "BA"},
    SSignature{&kGif, "GIF87a"},
    SSignature{&kGif, "GIF89a"},
    SSignature{&kRadiance, "#?"},
    SSignature{&kExr, "\x76\x2F\x31\x01"},
    SSignature{&kPhotoCd, "PCD_IPI", 2048},
    SSignature{&kTiff, QByteArrayView("II*\0", 4)},
    SSignature{&kTiff, QByteArrayView("MM\0*", 4)},
    SSignature{&kTiff, QByteArrayView("II+\0", 4)},
    SSignature{&kTiff, QByteArrayView("MM\0+", 4)},
};

} // namespace

const SFormat* formatOf(QFile& file, CRawFile& cameraFile)
{
    // Reaches past the signature that begins at 2048. Peeking leaves the file at its start.
    constexpr int kEnoughForAll = 2048 + 8;
    const QByteArray start = file.peek(kEnoughForAll);
    const auto* found = std::ranges::find_if(kSignatures, [&](const SSignature& signature) {
        // In a file that is too short, `mid` gives fewer bytes, which match nothing.
        return start.mid(signature.offset, signature.bytes.size()) == signature.bytes;
    });
    const SFormat* format = found == kSignatures.end() ? nullptr : found->format;
    if (format && format != &kTiff)
        return format;
    // A finished TIFF file stays one without the question about the camera. If the answer is no,
    // the format found before stands, be it TIFF or null.
    const bool isRaw = !(format && isFinishedTiff(file.fileName(), cameraFile)) && cameraFile.isCameraFile();
    return isRaw ? &kRaw : format;
}

bool isRaw(const SFormat* format)
{
    return format == &kRaw;
}

} // namespace codec
