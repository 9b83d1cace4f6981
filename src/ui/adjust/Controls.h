#pragma once

#include "platform/RowTable.h"
#include "ui/adjust/ValueScale.h"

/// The slider rows that every adjustment panel has, from top to bottom.
enum class EControl {
    Brightness,
    Contrast,
    Saturation,
    Exposure,
    Shadows,
    Highlights,
    White,
    Black,
    Temperature,
    Tint,
    Red,
    Green,
    Blue,
    SmoothAmount,
    Radius,
    Threshold,
    RedCyan,
    BlueYellow,
    LensAmount,
    LensMidpoint,
};
inline constexpr int kControlCount = static_cast<int>(EControl::LensMidpoint) + 1;

/// The sections that hold them, from top to bottom.
enum class ESection {
    Basic,
    Tone,
    Color,
    Sharpness,
    Aberration,
    Vignette,
};
inline constexpr int kSectionCount = static_cast<int>(ESection::Vignette) + 1;

template <class Row>
using TControlTable = TRowTable<EControl, kControlCount, Row>;
template <class Row>
using TSectionTable = TRowTable<ESection, kSectionCount, Row>;

/// What one slider row is, whichever panel it is on.
struct SControlSpec
{
    /// The slider is named this plus "Slider", and its edit box this plus "LineEdit".
    const char* name = nullptr;
    /// Untranslated; see panel::translated().
    const char* caption = nullptr;
    SValueScale scale{};
    /// Pictures beside the two ends of the slider; null for none.
    const char* lowPicture = nullptr;
    const char* highPicture = nullptr;
};

const SControlSpec& controlSpec(EControl control);
ESection sectionOf(EControl control);
