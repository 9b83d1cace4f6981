#pragma once

#include "engine/node/PipelineNode.h"
#include "pixel/Image.h"

namespace ZOR {

/// A node that reads the picture of its source entity and gives a new one to its target entity.
///
/// Without either entity it skips its step and the chain runs on. Without a source picture it fails and the chain
/// stops. Otherwise it calls `process`. Its description lists `sourceRow()` and `targetRow()`.
class CAlgorithmNode : public CPipelineNode
{
public:
    static constexpr const char* kNoSourceText = "Can not execute algorithm with none image source:%1";

    using CPipelineNode::CPipelineNode;

protected:
    /// What one run works on.
    struct SJob
    {
        CImageEntity& source;
        CImageEntity& target;
        /// The source's first picture, alive for the whole run whatever other threads do. Never write to it.
        pixel::SharedImage picture;

        cv::Size size() const { return pixel::sizeOf(picture.get()); }
        cv::Mat pixels() const { return pixel::viewOf(picture.get()); }
        bool isBgr8() const { return picture->depth == IPL_DEPTH_8U && picture->nChannels == 3; }
        /// An uninitialised picture of the same size, depth and channel count.
        pixel::UniqueImage blank() const { return pixel::createLike(picture.get(), size()); }
    };

    virtual EChain process(const SJob& job) = 0;

    /// A kind with its own wording returns `failWithoutSource` of that.
    virtual EChain onMissingPicture() { return failWithoutSource(kNoSourceText); }

    /// Warns when the target holds a picture of another size than the source's.
    void warnIfTargetDiffers(const SJob& job, const char* text) const;

    /// Makes `result` the target's first picture, and fails when the target refuses it. Handing on `job.picture`
    /// itself copies nothing.
    EChain deliver(const SJob& job, pixel::SharedImage result);
    EChain failToStore(const SJob& job);

    EChain step() override;
};

} // namespace ZOR
