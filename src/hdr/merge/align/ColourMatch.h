#pragma once

#include <opencv2/core/mat.hpp>

#include <vector>

namespace hdr {

/// Learns which colour one bracket gives to what has a certain colour in another. A camera changes the saturation and
/// the white balance along with the exposure, which no curve for each channel can follow. Levels run from 0 to 255.
class CColourMatch
{
public:
    /// Colours of which nothing is learnt follow `tones`, a table for each channel.
    explicit CColourMatch(const cv::Mat3b& tones);

    void learn(const cv::Vec3f& from, const cv::Vec3f& to);
    [[nodiscard]] cv::Vec3f matched(const cv::Vec3f& from) const;

private:
    /// Of the examples near one point of a lattice over all colours.
    struct SSums
    {
        cv::Vec3f from;
        cv::Vec3f to;
    };

    std::vector<SSums> m_sums;
};

} // namespace hdr
