#include "pixel/enhance/Levels.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace pixel::enhance {
namespace {

/// The share of the pixels that may lie beyond each point.
constexpr double kOutliers = 0.004;

// Where the points go, at best.
constexpr float kBlackTarget = 0.03F;
constexpr float kWhiteTarget = 0.96F;

// A foggy or a night picture must stay one, so the points are never taken further in than this.
constexpr float kHighestBlack = 0.22F;
constexpr float kLowestWhite = 0.62F;

float quantile(std::vector<float>& values, double share)
{
    const auto position = values.begin() + std::lround(share * static_cast<double>(values.size() - 1));
    std::ranges::nth_element(values, position);
    return *position;
}

/// Rises from 0 to `height` over `length`, where it has the given slope.
float toe(float position, float length, float height, float slope)
{
    return height * std::pow(std::max(position, 0.0F) / length, slope * length / height);
}

} // namespace

CLevels::CLevels(const cv::Mat& overview, float amount)
{
    // Judged by channel: a strong colour has no room left long before its luminance says so.
    std::vector<float> darks;
    std::vector<float> lights;
    for (const cv::Vec3b& pixel : cv::Mat_<cv::Vec3b>(overview)) {
        darks.push_back(static_cast<float>(std::min({pixel[0], pixel[1], pixel[2]})) / 255);
        lights.push_back(static_cast<float>(std::max({pixel[0], pixel[1], pixel[2]})) / 255);
    }
    m_black = std::clamp(quantile(darks, kOutliers), kBlackTarget, kHighestBlack);
    m_white = std::clamp(quantile(lights, 1 - kOutliers), kLowestWhite, kWhiteTarget);

    // Levels are a correction rather than a style, so most of it comes at low strengths.
    const float share = 1 - (1 - amount) * (1 - amount);
    m_blackTo = std::lerp(m_black, kBlackTarget, share);
    m_whiteTo = std::lerp(m_white, kWhiteTarget, share);
}

float CLevels::operator()(float luminance) const
{
    if (luminance < m_black)
        return toe(luminance, m_black, m_blackTo, stretch());
    if (luminance > m_white)
        return 1 - toe(1 - luminance, 1 - m_white, 1 - m_whiteTo, stretch());
    return m_blackTo + (luminance - m_black) * stretch();
}

} // namespace pixel::enhance
