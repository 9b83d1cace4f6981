/*
 * Renders a frame on the picture, placing it by the stored region when one is set. The thumbnail
 * gets no frame of its own: the target receives the source's, or keeps one of the same size.
 */
#include "nodes/creative/AlgorithmGlobalFrame.h"

#include "engine/image/ImageEntity.h"

namespace ZOR {

const SNodeDescription& CAlgorithmGlobalFrame::description()
{
    static const SNodeDescription kind{
        .typeName = "AlgorithmGlobalFrame",
        .displayName = "AGFrame",
        .objectType = 30,
        .instanceName = "AlgorithmGlobal_Frame",
        .properties = {sourceRow(), targetRow(), indexRow()},
    };
    return kind;
}

EChain CAlgorithmGlobalFrame::compose(const SJob& job)
{
    const pixel::SharedImage thumbnail = job.source.getSmallImage();
    if (!thumbnail)
        return onMissingPicture();
    const int id = m_piIndex->get();
    if (id == 0) {
        job.target.setSmallImage(thumbnail);
        return deliver(job, job.picture);
    }

    std::optional view = viewport(thumbnail);
    if (view) {
        // Grows the whole until the picture fits, instead of dropping the position. With x = 300,
        // a width of 800 and w = 1000, w becomes 1100.
        view->w = std::max(view->w, view->x + job.picture->width);
        view->h = std::max(view->h, view->y + job.picture->height);
    }
    announceRender();
    keepTargetThumbnail(job, thumbnail);
    return deliver(job, rendered(job.picture, [&](const cv::Mat& source, cv::Mat& target) {
                       m_Renderer.render(source, target, id, view ? &*view : nullptr);
                   }));
}

} // namespace ZOR
