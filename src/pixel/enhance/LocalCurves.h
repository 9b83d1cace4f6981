#pragma once

#include <opencv2/core/mat.hpp>

#include <span>
#include <vector>

namespace pixel::enhance {

class CLevels;

/// A tone curve for every neighbourhood of a picture, on a coarse grid. It lifts shadows, holds highlights and is
/// steepest at the tones that are present there, which brings out detail.
///
/// What a curve does to a tone depends only on the neighbours of a similar tone, so the two sides of an edge do not
/// see each other and no halo forms. Every curve rises from black to white, so nothing clips or reverses.
class CLocalCurves
{
public:
    /// `overview` is a small 8-bit BGR copy of a picture of size `picture`; `amount` is 0 to 1.
    CLocalCurves(const cv::Mat& overview, const CLevels& levels, float amount, cv::Size picture);

    /// Takes row `y` of the picture through the curves. Luminances are 0 to 255.
    void apply(int y, std::span<const float> luminance, std::span<float> toned) const;

private:
    /// Two neighbouring cells, and how far a pixel lies from the first to the second.
    struct SBetween
    {
        int first;
        int second;
        float share;
    };

    static SBetween cellsAround(int pixel, int pixels, int cells);

    cv::Mat m_curves; ///< one channel for each knot
    int m_pictureHeight;
    std::vector<SBetween> m_columns;
};

} // namespace pixel::enhance
