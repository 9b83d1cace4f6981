#pragma once

#include "engine/image/ImageEntity.h"
#include "support/Pictures.h"
#include "support/nodes/NodeScene.h"

#include <gmock/gmock.h>
#include <opencv2/core.hpp>

namespace test {

/// A scene with the entities "Source" and "Target".
class CIoScene : public CNodeScene, public testing::Test
{
protected:
    /// Empty when there is no such picture.
    static cv::Mat pixelsOf(const ZOR::CImageEntity& entity, int index = 0)
    {
        const pixel::SharedImage picture = entity.picture(index);
        return picture ? pixel::viewOf(picture.get()).clone() : cv::Mat();
    }

    /// Runs the node and tells whether its chain went on.
    bool continuesAfter(ZOR::CBaseObject& node)
    {
        node.m_psPostWorkObjectName->init("Marker");
        m_marked.clearImages();
        node.work(true);
        return m_marked.getImageCount() > 0;
    }

    static QString errorOf(const ZOR::CBaseObject& node) { return node.m_psLastError->get(); }

    void SetUp() override
    {
        add<ZOR::CImageEntity>("ImageEntity", "Mark").createImage(1, 1, IPL_DEPTH_8U, 3, 0);
        add("Rotate", "Marker", {{"source_name", "Mark"}, {"target_name", "Marked"}});
    }

    ZOR::CImageEntity& source = add<ZOR::CImageEntity>("ImageEntity", "Source");
    ZOR::CImageEntity& target = add<ZOR::CImageEntity>("ImageEntity", "Target");

private:
    ZOR::CImageEntity& m_marked = add<ZOR::CImageEntity>("ImageEntity", "Marked");
};

} // namespace test
