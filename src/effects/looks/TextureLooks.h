#pragma once

#include "effects/looks/Recipe.h"

#include <string_view>

/// Looks that lay texture pictures over the photograph.
namespace effects {

/// Automatic levels, then the texture blended in one of the ways 1 to 13. Any other type draws nothing.
void texture(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int type, const _Position* pos);

/// Black and white under the texture, for types 1 and 2. Any other type draws nothing.
void bw_texture(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int type, const _Position* pos);

/// Automatic levels, then two to five textures: types 1 to 5. Any other type draws nothing.
void muti_texture(const cv::Mat& src, cv::Mat& dst, std::span<const cv::Mat> textures, int type, const _Position* pos);

enum class EFit { Cover, Stretch };

/// Blends the texture at `opacity` percent in the mode of that name, such as "soft_light". An unknown name draws
/// nothing.
void texture2(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int opacity, std::string_view mode, EFit fit,
              const _Position* pos);

/// Two grades of the picture, one where the texture is dark and one where it is light: 1 to 8, and 5 for any other
/// type.
void texture3(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int type, const _Position* pos);

} // namespace effects
