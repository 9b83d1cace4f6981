#pragma once

#include <array>

namespace ZOR {
enum E_TOOL_PAGE : int;
}

/// Positions of the pages in the right-hand tab container. They are not the tool-page numbers that the
/// processing client uses.
enum EToolTab : int {
    kTabBrowse = 0,
    kTabHdr = 1,
    kTabFineAdjust = 2,
    kTabQuickAdjust = 3,
    kTabEffects = 4,
    kTabDevelop = 5,
    kTabColorSplash = 6,
    kTabCollage = 7,
    kTabTiltShift = 8,
};

inline constexpr int kToolTabCount = 9;

/// In the order of `ZOR::E_TOOL_PAGE`.
inline constexpr std::array<EToolTab, kToolTabCount> kTabOfToolPage{
    kTabBrowse,  kTabQuickAdjust, kTabFineAdjust,  kTabDevelop, kTabHdr,
    kTabEffects, kTabTiltShift,   kTabColorSplash, kTabCollage,
};

/// A position that the container does not have gives the browse page.
constexpr ZOR::E_TOOL_PAGE toolPageOfTab(int tab)
{
    for (int page = 0; page < kToolTabCount; ++page) {
        if (kTabOfToolPage[page] == tab)
            return static_cast<ZOR::E_TOOL_PAGE>(page);
    }
    return ZOR::E_TOOL_PAGE{};
}
