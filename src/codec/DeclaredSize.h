#pragma once

#include <opencv2/core/types.hpp>

#include <optional>

class QIODevice;

/// The size that a file claims, for the formats whose readers allocate for it before they can be asked.
/// Nothing when the header is damaged.
namespace codec {

std::optional<cv::Size> declaredExrSize(QIODevice& file);

/// Of the first frame.
std::optional<cv::Size> declaredGifSize(QIODevice& file);

} // namespace codec
