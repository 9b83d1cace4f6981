#include "pixel/render/Pass.h"

#include "pixel/Bands.h"
#include "pixel/EffectColorMap.h"
#include "pixel/Image.h"
#include "pixel/Progress.h"
#include "pixel/render/ChannelStages.h"
#include "pixel/render/ColorStage.h"
#include "pixel/render/LensStage.h"
#include "pixel/render/Sampler.h"

#include <algorithm>
#include <vector>

namespace pixel::render {
namespace {

using Stage = std::function<void(SRun&)>;

bool areAlike(const IplImage* a, const IplImage* b)
{
    return sizeOf(a) == sizeOf(b) && a->depth == b->depth && a->nChannels == b->nChannels;
}

SSources sourcesOf(const SPass& pass, const ColorMap& map, const SGeometry& geometry)
{
    SSources sources;
    sources.first = viewOf(pass.source);
    if (pass.second && (map.flags & ColorMap::kBlend) != 0) {
        sources.second = viewOf(pass.second);
        sources.firstWeight = std::clamp(map.blend, 0, 100) * 256 / 100;
    }
    sources.red = geometry.magnified(map.aberration_red);
    sources.green = geometry.mapping;
    sources.blue = geometry.magnified(map.aberration_blue);

    // In place, resampling would read pixels that are already rendered.
    if (!sources.isPixelForPixel(sizeOf(pass.target))) {
        for (cv::Mat* source : {&sources.first, &sources.second}) {
            if (source->data == reinterpret_cast<uchar*>(pass.target->imageData))
                *source = source->clone();
        }
    }
    return sources;
}

/// Only the stages that the map uses, in their order.
std::vector<Stage> stagesOf(const ColorMap& map, const ColorMapDatass* effects, const SGeometry& geometry)
{
    std::vector<Stage> stages;
    if ((map.pflags & ColorMap::kWhiteBalance) != 0)
        stages.emplace_back([&map](SRun& run) { applyMultipliers(run, map.wb_mul); });
    if (map.lens_amount != 0)
        stages.emplace_back(CLensStage(map.lens_amount, map.lens_midpoint, geometry));
    if (effects && (map.pflags & ColorMapDatass::kMatrix) != 0)
        stages.emplace_back([effects](SRun& run) { applyMatrix(run, effects->mat); });

    if (effects && effects->curves)
        stages.emplace_back([effects](SRun& run) { applyCurves(run, *effects->curves); });
    else if (effects && (map.pflags & ColorMapDatass::kTechnicolor) != 0)
        stages.emplace_back([effects](SRun& run) { applyTechnicolor(run, effects->techni); });
    else if (!stages.empty())
        stages.emplace_back(limitHeadroom);

    const bool changesColor = (map.flags & (ColorMap::kTone | ColorMap::kHueSectors)) != 0 ||
                              map.saturation != ColorMap::kUnitSaturation || map.hue != 0;
    if (changesColor || !stages.empty())
        stages.emplace_back(CColorStage(map, effects));
    return stages;
}

} // namespace

bool run(const SPass& pass, const ColorMap& map, const ColorMapDatass* effects)
{
    if (sizeOf(pass.source).empty() || (pass.second && !areAlike(pass.source, pass.second)))
        return false;

    cv::Mat target = viewOf(pass.target);
    const SGeometry geometry(sizeOf(pass.source), pass.transform);
    const SSources sources = sourcesOf(pass, map, geometry);
    const Sampler sample = makeSampler(sources, target.size());
    const std::vector<Stage> stages = stagesOf(map, effects, geometry);

    const auto renderRow = [&](int y) {
        SRun pixels;
        pixels.y = y;
        for (pixels.x = 0; pixels.x < target.cols; pixels.x += SRun::kCapacity) {
            pixels.count = std::min(SRun::kCapacity, target.cols - pixels.x);
            sample(pixels);
            for (const Stage& stage : stages)
                stage(pixels);
            store(pixels, target);
        }
    };
    return forEachSlab(target.rows, pass.progress,
                       [&](int first, int end) { forEachRow(end - first, [&](int row) { renderRow(first + row); }); });
}

} // namespace pixel::render
