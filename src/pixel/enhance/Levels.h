#pragma once

#include <opencv2/core/mat.hpp>

namespace pixel::enhance {

/// Automatic black and white points. The tones beyond them are squeezed, not cut off.
class CLevels
{
public:
    /// `overview` is 8-bit BGR; `amount` is 0 to 1.
    CLevels(const cv::Mat& overview, float amount);

    /// From 0 to 1 onto 0 to 1, rising all the way.
    float operator()(float luminance) const;

    /// The slope between the two points.
    float stretch() const { return (m_whiteTo - m_blackTo) / (m_white - m_black); }

private:
    float m_black;
    float m_blackTo;
    float m_white;
    float m_whiteTo;
};

} // namespace pixel::enhance
