/*
 * Turns EXIF values into the texts shown to the user, and floating-point numbers into fractions.
 * `factsOf` takes camera, date and artist from the first directory and the exposure data from its
 * child directory, passing each value to the function that words it. A tag that is missing or of
 * an unsuitable type leaves its fact empty.
 */
#include "codec/metadata/ExifFacts.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>
#include <numeric>

namespace codec {
namespace {

enum ETag : quint16 {
    Make = 0x010F,
    Model = 0x0110,
    DateTime = 0x0132,
    Artist = 0x013B,
    ExposureTime = 0x829A,
    FNumber = 0x829D,
    Iso = 0x8827,
    FocalLength = 0x920A,
};

/// Cameras write 0/0 for what they do not know.
double valueOf(const Fraction& fraction)
{
    return fraction.second == 0 ? 0 : double(fraction.first) / double(fraction.second);
}

/// Rounds what is stored, unlike Qt, which rounds its shortest decimal: 4.25 is 4.2, and 4.35 is 4.3.
QString withOneDecimal(double number)
{
    // The longest double has 309 digits before the point, so sign, point and decimal fit as well.
    std::array<char, 512> text;
    const auto end = std::to_chars(text.begin(), text.end(), number, std::chars_format::fixed, 1).ptr;
    return QString::fromLatin1(text.data(), end - text.begin());
}

} // namespace

// For 0.3 the steps are 0/1, 1/3 and 3/10; the last equals the number once both are floats, and
// the search ends. Infinite, NaN and too large numbers give 0/0, which stands for unknown.
Fraction fractionOf(float number)
{
    constexpr float kLargestNumber = 0x1p32F;
    if (!std::isfinite(number) || number > kLargestNumber)
        return {0, 0};
    constexpr double kLargestTerm = std::numeric_limits<qint32>::max();
    // The convergents of its continued fraction.
    Fraction previous(1, 0);
    Fraction current(qint64(std::clamp<double>(std::floor(number), -kLargestTerm, kLargestTerm)), 1);
    double rest = number - double(current.first);
    while (float(valueOf(current)) != number && rest > 0) {
        rest = 1 / rest;
        const double whole = std::floor(rest);
        // The next denominator would exceed 32 bits with a sign, so the last fraction that fits is
        // kept.
        if (whole * double(current.second) + double(previous.second) > kLargestTerm)
            break;
        previous = std::exchange(current, {qint64(whole) * current.first + previous.first,
                                           qint64(whole) * current.second + previous.second});
        rest -= whole;
    }
    return current;
}

// Reduces first: 10/1250 becomes "1/125 sec" and 20/10 becomes "2 sec". A denominator of zero
// gives "0 sec".
QString exposureText(const Fraction& seconds)
{
    constexpr qint64 kLongestTerm = 10000;
    // Takes on the denominator's sign, so that the reduced denominator is positive.
    const qint64 divisor = std::gcd(seconds.first, seconds.second) * (seconds.second < 0 ? -1 : 1);
    if (seconds.second == 0 || seconds.second == divisor)
        return QString("%1 sec").arg(seconds.second == 0 ? 0 : seconds.first / divisor);
    const double decimal = std::trunc(valueOf(seconds) * kLongestTerm) / kLongestTerm;
    // 3333/100000 becomes 0.0333. 1/20000 would be cut to 0 at four decimals, so it stays a
    // fraction.
    if (std::max(seconds.first, seconds.second) / divisor > kLongestTerm && decimal > 0)
        return QString("%1 sec").arg(decimal);
    return QString("%1/%2 sec").arg(seconds.first / divisor).arg(seconds.second / divisor);
}

QString apertureText(double number)
{
    return std::isfinite(number) ? 'F' + withOneDecimal(number) : QString();
}

QString focalLengthText(double millimeters)
{
    return std::isfinite(millimeters) ? withOneDecimal(millimeters) + " mm" : QString();
}

QString decodedText(const QByteArray& bytes)
{
    // Built from a plain pointer, the copy ends at the first zero, which drops the terminator and
    // padding that EXIF texts carry.
    const QByteArray text(bytes.constData());
    return text.isValidUtf8() ? QString::fromUtf8(text) : QString::fromLatin1(text);
}

SExifInfo factsOf(const CExifBlock& block)
{
    const size_t main = block.firstDirectory();
    // 0 when there is no such directory, and the lookups below then find nothing.
    const size_t exposure = block.child(main, CExifBlock::kExifDirectoryTag);
    const auto textOf = [&](quint16 tag) { return decodedText(block.text(main, tag)); };

    SExifInfo facts{
        .camera = textOf(Make) + ',' + textOf(Model), .dateTime = textOf(DateTime), .artist = textOf(Artist)};
    // The tag may hold several values, of which the first is shown.
    if (const std::vector<quint32> iso = block.numbers(exposure, Iso); !iso.empty())
        facts.iso = QString::number(iso[0]);
    if (const auto seconds = block.fraction(exposure, ExposureTime))
        facts.exposureTime = exposureText(*seconds);
    if (const auto number = block.fraction(exposure, FNumber))
        facts.fNumber = apertureText(valueOf(*number));
    if (const auto length = block.fraction(exposure, FocalLength))
        facts.focalLength = focalLengthText(valueOf(*length));
    return facts;
}

} // namespace codec
