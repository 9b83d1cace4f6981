#pragma once

#include "engine/image/ImageEntity.h"
#include "support/Pictures.h"
#include "support/nodes/NodeScene.h"

namespace test {

/// A scene with the entities "In" and "Out", for nodes that lead from the one to the other.
class CAdjustScene : public CNodeScene
{
public:
    explicit CAdjustScene(const cv::Mat& picture = {})
    {
        if (!picture.empty())
            in.storeImage(pixel::copyToImage(picture));
    }

    template <typename T = ZOR::CBaseObject>
    T& node(const QString& type, ZOR::PropertyMap values = {}, ZOR::CBaseObject* parent = nullptr)
    {
        values.insert("source_name", "In");
        values.insert("target_name", "Out");
        return add<T>(type, type, std::move(values), parent);
    }

    /// What "Out" holds after the node has worked; empty when it holds nothing.
    cv::Mat resultOf(ZOR::CBaseObject& node)
    {
        node.work(true);
        const pixel::SharedImage result = out.picture();
        return result ? pixel::viewOf(result.get()).clone() : cv::Mat();
    }

    ZOR::CImageEntity& in = add<ZOR::CImageEntity>("ImageEntity", "In");
    ZOR::CImageEntity& out = add<ZOR::CImageEntity>("ImageEntity", "Out");
};

inline cv::Mat flatPicture(int width, int height, const cv::Scalar& bgr, int type = CV_8UC3)
{
    return {height, width, type, bgr};
}

} // namespace test
