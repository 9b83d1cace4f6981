#pragma once

#include "effects/pipeline/Executer.h"

/// Stages that read pictures. A texture is any 8-bit picture that is not empty: grey, BGR or BGRA.
namespace effects::pr {

/// What lies beyond a texture's edge: its edge texels again, or the texture anew.
enum EWrap { PRWRepeat, PRWTile };

/// Source: the 8-bit BGR picture at the destination's own column and row plus `offset`; black outside it.
Stage TransparentSampler(const cv::Mat& picture, PRPoint offset = {0, 0});

/// Source: the texture's colour at the pixel's place in the whole picture, opaque.
Stage BilinearSampler(const cv::Mat& texture, const PRVector4& map);
/// Source: the same with the texture's alpha, if it has one.
Stage BilinearSamplerA(const cv::Mat& texture, const PRVector4& map, EWrap wrap = PRWRepeat);

/// Gives the colours so far the texture's alpha, scaled to `percentage`.
Stage AlphaMask(const cv::Mat& texture, const PRVector4& map, int percentage);
/// Gives the colours so far the texture's green as their alpha.
Stage GreenMask(const cv::Mat& texture, const PRVector4& map);

/// Spans the whole picture, each axis scaled on its own.
PRVector4 stretchMap(cv::Size texture, const PRROI& roi);
/// Covers the whole picture in its own proportions, from the top-left corner.
PRVector4 coverMap(cv::Size texture, const PRROI& roi);
/// Covers the whole picture in its own proportions, centred.
PRVector4 centredCoverMap(cv::Size texture, const PRROI& roi);

/// The distance from the first texel to the last, in the units of a map.
constexpr int64_t texelSpan(int texels)
{
    return int64_t(texels - 1) * kOne;
}

} // namespace effects::pr
