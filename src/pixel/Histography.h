#pragma once

#include <array>
#include <cstdint>

struct IplImage;

namespace pixel {

/// The statistics of a picture, with an estimate of the light that it was taken in.
struct Histography
{
    using Histogram = std::array<std::uint32_t, 256>;

    std::int64_t count = 0; ///< pixels
    Histogram red{};
    Histogram green{};
    Histogram blue{};
    Histogram luminance{};
    double temperature = 0; ///< kelvin
    double tint = 0;
};

/// Measures an 8-bit or 16-bit BGR picture; free the result with ptDeleteHistography. The light is neutral when
/// nothing can be told: for any other kind of picture, or one that is all clipped.
[[nodiscard]] Histography* ptCreateHistography(const IplImage* picture);
void ptDeleteHistography(Histography* statistics);

/// Gives the estimated light, and returns its tint.
double ptGetTemp(const Histography* statistics, double* kelvin, double* tint);

} // namespace pixel
