#pragma once

#include "effects/Position.h"
#include "effects/pipeline/Executer.h"

/// What the looks share. Every look reads an 8-bit BGR `src` and fills a `dst` of the same size, which may be `src`
/// itself; it keeps no state, and any thread may call it. One that lacks a texture copies `src`.
namespace effects {

pr::PRROI regionOf(const cv::Mat& src, const _Position* pos);

/// Runs `stages` on the pixels of `src`.
void render(const cv::Mat& src, cv::Mat& dst, const _Position* pos, const pr::Chain& stages);

/// Copies into the pixels that `dst` already has, on all cores.
void copyPicture(const cv::Mat& src, cv::Mat& dst);

/// Whether the first `count` pictures are there.
bool allLoaded(std::span<const cv::Mat> pictures, size_t count);

/// The fractions of the samples that automatic levels turn black and white.
struct SClip
{
    float low;
    float high;
};

/// The argument of ColorScale that stretches the picture (the reference picture of `pos`, when there is one) over
/// all levels, and the share of the levels that it uses now. A picture of one level is not stretched.
void get_scale(const cv::Mat& image, const _Position* pos, float lo, float hi, pr::PRPoint& scale, float& range);

/// 0 makes grey, 1 keeps the colours, more strengthens them.
pr::PRColorMat saturate(double amount);
/// Makes grey from these shares of the channels.
pr::PRColorMat RGB_mix(float r, float g, float b);
/// The luminance in red, and in green and blue multiplied by the whole parts of 1 + x and 1 - x.
pr::PRColorMat RGB_off(float x);

/// A change of saturation, then automatic levels. The stretch multiplies the saturation too, so the first stage
/// takes that out in advance: `saturation` is what is left in the end.
pr::Chain saturatedLevels(const cv::Mat& src, const _Position* pos, SClip clip, float saturation);
/// Grey, then automatic levels with nothing below black.
pr::Chain greyLevels(const cv::Mat& src, const _Position* pos, SClip clip);

} // namespace effects
