#include "codec/DragoCurve.h"

#include <stdexcept>

namespace codec {

pixel::UniqueImage dragoToneMapped(const cv::Mat& /*picture*/)
{
    throw std::runtime_error("to be written");
}

} // namespace codec
