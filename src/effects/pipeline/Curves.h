#pragma once

#include "effects/pipeline/Executer.h"

/// Tone curves: control points, the tables made from them, and the stages that apply the tables.
namespace effects::pr {

/// Both coordinates run from 0 to 1.
struct PRFPoint
{
    float x;
    float y;
};

using Curve = std::vector<PRFPoint>;

/// A curve from points in ten-thousandths.
Curve PRCFCurve(std::initializer_list<PRPoint> points);
/// A curve from points on the scale 0 to 255, cut to ten-thousandths.
Curve PRCICurve(std::initializer_list<PRPoint> points);

struct PRLTCurve
{
    Curve red;
    Curve green;
    Curve blue;
};

/// The three curves of PRCICurve points.
PRLTCurve PRCLTCurve(std::initializer_list<PRPoint> red, std::initializer_list<PRPoint> green,
                     std::initializer_list<PRPoint> blue);

struct PRLookupTable
{
    std::vector<int> blue;
    std::vector<int> green;
    std::vector<int> red;
};

/// 1024 samples, 0 to 32767, of the natural cubic spline through two or more points, taken in the order given.
/// It is flat beyond the end points. Unlike pixel::CSpline it works in single precision and keeps a point that is
/// out of order; the looks were tuned with both.
std::vector<int> make_table(const Curve& points);
PRLookupTable make_table(const PRLTCurve& curves);

/// Interpolates in such a table. Above it the last segment goes on for one more entry; below it the first entry holds.
inline int lookUp(const int* table, int value)
{
    value = std::min(std::max(value, 0), kFull);
    const int index = std::min(value >> 5, 1022);
    return table[index] + (((table[index + 1] - table[index]) * (value - index * 32)) >> 5);
}

Stage ColorLookup(const PRLTCurve& curves);
Stage ColorLookupMono(const Curve& curve);

/// Black and white on the scale 0 to 255, white above black.
struct PRAdobeLevelCurve
{
    int black;
    float gamma;
    int white;
};

/// 512 entries from 0 to 512.
std::vector<int> make_table_Level_Adobe(const PRAdobeLevelCurve& levels);

/// Applies a table of make_table_Level_Adobe to channels between 0 and 32767.
Stage ColorLookupConst(std::vector<int> table);

} // namespace effects::pr
