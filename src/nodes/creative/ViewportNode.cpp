#include "nodes/creative/ViewportNode.h"

#include "engine/image/ImageEntity.h"

#include <opencv2/imgproc.hpp>

namespace ZOR {

namespace {

const cv::Size kThumbnailSize(200, 200);

} // namespace

void CViewportNode::setROIScale(int x, int y, int w, int h)
{
    if (x < w && y < h)
        std::tie(m_iRoiX, m_iRoiY, m_iRoiW, m_iRoiH) = std::tie(x, y, w, h);
}

void CViewportNode::resetROIScale()
{
    m_iRoiX = m_iRoiY = m_iRoiW = m_iRoiH = 0;
}

SPropertyRow CViewportNode::indexRow()
{
    return row(&CViewportNode::m_piIndex, "index_value", "index", "index value", 0);
}

std::optional<effects::_Position> CViewportNode::viewport(const pixel::SharedImage& thumbnail) const
{
    if (m_iRoiW <= 0 || m_iRoiH <= 0)
        return std::nullopt;
    return effects::_Position{pixel::viewOf(thumbnail.get()), m_iRoiX, m_iRoiY, m_iRoiW, m_iRoiH};
}

pixel::SharedImage CViewportNode::sourceThumbnail(const SJob& job)
{
    const CImageEntity* sceneSource = findEntity(QStringLiteral("SourceImageEntity"));
    pixel::SharedImage whole = sceneSource ? sceneSource->picture() : nullptr;
    if (!whole || whole->depth != IPL_DEPTH_8U || whole->nChannels != 3)
        whole = job.picture;

    pixel::SharedImage thumbnail = job.source.getSmallImage();
    if (thumbnail && (thumbnail != m_pOwnThumbnail.lock() || whole == m_pThumbnailOf.lock()))
        return thumbnail;

    thumbnail = pixel::createImage(kThumbnailSize, IPL_DEPTH_8U, 3);
    cv::resize(pixel::viewOf(whole.get()), pixel::viewOf(thumbnail.get()), kThumbnailSize, 0, 0, cv::INTER_AREA);
    job.source.setSmallImage(thumbnail);
    m_pOwnThumbnail = thumbnail;
    m_pThumbnailOf = whole;
    return thumbnail;
}

void CViewportNode::keepTargetThumbnail(const SJob& job, const pixel::SharedImage& thumbnail)
{
    const pixel::SharedImage held = job.target.getSmallImage();
    if (!held || pixel::sizeOf(held.get()) != pixel::sizeOf(thumbnail.get()))
        job.target.setSmallImage(thumbnail);
}

} // namespace ZOR
