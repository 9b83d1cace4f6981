#include "pixel/render/LensStage.h"

#include "pixel/FixedPoint.h"

#include <algorithm>
#include <cmath>

namespace pixel::render {
namespace {

constexpr std::int64_t kLargestRadiusForReciprocal = 4096;

// Far beyond anything that shows in a picture; they only keep the products inside 64 bits.
constexpr std::int64_t kLargestRadius = 1 << 24;
constexpr std::int64_t kLargestFalloff = 1 << 20;
constexpr std::int64_t kLargestValue = 1 << 24;

} // namespace

CLensStage::CLensStage(int amount, int midpoint, const SGeometry& geometry)
    : m_geometry(geometry), m_brightens(amount > 0), m_strength(std::abs(std::int64_t{amount}) * 256 / 100)
{
    const std::int64_t radius =
        std::clamp<std::int64_t>(truncated(geometry.longerSide * std::exp2(midpoint * 0.01)), 1, kLargestRadius);
    m_radiusSquared = radius * radius;
    if (radius <= kLargestRadiusForReciprocal)
        m_reciprocal = (1 << 30) / m_radiusSquared;
}

std::int64_t CLensStage::gainAt(std::int64_t distanceSquared) const
{
    // 1 + r² in 12 bits, then its square in 15.
    const std::int64_t sum = distanceSquared + m_radiusSquared;
    const std::int64_t falloff =
        std::min(m_reciprocal != 0 ? sum * m_reciprocal >> 18 : (sum << 12) / m_radiusSquared, kLargestFalloff);
    std::int64_t law = falloff * falloff >> 9;
    if (!m_brightens)
        law = (1 << 30) / law;
    return ((law - kFixedOne) * m_strength + (kFixedOne << 8)) >> 8;
}

void CLensStage::operator()(SRun& run) const
{
    const SAffine mapping = m_geometry.mapping;
    const std::int64_t startX = mapping.sourceX(run.x, run.y) - m_geometry.centreX;
    const std::int64_t startY = mapping.sourceY(run.x, run.y) - m_geometry.centreY;
    const int count = run.count;
    for (int i = 0; i < count; ++i) {
        const std::int64_t dx = (startX + mapping.a * i) >> 15;
        const std::int64_t dy = (startY + mapping.c * i) >> 15;
        const std::int64_t gain = gainAt(dx * dx + dy * dy);
        const auto amplified = [gain](int value) {
            return static_cast<int>(std::min(value * gain >> 15, kLargestValue));
        };
        run.red[i] = amplified(run.red[i]);
        run.green[i] = amplified(run.green[i]);
        run.blue[i] = amplified(run.blue[i]);
    }
}

} // namespace pixel::render
