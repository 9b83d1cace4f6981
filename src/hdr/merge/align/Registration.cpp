#include "hdr/merge/align/Registration.h"

#include "hdr/merge/align/Features.h"
#include "hdr/merge/align/MotionFit.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>

namespace hdr {
namespace {

constexpr int kCoarsestSide = 100;
/// Rival motions are compared on the largest level within this size, where noise and parallax disturb them little.
constexpr int kJudgedSide = 720;
constexpr int kLeastSupport = 10;
constexpr double kWorthAnotherRound = 1.05;
/// Of the patches that have detail in both pictures.
constexpr double kLeastSupportedShare = 0.15;
/// In pixels of the level that is judged.
constexpr double kMostDoubt = 1;
/// A camera is taken to have moved only with this many times the support that a still one has.
constexpr double kClearlyMoreSupport = 2;
/// No hand-held camera moves a corner further than this share of the diagonal between two brackets.
constexpr double kLargestMotion = 0.25;
/// Below this many pixels, resampling would cost more sharpness than it gains.
constexpr double kNegligibleMotion = 0.3;

/// Improves a motion level by level. All motions are in the pixels of the largest level.
class CRefiner
{
public:
    explicit CRefiner(const SPairView& pair) : m_levels(detailPyramid(pair, kCoarsestSide))
    {
        while (m_levels[m_judged].longSide() > kJudgedSide)
            ++m_judged;
    }

    /// From a guess that may be off by a few pixels of the coarsest level, or of the one below the judged level.
    std::optional<SMotionFit> judge(cv::Matx33d guess, bool isNear) const
    {
        const int coarsest = int(m_levels.size()) - 1;
        for (int level = isNear ? std::min(m_judged + 1, coarsest) : coarsest; level > m_judged; --level) {
            if (const auto fit = fitAt(level, guess))
                guess = fit->motion;
        }
        return judgeFrom(guess);
    }

    /// A better motion brings more patches within reach, which may better it again.
    std::optional<SMotionFit> judgeFrom(const cv::Matx33d& guess) const
    {
        std::optional<SMotionFit> fit = fitAt(m_judged, guess);
        for (int support = 0; fit && fit->support > kWorthAnotherRound * support;) {
            support = fit->support;
            fit = fitAt(m_judged, fit->motion);
        }
        return fit;
    }

    /// The shift that the pictures have most in common, which needs no corners.
    cv::Matx33d commonShift() const
    {
        const int level = std::min(m_judged + 1, int(m_levels.size()) - 1);
        if (std::min(m_levels[level].fixed.cols, m_levels[level].fixed.rows) < 2)
            return cv::Matx33d::eye();
        const cv::Point2d shift = cv::phaseCorrelate(m_levels[level].fixed, m_levels[level].moving) * (1 << level);
        return {1, 0, shift.x, 0, 1, shift.y, 0, 0, 1};
    }

    /// A level on which the noise leaves more doubt than the one before is passed over.
    cv::Matx33d finish(const SMotionFit& judged) const
    {
        SMotionFit best = fitAt(m_judged, judged.motion).value_or(judged);
        for (int level = m_judged - 1; level >= 0; --level) {
            if (const auto fit = fitAt(level, best.motion); fit && fit->doubt < best.doubt)
                best = *fit;
        }
        return best.motion;
    }

private:
    /// Nothing when it is implausible.
    std::optional<SMotionFit> fitAt(int level, const cv::Matx33d& guess) const
    {
        const double scale = std::ldexp(1, level);
        const cv::Matx33d enlarging = cv::Matx33d::diag({scale, scale, 1});
        const cv::Matx33d start = seenThrough(enlarging.inv(), guess);
        const cv::Size size = m_levels[level].fixed.size();
        const SPatchMatches matches = matchPatches(m_levels[level], start);
        auto fit = fitMotion(matches.found, start, size);
        if (!fit || furthestMove(fit->motion, size) > kLargestMotion * std::hypot(size.width, size.height))
            return {};
        // The coarser levels only lead the way.
        if (level <= m_judged &&
            (fit->support < std::max<double>(kLeastSupport, kLeastSupportedShare * matches.detailed) ||
             fit->doubt > kMostDoubt))
            return {};
        return SMotionFit{seenThrough(enlarging, fit->motion), fit->support, fit->doubt * scale};
    }

    std::vector<SPairView> m_levels;
    int m_judged = 0;
};

std::optional<SMotionFit> likeliestMotion(const SPairView& pair)
{
    const CRefiner refiner(pair);
    const auto rough = motionOfFeatures(pair);
    std::optional<SMotionFit> best = rough ? refiner.judge(*rough, true) : std::nullopt;
    if (!best)
        best = refiner.judge(cv::Matx33d::eye(), false);
    if (!best)
        best = refiner.judge(refiner.commonShift(), false);

    // That may have followed something that passed before a still camera.
    if (!best || !isStill(best->motion)) {
        const auto still = refiner.judgeFrom(cv::Matx33d::eye());
        const double favour = still && isStill(still->motion) ? kClearlyMoreSupport : 1;
        if (still && (!best || favour * still->support > best->support))
            best = still;
    }
    return best;
}

} // namespace

std::optional<cv::Matx33d> findCameraMotion(const cv::Mat& dark, const cv::Mat& bright)
{
    const cv::Mat fixed = workingCopy(bright);
    const cv::Mat moving = workingCopy(dark);
    const auto likeliest = likeliestMotion(matchTones(fixed, moving));
    if (!likeliest)
        return {};

    // A tone that is matched wrongly shifts every soft edge.
    const cv::Matx33d exact = CRefiner(matchTones(fixed, moving, likeliest->motion)).finish(*likeliest);
    const cv::Matx33d motion = seenThrough(resizing(fixed.size(), dark.size()), exact);
    return furthestMove(motion, dark.size()) <= kNegligibleMotion ? cv::Matx33d::eye() : motion.inv();
}

} // namespace hdr
