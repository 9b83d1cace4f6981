#pragma once

#include <QIODevice>

#include <opencv2/core/types.hpp>

#include <functional>

/// The blocks that a GIF file consists of. Any thread may go through a file.
namespace codec {

struct SGifFrame
{
    cv::Size size;
    bool isInterlaced = false;
    /// Red, green and blue of each colour; empty when the file leaves them to the reader.
    QByteArray palette = {};
    /// In bits, without the two codes that are no colours.
    int codeLength = 0;
    QByteArray codes = {};
};

struct SGifVisitor
{
    std::function<void(const SGifFrame& frame)> frame = [](const SGifFrame&) {};
    std::function<void(const QByteArray& text)> comment = [](const QByteArray&) {};
};

/// Goes from the first block to the last. Throws when the file ends within a block. False when the trailer is missing
/// or has zeros before it: some programs write that, but a file whose last frame is damaged can end so, too.
bool visitGif(QIODevice& file, const SGifVisitor& visitor);

} // namespace codec
