/*
 * Brings the brackets of one scene into register and crops them to the area they share. Placement
 * gives brackets a parent and a motion, from which warps are worked out on smaller working copies.
 * Warps that leave too little in common are dropped, and the rest are applied at full size before
 * the pictures go to the merger. The passes rely on a parent being listed ahead of the brackets
 * that are compared with it.
 */
#include "hdr/merge/Merge.h"

#include "hdr/merge/MergeData.h"
#include "hdr/merge/align/Homography.h"
#include "hdr/merge/align/Occlusions.h"
#include "hdr/merge/align/Parallax.h"
#include "hdr/merge/align/Placement.h"
#include "hdr/merge/align/SameView.h"
#include "hdr/merge/align/Warp.h"

#include <algorithm>
#include <map>

namespace hdr {
namespace {

constexpr int kPlacedProgress = 50;
constexpr int kMeasuredProgress = 80;
/// A camera that moved its picture by less than this share of the diagonal stood on a tripod.
constexpr double kLeastMotionByHand = 0.002;

/// By the index of the bracket.
using Warps = std::map<size_t, SWarp>;

// For 6000 by 4000 pixels the diagonal is about 7211, so a move of more than about 14.4 pixels
// counts as made by hand.
bool isByHand(const cv::Matx33d& motion, cv::Size size)
{
    return furthestMove(motion, size) > kLeastMotionByHand * std::hypot(size.width, size.height);
}

/// Each bracket that moved is compared with its parent, once that is in register.
Warps warpsOf(const std::vector<SBracket>& brackets, const std::vector<SPlacement>& placed)
{
    const cv::Size size = brackets[0].pixels.size();
    Warps warps;
    std::map<size_t, cv::Mat> inRegister;
    for (const auto& [bracket, parent, motion] : placed) {
        const cv::Mat copy = workingCopy(brackets[bracket].pixels);
        const cv::Rect whole({}, copy.size());
        // The motion is given for the full size, so it is scaled down to measure on the copy and
        // scaled back up when the warp is stored.
        SWarp warp = SWarp{size, motion}.resized(copy.size());
        // This first warp knows no parallax; it only gives a picture to compare with the parent,
        // and is redone if parallax is found.
        inRegister[bracket] = warp.apply(copy, whole);
        if (isByHand(motion, size)) {
            // Parallax can be measured only where both the bracket and its parent have picture, at
            // the scale of the copy.
            const cv::Rect shown = warp.coveredArea() & warps[parent].resized(copy.size()).coveredArea();
            warp.parallax = findParallax(matchTones(inRegister[parent], inRegister[bracket]), shown);
        }
        if (!warp.parallax.empty())
            inRegister[bracket] = warp.apply(copy, whole);
        // Uses the parent's finished picture, and the filled result in turn serves the brackets
        // that have this one as parent.
        fillOcclusions(inRegister[bracket], inRegister[parent], warp, whole);
        warps[bracket] = warp.resized(size);
    }
    return warps;
}

/// The area that all of them cover. A bracket that would leave less than half of a side is given up.
cv::Rect commonArea(Warps& warps, const std::vector<SPlacement>& placed, cv::Size size)
{
    cv::Rect crop({}, size);
    for (const SPlacement& placement : placed) {
        const cv::Rect shared = crop & warps[placement.bracket].coveredArea();
        // A bracket whose parent was given up goes as well, since its occlusions could not be
        // filled. For 6000 by 4000 pixels the shared area must keep 3000 by 2000.
        if (warps.contains(placement.parent) && shared.width >= size.width / 2 && shared.height >= size.height / 2)
            crop = shared;
        else
            warps.erase(placement.bracket);
    }
    return crop;
}

} // namespace

// Reports success, a partial result or failure; on failure neither the merger's pictures nor the
// size is set.
int hmAlign(MergeData* merger, cv::Size* size, const Progress& progress)
{
    report(progress, 1);
    const std::vector<SBracket>& brackets = merger->brackets;
    const cv::Size whole = brackets[0].pixels.size();
    // OpenCV warps with 16-bit coordinates.
    if (std::max(whole.width, whole.height) >= SHRT_MAX)
        return kAlignmentFailed;

    const std::vector<SPlacement> placed =
        placeBrackets(brackets, [&](int percent) { report(progress, 1 + percent * kPlacedProgress / 100); });
    Warps warps = warpsOf(brackets, placed);
    const cv::Rect crop = commonArea(warps, placed, whole);
    // Two brackets must remain, or one if only one was given.
    if (warps.size() < std::min<size_t>(brackets.size(), 2))
        return kAlignmentFailed;
    report(progress, kMeasuredProgress);

    // Kept by bracket index, so the pictures stay in the order of the brackets; an empty slot
    // marks one without a warp.
    std::vector<cv::Mat> pictures(brackets.size());
    for (const auto& [bracket, parent, motion] : placed) {
        if (const auto warp = warps.find(bracket); warp != warps.end()) {
            pictures[bracket] = warp->second.apply(brackets[bracket].pixels, crop);
            fillOcclusions(pictures[bracket], pictures[parent], warp->second, crop);
        }
    }
    const bool isOnTripod =
        std::ranges::none_of(placed, [&](const SPlacement& placement) { return isByHand(placement.motion, whole); });
    // With a still camera, a bracket that has no warp may borrow that of the nearest index. With
    // warps for 0 and 2, bracket 1 takes that of 0, since the first of equals wins.
    for (int index = 0; isOnTripod && index < std::ssize(brackets); ++index) {
        const auto& [nearest, warp] =
            *std::ranges::min_element(warps, {}, [&](const auto& other) { return std::abs(int(other.first) - index); });
        if (pictures[index].empty() && mayShowSameView(brackets[index], brackets[nearest]))
            pictures[index] = warp.apply(brackets[index].pixels, crop);
    }
    std::erase_if(pictures, std::mem_fn(&cv::Mat::empty));
    report(progress, 100);

    // Counts warps and not pictures, so a series completed with borrowed warps is still reported
    // as partly aligned.
    const bool isComplete = warps.size() == brackets.size();
    merger->setPictures(pictures);
    *size = crop.size();
    return isComplete ? kMergeOk : kPartlyAligned;
}

} // namespace hdr
