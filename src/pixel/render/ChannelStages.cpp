/*
 * Applies colour changes in place to a run of pixels whose red, green and blue lie in separate
 * integer planes. Stages that treat the channels independently go through changePlane; those that
 * mix them loop over pixels and copy their inputs before writing. The mixing stages compute in 64
 * bits and narrow through bounded, whereas multiply stays in 32 bits.
 */
#include "pixel/render/ChannelStages.h"

#include "pixel/Vectorised.h"

#include <algorithm>
#include <cstdint>

namespace pixel::render {
namespace {

/// Values beyond this make no further difference to the picture.
int bounded(std::int64_t value)
{
    // Clamping before the cast keeps a large sum from changing its sign.
    constexpr std::int64_t kBound = 1 << 24;
    return static_cast<int>(std::clamp(value, -kBound, kBound));
}

template <class Change>
void changePlane(SRun::Plane& plane, int count, Change change)
{
    for (int i = 0; i < count; ++i)
        plane[i] = change(plane[i]);
}

void multiply(SRun::Plane& plane, int count, int multiplier)
{
    // value * multiplier >> 13, split so that 32 bits hold both products.
    const int limited = std::clamp(multiplier, -(1 << 22), 1 << 22);
    // The shift rounds down and the masked fraction is never negative, so negative multipliers
    // work too: -4096 splits into -1 and 4096, and takes 1000 to -1000 + 500. The products fit as
    // long as values stay within 2^18.
    const int whole = limited >> 13;
    const int fraction = limited & 8191;
    changePlane(plane, count, [=](int value) { return value * whole + (value * fraction >> 13); });
}

} // namespace

SOLVANE_VECTORISED void applyMultipliers(SRun& run, const std::array<int, 3>& multipliers)
{
    multiply(run.red, run.count, multipliers[0]);
    multiply(run.green, run.count, multipliers[1]);
    multiply(run.blue, run.count, multipliers[2]);
}

void applyMatrix(SRun& run, const ColorMat& matrix)
{
    for (int i = 0; i < run.count; ++i) {
        const std::int64_t red = run.red[i];
        const std::int64_t green = run.green[i];
        const std::int64_t blue = run.blue[i];
        const auto weighed = [=](const std::array<int, 4>& row) {
            // A weight of 1024 counts as 1. The offset is added before the shift, so it takes 1024
            // to raise the result by 1.
            return bounded((red * row[0] + green * row[1] + blue * row[2] + row[3]) >> 10);
        };
        run.red[i] = weighed(matrix[0]);
        run.green[i] = weighed(matrix[1]);
        run.blue[i] = weighed(matrix[2]);
    }
}

void applyCurves(SRun& run, const std::array<ToneTable, 3>& blueGreenRed)
{
    // The tables come in the order blue, green, red, unlike the multipliers and the matrix rows.
    changePlane(run.blue, run.count, [&](int value) { return lookUp(blueGreenRed[0], value); });
    changePlane(run.green, run.count, [&](int value) { return lookUp(blueGreenRed[1], value); });
    changePlane(run.red, run.count, [&](int value) { return lookUp(blueGreenRed[2], value); });
}

void applyTechnicolor(SRun& run, const std::array<int, 6>& weights)
{
    for (int i = 0; i < run.count; ++i) {
        const std::int64_t red = std::clamp(run.red[i], 0, kFixedOne);
        const std::int64_t green = std::clamp(run.green[i], 0, kFixedOne);
        const auto screened = [=](int ofRed, int ofGreen) {
            // Screens the weighed red and green over each other: two halves give 1 - 0.5 * 0.5 =
            // 0.75. The old blue plays no part.
            return bounded(kFixedOne -
                           ((kFixedOne - (green * ofGreen >> 15)) * (kFixedOne - (red * ofRed >> 15)) >> 15));
        };
        run.red[i] = screened(weights[0], weights[3]);
        run.green[i] = screened(weights[1], weights[4]);
        run.blue[i] = screened(weights[2], weights[5]);
    }
}

SOLVANE_VECTORISED void limitHeadroom(SRun& run)
{
    // Just the top is cut; negative values pass through.
    for (SRun::Plane* plane : {&run.red, &run.green, &run.blue})
        changePlane(*plane, run.count, [](int value) { return std::min(value, 2 * kFixedOne - 1); });
}

} // namespace pixel::render
