#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Closes the colour-map bracket: renders the source through the scene's map, in one pass, as an 8-bit picture.
class CAlgorithmGlobalEnd : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

    /// Tells the end nodes of this thread that their source is the region at (x0, y0) of a whole picture of x1 by y1,
    /// so that the lens corrections stay centred on that. An origin outside the picture, as with four zeros, means that
    /// the source is the whole.
    static void createTransformParam(int x0, int y0, int x1, int y1);

private:
    EChain process(const SJob& job) override;
};

using CAlgorithmGlobalEndFactory = TNodeFactory<CAlgorithmGlobalEnd>;

} // namespace ZOR
