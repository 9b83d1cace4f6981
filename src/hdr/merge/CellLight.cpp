#include "hdr/merge/CellLight.h"

#include "hdr/merge/Cells.h"
#include "hdr/merge/Light.h"
#include "pixel/Bands.h"

#include <limits>
#include <span>

namespace hdr {
namespace {

/// How far noise and compression may move a cell's mean, with white at 1.
constexpr float kNoise = 3.0F / 255;
constexpr float kUnbounded = 1e20F;
/// The share of a cell by which an edge may be out of register without counting as motion.
constexpr float kHarmlessShift = 0.25F;

} // namespace

CCellLights::CCellLights(const cv::Mat& picture, const SExposure& exposure, int cellSide)
    : m_size(cellsOf(picture.size(), cellSide)), m_cells(m_size.area())
{
    if (picture.depth() == CV_8U)
        measure<uchar>(picture, exposure, cellSide);
    else
        measure<ushort>(picture, exposure, cellSide);
    allowForShifts();
}

/// Averages light and not levels, whose mean across an edge would depend on the exposure.
template <typename Sample>
void CCellLights::measure(const cv::Mat& picture, const SExposure& exposure, int cellSide)
{
    constexpr int kWhite = std::numeric_limits<Sample>::max();
    constexpr int kMargin = int(kNoise * kWhite);
    // Channel by channel, which also evens out what the camera's curve does to the saturation.
    const auto lightAt = [&](int level) { return exposure.linear[level] * exposure.gains[level]; };
    std::vector<float> below;
    std::vector<float> above;
    std::vector<float> clipped;
    for (int level = 0; level <= kWhite; ++level) {
        below.push_back(lightAt(std::max(level - kMargin, 0)));
        above.push_back(lightAt(std::min(level + kMargin, kWhite)));
        clipped.push_back(clipping(float(level) / kWhite));
    }

    pixel::forEachRow(m_size.height, [&](int row) {
        for (int column = 0; column < m_size.width; ++column) {
            const cv::Rect area =
                cv::Rect(column * cellSide, row * cellSide, cellSide, cellSide) & cv::Rect({}, picture.size());
            SCellLight sum;
            for (int y = area.y; y < area.br().y; ++y) {
                for (const auto& pixel : std::span(picture.ptr<cv::Vec<Sample, 3>>(y, area.x), area.width)) {
                    sum.least += lookUp(below, pixel);
                    sum.most += lookUp(above, pixel);
                    sum.value += float(largest(pixel));
                    sum.clipped += clipped[largest(pixel)];
                }
            }
            const float share = 1 / float(area.area());
            m_cells[row * m_size.width + column] = {.least = sum.least * share,
                                                    .most = sum.most * share,
                                                    .value = sum.value * share / kWhite,
                                                    .clipped = sum.clipped * share};
        }
    });
}

void CCellLights::allowForShifts()
{
    const std::vector<SCellLight> exact = m_cells;
    pixel::forEachRow(m_size.height, [&](int y) {
        for (int x = 0; x < m_size.width; ++x) {
            SCellLight& cell = m_cells[y * m_size.width + x];
            cv::Vec3f brightest = cell.most;
            for (const cv::Point other : {cv::Point(x - 1, y), {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
                if (other.inside({{}, m_size}))
                    brightest = atLeast(brightest, exact[other.y * m_size.width + other.x].most);
            }
            const bool isOpen = cell.clipped > 0.02F;
            cell.most = isOpen ? cv::Vec3f::all(kUnbounded) : cell.most + (brightest - cell.most) * kHarmlessShift;
        }
    });
}

float excess(const cv::Vec3f& least, const cv::Vec3f& most)
{
    // The weak channels of a strong colour are mostly the camera's invention.
    const float slack = 0.06F * largest(least) + 1e-30F;
    return std::max({least[0] / (most[0] + slack), least[1] / (most[1] + slack), least[2] / (most[2] + slack)});
}

} // namespace hdr
