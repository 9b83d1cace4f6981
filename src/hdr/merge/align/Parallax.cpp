#include "hdr/merge/align/Parallax.h"

#include "hdr/merge/align/Passers.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

#include <numeric>

namespace hdr {
namespace {

constexpr int kCoarsestSide = 64;
/// Each cell of the grid is looked for by the window around it.
constexpr int kCell = 4;
constexpr int kWindow = 12;
constexpr int kPadding = (kWindow - kCell) / 2 + kCell;
/// In squared levels: a window with less detail than this is like no other.
constexpr float kFaintDetail = 0.15F;
/// How much more alike a window must become for its cell to follow a neighbour, or to leave the homography.
constexpr float kGainToFollow = 0.02F;
constexpr float kGainToLeave = 0.02F;
/// There is parallax when, on the largest level within this size, this share of the cells that were found lies off by
/// more than so many pixels.
constexpr int kJudgedSide = 1024;
constexpr double kLeastShare = 0.03;
constexpr float kLeastOffset = 0.75F;

/// The offsets of one level of the pyramid.
class CLevelSearch
{
public:
    CLevelSearch(const SPairView& pair, const cv::Mat2f& coarser)
    {
        cv::copyMakeBorder(pair.fixed, m_fixed, kPadding, kPadding, kPadding, kPadding, cv::BORDER_CONSTANT);
        cv::copyMakeBorder(pair.moving, m_moving, kPadding, kPadding, kPadding, kPadding, cv::BORDER_CONSTANT);
        const cv::Size grid(cv::divUp(pair.fixed.cols, kCell), cv::divUp(pair.fixed.rows, kCell));
        cv::resize(coarser * 2, m_expected, grid, 0, 0, cv::INTER_LINEAR);
        m_offsets = m_expected.clone();
        m_likeness.create(grid);
        forEachCell([&](cv::Point cell) { m_likeness(cell) = likeness(cell, m_offsets(cell)); });
    }

    /// Each cell tries the offsets of the cells at this distance, which carries them up to the edges of things.
    void followNeighbours(int distance)
    {
        const cv::Mat2f before = m_offsets.clone();
        const cv::Rect grid({}, before.size());
        forEachCell([&](cv::Point cell) {
            for (const cv::Point direction : kDirections) {
                const cv::Point other = cell + direction * distance;
                if (grid.contains(other) && cv::norm(before(other) - m_offsets(cell)) > 0.5)
                    attempt(cell, before(other), kGainToFollow);
            }
        });
    }

    void stepBy(float pixels)
    {
        forEachCell([&](cv::Point cell) {
            for (const cv::Point direction : kDirections)
                attempt(cell, m_offsets(cell) + cv::Vec2f(cv::Point2f(direction)) * pixels, kGainToFollow * pixels / 2);
        });
    }

    /// Smooth offsets. Where nothing was found, as in a clipped sky, they are those of the coarser level.
    cv::Mat2f settle()
    {
        forEachCell([&](cv::Point cell) { attempt(cell, {}, -kGainToLeave); });
        cv::medianBlur(m_offsets.clone(), m_offsets, 5);
        cv::Mat3f sums(m_offsets.size());
        forEachCell([&](cv::Point cell) {
            m_likeness(cell) = likeness(cell, m_offsets(cell));
            sums(cell) = cv::Vec3f(m_offsets(cell)[0], m_offsets(cell)[1], 1) * trustIn(cell);
        });
        cv::GaussianBlur(sums, sums, {5, 5}, 0.8);
        cv::Mat2f settled(m_offsets.size());
        forEachCell([&](cv::Point cell) {
            constexpr float kTrustInCoarser = 0.02F;
            const cv::Vec3f sum = sums(cell);
            settled(cell) =
                (cv::Vec2f(sum[0], sum[1]) + m_expected(cell) * kTrustInCoarser) / (sum[2] + kTrustInCoarser);
        });
        return settled;
    }

    /// From 0 to 1 for each cell.
    cv::Mat1f trust() const
    {
        cv::Mat1f trust(m_offsets.size());
        forEachCell([&](cv::Point cell) { trust(cell) = trustIn(cell); });
        return trust;
    }

    bool showsParallax(const cv::Mat1f& kept) const
    {
        double found = 0;
        double off = 0;
        for (int y = 0; y < m_offsets.rows; ++y) {
            for (int x = 0; x < m_offsets.cols; ++x) {
                found += trustIn({x, y});
                off += cv::norm(m_offsets(y, x)) > kLeastOffset ? trustIn({x, y}) * kept(y, x) : 0;
            }
        }
        return off > kLeastShare * found;
    }

private:
    static inline const std::array<cv::Point, 4> kDirections{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};

    template <typename Visit>
    void forEachCell(Visit visit) const
    {
        pixel::forEachRow(m_offsets.rows, [&](int y) {
            for (int x = 0; x < m_offsets.cols; ++x)
                visit(cv::Point(x, y));
        });
    }

    float trustIn(cv::Point cell) const { return pixel::smoothStep(0.5F, 0.9F, m_likeness(cell)); }

    void attempt(cv::Point cell, const cv::Vec2f& offset, float leastGain)
    {
        if (const float alike = likeness(cell, offset); alike > m_likeness(cell) + leastGain) {
            m_likeness(cell) = alike;
            m_offsets(cell) = offset;
        }
    }

    /// The correlation of a cell's window with the moving picture at an offset.
    float likeness(cv::Point cell, const cv::Vec2f& offset) const
    {
        const cv::Point corner = (cell + cv::Point(1, 1)) * kCell;
        const cv::Point whole(cvFloor(offset[0]), cvFloor(offset[1]));
        const cv::Point other = corner + whole;
        if (!cv::Rect(0, 0, m_moving.cols - kWindow, m_moving.rows - kWindow).contains(other))
            return 0;
        const float right = offset[0] - float(whole.x);
        const float down = offset[1] - float(whole.y);

        // A sum for each column, so that the compiler may work on several at once.
        std::array<float, kWindow> products{};
        std::array<float, kWindow> fixedSquares{};
        std::array<float, kWindow> movingSquares{};
        for (int y = 0; y < kWindow; ++y) {
            const float* fixed = &m_fixed(corner.y + y, corner.x);
            const float* above = &m_moving(other.y + y, other.x);
            const float* below = &m_moving(other.y + y + 1, other.x);
#pragma GCC unroll 1
            for (int x = 0; x < kWindow; ++x) {
                const float moving = (1 - down) * (above[x] + right * (above[x + 1] - above[x])) +
                                     down * (below[x] + right * (below[x + 1] - below[x]));
                products[x] += fixed[x] * moving;
                fixedSquares[x] += fixed[x] * fixed[x];
                movingSquares[x] += moving * moving;
            }
        }
        const auto mean = [](const auto& sums) {
            return std::accumulate(sums.begin(), sums.end(), 0.0F) / (kWindow * kWindow);
        };
        return mean(products) / std::sqrt((mean(fixedSquares) + kFaintDetail) * (mean(movingSquares) + kFaintDetail));
    }

    cv::Mat1f m_fixed;
    cv::Mat1f m_moving;
    cv::Mat2f m_expected;
    cv::Mat2f m_offsets;
    cv::Mat1f m_likeness;
};

} // namespace

cv::Mat2f findParallax(const SPairView& pair, const cv::Rect& shown)
{
    const std::vector<SPairView> levels = detailPyramid(pair, kCoarsestSide);
    cv::Mat2f offsets(1, 1, cv::Vec2f());
    cv::Mat1f kept;
    for (size_t level = levels.size(); level-- > 0;) {
        const int side = levels[level].longSide();
        CLevelSearch search(levels[level], offsets);
        // The small levels cost little, and must find the way.
        for (int round = 0; round < (2 * side <= kJudgedSide ? 3 : 1); ++round) {
            search.followNeighbours(4);
            search.stepBy(1);
            search.followNeighbours(2);
            search.stepBy(0.5F);
            search.followNeighbours(1);
        }
        search.stepBy(0.25F);
        offsets = search.settle();
        const bool isJudged = side <= kJudgedSide && (level == 0 || levels[level - 1].longSide() > kJudgedSide);
        if (!isJudged)
            continue;
        kept = withoutPassers(pair, shown, offsets / kCell, search.trust());
        if (!search.showsParallax(kept))
            return {};
    }
    cv::resize(kept, kept, offsets.size());
    std::transform(offsets.begin(), offsets.end(), kept.begin(), offsets.begin(), std::multiplies());
    return offsets;
}

} // namespace hdr
