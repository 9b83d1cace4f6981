#pragma once

#include <array>
#include <span>

/// What the effects page lists. It needs nothing else of the program, since the tool that renders the thumbnails
/// reads it too.
namespace catalogue {

/// The first entry of every list.
inline constexpr int kNone = 0;

// clang-format off
inline constexpr std::array kEffectIds{0, 83, 84, 85, 86, 87, 88, 89, 90, 91, 92, 93, 1, 2, 5, 81, 10, 15, 17, 45, 44,
                                       41, 40, 64, 69, 76, 119, 120};
inline constexpr std::array kVignetIds{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};
inline constexpr std::array kFrameIds{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22,
                                      23};

inline constexpr std::array<const char*, 127> kEffectNames{
    /*   0 */ "None", "Cool Summer", "Angel's Kiss", "Walden", "Sparta",
    /*   5 */ "Sepia Glow", "X-Pro II", "Lomo-Fi", "Dynamic Light", "Solar Flare",
    /*  10 */ "Glowstick", "Heart", "Fireworks", "Sunlight Ring", "Highlight",
    /*  15 */ "Sunlight Spots", "Aurora", "Classic Sepia", "Inkwell", "Pale-ocre",
    /*  20 */ "Purple", "Cool Blue", "Cool", "Warm Green", "Warm Yellow",
    /*  25 */ "Red Ochre", "Warm", "Brilliant Rose", "So Emo", "Rainbow",
    /*  30 */ "Dark Engraving", "Embossed", "Extrude", "Halftone", "Halftone B&W",
    /*  35 */ "Cyanotype", "Relief", "Green Glow", "Green Light", "Turquoise",
    /*  40 */ "Gray Popper", "B&W Comics", "Black&White01", "Black&White02", "Comic Book",
    /*  45 */ "Grey Grain", "Ruined Wall", "Wrinkled Ppaer", "The Veil Net", "Explosion",
    /*  50 */ "Frame", "Shell", "Stain", "Smoke", "Silk Filament",
    /*  55 */ "Mold Wall", "Old Wall", "Geometry", "Cross-Stitching", "Leather",
    /*  60 */ "Concrete Wall", "Rice Paper", "Musk Melon01", "Musk Melon02", "Scratchy Pencil",
    /*  65 */ "Wall Scratch01", "Wall Scratch02", "Thin Scratch", "Rusty Metal Wall", "Vintage",
    /*  70 */ "Walden", "Antique", "Peel01", "Peel02", "Rusty Metal",
    /*  75 */ "Rusty Graffiti", "Kraft Paper", "X-pro II", "Sutro", "Earlybird",
    /*  80 */ "Hefe", "Yellow Wash", "Nashville", "Real-Illusion", "Dawn Light",
    /*  85 */ "Mini-oven", "Nostalgic", "Pittsburgh", "Red Wash", "Bright Spot",
    /*  90 */ "Hot Fudge", "Straight Ink", "Precious Time", "Old Glow", "",
    /*  95 */ "", "", "", "", "",
    /* 100 */ "", "", "", "", "",
    /* 105 */ "", "", "", "", "",
    /* 110 */ "", "", "", "", "",
    /* 115 */ "", "", "", "", "Whisper",
    /* 120 */ "Plam", "E121", "E122", "E123", "E124",
    /* 125 */ "E125", "E126",
};

inline constexpr std::array<const char*, 12> kVignetNames{
    /*   0 */ "None", "Soft Corners #1", "Soft Corners #2", "Soft Corners #3", "Soft Corners #4",
    /*   5 */ "Max", "Moderate", "Mild", "Very Lite", "Side Flare",
    /*  10 */ "Bushy", "Inside Out",
};

inline constexpr std::array<const char*, 43> kFrameNames{
    /*   0 */ "None", "Moonlight", "Goldenrod", "Nile River", "Cleopatra",
    /*   5 */ "Wooden ", "Memory", "Sweet Dream", "Romantic", "Secret Garden",
    /*  10 */ "Vanilla", "Pale Blue", "White Wooden", "Blue Stamp", "Blue Jeans",
    /*  15 */ "Black Edging", "Black humor", "Moon Shadow", "Dark Gray", "Seabed",
    /*  20 */ "Film", "Videos", "Old TV ", "Movie", "Daisy",
    /*  25 */ "Flower Basket", "Pure Heart", "Parrot", "Brief White", "Flower Totem",
    /*  30 */ "Old Movie", "Childhood", "Black Edging", "Sweet Dream", "Old TV",
    /*  35 */ "APS Frame", "Freedom", "Film", "Videos", "Splay Mark",
    /*  40 */ "Whitewash", "Black Grain", "Silhouette",
};
// clang-format on

struct SList
{
    /// In the order in which they are shown.
    std::span<const int> ids;
    /// By id, untranslated. The translation context is "CEffectTab".
    std::span<const char* const> names;
    /// The thumbnail of an entry; %1 is its place in the list, from 1.
    const char* picture;
};

inline constexpr SList kEffects{kEffectIds, kEffectNames, "EffectIcons/Effects/E%1.png"};
inline constexpr SList kVignets{kVignetIds, kVignetNames, "EffectIcons/Vignets/V%1.png"};
inline constexpr SList kFrames{kFrameIds, kFrameNames, "EffectIcons/Frames/F%1.png"};

} // namespace catalogue
