#include "codec/Orientation.h"
#include "codec/metadata/ExifBlock.h"
#include "codec/metadata/JpegSegments.h"
#include "codec/metadata/Revision.h"

#include <algorithm>
#include <array>

namespace codec {
namespace {

enum ETag : quint16 {
    InteropIndex = 0x0001,
    ImageWidth = 0x0100,
    ImageLength = 0x0101,
    StripOffsets = 0x0111,
    Orientation = 0x0112,
    StripByteCounts = 0x0117,
    TransferFunction = 0x012D,
    WhitePoint = 0x013E,
    PrimaryChromaticities = 0x013F,
    SubDirectories = 0x014A,
    ThumbnailStart = 0x0201,
    ThumbnailLength = 0x0202,
    XmpPacket = 0x02BC,
    RelatedImageWidth = 0x1001,
    RelatedImageLength = 0x1002,
    ImageResources = 0x8649,
    IccProfile = 0x8773,
    SubjectArea = 0x9214,
    ColorSpace = 0xA001,
    PixelXDimension = 0xA002,
    PixelYDimension = 0xA003,
    InteropDirectory = 0xA005,
    FocalPlaneXResolution = 0xA20E,
    FocalPlaneYResolution = 0xA20F,
    FocalPlaneResolutionUnit = 0xA210,
    SubjectLocation = 0xA214,
    Gamma = 0xA500,
};

constexpr std::array kWidths{ImageWidth, PixelXDimension, RelatedImageWidth};
constexpr std::array kHeights{ImageLength, PixelYDimension, RelatedImageLength};
/// They describe the source's colours and places, or are second copies of metadata that would contradict the revised
/// ones.
constexpr std::array kOfTheSource{TransferFunction, WhitePoint,     PrimaryChromaticities, Gamma,
                                  IccProfile,       XmpPacket,      ImageResources,        SubDirectories,
                                  SubjectArea,      SubjectLocation};
constexpr std::array kDensities{FocalPlaneXResolution, FocalPlaneYResolution, FocalPlaneResolutionUnit};

/// Finds the entry that gives a preview's length, either as its one long or as its count of bytes, and makes that 0.
/// A maker note has a byte order of its own, and some makers count a little padding.
void forgetPreviewOfLength(std::span<char> bytes, quint32 length)
{
    constexpr quint16 kLong = 4;
    constexpr quint16 kUndefined = 7;
    constexpr quint32 kMostPadding = 16;
    for (size_t type = 0; type + 10 <= bytes.size(); ++type) {
        const bool bigEndian = bytes[type] == 0;
        const auto longAt = [&](size_t at) {
            return bigEndian ? qFromBigEndian<quint32>(&bytes[at]) : qFromLittleEndian<quint32>(&bytes[at]);
        };
        const quint16 kind =
            bigEndian ? qFromBigEndian<quint16>(&bytes[type]) : qFromLittleEndian<quint16>(&bytes[type]);
        const bool isOneLong = kind == kLong && longAt(type + 2) == 1;
        const size_t field = type + (isOneLong ? 6 : 2);
        if ((isOneLong || kind == kUndefined) && longAt(field) - length <= kMostPadding)
            std::fill_n(&bytes[field], 4, '\0');
    }
}

/// Each maker has its own way to point at a preview, so these are found by their contents.
void eraseJpegPictures(CExifBlock& block)
{
    const std::span<char> bytes = block.bytes();
    for (size_t at = 0; at < bytes.size(); ++at) {
        if (const qsizetype length = embeddedJpegLength(QByteArrayView(&bytes[at], qsizetype(bytes.size() - at)))) {
            block.erase(at, length);
            forgetPreviewOfLength(bytes, length);
        }
    }
}

void erasePictureOf(CExifBlock& block, size_t directory)
{
    for (const auto& [startTag, lengthTag] :
         {std::pair(ThumbnailStart, ThumbnailLength), std::pair(StripOffsets, StripByteCounts)}) {
        const std::vector<quint32> starts = block.numbers(directory, startTag);
        const std::vector<quint32> lengths = block.numbers(directory, lengthTag);
        for (size_t index = 0; index < std::min(starts.size(), lengths.size()); ++index)
            block.erase(starts[index], lengths[index]);
    }
}

void eraseThumbnails(CExifBlock& block)
{
    // A damaged chain may loop.
    constexpr int kMostThumbnails = 4;
    size_t directory = block.firstDirectory();
    for (int count = 0; count < kMostThumbnails; ++count) {
        directory = block.next(directory);
        erasePictureOf(block, directory);
    }
    block.unlinkNext(block.firstDirectory());
    eraseJpegPictures(block);
}

void reviseDirectory(CExifBlock& block, size_t directory, const SWrittenPicture& picture)
{
    constexpr quint32 kSrgb = 1;
    constexpr quint32 kUncalibrated = 0xFFFF;
    block.setNumber(directory, Orientation, kUpright);
    block.setNumber(directory, ColorSpace, picture.colorSpace == EColorSpace::Srgb ? kSrgb : kUncalibrated);
    for (const ETag tag : kWidths)
        block.setNumber(directory, tag, picture.size.width);
    for (const ETag tag : kHeights)
        block.setNumber(directory, tag, picture.size.height);
    for (const ETag tag : kOfTheSource)
        block.remove(directory, tag);
    if (picture.hasSourceSize)
        return;
    for (const ETag tag : kDensities)
        block.remove(directory, tag);
}

} // namespace

QByteArray revisedExif(QByteArray segment, const SWrittenPicture& picture)
{
    CExifBlock block(segment);
    eraseThumbnails(block);

    // Other programs leave tags in a directory where they do not belong, and readers believe them there too.
    const size_t main = block.firstDirectory();
    for (const size_t directory : {main, block.child(main, CExifBlock::kExifDirectoryTag)}) {
        reviseDirectory(block, directory, picture);
        const size_t interop = block.child(directory, InteropDirectory);
        reviseDirectory(block, interop, picture);
        block.setText(interop, InteropIndex, picture.colorSpace == EColorSpace::Srgb ? "R98" : "R03");
        // The index has no value for this space.
        if (picture.colorSpace == EColorSpace::ProPhoto)
            block.remove(directory, InteropDirectory);
    }
    return block.holdsFirstDirectory() ? segment : QByteArray();
}

} // namespace codec
