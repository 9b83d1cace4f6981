#pragma once

#include <QRgb>

#include <array>

/// A white balance in the units of the temperature and tint sliders, as the pipelines take it.
struct SColorBalance
{
    int temperature = 0;
    int tint = 0;

    bool operator==(const SColorBalance&) const = default;
};

/// The red, green and blue sliders' view of a white balance: how far each channel of the light lies
/// below the mean of the three, 100 being half the mean. Values can exceed the sliders' range.
using ChannelOffsets = std::array<int, 3>;

ChannelOffsets channelOffsetsOf(SColorBalance balance);
SColorBalance balanceOf(const ChannelOffsets& offsets);
/// The white balance that makes a colour grey.
SColorBalance balanceOfNeutral(QRgb color);
