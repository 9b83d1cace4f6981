/*
 * Measures where small square patches of the fixed picture lie in the moving one, near a given
 * motion. A patch sums up its own slopes and values once, then refines its shift by repeated least
 * squares against interpolated samples, and reports the match with a covariance. Patches with
 * detail are counted even when they find no match, so a caller can compare the two numbers.
 */
#include "hdr/merge/align/Patches.h"

#include "hdr/merge/align/Homography.h"
#include "pixel/Bands.h"

#include <optional>

namespace hdr {
namespace {

constexpr int kPatchesAcross = 56;
constexpr int kLeastPatchSide = 12;
/// Nearer to the border, the detail is that of a mirrored picture.
constexpr int kBorder = 3;
constexpr int kSteps = 8;
constexpr double kReach = 4;
constexpr double kSettled = 0.02;
constexpr double kLeastCorrelation = 0.6;
/// In squared levels: what rounding alone leaves, and what counts as detail.
constexpr double kRoundingNoise = 0.01;
constexpr double kLeastDetail = 1;
/// The pictures are smoothed, so about this many pixels share one sample of noise.
constexpr double kPixelsPerSample = 10;

/// Explains the moving picture's samples as the fixed patch times a gain plus its slopes times a shift. Only the fixed
/// picture's slopes are used, so the noise of the other pulls the answer nowhere.
class CPatch
{
public:
    CPatch(const cv::Mat1f& fixed, const cv::Rect& area) : m_area(area)
    {
        m_terms.reserve(area.area());
        for (int y = area.y; y < area.br().y; ++y) {
            for (int x = area.x; x < area.br().x; ++x) {
                // Reads one pixel beyond the area on each side, so a patch must keep clear of the
                // picture's edge. The terms are stored row by row, the order in which `sumsAt`
                // walks through them.
                const cv::Vec3f terms((fixed(y, x + 1) - fixed(y, x - 1)) / 2, (fixed(y + 1, x) - fixed(y - 1, x)) / 2,
                                      fixed(y, x));
                m_terms.push_back(terms);
                m_products += cv::Matx33d(terms * terms.t());
            }
        }
        // Keeps a patch from sliding along an edge.
        const double damping = 0.01 * (m_products(0, 0) + m_products(1, 1)) + kRoundingNoise * area.area();
        // The gain gets just enough damping to keep the matrix invertible on a flat patch. Damped
        // shifts come out too short, which the repeated steps make up for.
        m_inverse = (m_products + cv::Matx33d::diag({damping, damping, kRoundingNoise})).inv();
    }

    /// `isDetailed` tells whether there was anything to find.
    std::optional<SPatchMatch> find(const cv::Mat1f& moving, const cv::Matx33d& motion, bool& isDetailed) const
    {
        const cv::Point2d middle = cv::Point2d(m_area.tl() + m_area.br() - cv::Point(1, 1)) / 2;
        cv::Point2d shift;
        for (int step = 0; step < kSteps && cv::norm(shift) <= kReach; ++step) {
            // The shift is applied before the motion, so it is measured in pixels of the fixed
            // picture.
            const auto sums = sumsAt(moving, motion * cv::Matx33d(1, 0, shift.x, 0, 1, shift.y, 0, 0, 1));
            if (!sums)
                return {};
            if (step == 0)
                isDetailed = std::min(sums->energy, m_products(2, 2)) >= kLeastDetail * m_area.area();
            const cv::Vec3d solution = m_inverse * sums->withTerms;
            // The gain if the samples were purely a scaled copy of the patch. The fitted gain
            // divided by this one is close to a correlation, which is how it is tested below.
            const double gain = std::sqrt(sums->energy / (m_products(2, 2) + kRoundingNoise));
            if (solution[2] <= 0)
                return {};
            // The slopes' factors contain the gain and must be divided by it. The lower bound
            // stops a poor fit from leaping: with factors of 0.35 and 0.2 and a `gain` of 1, the
            // change is 0.35 / 0.7 = 0.5 pixels, not 1.75.
            const cv::Point2d change = cv::Point2d(solution[0], solution[1]) / std::max(solution[2], 0.7 * gain);
            // Subtracted, because the samples appear displaced by `change` from the patch. A step
            // is at most one pixel long: a change of (3, 4) moves the shift by (0.6, 0.8).
            shift -= change / std::max(cv::norm(change), 1.0);
            // The last step accepts a change of up to 0.2 pixels instead of 0.02, since there is
            // no further step to settle in.
            if (cv::norm(change) > (step + 1 < kSteps ? kSettled : 10 * kSettled))
                continue;
            if (solution[2] < kLeastCorrelation * gain)
                return {};
            const double unexplained = (sums->energy - solution.dot(sums->withTerms)) / m_area.area();
            return SPatchMatch{middle, transformed(motion, middle + shift), covariance(unexplained, solution[2])};
        }
        return {};
    }

private:
    struct SSums
    {
        cv::Vec3d withTerms;
        double energy = 0;
    };

    /// Nothing when the patch leaves the picture.
    std::optional<SSums> sumsAt(const cv::Mat1f& moving, const cv::Matx33d& motion) const
    {
        // Leaves room for the neighbour that interpolation reads. In a picture 100 wide, x stays
        // below 96, so column 96 is the last one touched and three remain beyond it.
        const cv::Rect2d inside(kBorder, kBorder, moving.cols - 2 * kBorder - 1, moving.rows - 2 * kBorder - 1);
        const cv::Vec3f* terms = m_terms.data();
        SSums sums;
        for (int y = m_area.y; y < m_area.br().y; ++y) {
            const cv::Point2d first = transformed(motion, cv::Point(m_area.x, y));
            const cv::Point2d last = transformed(motion, cv::Point(m_area.br().x - 1, y));
            // Both ends suffice, since a homography keeps a row straight and the area is convex.
            if (!inside.contains(first) || !inside.contains(last))
                return {};
            // Even strides are exact for an affine motion and an approximation within the row when
            // there is perspective.
            const cv::Point2f stride = (last - first) / (m_area.width - 1);
            cv::Vec3f withTerms;
            float energy = 0;
            for (int x = 0; x < m_area.width; ++x) {
                const float sample = sampleAt(moving, cv::Point2f(first) + stride * x);
                withTerms += *terms++ * sample;
                energy += sample * sample;
            }
            sums.withTerms += withTerms;
            sums.energy += energy;
        }
        return sums;
    }

    static float sampleAt(const cv::Mat1f& picture, cv::Point2f at)
    {
        const cv::Point pixel(int(at.x), int(at.y));
        const cv::Point2f part = at - cv::Point2f(pixel);
        const auto along = [&](const float* row) { return row[0] + part.x * (row[1] - row[0]); };
        const float above = along(&picture(pixel));
        return above + part.y * (along(&picture(pixel.y + 1, pixel.x)) - above);
    }

    cv::Matx22d covariance(double unexplained, double gain) const
    {
        // Rounding can push the unexplained part slightly below zero, hence the clamp.
        const double noise = kPixelsPerSample * (std::max(unexplained, 0.0) + kRoundingNoise);
        const cv::Matx22d slopes = m_products.get_minor<2, 2>(0, 0) * (gain * gain);
        // The second term holds the variance to at most 16 square pixels in any direction, so a
        // patch along an edge stays finite where its slopes say nothing.
        return (slopes * (1 / noise) + cv::Matx22d::eye() * (1 / (kReach * kReach))).inv();
    }

    cv::Rect m_area;
    std::vector<cv::Vec3f> m_terms;
    cv::Matx33d m_products;
    cv::Matx33d m_inverse;
};

} // namespace

SPatchMatches matchPatches(const SPairView& pair, const cv::Matx33d& motion)
{
    const int side = std::max(kLeastPatchSide, pair.longSide() / kPatchesAcross);
    const cv::Size grid((pair.fixed.cols - 2 * kBorder) / side, (pair.fixed.rows - 2 * kBorder) / side);
    if (grid.empty())
        return {};
    // Splits the remainder evenly. At least 6 pixels are left over each way, so the origin is
    // never less than `kBorder`.
    const cv::Point origin = cv::Point(pair.fixed.size() - grid * side) / 2;

    // One entry for each row of the grid, so tasks write to separate places and the joined order
    // does not depend on which ends first.
    std::vector<SPatchMatches> rows(grid.height);
    pixel::forEachTask(grid.height, [&](int y) {
        for (int x = 0; x < grid.width; ++x) {
            const CPatch patch(pair.fixed, {origin + cv::Point(x, y) * side, cv::Size(side, side)});
            bool isDetailed = false;
            if (const auto match = patch.find(pair.moving, motion, isDetailed))
                rows[y].found.push_back(*match);
            rows[y].detailed += int(isDetailed);
        }
    });

    SPatchMatches all;
    for (const SPatchMatches& row : rows) {
        all.found.insert(all.found.end(), row.found.begin(), row.found.end());
        all.detailed += row.detailed;
    }
    return all;
}

} // namespace hdr
