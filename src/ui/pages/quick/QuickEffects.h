#pragma once

#include <array>

/// An effect with a frame, as the quick-adjust page offers them. The tool that renders the thumbnails reads this too.
struct SQuickEffect
{
    const char* name;
    int effect;
    int frame;
};

inline constexpr std::array<SQuickEffect, 12> kQuickEffects{{
    {"None", 0, 0},
    {"Real-Illusion", 83, 11},
    {"Dawn Light", 84, 12},
    {"Mini-oven", 85, 18},
    {"Pittsburgh", 87, 35},
    {"Bright Spot", 89, 32},
    {"Hot Fudge", 90, 41},
    {"Straight Ink", 91, 1},
    {"Nostalgic", 86, 10},
    {"Red Wash", 88, 9},
    {"Centigrade", 92, 40},
    {"Old Glow", 93, 28},
}};

/// The thumbnail of an entry; %1 is its place in the list, from 1.
inline constexpr const char* kQuickEffectPicture = "EffectIcons/KEffects/K%1.png";
