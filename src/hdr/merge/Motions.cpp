#include "hdr/merge/Motions.h"

#include "hdr/merge/Light.h"
#include "hdr/merge/Parts.h"

#include <opencv2/imgproc.hpp>

#include <span>

namespace hdr {
namespace {

/// How far the brackets contradict each other in each cell.
cv::Mat1f contradiction(const std::vector<CCellLights>& brackets)
{
    cv::Mat1f result(brackets[0].size());
    forEachCell(result.size(), [&](int cell) {
        cv::Vec3f least = brackets[0][cell].least;
        cv::Vec3f most = brackets[0][cell].most;
        for (const CCellLights& bracket : brackets) {
            least = atLeast(least, bracket[cell].least);
            for (int channel = 0; channel < 3; ++channel)
                most[channel] = std::min(most[channel], bracket[cell].most[channel]);
        }
        result[0][cell] = excess(least, most);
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

struct SRegion
{
    cv::Rect box;
    int area = 0;
    /// Its summed light in each bracket.
    std::vector<cv::Vec3f> light;
};

/// Whether what one bracket shows in the first region turns up in the second in another bracket.
bool lookAlike(const SRegion& first, const SRegion& second)
{
    constexpr float kAlike = 1.6F;
    for (size_t here = 0; here < first.light.size(); ++here) {
        for (size_t there = 0; there < second.light.size(); ++there) {
            const cv::Vec3f one = first.light[here] / first.area;
            const cv::Vec3f other = second.light[there] / second.area;
            if (here != there && excess(one, other) < kAlike && excess(other, one) < kAlike)
                return true;
        }
    }
    return false;
}

/// Pieces of one thing, or one thing in two places. Joining too much costs some noise; too little shows it twice.
bool areOneMotion(const SRegion& first, const SRegion& second)
{
    const cv::Size apart = (first.box | second.box).size() - first.box.size() - second.box.size();
    const double gap = std::max(apart.width, apart.height);
    const auto [smaller, larger] = std::minmax(first.area, second.area);
    return gap <= std::sqrt(smaller) ||
           (larger <= 4 * smaller && (gap <= 4 * std::sqrt(smaller) || lookAlike(first, second)));
}

} // namespace

SMotions findMotions(const std::vector<CCellLights>& brackets)
{
    const cv::Mat1b changed = changedCells(contradiction(brackets));
    cv::Mat1b moved;
    cv::morphologyEx(changed, moved, cv::MORPH_CLOSE, disc(cellsIn(10, moved.size())));
    fillOutlines(moved);

    const SParts parts(moved);
    std::vector<SRegion> regions;
    for (int part = 1; part < parts.count; ++part)
        regions.push_back({parts.box(part), parts.area(part), std::vector<cv::Vec3f>(brackets.size())});
    for (int cell = 0; cell < int(moved.total()); ++cell) {
        for (size_t index = 0; moved[0][cell] && index < brackets.size(); ++index)
            regions[parts.labels[0][cell] - 1].light[index] += brackets[index][cell].least;
    }

    std::vector<int> motionOf;
    SMotions motions{parts.labels, regions.empty() ? 0 : cv::partition(regions, motionOf, areOneMotion), changed};
    for (int& label : std::span(motions.labels[0], moved.total()))
        label = label > 0 ? motionOf[label - 1] + 1 : 0;
    return motions;
}

int cellsIn(double thousandths, cv::Size cells)
{
    return std::max(cvRound(thousandths * std::max(cells.width, cells.height) / 1000), 1);
}

cv::Mat disc(int radius)
{
    return cv::getStructuringElement(cv::MORPH_ELLIPSE, {2 * radius + 1, 2 * radius + 1});
}

} // namespace hdr
