#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

/// The 15-bit fixed point that the colour kernels work in: an 8-bit sample v is v << 7.
namespace pixel {

inline constexpr int kFixedOne = 32768;
inline constexpr int kFixedMax = kFixedOne - 1;

// 0.299, 0.587 and 0.114. They add up to exactly one, so a grey is its own luminance.
inline constexpr int kRedWeight = 9798;
inline constexpr int kGreenWeight = 19234;
inline constexpr int kBlueWeight = 3736;

/// Truncates toward zero like a cast, but is defined for every value: it saturates, and NaN gives 0.
inline int truncated(double value)
{
    using Limits = std::numeric_limits<int>;
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

} // namespace pixel
