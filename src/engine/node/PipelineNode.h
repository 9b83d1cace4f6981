#pragma once

#include "engine/Log.h"
#include "engine/node/DescribedNode.h"
#include "engine/node/NodeFactory.h"

namespace ZOR {

class CImageEntity;

/// Whether the objects after a node run once its step is over.
enum class EChain { Continue, Stop };

/// A node with a step of its own. A kind supplies `description()` and `step()`; docs/engine.md has an example.
class CPipelineNode : public CDescribedNode
{
public:
    using CDescribedNode::CDescribedNode;

    /// Nothing at all when work is disabled; else the step and, unless that stops it, the chain.
    void work(bool flag) override;

    /// The rows of "source_name" and "target_name".
    static SPropertyRow sourceRow();
    static SPropertyRow targetRow();

    /// Null in a kind whose description lacks that row.
    TProperty<QString>* m_psSourceEntityName = nullptr;
    TProperty<QString>* m_psTargetEntityName = nullptr;

protected:
    /// An exception that leaves the step is answered with `fail`.
    virtual EChain step() = 0;

    /// Null when the scene has no such entity, in which case a node usually skips its step and continues.
    CImageEntity* sourceEntity() const;
    CImageEntity* targetEntity() const;
    CImageEntity* findEntity(const QString& name) const;

    /// Stores the message in "last_error_msg", records it in the scene and logs it: `return fail(...)` stops the
    /// chain. A kind that keeps "last_error_code" overrides this to set it.
    virtual EChain fail(const QString& message);
    /// `fail` with the source entity's name for the text's %1.
    EChain failWithoutSource(const char* text);

    CLog& log() const;
    /// Logs a warning, translated in the context "Algorithm".
    void warn(const char* text) const;
    /// Any thread may call this while the step runs.
    void reportProgress(int channel, int percent) const;

private:
    EChain guardedStep();
};

} // namespace ZOR
