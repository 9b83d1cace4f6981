#include "hdr/merge/ghosts/Motions.h"

#include "hdr/merge/ghosts/Parts.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

/// How far the brackets contradict each other in each cell.
cv::Mat1f contradiction(const std::vector<CCellLights>& brackets)
{
    cv::Mat1f result(brackets[0].size());
    forEachCell(result.size(), [&](int cell) {
        SLightRange common;
        for (const CCellLights& bracket : brackets)
            common.narrowTo(bracket[cell]);
        result[0][cell] = common.contradiction();
    });
    return result;
}

/// Slight differences count where they hang together with clear ones: a grey coat before a grey wall, but no noise.
cv::Mat1b changedCells(const cv::Mat1f& contradiction)
{
    constexpr int kLeastClearCells = 3;
    constexpr int kSlightPerClear = 20;
    const SParts parts(contradiction > kSlightExcess);
    const std::vector<int> clear = parts.countsOf(contradiction > kClearExcess);
    return parts.where(
        [&](int part) { return clear[part] >= std::max(kLeastClearCells, parts.area(part) / kSlightPerClear); });
}

/// Something that moved by less than its width differs only along its outline. This adds what the outline encloses,
/// alone or with the picture's border.
void fillOutlines(cv::Mat1b& moved)
{
    constexpr int kInsidePerOutline = 4;
    const SParts outlines(moved);
    const SParts gaps(~moved);
    std::vector<bool> isInside(gaps.count);
    for (int y = 0; y < moved.rows; ++y) {
        for (int x = 1; x < moved.cols; ++x) {
            const int gap = std::max(gaps.labels(y, x - 1), gaps.labels(y, x));
            const int outline = std::max(outlines.labels(y, x - 1), outlines.labels(y, x));
            if (gap > 0 && outline > 0 && (gaps.box(gap) & outlines.box(outline)) == gaps.box(gap) &&
                gaps.area(gap) <= std::min(kInsidePerOutline * outlines.area(outline), int(moved.total() / 5)))
                isInside[gap] = true;
        }
    }
    moved |= gaps.where([&](int gap) { return isInside[gap]; });
}

/// Motion in every part of the picture is the camera's, and then the plain places between have moved too.
bool isEverywhere(const cv::Mat1b& moved)
{
    constexpr double kLeastShare = 0.1;
    cv::Mat1b ninths;
    cv::resize(moved, ninths, {3, 3}, 0, 0, cv::INTER_AREA);
    return cv::countNonZero(ninths > 255 * kLeastShare) >= 8 && cv::mean(ninths)[0] > 255 / 2.0;
}

/// Grows the larger regions until they touch the specks beside them, which are most likely pieces of them.
cv::Mat1b withSpecksAttached(const cv::Mat1b& moved)
{
    const SParts parts(moved);
    cv::Mat1b grown = parts.where([&](int part) { return parts.area(part) > speckArea(moved.size()); });
    cv::dilate(grown, grown, square(cellsIn(25, moved.size())));
    return grown | moved;
}

struct SRegion
{
    cv::Rect box;
    int area = 0;
    /// Its summed light in each bracket.
    std::vector<cv::Vec4f> light;
};

/// Whether what one bracket shows in the first region turns up in the second in another bracket.
bool lookAlike(const SRegion& first, const SRegion& second)
{
    constexpr float kAlike = 1.6F;
    for (size_t here = 0; here < first.light.size(); ++here) {
        for (size_t there = 0; there < second.light.size(); ++there) {
            const cv::Vec4f one = first.light[here] / first.area;
            const cv::Vec4f other = second.light[there] / second.area;
            if (here != there && excess(one, other) < kAlike && excess(other, one) < kAlike)
                return true;
        }
    }
    return false;
}

/// Pieces of one thing, or one thing in two places. Joining too much costs some noise; too little shows it twice.
bool areOneMotion(const SRegion& first, const SRegion& second, int speck)
{
    const cv::Size apart = (first.box | second.box).size() - first.box.size() - second.box.size();
    const double gap = std::max(apart.width, apart.height);
    const auto [smaller, larger] = std::minmax(first.area, second.area);
    const bool areOfOneSize = larger <= 4 * smaller;
    if (areOfOneSize && gap <= 4 * std::sqrt(smaller))
        return true;
    // Specks may be noise in the shadows, which must not follow a motion into a dark bracket.
    return smaller > speck && (gap <= std::sqrt(smaller) || (areOfOneSize && lookAlike(first, second)));
}

} // namespace

SMotions findMotions(const std::vector<CCellLights>& brackets)
{
    const cv::Mat1b changed = changedCells(contradiction(brackets));
    cv::Mat1b moved;
    cv::morphologyEx(changed, moved, cv::MORPH_CLOSE, square(cellsIn(9, moved.size())));
    fillOutlines(moved);
    if (isEverywhere(moved))
        moved = 255;

    const SParts parts(withSpecksAttached(moved));
    std::vector<SRegion> regions(parts.count - 1, {{}, 0, std::vector<cv::Vec4f>(brackets.size())});
    for (int cell = 0; cell < moved.rows * moved.cols; ++cell) {
        if (!moved[0][cell])
            continue;
        SRegion& region = regions[parts.labels[0][cell] - 1];
        region.box |= cv::Rect(cell % moved.cols, cell / moved.cols, 1, 1);
        ++region.area;
        for (size_t index = 0; index < brackets.size(); ++index)
            region.light[index] += brackets[index][cell].light;
    }

    std::vector<int> motionOf;
    const auto belongTogether = [speck = speckArea(moved.size())](const SRegion& first, const SRegion& second) {
        return areOneMotion(first, second, speck);
    };
    SMotions motions{parts.labels, regions.empty() ? 0 : cv::partition(regions, motionOf, belongTogether), changed};
    forEachCell(moved.size(), [&](int cell) {
        int& label = motions.labels[0][cell];
        label = moved[0][cell] ? motionOf[label - 1] + 1 : 0;
    });
    return motions;
}

int cellsIn(double thousandths, cv::Size cells)
{
    return std::max(cvRound(thousandths * std::max(cells.width, cells.height) / 1000), 1);
}

cv::Mat square(int reach)
{
    return cv::Mat::ones(2 * reach + 1, 2 * reach + 1, CV_8U);
}

} // namespace hdr
