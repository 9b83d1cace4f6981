#pragma once

#include <QImage>

/// The soft round brush of the colour-splash page.
struct SSplashBrush
{
    static constexpr int kMaxSoftness = 200;
    static constexpr int kMaxOpacity = 255;

    /// In pixels of the screen.
    int diameter = 70;
    /// The share of the radius that has full strength: kMaxSoftness is a disc with a hard edge.
    int softness = 100;
    int opacity = kMaxOpacity;

    /// The brush as a white spot, for showing its settings on a screen with that device pixel ratio.
    [[nodiscard]] QImage preview(double density) const;
    /// The same spot, cut to the area that the brush paints.
    [[nodiscard]] QImage cursor(double density) const;
    /// How much of each pixel one dab leaves as it was, as an alpha picture for a canvas shown at `zoom`.
    [[nodiscard]] QImage stamp(double zoom) const;
};
