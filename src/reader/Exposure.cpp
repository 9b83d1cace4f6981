/*
 * Takes the logarithm of an exposure time and, where that lies on a fraction of a stop, uses its
 * whole part as the row and the rest as the column in a table of rounded names; other times come
 * back unchanged.
 */
#include "reader/Exposure.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace reader {

float usualExposure(float seconds)
{
    // The names of each full stop, and of a third, a half and two thirds more.
    constexpr std::array<std::array<int, 4>, 12> kNames{{{4, 5, 6, 6},
                                                         {8, 10, 10, 13},
                                                         {15, 20, 20, 25},
                                                         {30, 40, 45, 50},
                                                         {60, 80, 90, 100},
                                                         {125, 160, 180, 200},
                                                         {250, 320, 350, 400},
                                                         {500, 640, 750, 800},
                                                         {1000, 1250, 1500, 1600},
                                                         {2000, 2500, 3000, 3200},
                                                         {4000, 5000, 6000, 6400},
                                                         {8000, 10000, 12000, 12800}}};
    // Midpoints between the neighbouring fractions: a rest of 1/3 lies between 1/6 and 5/12, which
    // gives column 1.
    constexpr std::array kBounds{1 / 6.0, 5 / 12.0, 7 / 12.0, 5 / 6.0};
    constexpr int kFirstStop = 2;
    // Cameras round to thirds, halves or 32nds of a stop.
    constexpr double kFinestSteps = 96;
    constexpr double kPrecision = 1e-4;

    // Row 0 is 1/4 s, so 1/64 s gives 6 - 2 = 4, the row of 1/60 s.
    const double stops = -std::log2(double(seconds)) - kFirstStop;
    // Negated so that the NaN which comes of a zero or negative time returns here too.
    if (!(std::abs(std::remainder(stops * kFinestSteps, 1)) < kPrecision))
        return seconds;
    const double whole = std::floor(stops);
    const auto step = std::ranges::upper_bound(kBounds, stops - whole) - kBounds.begin();
    // A rest of 5/6 or more gives step 4, which is column 0 of the next row.
    const double row = whole + double(step / std::ssize(kBounds));
    return row >= 0 && row < double(kNames.size()) ? 1.F / float(kNames[size_t(row)][step % kBounds.size()]) : seconds;
}

} // namespace reader
