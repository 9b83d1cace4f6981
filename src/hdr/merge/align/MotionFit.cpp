#include "hdr/merge/align/MotionFit.h"

#include "hdr/merge/align/Homography.h"
#include "pixel/Bands.h"

#include <algorithm>

namespace hdr {
namespace {

constexpr size_t kLeastMatches = 6;
constexpr int kRounds = 10;
/// The slack, in pixels, is the error that every match is allowed on top of its own: no lens is perfect.
constexpr double kLeastSlack = 0.05;
constexpr double kMostSlack = 0.7;
constexpr double kFirstSlack = 2;
/// The squared error, in standard deviations, at which a match is half believed.
constexpr double kDoubtfulError = 6;
/// A richer motion must leave less than this share of the cost, and gain this much more for each of its parameters.
constexpr double kClearlyBetter = 0.85;
constexpr double kCostOfParameter = 0.75;
/// Against no motion, it may lose at most this many matches for each that it wins. Smaller changes of belief than
/// `kClearVote` count as neither.
constexpr double kMostLost = 0.1;
constexpr double kClearVote = 0.25;
/// A match is support when it is this exact, and this near to the motion, in pixels.
constexpr double kSupportError = 0.5;

/// A motion is the identity plus eight terms. The parameters are those of a shift, then a turn, a zoom, and
/// shear and perspective, so that each kind of motion uses the first so many.
constexpr int kShift = 2;
constexpr int kTurn = 3;
constexpr int kSimilarity = 4;
constexpr int kHomography = 8;
using Parameters = cv::Vec<double, kHomography>;
using Normal = cv::Matx<double, kHomography, kHomography>;

class CFitter
{
public:
    CFitter(const std::vector<SPatchMatch>& matches, cv::Size size)
        : m_matches(matches), m_size(size), m_unit(std::max(size.width, size.height) / 2.0),
          m_toPixels(m_unit, 0, size.width / 2.0, 0, m_unit, size.height / 2.0, 0, 0, 1)
    {}

    /// Least squares, again and again, each time believing less of what disagrees.
    cv::Matx33d fit(int parameters, cv::Matx33d motion) const
    {
        for (int round = 0; round < kRounds; ++round) {
            const auto [normal, right] = equations(motion, std::max(slackOf(motion), std::ldexp(kFirstSlack, -round)));
            const Normal inverse = inverseOf(normal, parameters);
            Parameters p = inverse * right;
            for (int pass = 0; pass < 2 && parameters == kTurn; ++pass) {
                // The turn's parameter is its sine, which enlarges unless the zoom's supplies the cosine.
                Parameters cosine;
                cosine[3] = std::sqrt(std::max(1 - p[2] * p[2], 0.0)) - 1;
                p = inverse * (right - normal * cosine) + cosine;
            }
            motion = seenThrough(
                m_toPixels, {1 + p[3] + p[4], p[5] - p[2], p[0], p[5] + p[2], 1 + p[3] - p[4], p[1], p[6], p[7], 1});
        }
        return motion;
    }

    /// Twice the lower quartile of the errors, which much that moves leaves unchanged.
    double slackOf(const cv::Matx33d& motion) const
    {
        std::vector<double> errors;
        errors.reserve(m_matches.size());
        for (const SPatchMatch& match : m_matches) {
            const cv::Matx22d weight = weightOf(match, kLeastSlack);
            errors.push_back(std::sqrt(squaredError(match, motion, weight) / cv::trace(weight)));
        }
        const auto quartile = errors.begin() + std::ssize(errors) / 4;
        std::ranges::nth_element(errors, quartile);
        return std::clamp(2 * *quartile, kLeastSlack, kMostSlack);
    }

    /// No match counts for more than 1, however sharp and however wrong it is. The camera's true motion suits next to
    /// no match worse than stillness does; a motion that is bent towards swaying leaves does.
    bool isClearlyBetter(const cv::Matx33d& richer, const cv::Matx33d& simpler, int moreParameters, double slack) const
    {
        double simplerCost = 0;
        double richerCost = kCostOfParameter * moreParameters;
        int won = 0;
        int lost = 0;
        for (const SPatchMatch& match : m_matches) {
            const cv::Matx22d weight = weightOf(match, slack);
            const double before = beliefIn(squaredError(match, simpler, weight));
            const double after = beliefIn(squaredError(match, richer, weight));
            simplerCost += 1 - before;
            richerCost += 1 - after;
            won += int(after > before + kClearVote);
            lost += int(before > after + kClearVote);
        }
        return richerCost < kClearlyBetter * simplerCost && (!isStill(simpler) || lost <= kMostLost * won);
    }

    int supportOf(const cv::Matx33d& motion) const
    {
        return int(std::ranges::count_if(m_matches, [&](const SPatchMatch& match) {
            return cv::trace(match.covariance.inv()) * kSupportError * kSupportError >= 1 &&
                   squaredError(match, motion, weightOf(match, kSupportError)) <= 2;
        }));
    }

    double doubtOf(int parameters, const cv::Matx33d& motion, double slack) const
    {
        const Normal covariance = inverseOf(equations(motion, slack).first, parameters);
        double worst = 0;
        for (const cv::Point2d corner : cornersOf(m_size)) {
            const auto slopes = slopesAt(corner, corner);
            worst = std::max(worst, cv::trace(slopes * covariance * slopes.t()));
        }
        return std::sqrt(worst);
    }

private:
    static cv::Matx22d weightOf(const SPatchMatch& match, double slack)
    {
        return (match.covariance + cv::Matx22d::eye() * (slack * slack)).inv();
    }

    static double squaredError(const SPatchMatch& match, const cv::Matx33d& motion, const cv::Matx22d& weight)
    {
        const cv::Vec2d error = transformed(motion, match.from) - match.to;
        return error.dot(weight * error);
    }

    static double beliefIn(double squaredError) { return kDoubtfulError / (kDoubtfulError + squaredError); }

    /// Of the first so many parameters; 0 for the others.
    static Normal inverseOf(const Normal& normal, int parameters)
    {
        Normal inverse;
        const cv::Rect used(0, 0, parameters, parameters);
        const cv::Mat solvable(normal + Normal::eye());
        cv::Mat(solvable(used).inv(cv::DECOMP_CHOLESKY)).copyTo(cv::Mat(inverse, false)(used));
        return inverse;
    }

    /// How many pixels each parameter moves a point.
    cv::Matx<double, 2, kHomography> slopesAt(cv::Point2d from, cv::Point2d to) const
    {
        const cv::Point2d middle = cv::Point2d(m_size.width, m_size.height) / 2;
        const auto [x, y] = (from - middle) / m_unit;
        const auto [u, v] = (to - middle) / m_unit;
        return m_unit * cv::Matx<double, 2, kHomography>(1, 0, -y, x, x, y, -x * u, -y * u, //
                                                         0, 1, x, y, -y, x, -x * v, -y * v);
    }

    std::pair<Normal, Parameters> equations(const cv::Matx33d& motion, double slack) const
    {
        Normal normal;
        Parameters right;
        for (const SPatchMatch& match : m_matches) {
            const cv::Matx22d weight = weightOf(match, slack);
            const double belief = beliefIn(squaredError(match, motion, weight));
            const auto slopes = slopesAt(match.from, match.to);
            const auto weighted = slopes.t() * (weight * (belief * belief));
            normal += weighted * slopes;
            right += weighted * cv::Vec2d(match.to - match.from);
        }
        return {normal, right};
    }

    const std::vector<SPatchMatch>& m_matches;
    cv::Size m_size;
    double m_unit;
    cv::Matx33d m_toPixels;
};

} // namespace

std::optional<SMotionFit> fitMotion(const std::vector<SPatchMatch>& matches, const cv::Matx33d& start, cv::Size size)
{
    if (matches.size() < kLeastMatches)
        return {};
    const CFitter fitter(matches, size);
    constexpr std::array kKinds{kShift, kTurn, kSimilarity, kHomography};
    std::array<cv::Matx33d, kKinds.size()> motions;
    pixel::forEachTask(kKinds.size(), [&](int kind) { motions[kind] = fitter.fit(kKinds[kind], start); });

    // By the strictest measure, a motion that is exact for most beats one that is bent to be near everything.
    cv::Matx33d best = cv::Matx33d::eye();
    double slack = fitter.slackOf(best);
    for (const cv::Matx33d& motion : motions)
        slack = std::min(slack, fitter.slackOf(motion));
    int parameters = 0;
    for (size_t kind = 0; kind < kKinds.size(); ++kind) {
        if (fitter.isClearlyBetter(motions[kind], best, kKinds[kind] - parameters, slack)) {
            best = motions[kind];
            parameters = kKinds[kind];
        }
    }
    // Matches that could not have shown a turn do not prove that there was none.
    return SMotionFit{best, fitter.supportOf(best), fitter.doubtOf(std::max(parameters, kSimilarity), best, slack)};
}

} // namespace hdr
