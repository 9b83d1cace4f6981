#pragma once

#include "effects/looks/Recipe.h"

/// Four families of looks that imitate film stocks and prints with curves and up to three textures.
namespace effects {

/// 1 gina, 2 slide, 3 freddie, 4 kodat. Any other type draws nothing.
void glimmer_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, const cv::Mat& t3, cv::Mat& dst, int type,
                    const _Position* pos);

/// 2 kodak, 3 slide, 4 monochrome, 5 floaty, and blank for any other type.
void kailani_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, cv::Mat& dst, int type,
                    const _Position* pos);

/// 1 blaky, 3 gina, 4 floaty, 5 monochrome, and blank for any other type.
void beattle_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, const cv::Mat& t3, cv::Mat& dst, int type,
                    const _Position* pos);

/// 1 blacky, 2 blank, 3 monochrome. Any other type draws nothing.
void johnny_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, const cv::Mat& t3, cv::Mat& dst, int type,
                   const _Position* pos);

} // namespace effects
