/*
 * Runs the merger for the tests and measures how far its radiance lies from a known scene. Both
 * merged() overloads end in the one that takes a merger, which sets the curve first and then
 * merges into planes of the given size.
 */
#pragma once

#include "hdr/merge/Merge.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace test {

struct SMerged
{
    cv::Mat3f radiance;
    float range = 0;
};

inline SMerged merged(const hdr::Merger& merger, cv::Size size)
{
    hdr::hmSetCurve(merger.get(), hdr::kSrgbResponse);
    hdr::Planes planes{cv::Mat1f(size), cv::Mat1f(size), cv::Mat1f(size)};
    SMerged result;
    EXPECT_EQ(hdr::hmMergeN(merger.get(), planes, &result.range, {}), hdr::kMergeOk);
    cv::merge(std::vector<cv::Mat>(planes.begin(), planes.end()), result.radiance);
    return result;
}

inline SMerged merged(const std::vector<cv::Mat>& brackets, bool removeGhosts = false)
{
    const auto merger = hdr::hmCreateMerger(brackets);
    if (removeGhosts)
        hdr::hmAntiGhost(merger.get());
    return merged(merger, brackets[0].size());
}

inline double median(const cv::Mat& values)
{
    std::vector<float> sorted = values.clone().reshape(1, 1);
    // Only the middle element needs its final place. With an even count this is the upper of the
    // two middle values.
    std::ranges::nth_element(sorted, sorted.begin() + std::ssize(sorted) / 2);
    return sorted[sorted.size() / 2];
}

/// Each sample's relative error, after one scale factor for the whole picture.
inline cv::Mat3f errorOf(const cv::Mat3f& radiance, const cv::Mat3f& scene)
{
    cv::Mat ratio;
    cv::divide(radiance, scene, ratio);
    // Dividing by the median and taking off 1 leaves the signed relative error: with a median of
    // 2, a ratio of 2.1 becomes 0.05 and one of 1.9 becomes -0.05.
    ratio.convertTo(ratio, -1, 1 / median(ratio), -1);
    cv::absdiff(ratio, cv::Scalar::all(0), ratio);
    return ratio;
}

} // namespace test
