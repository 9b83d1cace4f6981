#pragma once

#include "effects/looks/Recipe.h"

namespace effects {

/// Lays one picture with alpha over the whole picture, stretched. `src` is centred in a `dst` of another size.
void frame(const cv::Mat& src, cv::Mat& dst, const cv::Mat& framePicture, const _Position* pos);

inline constexpr int kFramePieces = 8;

/// Draws a border, `thickness` of the shorter side wide, from eight pieces with alpha that run clockwise from the
/// top-left corner. With `tile` the edge pieces repeat a whole number of times; without, they are stretched.
void frame2(const cv::Mat& src, cv::Mat& dst, std::span<const cv::Mat> pieces, bool tile, const _Position* pos,
            float thickness);

} // namespace effects
