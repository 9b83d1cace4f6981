#pragma once

#include "nodes/AlgorithmNode.h"

#include <functional>

namespace ZOR {

/// A node that renders an 8-bit BGR picture with the effect library. A picture one pixel wide or high stops the
/// chain without a message.
class CCreativeNode : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

protected:
    using Render = std::function<void(const cv::Mat& source, cv::Mat& target)>;

    /// The step, for a picture that can be rendered.
    virtual EChain compose(const SJob& job) = 0;

    /// A new picture of the same layout, filled by `render`.
    static pixel::SharedImage rendered(const pixel::SharedImage& source, const Render& render);

    /// Tells the listeners that a render starts.
    void announceRender() const;

    EChain onMissingPicture() override;

private:
    EChain process(const SJob& job) final;
};

} // namespace ZOR
