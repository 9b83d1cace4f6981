#include "hdr/merge/align/Passers.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

/// In levels. Noise makes two windows unlike too, but leaves their tone.
constexpr float kOtherTone = 12;
/// In cells: what lies off by less tears nothing.
constexpr float kFarOff = 1;
/// In cells: parts this near are one thing, and the offsets return over about this distance.
constexpr int kMargin = 3;
/// Of a thing's cells. What stands near the camera loses only the strip beside it.
constexpr double kMostLost = 0.15;

/// The cells that show something else in the moving picture, wherever their offsets lead.
cv::Mat1b lostCells(const SPairView& pair, const cv::Rect& shown, const cv::Mat2f& offsets, const cv::Mat1f& trust)
{
    SPairView tones;
    cv::resize(pair.fixed, tones.fixed, offsets.size(), 0, 0, cv::INTER_AREA);
    cv::resize(pair.moving, tones.moving, offsets.size(), 0, 0, cv::INTER_AREA);
    const cv::Rect grid({}, offsets.size());
    const double cellSide = double(pair.longSide()) / tones.longSide();
    cv::Mat1b lost(grid.size());
    for (int y = 0; y < grid.height; ++y) {
        for (int x = 0; x < grid.width; ++x) {
            const cv::Point cell(x, y);
            const cv::Point other = cell + cv::Point(cv::Point2f(offsets(cell)));
            lost(cell) = trust(cell) < 0.5F && grid.contains(other) && shown.contains(cell * cellSide) &&
                         shown.contains(other * cellSide) &&
                         std::abs(tones.fixed(cell) - tones.moving(other)) > kOtherTone;
        }
    }
    return lost;
}

} // namespace

cv::Mat1f withoutPassers(const SPairView& pair, const cv::Rect& shown, const cv::Mat2f& offsets, const cv::Mat1f& trust)
{
    const cv::Mat1b lost = lostCells(pair, shown, offsets, trust);
    cv::Mat1b astray(lost.size());
    std::transform(offsets.begin(), offsets.end(), lost.begin(), astray.begin(),
                   [](const cv::Vec2f& offset, bool isLost) { return isLost || cv::norm(offset) > kFarOff; });
    cv::Mat1b widened;
    cv::dilate(astray, widened, cv::getStructuringElement(cv::MORPH_ELLIPSE, {2 * kMargin + 1, 2 * kMargin + 1}));
    cv::Mat1i things;
    const int count = cv::connectedComponents(widened, things);

    std::vector<int> astrayIn(count);
    std::vector<int> lostIn(count);
    for (int index = 0; index < int(things.total()); ++index) {
        astrayIn[things(index)] += astray(index);
        lostIn[things(index)] += lost(index);
    }
    cv::Mat1f kept(things.size());
    std::transform(things.begin(), things.end(), kept.begin(),
                   [&](int thing) { return lostIn[thing] > kMostLost * astrayIn[thing] ? 0.0F : 1.0F; });
    cv::blur(kept, kept, {2 * kMargin + 1, 2 * kMargin + 1});
    return kept;
}

} // namespace hdr
