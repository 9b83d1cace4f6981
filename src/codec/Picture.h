#pragma once

#include "pixel/Image.h"

#include <QByteArray>

namespace codec {

/// A decoded picture file: upright grey, BGR or BGRA in 8 or 16 bits or as floats, in the file's own colours.
struct SPicture
{
    SPicture() = default;
    /// For a picture that was read whole.
    explicit SPicture(pixel::UniqueImage whole, QByteArray itsProfile = {})
        : image(std::move(whole)), profile(std::move(itsProfile)),
          fullSize(image ? pixel::sizeOf(image.get()) : cv::Size())
    {}

    explicit operator bool() const { return image != nullptr; }
    cv::Mat pixels() const { return pixel::viewOf(image.get()); }

    pixel::UniqueImage image;
    /// Empty when there is none.
    QByteArray profile;
    /// What the picture's size would be without a reduction.
    cv::Size fullSize;
};

} // namespace codec
