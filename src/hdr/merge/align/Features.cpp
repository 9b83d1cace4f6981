/*
 * Estimates the motion between two views from ORB features of reduced copies. The keypoints are
 * thinned cell by cell before their descriptors are computed, mutually nearest descriptors are
 * paired, and RANSAC fits a similarity and then a homography. The result is converted from reduced
 * to full pixels at the end.
 */
#include "hdr/merge/align/Features.h"

#include "hdr/StopSamples.h"
#include "hdr/merge/align/Homography.h"
#include "pixel/Bands.h"

#include <opencv2/calib3d.hpp>
#include <opencv2/features2d.hpp>
#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

constexpr int kFeatureSide = 800;
constexpr int kMargin = 19;
constexpr int kCandidates = 10000;
constexpr int kCellsAcross = 12;
constexpr int kFeaturesInCell = 12;
constexpr int kLeastMatches = 8;
/// In pixels of the reduced copies.
constexpr double kTolerance = 2.5;
/// A homography must explain this many times the matches of a shift, a turn and a zoom.
constexpr double kClearlyMore = 1.3;

struct SFeatures
{
    std::vector<cv::KeyPoint> points;
    cv::Mat descriptors;
};

/// The strongest of each cell, so that one bush cannot outvote the rest of the picture.
std::vector<cv::KeyPoint> spread(std::vector<cv::KeyPoint> points, cv::Size size)
{
    // The strongest must come first, as the cells fill in this order; a stable sort keeps ties in
    // the detector's order.
    std::ranges::stable_sort(points, std::greater(), &cv::KeyPoint::response);
    cv::Mat1i taken = cv::Mat1i::zeros(kCellsAcross, kCellsAcross);
    std::vector<cv::KeyPoint> kept;
    for (const cv::KeyPoint& point : points) {
        // Coordinates stay below the size, so the index ends at 11: 799 * 12 / 800 = 11. At most
        // 12 * 12 * 12 = 1728 points remain.
        if (taken(int(point.pt.y) * kCellsAcross / size.height, int(point.pt.x) * kCellsAcross / size.width)++ <
            kFeaturesInCell)
            kept.push_back(point);
    }
    return kept;
}

SFeatures featuresOf(const cv::Mat1f& grey, cv::Size size)
{
    cv::Mat reduced;
    cv::resize(grey, reduced, size, 0, 0, cv::INTER_AREA);
    reduced.convertTo(reduced, CV_8U);
    // Few pyramid levels: brackets have nearly one scale.
    const auto orb = cv::ORB::create(kCandidates, 1.3F, 3, kMargin, 0, 2, cv::ORB::FAST_SCORE, 31, 6);
    SFeatures features;
    orb->detect(reduced, features.points);
    features.points = spread(std::move(features.points), size);
    // This may drop points, and then shortens the list as well, so that row i still describes
    // point i; the match indices rely on that.
    orb->compute(reduced, features.points, features.descriptors);
    return features;
}

std::optional<cv::Matx33d> commonMotion(const std::vector<cv::Point2f>& from, const std::vector<cv::Point2f>& to)
{
    if (std::ssize(from) < kLeastMatches)
        return {};
    cv::Mat agree;
    const cv::Mat plain = cv::estimateAffinePartial2D(from, to, agree, cv::RANSAC, kTolerance);
    const int plainCount = plain.empty() ? 0 : cv::countNonZero(agree);
    if (plainCount < kLeastMatches)
        return {};
    const cv::Mat rich = cv::findHomography(from, to, cv::RANSAC, kTolerance, agree);
    // With its greater freedom a homography nearly always gathers a few more matches. Against 40
    // for the plain motion it needs more than 1.3 * 40 + 8 = 60.
    if (!rich.empty() && cv::countNonZero(agree) > kClearlyMore * plainCount + kLeastMatches)
        return cv::Matx33d(rich);
    cv::Matx33d motion = cv::Matx33d::eye();
    // The affine result has two rows of three; they replace the top of the identity, whose last
    // row stays 0, 0, 1.
    std::copy_n(plain.ptr<double>(), plain.total(), motion.val);
    return motion;
}

} // namespace

std::optional<cv::Matx33d> motionOfFeatures(const SPairView& pair)
{
    // Both views are resized to this one size, never enlarged, so one tolerance in reduced pixels
    // serves throughout.
    const cv::Size size = withLongSide(pair.fixed.size(), std::min(kFeatureSide, pair.longSide()));
    if (std::min(size.width, size.height) <= 2 * kMargin)
        return {};

    std::array<SFeatures, 2> features;
    pixel::forEachTask(2, [&](int side) { features[side] = featuresOf(side == 0 ? pair.fixed : pair.moving, size); });
    if (features[0].descriptors.empty() || features[1].descriptors.empty())
        return {};

    std::vector<cv::DMatch> matches;
    cv::BFMatcher(cv::NORM_HAMMING, true).match(features[0].descriptors, features[1].descriptors, matches);
    std::vector<cv::Point2f> from;
    std::vector<cv::Point2f> to;
    for (const cv::DMatch& match : matches) {
        from.push_back(features[0].points[match.queryIdx].pt);
        to.push_back(features[1].points[match.trainIdx].pt);
    }
    const auto motion = commonMotion(from, to);
    // At a quarter of the size, a shift of 10 reduced pixels becomes one of 40.
    return motion ? std::optional(seenThrough(resizing(size, pair.fixed.size()), *motion)) : std::nullopt;
}

} // namespace hdr
