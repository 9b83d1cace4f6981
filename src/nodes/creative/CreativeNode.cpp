/*
 * Checks a picture before handing it to the derived node's compose(), and gives that node the
 * means to render into a new picture of equal size, depth and channels.
 */
#include "nodes/creative/CreativeNode.h"

#include "engine/image/ImageEntity.h"

namespace ZOR {

pixel::SharedImage CCreativeNode::rendered(const pixel::SharedImage& source, const Render& render)
{
    pixel::UniqueImage result = pixel::createImage(pixel::sizeOf(source.get()), source->depth, source->nChannels);
    // A view of the result's own memory: `render` must fill it in place, because a reallocated
    // matrix would not reach the result.
    cv::Mat target = pixel::viewOf(result.get());
    render(pixel::viewOf(source.get()), target);
    return result;
}

void CCreativeNode::announceRender() const
{
    log().logMessage({}, ELogMessageLevel::Information, kCreativeChannel);
}

EChain CCreativeNode::onMissingPicture()
{
    return failWithoutSource("Can not execute Effect algorithm with none image source:%1");
}

EChain CCreativeNode::process(const SJob& job)
{
    // Tested before the format, so a picture this thin stops the chain silently whatever its
    // depth.
    if (job.picture->width == 1 || job.picture->height == 1)
        return EChain::Stop;
    if (!job.isBgr8())
        return fail(QStringLiteral("Can not execute Effect algorithm: %1 is not an 8-bit colour picture")
                        .arg(job.source.getName()));
    return compose(job);
}

} // namespace ZOR
