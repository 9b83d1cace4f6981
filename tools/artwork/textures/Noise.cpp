/*
 * Makes the repeatable randomness behind the textures, with speck() as its one source. noise()
 * blends slopes from a fixed table of directions, clouds() adds up octaves of it, and cellAt()
 * finds the two nearest of a set of scattered points. A period folds the lattice columns, so a
 * texture can repeat along x; rows are not folded.
 */
#include "Noise.h"

#include "Colour.h"

#include <array>

namespace textures {

namespace {

int wholePart(float value)
{
    // The cast cuts towards zero, so -0.5 gives 0 and needs the 1 taken off.
    const int cut = int(value);
    return cut - (value < float(cut));
}

int wrapped(int index, int period)
{
    // A remainder can be negative in C++, hence the second one: -1 with a period of 6 gives 5.
    return period ? (index % period + period) % period : index;
}

struct SSlope
{
    float x;
    float y;
};

constexpr int kLatticeSide = 256;

/// A direction for each point of the lattice. A seed chooses where in it a noise starts.
const auto kSlopes = [] {
    std::array<std::array<SSlope, kLatticeSide>, kLatticeSide> slopes;
    for (int y = 0; y < kLatticeSide; ++y) {
        for (int x = 0; x < kLatticeSide; ++x)
            slopes[y][x] = {std::cos(2 * kPi * speck(x, y, 0)), std::sin(2 * kPi * speck(x, y, 0))};
    }
    return slopes;
}();

[[gnu::always_inline]] inline float slope(int x, int y, unsigned seed, float dx, float dy)
{
    // The sums are unsigned, so a lattice point of -1 wraps round to 255 instead of indexing
    // before the table.
    const SSlope direction = kSlopes[(y + 37 * seed) % kLatticeSide][(x + 91 * seed) % kLatticeSide];
    return direction.x * dx + direction.y * dy;
}

} // namespace

float noise(float x, float y, int seed, int period)
{
    const int column = wholePart(x);
    const int row = wholePart(y);
    const float dx = x - float(column);
    const float dy = y - float(row);
    const int left = wrapped(column, period);
    const int right = left + 1 == period && period ? 0 : left + 1;
    const float across = dx * dx * (3 - 2 * dx);
    const float top = mix(slope(left, row, seed, dx, dy), slope(right, row, seed, dx - 1, dy), across);
    const float bottom =
        mix(slope(left, row + 1, seed, dx, dy - 1), slope(right, row + 1, seed, dx - 1, dy - 1), across);
    return 1.6f * mix(top, bottom, dy * dy * (3 - 2 * dy));
}

float clouds(float x, float y, int octaves, int seed, float roughness, int period)
{
    float sum = 0;
    float strength = 0.7f;
    for (int octave = 0; octave < octaves; ++octave) {
        sum += strength * noise(x, y, seed + 101 * octave, period);
        // The offsets keep the octaves' grids from lining up.
        x = 2 * x + 0.37f;
        y = 2 * y + 0.61f;
        // Has to double along with x, or the finer octaves would not close at the seam.
        period *= 2;
        strength *= roughness;
    }
    return sum;
}

SCell cellAt(float x, float y, int seed, int period)
{
    SCell cell{};
    float nearest = 9;
    float second = 9;
    for (int row = wholePart(y) - 1, lastRow = row + 2; row <= lastRow; ++row) {
        for (int column = wholePart(x) - 1, lastColumn = column + 2; column <= lastColumn; ++column) {
            const float tone = speck(wrapped(column, period), row, seed);
            const float finer = tone * 4096;
            const float dx = x - float(column) - tone;
            // The digits of `tone` below 1/4096 serve as the point's second coordinate, which
            // saves another speck().
            const float dy = y - float(row) - (finer - float(int(finer)));
            const float distance = dx * dx + dy * dy;
            // Must come before `nearest` changes: a new nearest point hands its old distance down
            // to `second`.
            second = std::min(second, std::max(distance, nearest));
            if (distance < nearest) {
                nearest = distance;
                cell = {dx, dy, 0, tone};
            }
        }
    }
    cell.inside = std::sqrt(second) - std::sqrt(nearest);
    return cell;
}

} // namespace textures
