#include "pixel/render/ColorStage.h"

#include "pixel/EffectColorMap.h"
#include "pixel/render/ChannelStages.h"
#include "pixel/render/Hue.h"

#include <algorithm>
#include <cstdint>

namespace pixel::render {
namespace {

using std::int64_t;

Color colorAt(const SRun& run, int i)
{
    return {run.red[i], run.green[i], run.blue[i]};
}

void setColor(SRun& run, int i, const Color& color)
{
    run.red[i] = color[0];
    run.green[i] = color[1];
    run.blue[i] = color[2];
}

int luminanceOf(const Color& color)
{
    return static_cast<int>(
        (int64_t{kRedWeight} * color[0] + int64_t{kGreenWeight} * color[1] + int64_t{kBlueWeight} * color[2]) >> 15);
}

// How much colour a luminance can carry is a parabola: little near black, most above middle grey. A pixel whose
// luminance changes keeps its share of that capacity.

int64_t inverseCapacity(int64_t luminance)
{
    constexpr int64_t kUnit = 1 << 28;
    if (luminance <= 0)
        return kUnit / ((256 - luminance) * 127);
    if (luminance >= kFixedMax)
        return kUnit / (4915 * luminance - 159791565);
    return kUnit / (((luminance * (38390 - luminance) + 4913920) >> 7) * 109 >> 7);
}

int64_t capacity(int64_t luminance, int saturation)
{
    return ((38390 - luminance) * luminance * 109 + 535617280) * saturation >> 22;
}

/// Shrinks the differences, all alike, until no channel lies above 1 or below 0.
[[gnu::noinline]] Color fitted(int luminance, int64_t red, int64_t green, int64_t blue)
{
    const auto shrink = [&](int64_t room, int64_t reach) {
        if (reach <= room)
            return;
        red = red * room / reach;
        green = green * room / reach;
        blue = blue * room / reach;
    };
    shrink(kFixedMax - luminance, std::max({red, green, blue}));
    shrink(luminance, -std::min({red, green, blue}));
    return {luminance + static_cast<int>(red), luminance + static_cast<int>(green), luminance + static_cast<int>(blue)};
}

/// The colour moved from one luminance to another, with its differences from grey scaled.
inline Color relit(const Color& color, int from, int to, int64_t scale)
{
    const int64_t red = (color[0] - from) * scale >> 15;
    const int64_t green = (color[1] - from) * scale >> 15;
    const int64_t blue = (color[2] - from) * scale >> 15;
    if (static_cast<std::uint64_t>((to + red) | (to + green) | (to + blue)) > kFixedMax)
        return fitted(to, red, green, blue);
    return {static_cast<int>(to + red), static_cast<int>(to + green), static_cast<int>(to + blue)};
}

} // namespace

CColorStage::CColorStage(const ColorMap& map, const ColorMapDatass* effects)
    : m_map(map), m_sectors((map.flags & ColorMap::kHueSectors) != 0 ? effects : nullptr)
{
    if (m_sectors || (map.flags & ColorMap::kTone) == 0)
        return;
    m_responses.resize(kFixedOne);
    for (int luminance = 0; luminance < kFixedOne; ++luminance)
        m_responses[luminance] = toneResponse(luminance);
}

void CColorStage::operator()(SRun& run) const
{
    if (m_sectors) {
        applySectors(run);
        return;
    }
    if (m_responses.empty())
        applySaturation(run);
    else
        applyTone(run);
    if (m_map.hue != 0)
        turnHue(run);
}

CColorStage::SResponse CColorStage::toneResponse(int luminance) const
{
    const int toned = lookUp(m_map.lut, std::clamp(luminance, 0, kFixedMax));
    return {toned, static_cast<int>(capacity(toned, m_map.saturation) * inverseCapacity(luminance) >> 13)};
}

void CColorStage::applySaturation(SRun& run) const
{
    const int64_t scale = int64_t{m_map.saturation} * (kFixedOne / ColorMap::kUnitSaturation);
    const int count = run.count;
    for (int i = 0; i < count; ++i) {
        const Color color = colorAt(run, i);
        const int luminance = luminanceOf(color);
        const int inRange = std::clamp(luminance, 0, kFixedMax);
        setColor(run, i, relit(color, luminance, inRange, luminance == inRange ? scale : 0));
    }
}

void CColorStage::applyTone(SRun& run) const
{
    const SResponse* responses = m_responses.data();
    const int count = run.count;
    for (int i = 0; i < count; ++i) {
        const Color color = colorAt(run, i);
        const int luminance = luminanceOf(color);
        const SResponse response =
            luminance >= 0 && luminance < kFixedOne ? responses[luminance] : toneResponse(luminance);
        setColor(run, i, relit(color, luminance, response.luminance, response.chromaScale));
    }
}

void CColorStage::applySectors(SRun& run) const
{
    const bool hasTone = (m_map.flags & ColorMap::kTone) != 0;
    for (int i = 0; i < run.count; ++i) {
        const Color color = colorAt(run, i);
        const int luminance = luminanceOf(color);
        const int inRange = std::clamp(luminance, 0, kFixedMax);
        const int toned = hasTone ? lookUp(m_map.lut, inRange) : inRange;
        const int64_t chroma = std::ranges::max(color) - std::ranges::min(color);
        if (chroma == 0) {
            setColor(run, i, {toned, toned, toned});
            continue;
        }

        const CSectorReader atThisHue(color);
        const int64_t inverse = inverseCapacity(luminance);
        const int64_t reach = hasTone ? chroma * (inverse * (kFixedMax - toned) * toned >> 18) >> 15 : chroma;
        const int64_t lightened = toned + (atThisHue(m_sectors->sector_light) * reach >> 15);
        const int result = static_cast<int>(std::clamp<int64_t>(lightened, 0, kFixedMax));
        const int64_t wanted = capacity(result, m_map.saturation) * atThisHue(m_sectors->sector_sat) >> 8;
        const Color adjusted = relit(color, luminance, result, wanted * inverse >> 13);
        setColor(run, i, rotated(adjusted, m_map.hue + atThisHue(m_sectors->sector_hue)));
    }
}

void CColorStage::turnHue(SRun& run) const
{
    for (int i = 0; i < run.count; ++i)
        setColor(run, i, rotated(colorAt(run, i), m_map.hue));
}

} // namespace pixel::render
