/*
 * Gets an EXR picture through questions: first its size, then bands of rows until the height is
 * reached. The pixels end up as 32-bit floats, and bands of 16 bits take a detour through a matrix
 * of their own.
 */
#include "codec/Inquiry.h"
#include "codec/formats/Readers.h"

#include <stdexcept>

namespace codec {

using reader::EQuestion;
using reader::SAnswer;

SPicture readExr(const SReading& reading)
{
    // More than even a blank picture achieves.
    constexpr int kMostPixelsPerByte = 2'000;

    CInquiry file(reading.path, "EXR");
    const SAnswer whole = file.ask({EQuestion::ExrSize});
    if (whole.outcome != reader::EOutcome::Answered)
        throw std::runtime_error("The file is damaged, or holds no colour picture");
    const cv::Size size(whole.width, whole.height);
    reading.claim(size, kMostPixelsPerByte);
    SPicture picture(pixel::createImageOfType(size, CV_32FC3));
    for (int y = 0; y < size.height;) {
        cv::Mat target;
        cv::Mat halves;
        const SAnswer rows = file.ask({EQuestion::ExrRows}, [&](const SAnswer& next) {
            // A band needs at least one row and no more than are left: after 90 of 100 rows, 11
            // are refused. `target` then stays empty, which ends in the exception below.
            if (next.height <= 0 || next.height > size.height - y)
                return cv::Mat();
            target = picture.pixels().rowRange(y, y + next.height);
            if (next.bits != 16)
                return target;
            halves.create(target.size(), CV_16FC3);
            return halves;
        });
        if (target.empty())
            throw std::runtime_error("The file is damaged");
        // `target` already has this size and type, so the numbers land in the picture itself and
        // not in a new matrix.
        if (!halves.empty())
            halves.convertTo(target, target.type());
        y += rows.height;
    }
    return picture;
}

} // namespace codec
