#include "hdr/merge/align/SameView.h"

#include <algorithm>

namespace hdr {
namespace {

/// With this share of well-exposed samples a bracket would have matched, had it shown the same view.
constexpr double kEnoughToMatch = 0.5;
constexpr int kComparedSide = 400;
/// In levels: nearer than this to black, to white or to what was expected, a sample says nothing against the view.
constexpr int kLeeway = 16;
/// Of the samples that say something. Leaves may have moved.
constexpr double kMostContrary = 1.0 / 3;

} // namespace

bool mayShowSameView(const SBracket& bracket, const SBracket& other)
{
    if (bracket.levels.wellExposedShare() >= kEnoughToMatch)
        return false;
    const cv::Mat3b own = reducedCopy(bracket.pixels, kComparedSide);
    const cv::Mat3b others = reducedCopy(other.pixels, kComparedSide);
    const cv::Mat3b toOther = bracket.levels.tableTo(other.levels);
    const cv::Mat3b toOwn = other.levels.tableTo(bracket.levels);
    int telling = 0;
    int contrary = 0;
    for (int index = 0; index < int(own.total()); ++index) {
        for (int channel = 0; channel < 3; ++channel) {
            const int level = own(index)[channel];
            const int otherLevel = others(index)[channel];
            if (level < kLeeway || level > 255 - kLeeway)
                continue;
            ++telling;
            // Both ways, since what is clipped in one of them foretells nothing about the other.
            contrary += int(std::min(std::abs(toOther(level)[channel] - otherLevel),
                                     std::abs(toOwn(otherLevel)[channel] - level)) > kLeeway);
        }
    }
    return contrary <= kMostContrary * telling;
}

} // namespace hdr
