/*
 * Cuts the region out of the source picture and resizes it to the size of the target's picture, or
 * of the target entity when it has none. The step turns down a missing source picture and, for a
 * region, a planar one, then ends the target's sharing before it stores anything. visibleRange
 * clips the region on each axis, and what remains is stretched over the whole target, not padded.
 */
#include "nodes/io/ROIMaker.h"

#include "engine/image/ImageEntity.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <cmath>

namespace ZOR {
namespace {

/// Along one axis, the source pixels inside the region; none when they would cover less than one target pixel.
cv::Range visibleRange(float start, float length, int sourceLength, int targetLength)
{
    if (length <= 0)
        length = float(sourceLength);
    // With a source of 1000, a target of 200, a start of -100 and a length of 400, the scale is
    // 0.5, so 50 of the 200 target pixels fall away and source pixels 0 up to 300 remain.
    const double scale = float(targetLength) / length;
    double covered = targetLength;
    if (start < 0)
        covered -= std::trunc(scale * -start);
    if (const double excess = double(start) + length - sourceLength; excess > 0)
        covered = std::trunc(covered - scale * excess);
    // With a start of 999 instead, trunc(200 - 199.5) is 0 and nothing is visible. The negated
    // test also catches NaN.
    if (!std::isfinite(start + length) || !(covered > 0))
        return {0, 0};

    const auto inside = [&](double position) { return int(std::clamp<double>(position, 0, sourceLength)); };
    // Start and length are cut separately: 10.6 and 20.6 give 10 to 30, so the width holds while
    // the region slides by fractions.
    return {inside(std::trunc(start)), inside(double(std::trunc(start)) + std::trunc(length))};
}

} // namespace

const SNodeDescription& CROIMaker::description()
{
    static const SNodeDescription kind{
        .typeName = "ROIMaker",
        .displayName = "ROIMaker",
        .objectType = 22,
        .icon = "images/cut.svg",
        .instanceName = "ROIMaker",
        .properties = {sourceRow().onChange(EOnChange::Run), targetRow().onChange(EOnChange::Run),
                       row(&CROIMaker::m_pvROI, "roi", "ROI", "region of interest", QVector4D(0, 0, -1, -1))}};
    return kind;
}

EChain CROIMaker::step()
{
    const CImageEntity* source = sourceEntity();
    CImageEntity* target = targetEntity();
    if (!source || !target || target->sharedEntity() == source)
        return EChain::Continue;
    const pixel::SharedImage picture = source->picture();
    if (!picture)
        return failWithoutSource("Can not execute make roi algorithm with none image source:%1");
    if (m_bUseROI && pixel::isPlanar(picture.get()))
        return failWithoutSource("Can not execute make roi algorithm on planar image source:%1");

    target->setShareImageEntity(nullptr);
    if (m_bUseROI)
        scaleRegion(picture, *target);
    else
        target->storeImage(picture);
    return EChain::Continue;
}

void CROIMaker::scaleRegion(const pixel::SharedImage& source, CImageEntity& target) const
{
    const pixel::SharedImage previous = target.picture();
    const cv::Size size = previous ? pixel::sizeOf(previous.get()) : cv::Size(target.getWidth(), target.getHeight());
    const QVector4D region = m_pvROI->get();
    const cv::Range columns = visibleRange(region.x(), region.z(), source->width, size.width);
    const cv::Range rows = visibleRange(region.y(), region.w(), source->height, size.height);
    // With nothing visible, a picture that the target already has stays as it is.
    if (columns.empty() || rows.empty()) {
        if (!previous)
            target.createImage(size.width, size.height, source->depth, source->nChannels, 0);
        return;
    }

    const cv::Mat part = pixel::viewOf(source.get())(rows, columns);
    // The whole picture at its own size needs no resize, so the source itself is handed over.
    if (part.size() == size && size == pixel::sizeOf(source.get())) {
        target.storeImage(source);
        return;
    }
    pixel::UniqueImage result = pixel::createImage(size, source->depth, source->nChannels);
    cv::resize(part, pixel::viewOf(result.get()), size, 0, 0, cv::INTER_AREA);
    target.storeImage(std::move(result));
}

} // namespace ZOR
