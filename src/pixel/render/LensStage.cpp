#include "pixel/render/LensStage.h"

#include <algorithm>

namespace pixel::render {
namespace {

// Far beyond anything that shows in a picture; it only keeps later products inside 64 bits.
constexpr std::int64_t kLargestValue = 1 << 24;

} // namespace

CLensStage::CLensStage(int amount, int midpoint, const SGeometry& geometry)
    : m_geometry(geometry), m_law(amount, midpoint, geometry.longerSide)
{}

void CLensStage::operator()(SRun& run) const
{
    const SAffine mapping = m_geometry.mapping;
    const std::int64_t startX = mapping.sourceX(run.x, run.y) - m_geometry.centreX;
    const std::int64_t startY = mapping.sourceY(run.x, run.y) - m_geometry.centreY;
    const int count = run.count;
    for (int i = 0; i < count; ++i) {
        const std::int64_t dx = (startX + mapping.a * i) >> 15;
        const std::int64_t dy = (startY + mapping.c * i) >> 15;
        const std::int64_t gain = m_law.gainAt(dx * dx + dy * dy);
        const auto amplified = [gain](int value) {
            return static_cast<int>(std::min(value * gain >> 15, kLargestValue));
        };
        run.red[i] = amplified(run.red[i]);
        run.green[i] = amplified(run.green[i]);
        run.blue[i] = amplified(run.blue[i]);
    }
}

} // namespace pixel::render
