#pragma once

#include "../adjust/AdjustScene.h"

namespace test {

/// The scene of "In" and "Out" with one node between them, and a way to see whether the chain ran on.
template <typename Node>
class TCreativeScene : public CAdjustScene
{
public:
    explicit TCreativeScene(const cv::Mat& picture = {})
        : CAdjustScene(picture), subject(node<Node>(Node::description().typeName))
    {
        // A node without a source picture complains each time that it runs.
        add<ZOR::CImageEntity>("ImageEntity", "Nothing");
        add("AlgorithmGlobalVignet", "Next", {{"source_name", "Nothing"}, {"target_name", "Nothing"}}, &subject);
    }

    cv::Mat result() { return resultOf(subject); }

    cv::Mat resultWithIndex(int index)
    {
        subject.m_piIndex->init(index);
        return result();
    }

    bool chainRunsOn()
    {
        log.clear();
        subject.work(true);
        return !log.messages().filter("source:Nothing").isEmpty();
    }

    qsizetype rendersAnnounced() const { return log.progress(ZOR::kCreativeChannel).size(); }

    Node& subject;
};

} // namespace test
