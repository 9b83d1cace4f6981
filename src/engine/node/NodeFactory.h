#pragma once

#include "engine/node/NodeDescription.h"
#include "engine/scene/BaseObjectFactory.h"

namespace ZOR {

/// Makes plain CNode objects, and is the base of every node kind's factory.
class CNodeFactory : public CBaseObjectFactory
{
public:
    explicit CNodeFactory(CBase* engine);

    std::unique_ptr<CBaseObjectFactory> duplicate() const override { return duplicateAs<CNodeFactory>(); }
    CBaseObject* createObject(CBaseObject** parent, PropertyMap& map) override;
    QString getPlaceHolderName() override;

protected:
    /// Names a new node when the map asks for that, applies the map and sets the parent.
    void setUp(CBaseObject& node, CBaseObject* parent, PropertyMap& map, const QString& instanceName);
};

/// The part of TNodeFactory that does not depend on the node's class.
class CDescribedNodeFactory : public CNodeFactory
{
public:
    CBaseObject* createObject(CBaseObject** parent, PropertyMap& map) override;
    const SNodeDescription& getDescription() const { return m_Description; }

protected:
    CDescribedNodeFactory(CBase* engine, const SNodeDescription& description);
    virtual CBaseObject* constructNode() = 0;

private:
    void presetEntityNames(PropertyMap& map) const;

    const SNodeDescription& m_Description;
};

/// The factory of a CDescribedNode kind: `using CRotateFactory = TNodeFactory<CRotate>;`
template <typename Node>
class TNodeFactory : public CDescribedNodeFactory
{
public:
    explicit TNodeFactory(CBase* engine) : CDescribedNodeFactory(engine, Node::description()) {}

    std::unique_ptr<CBaseObjectFactory> duplicate() const override { return duplicateAs<TNodeFactory>(); }

private:
    CBaseObject* constructNode() override { return construct<Node>(); }
};

} // namespace ZOR
