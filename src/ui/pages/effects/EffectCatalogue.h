#pragma once

#include <algorithm>
#include <array>
#include <span>

/// What the effects page lists. It needs nothing else of the program, since the tool that renders the thumbnails
/// reads it too.
namespace catalogue {

/// The first entry of every list.
inline constexpr int kNone = 0;

/// An entry's name by its id, untranslated. The translation context is "CEffectTab".
struct SName
{
    int id;
    const char* name;
};

// The ids are in the order in which they are shown. Not every effect and frame that has a name is shown.
// clang-format off
inline constexpr std::array kEffectIds{0, 83, 84, 85, 86, 87, 88, 89, 90, 91, 92, 93, 1, 2, 5, 81, 10, 15, 17, 45, 44,
                                       41, 40, 64, 69, 76, 119, 120};
inline constexpr std::array kVignetIds{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};
inline constexpr std::array kFrameIds{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22,
                                      23};

inline constexpr auto kEffectNames = std::to_array<SName>({
    {0, "None"}, {1, "Cool Summer"}, {2, "Angel's Kiss"}, {3, "Walden"}, {4, "Sparta"}, {5, "Sepia Glow"},
    {6, "X-Pro II"}, {7, "Lomo-Fi"}, {8, "Dynamic Light"}, {9, "Solar Flare"}, {10, "Glowstick"}, {11, "Heart"},
    {12, "Fireworks"}, {13, "Sunlight Ring"}, {14, "Highlight"}, {15, "Sunlight Spots"}, {16, "Aurora"},
    {17, "Classic Sepia"}, {18, "Inkwell"}, {19, "Pale-ocre"}, {20, "Purple"}, {21, "Cool Blue"}, {22, "Cool"},
    {23, "Warm Green"}, {24, "Warm Yellow"}, {25, "Red Ochre"}, {26, "Warm"}, {27, "Brilliant Rose"}, {28, "So Emo"},
    {29, "Rainbow"}, {30, "Dark Engraving"}, {31, "Embossed"}, {32, "Extrude"}, {33, "Halftone"},
    {34, "Halftone B&W"}, {35, "Cyanotype"}, {36, "Relief"}, {37, "Green Glow"}, {38, "Green Light"},
    {39, "Turquoise"}, {40, "Gray Popper"}, {41, "B&W Comics"}, {42, "Black&White01"}, {43, "Black&White02"},
    {44, "Comic Book"}, {45, "Grey Grain"}, {46, "Ruined Wall"}, {47, "Wrinkled Ppaer"}, {48, "The Veil Net"},
    {49, "Explosion"}, {50, "Frame"}, {51, "Shell"}, {52, "Stain"}, {53, "Smoke"}, {54, "Silk Filament"},
    {55, "Mold Wall"}, {56, "Old Wall"}, {57, "Geometry"}, {58, "Cross-Stitching"}, {59, "Leather"},
    {60, "Concrete Wall"}, {61, "Rice Paper"}, {62, "Musk Melon01"}, {63, "Musk Melon02"}, {64, "Scratchy Pencil"},
    {65, "Wall Scratch01"}, {66, "Wall Scratch02"}, {67, "Thin Scratch"}, {68, "Rusty Metal Wall"}, {69, "Vintage"},
    {70, "Walden"}, {71, "Antique"}, {72, "Peel01"}, {73, "Peel02"}, {74, "Rusty Metal"}, {75, "Rusty Graffiti"},
    {76, "Kraft Paper"}, {77, "X-pro II"}, {78, "Sutro"}, {79, "Earlybird"}, {80, "Hefe"}, {81, "Yellow Wash"},
    {82, "Nashville"}, {83, "Real-Illusion"}, {84, "Dawn Light"}, {85, "Mini-oven"}, {86, "Nostalgic"},
    {87, "Pittsburgh"}, {88, "Red Wash"}, {89, "Bright Spot"}, {90, "Hot Fudge"}, {91, "Straight Ink"},
    {92, "Precious Time"}, {93, "Old Glow"}, {119, "Whisper"}, {120, "Plam"}, {121, "E121"}, {122, "E122"},
    {123, "E123"}, {124, "E124"}, {125, "E125"}, {126, "E126"},
});

inline constexpr auto kVignetNames = std::to_array<SName>({
    {0, "None"}, {1, "Soft Corners #1"}, {2, "Soft Corners #2"}, {3, "Soft Corners #3"}, {4, "Soft Corners #4"},
    {5, "Max"}, {6, "Moderate"}, {7, "Mild"}, {8, "Very Lite"}, {9, "Side Flare"}, {10, "Bushy"}, {11, "Inside Out"},
});

inline constexpr auto kFrameNames = std::to_array<SName>({
    {0, "None"}, {1, "Moonlight"}, {2, "Goldenrod"}, {3, "Nile River"}, {4, "Cleopatra"}, {5, "Wooden "},
    {6, "Memory"}, {7, "Sweet Dream"}, {8, "Romantic"}, {9, "Secret Garden"}, {10, "Vanilla"}, {11, "Pale Blue"},
    {12, "White Wooden"}, {13, "Blue Stamp"}, {14, "Blue Jeans"}, {15, "Black Edging"}, {16, "Black humor"},
    {17, "Moon Shadow"}, {18, "Dark Gray"}, {19, "Seabed"}, {20, "Film"}, {21, "Videos"}, {22, "Old TV "},
    {23, "Movie"}, {24, "Daisy"}, {25, "Flower Basket"}, {26, "Pure Heart"}, {27, "Parrot"}, {28, "Brief White"},
    {29, "Flower Totem"}, {30, "Old Movie"}, {31, "Childhood"}, {32, "Black Edging"}, {33, "Sweet Dream"},
    {34, "Old TV"}, {35, "APS Frame"}, {36, "Freedom"}, {37, "Film"}, {38, "Videos"}, {39, "Splay Mark"},
    {40, "Whitewash"}, {41, "Black Grain"}, {42, "Silhouette"},
});
// clang-format on

struct SList
{
    /// In the order in which they are shown.
    std::span<const int> ids;
    std::span<const SName> names;
    /// The thumbnail of an entry; %1 is its place in the list, from 1.
    const char* picture;

    /// Null for an id that has no name, which none of `ids` lacks.
    constexpr const char* nameOf(int id) const
    {
        const auto found = std::ranges::find(names, id, &SName::id);
        return found == names.end() ? nullptr : found->name;
    }

    constexpr bool isComplete() const
    {
        return std::ranges::all_of(ids, [this](int id) { return nameOf(id) != nullptr; });
    }
};

inline constexpr SList kEffects{kEffectIds, kEffectNames, "EffectIcons/Effects/E%1.png"};
inline constexpr SList kVignets{kVignetIds, kVignetNames, "EffectIcons/Vignets/V%1.png"};
inline constexpr SList kFrames{kFrameIds, kFrameNames, "EffectIcons/Frames/F%1.png"};

static_assert(kEffects.isComplete() && kVignets.isComplete() && kFrames.isComplete(), "An entry lacks its name");

} // namespace catalogue
