#pragma once

#include "effects/Position.h"
#include "effects/tiltshift/Aperture.h"
#include "effects/tiltshift/ShiftBlur.h"

#include <string_view>

/// The looks by number. Pictures are 8-bit BGR and of one size; `dst` may be `src`.
namespace effects {

enum class EApply { Effect = 1, VignetteMask, Frame };

/// Renders effect `id`, or the mask or frame `aux`. `aux` is also the texture of an effect that needs one.
/// False, with `dst` left alone, when there is no such effect or no picture.
bool AppplyEffect(const cv::Mat& src, cv::Mat& dst, const cv::Mat& aux, EApply type, int id, const _Position* pos);

/// Blends a texture that covers the whole picture, at `opacity` percent in the mode of that name.
void AppplyTexture2(const cv::Mat& src, cv::Mat& dst, const cv::Mat& texture, int opacity, std::string_view mode,
                    const _Position* pos);

inline constexpr auto& doShiftStart = shift_start;
inline constexpr auto& AppplyShiftLine = shift_line;
inline constexpr auto& AppplyShiftRound = shift_round;
inline constexpr auto& AppplyShiftBlur = shift_blur;
inline constexpr auto& doShiftEnd = shift_end;

inline constexpr auto& doShiftApStart = shift_ap_start;
inline constexpr auto& ApplyShiftApLine = shift_ap_line;
inline constexpr auto& ApplyShiftApRound = shift_ap_round;
inline constexpr auto& ApplyShiftApBlur = shift_ap_blur;
inline constexpr auto& doShiftApEnd = shift_ap_end;

} // namespace effects
