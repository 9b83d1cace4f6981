/*
 * Joins brackets pairwise by camera motion, then follows those joins outwards from a chosen anchor
 * to express each motion relative to it. A pair is tried only while its ends lie in different
 * groups, so the links form a forest without cycles. The walk in placeAround depends on that, as
 * it guards only against stepping back to the parent.
 */
#include "hdr/merge/align/Placement.h"

#include "hdr/merge/align/Registration.h"

#include <algorithm>
#include <numeric>

namespace hdr {
namespace {

struct SLink
{
    // Indices into the brackets, of which the lower is taken as the darker, so they must come in
    // order of rising exposure.
    size_t dark;
    size_t bright;
    cv::Matx33d motion;
};

/// Neighbours in exposure look most alike and are tried first. Brackets further apart are tried only while nothing
/// joins them.
std::vector<SLink> linkBrackets(const std::vector<SBracket>& brackets, const Progress& progress)
{
    const size_t count = brackets.size();
    std::vector<size_t> groups(count);
    std::iota(groups.begin(), groups.end(), 0);
    std::vector<SLink> links;
    for (size_t gap = 1; gap < count; ++gap) {
        for (size_t dark = 0, bright = gap; bright < count; ++dark, ++bright) {
            if (groups[dark] == groups[bright])
                continue;
            if (const auto motion = findCameraMotion(brackets[dark].pixels, brackets[bright].pixels)) {
                links.push_back({dark, bright, *motion});
                // Both labels are copied first, because replace takes them by reference and would
                // otherwise overwrite the one it searches for.
                const size_t joined = groups[bright];
                const size_t kept = groups[dark];
                std::ranges::replace(groups, joined, kept);
                // A forest over all brackets has at most count - 1 links: with 5 brackets, the
                // second link reports 50.
                report(progress, int(100 * links.size() / (count - 1)));
            }
        }
    }
    return links;
}

std::vector<SPlacement> placeAround(size_t anchor, const std::vector<SLink>& links)
{
    std::vector<SPlacement> placed{{anchor, anchor}};
    for (size_t next = 0; next < placed.size(); ++next) {
        // A copy, since push_back may move the elements while this one is in use.
        const SPlacement known = placed[next];
        for (const SLink& link : links) {
            // The link leads from dark to bright, so the rightmost factor enters the known bracket
            // and the left one goes on to the anchor. The other direction needs the inverse.
            if (link.bright == known.bracket && link.dark != known.parent)
                placed.push_back({link.dark, known.bracket, known.motion * link.motion});
            else if (link.dark == known.bracket && link.bright != known.parent)
                placed.push_back({link.bright, known.bracket, known.motion * link.motion.inv()});
        }
    }
    return placed;
}

} // namespace

std::vector<SPlacement> placeBrackets(const std::vector<SBracket>& brackets, const Progress& progress)
{
    const std::vector<SLink> links = linkBrackets(brackets, progress);
    std::vector<std::vector<SPlacement>> choices(brackets.size());
    for (size_t anchor = 0; anchor < brackets.size(); ++anchor)
        choices[anchor] = placeAround(anchor, links);
    // Needs at least one bracket. Size decides first; each member of a group yields the same size,
    // so the share of well-exposed samples then picks its anchor.
    return std::ranges::max(choices, {}, [&](const std::vector<SPlacement>& placed) {
        return std::pair(placed.size(), brackets[placed[0].bracket].levels.wellExposedShare());
    });
}

} // namespace hdr
