/*
 * Tests a set by its neighbouring pairs: equality carries along the list, so when each pair
 * agrees, all photos agree.
 */
#include "ui/pages/hdr/Bracket.h"

#include "ui/common/PictureFormats.h"

#include <algorithm>

bool canBeMerged(const QList<SBracket>& set)
{
    // Only the first of a pair is tested for an empty size; an empty second one then differs from
    // it.
    const auto disagree = [](const SBracket& photo, const SBracket& next) {
        return photo.size.isEmpty() || photo.size != next.size || formats::kindOf(photo.path) == formats::EKind::Hdr ||
               formats::suffixOf(photo.path) != formats::suffixOf(next.path);
    };
    return std::ranges::adjacent_find(set, disagree) == set.end();
}
