#pragma once

#include "effects/Position.h"
#include "nodes/creative/CreativeNode.h"

#include <optional>

namespace ZOR {

/// A creative node that renders by a number, and whose source may be the visible part of a larger picture.
/// Its entities carry a thumbnail of the whole picture beside their picture.
class CViewportNode : public CCreativeNode
{
public:
    using CCreativeNode::CCreativeNode;

    /// The source's top-left corner lies at (x, y) in a whole picture of w by h, all in the source's own scale.
    /// A corner outside that picture is ignored. Runs nothing.
    void setROIScale(int x, int y, int w, int h);
    /// The source is the whole picture again.
    void resetROIScale();

    TProperty<int>* m_piIndex = nullptr;

protected:
    static SPropertyRow indexRow();

    /// The viewport, if there is one, with the thumbnail as its reference picture.
    std::optional<effects::_Position> viewport(const pixel::SharedImage& thumbnail) const;

    /// The source entity's thumbnail, which is made from the scene's whole picture when the entity has none.
    pixel::SharedImage sourceThumbnail(const SJob& job);
    /// For runs that render no thumbnail: the target keeps its own, or takes the source's when it has none that fits.
    static void keepTargetThumbnail(const SJob& job, const pixel::SharedImage& thumbnail);

private:
    int m_iRoiX = 0;
    int m_iRoiY = 0;
    int m_iRoiW = 0;
    int m_iRoiH = 0;

    /// The last thumbnail that this node made and the picture that it shows, to notice when it is out of date.
    std::weak_ptr<IplImage> m_pOwnThumbnail;
    std::weak_ptr<IplImage> m_pThumbnailOf;
};

} // namespace ZOR
