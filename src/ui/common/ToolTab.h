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
    kToolTabCount,
};

/// What the window asks about a page. What concerns one page alone is asked by the page's own name instead.
struct SPageKind
{
    EToolTab tab;
    /// Is entered without a picture, after the question about unsaved work. The others take the picture over.
    bool startsAfresh = false;
    /// Shows a reduced copy under an operator. Export and apply map the whole picture.
    bool isToneMapped = false;
    /// Makes one picture of several photos, which it takes from the strip. The others import one photo at a time.
    bool composesPhotos = false;
    /// False where only camera RAW, Radiance and OpenEXR files are opened.
    bool opensOrdinaryPictures = true;
    /// The client's threads edit the picture.
    bool hasPipeline = true;
    /// Exports its picture without the client, with 8 bits.
    bool writesOwnFile = false;
    /// The picture is on the colour-splash canvas, not in the view.
    bool paintsOnCanvas = false;
};

/// In the order of `EToolTab`.
inline constexpr SPageKind kPageKinds[kToolTabCount] = {
    {.tab = kTabBrowse},
    {.tab = kTabHdr, .startsAfresh = true, .isToneMapped = true, .composesPhotos = true},
    {.tab = kTabFineAdjust},
    {.tab = kTabQuickAdjust},
    {.tab = kTabEffects},
    {.tab = kTabDevelop, .startsAfresh = true, .isToneMapped = true, .opensOrdinaryPictures = false},
    {.tab = kTabColorSplash, .hasPipeline = false, .writesOwnFile = true, .paintsOnCanvas = true},
    {.tab = kTabCollage, .startsAfresh = true, .composesPhotos = true, .hasPipeline = false, .writesOwnFile = true},
    {.tab = kTabTiltShift},
};

constexpr const SPageKind& kindOfTab(int tab)
{
    return kPageKinds[tab];
}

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

constexpr bool everyPageIsListed()
{
    for (int tab = 0; tab < kToolTabCount; ++tab) {
        if (kPageKinds[tab].tab != tab || kTabOfToolPage[toolPageOfTab(tab)] != tab)
            return false;
    }
    return true;
}
static_assert(everyPageIsListed(), "A page lacks its row in kPageKinds or its place in kTabOfToolPage.");
