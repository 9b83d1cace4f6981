/*
 * Holds the steps that looks share: placing a picture in the whole one, running a chain, and
 * making colour matrices and level stretches. `render` puts the sampler of the source before the
 * chain, so the stages passed to it start from the pixels of `src`.
 */
#include "effects/looks/Recipe.h"

#include "effects/pipeline/ColorStages.h"
#include "effects/pipeline/Histogram.h"
#include "effects/pipeline/Samplers.h"
#include "pixel/Bands.h"
#include "platform/Assert.h"

namespace effects {

using namespace pr;

PRROI regionOf(const cv::Mat& src, const _Position* pos)
{
    return pos ? PRROI{pos->x, pos->y, pos->w, pos->h} : PRROI{0, 0, src.cols, src.rows};
}

void render(const cv::Mat& src, cv::Mat& dst, const _Position* pos, const Chain& stages)
{
    PRExecuter::run(Chain{TransparentSampler(src)} + stages, dst, regionOf(src, pos));
}

void copyPicture(const cv::Mat& src, cv::Mat& dst)
{
    SOLVANE_ASSERT(src.size() == dst.size() && src.type() == dst.type());
    if (src.data == dst.data)
        return;
    pixel::forEachBand(src.rows,
                       [&](int first, int end) { src.rowRange(first, end).copyTo(dst.rowRange(first, end)); });
}

bool allLoaded(std::span<const cv::Mat> pictures, size_t count)
{
    // The length is tested first, since `first` must not be asked for more pictures than there
    // are.
    return pictures.size() >= count &&
           std::ranges::none_of(pictures.first(count), [](const cv::Mat& picture) { return picture.empty(); });
}

void get_scale(const cv::Mat& image, const _Position* pos, float lo, float hi, PRPoint& scale, float& range)
{
    float low = 0.0f;
    float high = 0.0f;
    // A tile takes its range from the reduced whole picture, so that all tiles get the same scale.
    PRHistogram(pos && !pos->ref.empty() ? pos->ref : image).clip(lo, hi, low, high);
    range = std::max(high - low, 0.0f);
    // 1024 is a gain of 1: low 0.25 and high 0.75 give 2048, which doubles. A range of 0 keeps the
    // levels as they are.
    scale = range > 0.0f ? PRPoint{int(1024.0f / range), -int(low * float(kOne))} : PRPoint{1024, 0};
}

PRColorMat saturate(double amount)
{
    PRColorMat matrix;
    for (size_t i = 0; i < matrix.size(); ++i) {
        // Positions 0, 4 and 8 are the diagonal, so amount 1 gives the identity and amount 0 the
        // grey matrix.
        const int identity = i % 4 == 0 ? kOne : 0;
        matrix[i] = int(kGreyMatrix[i] * (1.0 - amount) + identity * amount);
    }
    return matrix;
}

PRColorMat RGB_mix(float r, float g, float b)
{
    const PRColor row{int(r * float(kOne)), int(g * float(kOne)), int(b * float(kOne))};
    return {row.r, row.g, row.b, row.r, row.g, row.b, row.r, row.g, row.b};
}

PRColorMat RGB_off(float x)
{
    const std::array factors{1, int(1.0f + x), int(1.0f - x)};
    PRColorMat matrix;
    for (size_t i = 0; i < matrix.size(); ++i)
        matrix[i] = kGreyMatrix[i] * factors[i / 3];
    return matrix;
}

// Stretching by 1 / range strengthens the colour too, so the saturation is lowered beforehand: at
// range 0.5 and saturation 1.3 the matrix gets 0.65, and the doubled levels bring it back to 1.3.
Chain saturatedLevels(const cv::Mat& src, const _Position* pos, SClip clip, float saturation)
{
    PRPoint scale;
    float range;
    get_scale(src, pos, clip.low, clip.high, scale, range);
    // Without a range nothing is stretched, so no saturation is to be taken out for it.
    return {ColorMat(saturate(range > 0.0f ? saturation * range : saturation)), ColorScale(scale)};
}

Chain greyLevels(const cv::Mat& src, const _Position* pos, SClip clip)
{
    // Pixels darker than the low end of the range fall below 0 in the stretch, hence the limit.
    return saturatedLevels(src, pos, clip, 0.0f) + Chain{ColorLowLimit(0)};
}

} // namespace effects
