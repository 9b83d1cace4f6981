#pragma once

#include <opencv2/core/mat.hpp>

namespace effects {

/// Where the picture being rendered lies in a larger one. Effects take their geometry from the whole picture, so
/// that a tile looks like the same area of a whole render. Null in its place means that there is no larger picture.
struct _Position
{
    /// The whole picture at a reduced size, read for statistics only.
    cv::Mat ref;
    /// The tile's top-left corner.
    int x = 0;
    int y = 0;
    /// The size of the whole picture.
    int w = 0;
    int h = 0;
};

} // namespace effects
