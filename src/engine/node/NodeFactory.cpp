#include "engine/node/NodeFactory.h"

#include "engine/node/Node.h"
#include "engine/scene/ObjectManager.h"

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

constexpr unsigned int kPlainNodeCapabilities = 0x1BBF;
constexpr unsigned int kNodeKindCapabilities = 0xFFF;

} // namespace

CNodeFactory::CNodeFactory(CBase* engine) : CBaseObjectFactory(engine)
{
    m_sTypeName = u"Node"_s;
    m_sDisplayName = u"Node"_s;
    m_sIcon = u"images/node.svg"_s;
    m_uObjectType = kNodeType;
    m_uCapabilities = kPlainNodeCapabilities;
    m_bListed = true;
    m_bPlaceable = true;
    getPropertyDefinition(u"layer"_s)->setAccess(false, false);
}

CBaseObject* CNodeFactory::createObject(CBaseObject** parent, PropertyMap& map)
{
    CNode* node = construct<CNode>();
    setUp(*node, *parent, map, u"Node"_s);
    node->registerForPostSceneUpdates();
    return node;
}

void CNodeFactory::setUp(CBaseObject& node, CBaseObject* parent, PropertyMap& map, const QString& instanceName)
{
    if (map.remove(kFreshObjectKey) > 0)
        map.insert(u"name"_s, createUniqueID(instanceName, 0));
    node.createProperties(map);
    node.m_pParent->init(parent);
}

QString CNodeFactory::getPlaceHolderName()
{
    return u"scbLight_Omni.mesh"_s;
}

CDescribedNodeFactory::CDescribedNodeFactory(CBase* engine, const SNodeDescription& description)
    : CNodeFactory(engine), m_Description(description)
{
    m_sTypeName = description.typeName;
    m_sDisplayName = description.displayName;
    m_sIcon = description.icon;
    m_uObjectType = description.objectType;
    m_uCapabilities = kNodeKindCapabilities;
    getPropertyDefinition(u"layer"_s)->setAccess(true, true);

    for (const SPropertyRow& row : description.properties) {
        CPropertyDef* definition =
            addPropertyDefinition(row.key, row.displayName, row.description, row.type, true, row.writable, true);
        if (row.role != EEntityRole::None)
            definition->setOptions(&m_EntityNameOptions);
        else if (!row.options.isEmpty())
            definition->setOptions(&row.options);
    }
}

CBaseObject* CDescribedNodeFactory::createObject(CBaseObject** parent, PropertyMap& map)
{
    if (map.contains(kFreshObjectKey))
        presetEntityNames(map);
    CBaseObject* node = constructNode();
    setUp(*node, *parent, map, m_Description.instanceName);
    return node;
}

void CDescribedNodeFactory::presetEntityNames(PropertyMap& map) const
{
    if (m_EntityNameOptions.isEmpty())
        return;
    for (const SPropertyRow& row : m_Description.properties) {
        if (row.preset && row.role != EEntityRole::None && row.role != EEntityRole::Offered)
            map.insert(row.key, m_EntityNameOptions.first().name);
    }
}

} // namespace ZOR
