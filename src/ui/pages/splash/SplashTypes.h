#pragma once

/// What a drag on the colour-splash canvas does.
enum EPaintObject : int {
    kPaintColor = 0,
    kPaintGray = 1,
    kPaintPan = 2,
};

/// How the canvas shows the painted area. The saved picture always has the real colours.
enum ColorVer : int {
    kRealColors = 1,
    /// The picture's red channel alone, which stands out even where the photo has little colour.
    kAuxiliaryLayer = 2,
};
