/*
 * Turns the picture of the source entity and stores the result in the target entity. The step
 * checks the depth first, even for angle 0, which hands the picture on as it is. The other three
 * angles need interleaved colour and go through `turned`, which builds a new 3-channel picture
 * band by band.
 */
#include "nodes/io/Rotate.h"

#include "engine/image/ImageEntity.h"
#include "pixel/Bands.h"

#include <opencv2/imgproc.hpp>

namespace ZOR {
namespace {

pixel::UniqueImage turned(cv::Mat source, int angle)
{
    // `source` is only a header over the shared picture. The result has another channel count, so
    // cvtColor allocates new memory for it and the shared pixels stay untouched.
    if (source.channels() == 4)
        cv::cvtColor(source, source, cv::COLOR_BGRA2BGR);
    const cv::Size size = angle == 180 ? source.size() : cv::Size(source.rows, source.cols);
    pixel::UniqueImage result = pixel::createImage(size, IPL_DEPTH_8U, 3);
    const cv::Mat target = pixel::viewOf(result.get());
    pixel::forEachBand(target.rows, [&](int first, int end) {
        const cv::Range band(first, end);
        // Counter-clockwise, target row 0 comes from the last source column, so with 100 target
        // rows the band 0 to 25 reads columns 75 to 100. At 180 degrees the same holds for rows,
        // while clockwise the column order is kept and `band` serves both sides.
        const cv::Range mirrored(target.rows - end, target.rows - first);
        if (angle == 90)
            cv::rotate(source.colRange(mirrored), target.rowRange(band), cv::ROTATE_90_COUNTERCLOCKWISE);
        else if (angle == 180)
            cv::rotate(source.rowRange(mirrored), target.rowRange(band), cv::ROTATE_180);
        else
            cv::rotate(source.colRange(band), target.rowRange(band), cv::ROTATE_90_CLOCKWISE);
    });
    return result;
}

} // namespace

const SNodeDescription& CRotate::description()
{
    static const SNodeDescription kind{.typeName = "Rotate",
                                       .displayName = "AGRotate",
                                       .objectType = 36,
                                       .icon = "images/rotate.svg",
                                       .instanceName = "Rotate",
                                       .properties = {sourceRow().onChange(EOnChange::Run),
                                                      targetRow().onChange(EOnChange::Run),
                                                      row(&CRotate::m_piValue, "angle_value", "Angle", "angle value")}};
    return kind;
}

EChain CRotate::step()
{
    const CImageEntity* source = sourceEntity();
    CImageEntity* target = targetEntity();
    if (!source || !target)
        return EChain::Continue;
    const pixel::SharedImage picture = source->picture();
    if (!picture)
        return failWithoutSource("Can not execute totate algorithm with none image source:%1");
    if (picture->depth != IPL_DEPTH_8U)
        return failWithoutSource("Can only execute rotate algorithm on 8bit image source:%1");

    const int angle = m_piValue->get();
    if (angle == 0) {
        target->storeImage(picture);
    } else if (angle == 90 || angle == 180 || angle == 270) {
        if (picture->nChannels < 3 || pixel::isPlanar(picture.get()))
            return failWithoutSource("Can only execute rotate algorithm on colour image source:%1");
        target->storeImage(turned(pixel::viewOf(picture.get()), angle));
    }
    return EChain::Continue;
}

} // namespace ZOR
