#pragma once

#include <algorithm>
#include <array>

namespace pixel {

/// The heights of the three channels in each bin of a histogram, sorted, for painting them over one another.
struct TS
{
    static constexpr int kBins = 256;

    int count = 0;
    std::array<int, kBins> largest{};
    std::array<int, kBins> middle{};
    std::array<int, kBins> smallest{};
};

/// Appends the next bin. There must be room for it.
template <class Value, class Record>
void dispatch(const Value& a, const Value& b, const Value& c, Record& record)
{
    record.largest[record.count] = std::max({a, b, c});
    record.middle[record.count] = std::clamp(c, std::min(a, b), std::max(a, b));
    record.smallest[record.count] = std::min({a, b, c});
    ++record.count;
}

} // namespace pixel
