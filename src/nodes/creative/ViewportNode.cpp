/*
 * Holds the region that a picture shows of a larger whole, and supplies the thumbnail that stands
 * for that whole. Derived nodes fetch the thumbnail first and pass it to viewport(), which pairs
 * it with the region. Weak pointers record which thumbnail was made here and from which picture,
 * so that it is renewed when the whole is replaced.
 */
#include "nodes/creative/ViewportNode.h"

#include "engine/image/ImageEntity.h"

#include <opencv2/core.hpp>

namespace ZOR {

namespace {

const cv::Size kThumbnailSize(200, 200);

/// One pixel from each cell of a grid. Means would lack the extremes that automatic levels look for, and a fixed
/// place in the cell could fall into step with a pattern.
pixel::UniqueImage samplesOf(const cv::Mat3b& picture)
{
    // The default seed is fixed, so the same picture gives the same samples on every run.
    cv::RNG random;
    const auto placeIn = [&](int cell, int cells, int length) {
        // For cell 10 of 200 in a length of 1000, a draw of 0.5 gives 52, within the cell's 50 to
        // 54. The draw stays below 1, which keeps the index inside the picture.
        return int((cell + random.uniform(0.0, 1.0)) * length / cells);
    };
    pixel::UniqueImage result = pixel::createImage(kThumbnailSize, IPL_DEPTH_8U, 3);
    cv::Mat3b samples = pixel::viewOf(result.get());
    for (int y = 0; y < samples.rows; ++y) {
        for (int x = 0; x < samples.cols; ++x)
            samples(y, x) = picture(placeIn(y, samples.rows, picture.rows), placeIn(x, samples.cols, picture.cols));
    }
    return result;
}

} // namespace

void CViewportNode::setROIScale(int x, int y, int w, int h)
{
    // Here w and h are the size of the whole, not of the region. An offset outside it leaves the
    // earlier region in force.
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
    // The position holds a view of the thumbnail, so the caller must keep the thumbnail alive
    // while using it.
    return effects::_Position{pixel::viewOf(thumbnail.get()), m_iRoiX, m_iRoiY, m_iRoiW, m_iRoiH};
}

pixel::SharedImage CViewportNode::sourceThumbnail(const SJob& job)
{
    const CImageEntity* sceneSource = findEntity(QStringLiteral("SourceImageEntity"));
    pixel::SharedImage whole = sceneSource ? sceneSource->picture() : nullptr;
    // The scene's source is preferred because job.picture may be just a region; it is passed over
    // if it is not 8-bit with three channels.
    if (!whole || whole->depth != IPL_DEPTH_8U || whole->nChannels != 3)
        whole = job.picture;

    pixel::SharedImage thumbnail = job.source.getSmallImage();
    // A thumbnail set by someone else is kept as it is; one made here is reused only while the
    // whole is still the same picture.
    if (thumbnail && (thumbnail != m_pOwnThumbnail.lock() || whole == m_pThumbnailOf.lock()))
        return thumbnail;

    thumbnail = samplesOf(pixel::viewOf(whole.get()));
    job.source.setSmallImage(thumbnail);
    m_pOwnThumbnail = thumbnail;
    m_pThumbnailOf = whole;
    return thumbnail;
}

void CViewportNode::keepTargetThumbnail(const SJob& job, const pixel::SharedImage& thumbnail)
{
    const pixel::SharedImage held = job.target.getSmallImage();
    // A thumbnail of the right size stays, even if its pixels differ from the source's.
    if (!held || pixel::sizeOf(held.get()) != pixel::sizeOf(thumbnail.get()))
        job.target.setSmallImage(thumbnail);
}

} // namespace ZOR
