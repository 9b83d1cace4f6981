#pragma once

#include "codec/ExifInfo.h"
#include "codec/metadata/ExifBlock.h"

/// The facts that the user is shown, in the same words whatever kind of file they come from.
namespace codec {

/// The simplest one that is as good as the number.
Fraction fractionOf(float number);

/// In seconds. Unwieldy terms, such as those of 3333/100000, become a decimal.
QString exposureText(const Fraction& seconds);
QString apertureText(double number);
QString focalLengthText(double millimeters);

/// From UTF-8 or, where that is impossible, Latin-1, as far as the first zero.
QString decodedText(const QByteArray& bytes);

SExifInfo factsOf(const CExifBlock& block);

} // namespace codec
