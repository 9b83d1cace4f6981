#pragma once

#include "effects/tiltshift/Pyramid.h"
#include "nodes/creative/CreativeNode.h"

namespace ZOR {

/// Blurs the picture outside a disc or a band. It has no properties of its own: the setters only store, and the
/// caller runs the node. Geometry is in pixels of the whole picture.
class CAlgorithmGlobalShift : public CCreativeNode
{
public:
    using CCreativeNode::CCreativeNode;
    static const SNodeDescription& description();

    /// The source shows this region of the whole picture, at the output size and turned by `rotation` degrees.
    /// A region that starts outside the picture is ignored.
    void setROIScale(int x, int y, int width, int height, int outputWidth, int outputHeight, int fullWidth,
                     int fullHeight, double scale, int rotation);
    /// The source is the whole picture again. The rotation stays.
    void resetROIScale(int width, int height);

    /// A strength outside 0.0001 to 0.01 passes the picture on as it is. Without `rebuild`, the next run may use the
    /// pyramid of the last one.
    void setRoundShiftParam(int cx, int cy, int sharpRadius, int blurredRadius, float strength, bool rebuild);
    void setLineShiftParam(int x1, int y1, int x2, int y2, int sharpDistance, int blurredDistance, float strength,
                           bool rebuild);

    /// For the small twin of a picture, whose geometry arrives in its own pixels.
    void setSmall(bool small) { m_bSmall = small; }
    void markSourceChanged() { m_bRebuild = true; }

private:
    struct SFocus
    {
        bool isLine = false;
        /// The centre of a disc, or two points of a line.
        cv::Point first;
        cv::Point second;
        int sharp = 1;
        int blurred = 1;
        float strength = 0.0f;
    };

    struct SMapping
    {
        cv::Rect region;
        cv::Size output;
        double scale = 1.0;
        int rotation = 0;
        /// A strength is a share of the unturned picture's width, so that a turn keeps the blur, and the renderer
        /// knows only the source's.
        float strengthGain = 1.0f;
        /// Of the unturned picture; 0 when the source is that picture.
        int fullHeight = 0;
    };

    EChain compose(const SJob& job) override;
    /// The focus in pixels of the source.
    SFocus mappedFocus() const;
    cv::Point mapped(cv::Point point) const;
    /// What to give a view's pyramid, so that its blur is limited as the whole picture's is.
    float heightForView() const;
    pixel::SharedImage blurred(const pixel::SharedImage& picture, const SFocus& focus);

    SFocus m_Focus;
    SMapping m_Mapping;
    bool m_bSmall = false;
    bool m_bRebuild = true;
    /// Kept after a disc, to make dragging it quick.
    std::unique_ptr<effects::ShiftData> m_pPyramid;
    std::weak_ptr<IplImage> m_pPyramidOf;
};

using CAlgorithmGlobalShiftFactory = TNodeFactory<CAlgorithmGlobalShift>;

} // namespace ZOR
