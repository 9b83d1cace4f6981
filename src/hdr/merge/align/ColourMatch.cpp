/*
 * Keeps sums of example colours and their counterparts at the points of a coarse lattice, and
 * reads a gain for each channel from them by trilinear interpolation. The constructor seeds every
 * point from the tone tables, so that no ratio is ever 0 / 0; later examples shift these ratios.
 */
#include "hdr/merge/align/ColourMatch.h"

#include <algorithm>

namespace hdr {
namespace {

constexpr int kSpacing = 17;
constexpr int kPoints = 255 / kSpacing + 1;
/// Keeps the ratio of two nearly black levels sane.
const cv::Vec3f kPedestal = cv::Vec3f::all(8);

/// Visits the eight lattice points around a colour, each with its index and its share.
template <typename Visit>
void forEachCorner(const cv::Vec3f& colour, Visit visit)
{
    for (int corner = 0; corner < 8; ++corner) {
        int index = 0;
        float share = 1;
        for (int channel = 0; channel < 3; ++channel) {
            const float place = colour[channel] / kSpacing;
            // The cap keeps the upper neighbour inside the lattice: level 255 lies at place 15 and
            // uses points 14 and 15, with shares 0 and 1.
            const int point = std::min(int(place), kPoints - 2) + (corner >> channel & 1);
            index = index * kPoints + point;
            share *= 1 - std::abs(place - float(point));
        }
        visit(index, share);
    }
}

} // namespace

CColourMatch::CColourMatch(const cv::Mat3b& tones) : m_sums(size_t(kPoints) * kPoints * kPoints)
{
    for (int index = 0; index < std::ssize(m_sums); ++index) {
        const cv::Vec3i from =
            cv::Vec3i(index / kPoints / kPoints, index / kPoints % kPoints, index % kPoints) * kSpacing;
        learn(from, cv::Vec3b(tones(from[0])[0], tones(from[1])[1], tones(from[2])[2]));
    }
}

void CColourMatch::learn(const cv::Vec3f& from, const cv::Vec3f& to)
{
    forEachCorner(from, [&](int index, float share) {
        m_sums[index].from += (from + kPedestal) * share;
        m_sums[index].to += (to + kPedestal) * share;
    });
}

cv::Vec3f CColourMatch::matched(const cv::Vec3f& from) const
{
    cv::Vec3f gain;
    forEachCorner(from, [&](int index, float share) {
        for (int channel = 0; channel < 3; ++channel)
            gain[channel] += share * m_sums[index].to[channel] / m_sums[index].from[channel];
    });
    // With a gain of 1.5, black becomes 8 * 1.5 - 8 = 4. The result is not clamped to 0 to 255.
    return (from + kPedestal).mul(gain) - kPedestal;
}

} // namespace hdr
