#pragma once

#include <QString>

#include <optional>

/// A slider's own range and the scale on which the user reads and types its value.
struct SValueScale
{
    int minimum = -100;
    int maximum = 100;
    int pageStep = 10;
    int defaultValue = 0;
    int showMin = -100;
    int showMax = 100;
    /// Whether the user sees and types decimals. Otherwise every conversion cuts towards zero.
    bool decimal = false;

    double shown(int value) const;
    /// What the edit box shows; `inTenths` rounds a decimal value to one place.
    QString editText(int value, bool inTenths = false) const;
    /// What the number label shows: signed, and cut to one decimal place.
    QString labelText(int value) const;
    /// The slider value for a typed number, or nothing when it lies outside the scale.
    std::optional<int> typedValue(const QString& text) const;
    /// The regular expression of what may be typed.
    QString inputPattern() const;
    /// The value under a pointer `x` pixels into a slider `width` pixels wide.
    int valueAt(int x, int width) const;
};

inline constexpr SValueScale kSignedPercent{};
inline constexpr SValueScale kPercent{.minimum = 0, .showMin = 0};
