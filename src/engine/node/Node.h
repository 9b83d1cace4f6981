#pragma once

#include "engine/scene/BaseObject.h"

namespace ZOR {

/// The base of every pipeline node. By itself it only groups and runs its children.
/// To write a node kind, derive from CPipelineNode.
class CNode : public CBaseObject
{
public:
    using CBaseObject::CBaseObject;

    bool load(bool flag) override { return loadAfterParent(flag); }
    bool unload() override { return unloadIfLoaded(); }
    /// Lock or Unlock, as "label;icon"; the other's place is left blank. Nothing under a locked parent.
    bool getObjectContextMenu(QVector<QString>& menu) override;
    void onObjectContextMenu(int index) override;
};

} // namespace ZOR
