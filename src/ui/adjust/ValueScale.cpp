/*
 * Maps a slider's integer value linearly onto the scale the user sees, and maps typed text and
 * pointer positions back to slider values. Both output texts start from shown(), while
 * typedValue() and valueAt() each compute their own inverse. Neither range may be empty, because
 * the conversions divide by their lengths.
 */
#include "ui/adjust/ValueScale.h"

#include <algorithm>
#include <cmath>

double SValueScale::shown(int value) const
{
    return showMin + static_cast<double>(value - minimum) * (showMax - showMin) / (maximum - minimum);
}

QString SValueScale::editText(int value, bool inTenths) const
{
    if (!decimal)
        return QString::number(static_cast<int>(shown(value)));
    return QString::number(inTenths ? static_cast<double>(std::lround(shown(value) * 10)) / 10 : shown(value));
}

QString SValueScale::labelText(int value) const
{
    // A decimal is cut in whole tenths before the sign is chosen: 1.29 becomes 12 and reads 1.2,
    // and 0.04 becomes 0 and gets no plus.
    const int number = static_cast<int>(decimal ? shown(value) * 10 : shown(value));
    const QString digits = decimal ? QString::number(number / 10.0, 'f', 1) : QString::number(number);
    const bool hasPlusSign = number > 0 && (!decimal || showMin < 0);
    return hasPlusSign ? '+' + digits : digits;
}

// Single precision decides where the cut towards zero falls: a radius of 0.7 is 70, not 69.
std::optional<int> SValueScale::typedValue(const QString& text) const
{
    bool isNumber = false;
    const float typed = text.toFloat(&isNumber);
    if (!isNumber || typed < static_cast<float>(showMin) || typed > static_cast<float>(showMax))
        return std::nullopt;
    // Scales by the maxima alone, so slider value 0 must be shown as 0. With maximum 400 and
    // showMax 4, 1.5 gives 150.
    if (decimal)
        return static_cast<int>(typed * (static_cast<float>(maximum) / static_cast<float>(showMax)));
    // A typed fraction is dropped first, so 12.9 counts as 12. On kSignedPercent, -25 gives 200 *
    // 75 = 15000, then 15000 / 200 = 75, and -100 + 75 = -25.
    const int product = (maximum - minimum) * (static_cast<int>(typed) - showMin);
    const double offset = static_cast<float>(product) / static_cast<float>(showMax - showMin);
    return static_cast<int>(minimum + offset);
}

QString SValueScale::inputPattern() const
{
    if (decimal)
        return showMin < 0 ? "(^-([0-3]?[.][0-9]|[1-4]))|(^([0-3]?[.][0-9]|[0-4]))"
                           : "[0-9]|[1][0]|(^([0-9]?[.][0-9]))";
    return showMin < 0 ? "(^-([1][0][0]|[1-9][0-9]|[0-9]))|(^([1][0][0]|[1-9][0-9]|[0-9]))"
                       : "(^([1][0][0]|[1-9][0-9]|[0-9]))";
}

int SValueScale::valueAt(int x, int width) const
{
    // `width` must be above zero. On kSignedPercent, x 50 of 200 gives -50; a pointer dragged past
    // either end is held at the limit.
    const double position = minimum + (maximum - minimum) * (static_cast<double>(x) / width);
    return std::clamp(static_cast<int>(position), minimum, maximum);
}
