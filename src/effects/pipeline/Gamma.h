#pragma once

#include <opencv2/core/mat.hpp>

#include <cstdint>
#include <vector>

namespace effects::pr {

/// A transfer curve with a linear toe, between 8-bit encoded values and 16-bit linear light.
class PRGamma
{
public:
    /// The sRGB curve unless told otherwise.
    explicit PRGamma(float offset = 0.055f, float power = 2.4f);

    float encord(float linear) const;

    /// Linear light for each of the 256 bytes.
    std::vector<uint16_t> decord_table() const;
    /// The byte for each of the 65536 linear values.
    std::vector<uchar> encord_table() const;

private:
    float m_offset;
    float m_power;
    float m_slope = 1.0f;
    float m_encodedThreshold = 0.0f;
    float m_linearThreshold = 0.0f;
};

/// An 8-bit picture as 16-bit linear light, and back.
cv::Mat ColorGamma(const cv::Mat& encoded, const std::vector<uint16_t>& decoding);
cv::Mat ColorGamma(const cv::Mat& linear, const std::vector<uchar>& encoding);

} // namespace effects::pr
