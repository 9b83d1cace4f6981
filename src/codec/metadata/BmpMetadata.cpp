/*
 * Takes the horizontal and vertical density from a BMP header, where they are already in dots per
 * metre.
 */
#include "codec/metadata/MetadataReaders.h"

#include <QtEndian>

namespace codec {

SMetadata readBmpMetadata(const SReading& reading)
{
    constexpr int kDensities = 38;
    // Just enough to reach the end of both four-byte densities.
    const QByteArray header = reading.file.read(kDensities + 8);
    // The oldest header is shorter.
    if (header.size() < kDensities + 8 || header[14] < 40)
        return {};
    const auto numberAt = [&](qsizetype at) { return qFromLittleEndian<qint32>(header.constData() + at); };
    return {.dotsPerMeter = {numberAt(kDensities), numberAt(kDensities + 4)}};
}

} // namespace codec
