#pragma once

#include <opencv2/core/mat.hpp>

/// Printing screens over 8-bit ARGB pictures. `dst` may be `src`, and keeps its alpha.
namespace effects {

/// Screens a one-channel picture in place with `period` lines, or rows of dots, along its longer side.
/// `(level - low) * scale >> 15` then spreads its middle four fifths over 0 to 256.
void halftone(cv::Mat& gray, int period, int& low, int& scale, bool dots, bool smooth);

struct SInk
{
    int red;
    int green;
    int blue;
};

/// Dots of one ink on a ground of another.
void halftone_color(const cv::Mat& src, cv::Mat& dst, SInk foreground, SInk background);

/// Lays the picture's own screen over it in soft light.
void _scanline(const cv::Mat& src, cv::Mat& dst, bool dots, bool smooth);

} // namespace effects
