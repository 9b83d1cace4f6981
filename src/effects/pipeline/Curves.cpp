/*
 * Turns a handful of control points into lookup tables and wraps those tables in stages. Points
 * are first scaled to 0 to 1, then make_table samples a natural cubic spline through them, once
 * per channel. A stage owns its finished tables, so running it costs only the lookups. The levels
 * table takes a separate path with its own size and scale, and belongs with ColorLookupConst, not
 * with lookUp.
 */
#include "effects/pipeline/Curves.h"

#include "platform/Assert.h"

#include <algorithm>
#include <cmath>

namespace effects::pr {

namespace {

constexpr int kTableSize = 1024;

PRFPoint fromTenThousandths(int x, int y)
{
    return {float(x) / 10000.0f, float(y) / 10000.0f};
}

// Solves the tridiagonal system for the spline's second derivatives. The forward pass leaves the
// factor of the next unknown in `second` and the constant in `rest`; the backward pass then
// replaces each factor by its solution. Both end values stay 0, which is what makes the spline
// natural.
std::vector<float> secondDerivatives(const Curve& p)
{
    const size_t count = p.size();
    std::vector<float> second(count, 0.0f);
    std::vector<float> rest(count, 0.0f);
    for (size_t i = 1; i + 1 < count; ++i) {
        const float span = p[i + 1].x - p[i - 1].x;
        const float share = (p[i].x - p[i - 1].x) / span;
        const float pivot = share * second[i - 1] + 2.0f;
        const float bend =
            (p[i + 1].y - p[i].y) / (p[i + 1].x - p[i].x) - (p[i].y - p[i - 1].y) / (p[i].x - p[i - 1].x);
        second[i] = (share - 1.0f) / pivot;
        rest[i] = (6.0f * bend / span - share * rest[i - 1]) / pivot;
    }
    for (size_t i = count - 1; i-- > 0;)
        second[i] = second[i] * second[i + 1] + rest[i];
    return second;
}

/// The spline at `t`, where `next` is the first point that is not left of it.
float splineAt(const Curve& points, const std::vector<float>& second, size_t next, float t)
{
    if (next == 0)
        return points.front().y;
    if (next == points.size())
        return points.back().y;
    const PRFPoint low = points[next - 1];
    const PRFPoint high = points[next];
    const float width = high.x - low.x;
    const float a = (high.x - t) / width;
    const float b = (t - low.x) / width;
    return a * low.y + b * high.y +
           width * width * ((a * a * a - a) * second[next - 1] + (b * b * b - b) * second[next]) / 6.0f;
}

} // namespace

Curve PRCFCurve(std::initializer_list<PRPoint> points)
{
    Curve curve;
    for (const PRPoint& point : points)
        curve.push_back(fromTenThousandths(point.x, point.y));
    return curve;
}

Curve PRCICurve(std::initializer_list<PRPoint> points)
{
    Curve curve;
    // The integer division cuts: 128 becomes 5019 and so 0.5019.
    for (const PRPoint& point : points)
        curve.push_back(fromTenThousandths(point.x * 10000 / 255, point.y * 10000 / 255));
    return curve;
}

PRLTCurve PRCLTCurve(std::initializer_list<PRPoint> red, std::initializer_list<PRPoint> green,
                     std::initializer_list<PRPoint> blue)
{
    return {PRCICurve(red), PRCICurve(green), PRCICurve(blue)};
}

std::vector<int> make_table(const Curve& points)
{
    SOLVANE_ASSERT(points.size() >= 2);
    const std::vector<float> second = secondDerivatives(points);
    std::vector<int> table(kTableSize);
    size_t next = 0;
    for (int i = 0; i < kTableSize; ++i) {
        const float t = float(i) / float(kTableSize - 1);
        // `t` only grows, so `next` never has to move back and one pass over the points serves the
        // whole table.
        while (next < points.size() && t > points[next].x)
            ++next;
        // Between its points the cubic can overshoot 0 to 1, hence the clamp before scaling.
        table[i] = int(std::lround(std::clamp(splineAt(points, second, next, t), 0.0f, 1.0f) * float(kFull)));
    }
    return table;
}

PRLookupTable make_table(const PRLTCurve& curves)
{
    // The order follows the fields of PRLookupTable, blue first.
    return {make_table(curves.blue), make_table(curves.green), make_table(curves.red)};
}

Stage ColorLookup(const PRLTCurve& curves)
{
    return [table = make_table(curves)](Run run, PREP&) {
        const int* red = table.red.data();
        const int* green = table.green.data();
        const int* blue = table.blue.data();
        for (PRColorA& pixel : run)
            pixel.color = {lookUp(red, pixel.color.r), lookUp(green, pixel.color.g), lookUp(blue, pixel.color.b)};
    };
}

Stage ColorLookupMono(const Curve& curve)
{
    return ColorLookup({curve, curve, curve});
}

std::vector<int> make_table_Level_Adobe(const PRAdobeLevelCurve& levels)
{
    SOLVANE_ASSERT(levels.white > levels.black);
    // Levels are doubled to match the 512 entries. With black 10, white 245 and gamma 1, entry 255
    // gives (255 - 20) / 470 = 0.5 and so 256.
    const int low = 2 * levels.black;
    const int high = 2 * levels.white;
    std::vector<int> table(512);
    for (int i = 0; i < int(table.size()); ++i) {
        const float level = float(std::clamp(i, low, high) - low) / float(high - low);
        table[i] = int(std::pow(level, 1.0f / levels.gamma) * 512.0f);
    }
    return table;
}

Stage ColorLookupConst(std::vector<int> table)
{
    return [table = std::move(table)](Run run, PREP&) {
        // A channel of 16384 reads entry 256, and an entry of 512 comes out as 32768. Unlike
        // lookUp, this does not clamp the index, so earlier stages must leave channels in range.
        for (PRColorA& pixel : run)
            pixel.color = eachChannel(pixel.color, [&](int value) { return table[value >> 6] << 6; });
    };
}

} // namespace effects::pr
