/*
 * Corrects a made-up EXIF segment in place, with the values of the shot it belongs to. The
 * position comes first, then the software and the date, then the exposure. What the shot can state
 * better is written anew, and what it does not know is removed, so that no zero passes for a
 * recorded value.
 */
#include "codec/metadata/MadeUpExif.h"

#include "codec/metadata/ExifBlock.h"
#include "codec/metadata/ExifFacts.h"

namespace codec {
namespace {

// The first seven belong to the GPS directory, `Software` and `DateTime` to the main one, the
// others to the EXIF directory.
enum ETag : quint16 {
    LatitudeRef = 1,
    LongitudeRef = 3,
    AltitudeRef = 5,
    Altitude = 6,
    TimeStamp = 7,
    MapDatum = 18,
    DateStamp = 29,
    Software = 0x0131,
    DateTime = 0x0132,
    ExposureTime = 0x829A,
    FNumber = 0x829D,
    Iso = 0x8827,
    FocalLength = 0x920A,
};

/// Places in `SShot::place`.
enum EGpsField { AltitudeDivisor = 19, HourDivisor = 13, Datum = 20, Date = 23, NorthOrSouth = 29, EastOrWest = 30 };

void mendPlace(CExifBlock& block, const uint32_t* fields)
{
    const size_t gps = block.child(block.firstDirectory(), CExifBlock::kGpsDirectoryTag);
    const char latitude = char(fields[NorthOrSouth]);
    const char longitude = char(fields[EastOrWest]);
    // Without both hemispheres the coordinates are ambiguous, so the whole directory goes.
    if ((latitude != 'N' && latitude != 'S') || (longitude != 'E' && longitude != 'W')) {
        block.remove(block.firstDirectory(), CExifBlock::kGpsDirectoryTag);
        return;
    }
    block.setText(gps, LatitudeRef, {&latitude, 1});
    block.setText(gps, LongitudeRef, {&longitude, 1});
    // The altitude and its reference share a divisor, so they stay or go together.
    for (const auto& [tag, field] :
         {std::pair(AltitudeRef, AltitudeDivisor), std::pair(Altitude, AltitudeDivisor),
          std::pair(TimeStamp, HourDivisor), std::pair(MapDatum, Datum), std::pair(DateStamp, Date)}) {
        if (fields[field] == 0)
            block.remove(gps, tag);
    }
}

} // namespace

void mendMadeUpExif(std::span<char> segment, const reader::SShot& shot)
{
    CExifBlock block(segment);
    const size_t main = block.firstDirectory();
    mendPlace(block, shot.place);
    block.remove(main, Software);
    if (shot.time <= 0)
        block.remove(main, DateTime);

    // A 50th of a second is exactly 20000 millionths and stays as it is; for a 60th, 1000000
    // leaves a remainder of 40, so the fraction is written anew.
    const size_t exposure = block.child(main, CExifBlock::kExifDirectoryTag);
    // The exposure is cut to millionths of a second, and a 60th is none.
    if (const Fraction time = fractionOf(shot.exposureTime); time.first == 1 && 1'000'000 % time.second != 0)
        block.setFraction(exposure, ExposureTime, time);
    // The speed is cut to 16 bits.
    if (shot.iso > 0 && shot.iso < 1e9F)
        block.setNumber(exposure, Iso, quint32(shot.iso));
    // This comes last, so that it judges the values as corrected above: a speed that has just been
    // set stays.
    for (const ETag tag : {ExposureTime, FNumber, Iso, FocalLength}) {
        if (const std::vector<quint32> value = block.numbers(exposure, tag); value.empty() || value[0] == 0)
            block.remove(exposure, tag);
    }
}

} // namespace codec
