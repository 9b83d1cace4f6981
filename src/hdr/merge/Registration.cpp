/*
 * Finds the homography between two exposures in two passes. The darker picture's tones are first
 * mapped to the brighter one's, so that ORB features of reduced copies can be matched and fitted
 * by RANSAC. The points that support this rough fit are then found again at full size by
 * correlating patches, and a second fit is made from those. Without a plausible rough fit there is
 * no result, whereas a missing or implausible fine one falls back to the rough.
 */
#include "hdr/merge/Registration.h"

#include "hdr/merge/SampleLevels.h"

#include <opencv2/calib3d.hpp>
#include <opencv2/features2d.hpp>
#include <opencv2/imgproc.hpp>

#include <set>

namespace hdr {
namespace {

constexpr int kFeatureSide = 900;
constexpr int kFeatures = 1500;
// Four point pairs already fix a homography, so they fit one whatever they are; twelve that agree
// are hardly chance. The limit holds for the input and again for the inliers.
constexpr size_t kLeastMatches = 12;
/// No hand-held camera moves a corner further than this share of the diagonal between two brackets.
constexpr double kLargestMotion = 0.15;
/// Below this many pixels, resampling would cost more sharpness than it gains.
constexpr double kNegligibleMotion = 0.3;

struct SMatches
{
    std::vector<cv::Point2d> from;
    std::vector<cv::Point2d> to;
};

struct SFit
{
    cv::Matx33d motion;
    /// The points of the darker picture that agree with it.
    std::vector<cv::Point2d> support;
};

std::optional<SFit> fitHomography(const SMatches& matches, double tolerance)
{
    if (matches.from.size() < kLeastMatches)
        return {};
    std::vector<uchar> isInlier;
    const cv::Mat motion = cv::findHomography(matches.from, matches.to, cv::RANSAC, tolerance, isInlier);
    if (motion.empty())
        return {};
    SFit fit{motion, {}};
    for (size_t index = 0; index < isInlier.size(); ++index) {
        if (isInlier[index])
            fit.support.push_back(matches.from[index]);
    }
    return fit.support.size() >= kLeastMatches ? std::optional(fit) : std::nullopt;
}

/// Matches features of the reduced copies, and gives their places in the full pictures.
SMatches matchFeatures(const std::array<cv::Mat, 2>& reduced, cv::Size fullSize)
{
    // ORB finds nothing within this border, so a copy no wider than two of them has no features to
    // match.
    constexpr int kMargin = 19;
    if (std::min(reduced[0].cols, reduced[0].rows) <= 2 * kMargin)
        return {};

    std::array<std::vector<cv::KeyPoint>, 2> points;
    std::array<cv::Mat, 2> descriptors;
    cv::parallel_for_(cv::Range(0, 2), [&](const cv::Range& range) {
        // Few pyramid levels: brackets have one scale.
        for (int side = range.start; side < range.end; ++side)
            cv::ORB::create(kFeatures, 1.3F, 3, kMargin, 0, 2, cv::ORB::HARRIS_SCORE, 31, 8)
                ->detectAndCompute(reduced[side], cv::noArray(), points[side], descriptors[side]);
    });
    if (descriptors[0].empty() || descriptors[1].empty())
        return {};

    std::vector<cv::DMatch> pairs;
    // The cross-check keeps a pair only when each descriptor is the other's nearest.
    cv::BFMatcher(cv::NORM_HAMMING, true).match(descriptors[0], descriptors[1], pairs);
    const auto inFull = [&](const cv::KeyPoint& point) {
        // Scales about pixel centres: at a quarter of the size, x = 0 becomes 0.5 * 4 - 0.5 = 1.5,
        // the middle of full pixels 0 to 3.
        return cv::Point2d((point.pt.x + 0.5) * fullSize.width / reduced[0].cols - 0.5,
                           (point.pt.y + 0.5) * fullSize.height / reduced[0].rows - 0.5);
    };
    SMatches matches;
    for (const cv::DMatch& pair : pairs) {
        matches.from.push_back(inFull(points[0][pair.queryIdx]));
        matches.to.push_back(inFull(points[1][pair.trainIdx]));
    }
    return matches;
}

/// The place of a score map's best value, to a fraction of a pixel; nothing when it is weak or on the rim.
std::optional<cv::Point2d> peakOf(const cv::Mat1f& scores)
{
    constexpr double kLeastCorrelation = 0.6;
    double best = 0;
    cv::Point at;
    cv::minMaxLoc(scores, nullptr, &best, nullptr, &at);
    // The parabola below reads a neighbour on either side, so a best value on the rim would lead
    // outside the map.
    if (best < kLeastCorrelation || !cv::Rect(1, 1, scores.cols - 2, scores.rows - 2).contains(at))
        return {};
    const auto vertex = [&](cv::Point step) {
        const double before = scores(at - step);
        const double after = scores(at + step);
        // The vertex of the parabola through three scores: 0.80, 0.90 and 0.86 give 0.06 / 0.28,
        // or 0.21 of a pixel towards the last. On a plateau the lower limit avoids 0 / 0.
        return (after - before) / std::max(2 * (2 * best - before - after), 1e-9);
    };
    return cv::Point2d(at) + cv::Point2d(vertex({1, 0}), vertex({0, 1}));
}

/// Finds the supporting points again at full size, by correlating the patches around them.
SMatches matchPatches(const cv::Mat1b& dark, const cv::Mat1b& bright, const cv::Mat& table, const SFit& fit,
                      double scale)
{
    // At a scale of 4 the reach is 28 and the search 8, so a patch of 57 pixels slides within a
    // window of 73 and gives a score map of 17 by 17.
    const int reach = std::max(12, cvRound(7 * scale));
    const int search = 2 + cvCeil(1.5 * scale);
    const int outer = reach + search;
    const cv::Rect inside(outer, outer, bright.cols - 2 * outer, bright.rows - 2 * outer);
    const cv::Matx33d back = fit.motion.inv();

    SMatches matches;
    std::set<std::pair<int, int>> usedCells;
    for (const cv::Point2d& point : fit.support) {
        const cv::Point centre = transformed(fit.motion, point);
        // One patch per cell of three reaches keeps detailed areas from dominating the fit. The
        // order matters: a point too near the rim must not claim a cell.
        if (!inside.contains(centre) || !usedCells.emplace(centre.x / (3 * reach), centre.y / (3 * reach)).second)
            continue;
        // Leads from patch pixels to the bright picture, with the patch's middle on the centre;
        // `back` then leads on to the dark one. Sampling through both removes turn and
        // perspective, leaving only a small shift to find.
        const cv::Matx33d fromPatch(1, 0, centre.x - reach, 0, 1, centre.y - reach, 0, 0, 1);
        cv::Mat patch;
        cv::warpPerspective(dark, patch, back * fromPatch, {2 * reach + 1, 2 * reach + 1},
                            cv::INTER_LINEAR | cv::WARP_INVERSE_MAP, cv::BORDER_REPLICATE);
        // The correlation ignores a constant gain and offset but not a curve, so the tones must be
        // matched first.
        cv::LUT(patch, table, patch);
        cv::Mat1f scores;
        cv::matchTemplate(bright({centre.x - outer, centre.y - outer, 2 * outer + 1, 2 * outer + 1}), patch, scores,
                          cv::TM_CCOEFF_NORMED);
        if (const auto peak = peakOf(scores)) {
            // The patch was sampled around the rounded centre, so its counterpart in the dark
            // picture is computed anew; the original point would be off by the rounding.
            matches.from.push_back(transformed(back, centre));
            // A peak in the middle of the map, at (search, search), means that the rough motion
            // was exact here.
            matches.to.push_back(cv::Point2d(centre.x - search, centre.y - search) + *peak);
        }
    }
    return matches;
}

// A point sent to infinity has no finite distance, fails the comparison and so rejects the motion.
bool movesAtMost(const cv::Matx33d& motion, const std::vector<cv::Point2d>& points, double distance)
{
    return std::ranges::all_of(
        points, [&](const cv::Point2d& point) { return cv::norm(transformed(motion, point) - point) <= distance; });
}

} // namespace

cv::Point2d transformed(const cv::Matx33d& homography, cv::Point2d point)
{
    const cv::Vec3d mapped = homography * cv::Vec3d(point.x, point.y, 1);
    return {mapped[0] / mapped[2], mapped[1] / mapped[2]};
}

std::optional<cv::Matx33d> findCameraMotion(const cv::Mat1b& dark, const cv::Mat1b& bright)
{
    const cv::Mat table = CSampleLevels(dark).tableTo(CSampleLevels(bright));
    std::array reduced{reducedCopy(dark, kFeatureSide), reducedCopy(bright, kFeatureSide)};
    // FAST corners need a fixed contrast, which the shadows of the dark copy would seldom reach
    // unlifted.
    cv::LUT(reduced[0], table, reduced[0]);
    const double scale = double(dark.cols) / reduced[0].cols;

    const auto rough = fitHomography(matchFeatures(reduced, dark.size()), 2 * scale);
    const double width = dark.cols;
    const double height = dark.rows;
    const std::vector<cv::Point2d> corners{{0, 0}, {width, 0}, {0, height}, {width, height}};
    const double limit = kLargestMotion * std::hypot(width, height);
    if (!rough || !movesAtMost(rough->motion, corners, limit))
        return {};

    // The tolerance is in full pixels: 1.33 at a scale of 4, and never under 0.75.
    const auto fine = fitHomography(matchPatches(dark, bright, table, *rough, scale), std::max(0.75, scale / 3));
    const SFit& fit = fine && movesAtMost(fine->motion, corners, limit) ? *fine : *rough;
    return movesAtMost(fit.motion, fit.support, kNegligibleMotion) ? cv::Matx33d::eye() : fit.motion;
}

} // namespace hdr
