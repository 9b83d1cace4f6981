#pragma once

#include "effects/Loader.h"
#include "effects/pipeline/Executer.h"
#include "support/Pictures.h"

#include <opencv2/core.hpp>

#include <ostream>

namespace effects::pr {

inline void PrintTo(const PRColor& color, std::ostream* out)
{
    *out << color.r << ", " << color.g << ", " << color.b;
}

} // namespace effects::pr

namespace test {

inline cv::Mat flat(int width, int height, const cv::Scalar& bgr, int channels = 3)
{
    return {height, width, CV_8UC(channels), bgr};
}

/// What `render(src, dst)` writes into a picture that starts out as magenta.
template <typename Render>
cv::Mat rendered(const cv::Mat& src, Render render)
{
    cv::Mat dst(src.size(), src.type(), cv::Scalar(255, 0, 255, 255));
    render(src, dst);
    return dst;
}

/// Makes up a picture for every name. The name decides its size and whether it has one, three or four channels.
inline cv::Mat madeUpPicture(effects::_EffectType, const std::string& name)
{
    unsigned seed = 0;
    for (const char letter : name)
        seed = seed * 31 + unsigned(letter);
    const int type = std::array{CV_8UC1, CV_8UC3, CV_8UC4}[seed % 3];
    cv::Mat picture(9 + seed % 7, 8 + seed % 11, type);
    cv::RNG(seed).fill(picture, cv::RNG::UNIFORM, 0, 256);
    return picture;
}

/// What a chain makes of one pixel at (x, y) of the whole picture.
inline effects::pr::PRColorA evaluated(const effects::pr::Chain& chain, int x = 0, int y = 0)
{
    effects::pr::PRColorA pixel{};
    effects::pr::PREP at{x, y, 0, 0, {}};
    effects::pr::evaluate(chain, {&pixel, 1}, at);
    return pixel;
}

} // namespace test
