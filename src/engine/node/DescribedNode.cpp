#include "engine/node/DescribedNode.h"

#include "engine/node/NodeFactory.h"
#include "engine/scene/ObjectManager.h"

using namespace Qt::StringLiterals;

namespace ZOR {

const SNodeDescription& CDescribedNode::kind() const
{
    return dynamic_cast<const CDescribedNodeFactory&>(*m_pFactory).getDescription();
}

void CDescribedNode::createProperties(PropertyMap& map)
{
    for (const SPropertyRow& row : kind().properties)
        row.create(*this, m_pFactory->getPropertyDefinition(row.key), row.change);
    CNode::createProperties(map);
}

bool CDescribedNode::getContextObjectList(QVector<SContextObject>& list)
{
    const auto append = [&](EEntityRole role, EContextKind contextKind, const QString& description) {
        for (const SPropertyRow& row : kind().properties) {
            if (row.role != role)
                continue;
            if (CBaseObject* entity = m_pObjectMgr->findObject(findProperty<QString>(row.key)->get(), kImageEntityType))
                list.append({contextKind, entity, row.contextText.isEmpty() ? description : row.contextText});
        }
    };
    list.clear();
    append(EEntityRole::Output, kOutputEntity, u"output image entity"_s);
    append(EEntityRole::Input, kInputEntity, u"input image entity"_s);
    return false;
}

} // namespace ZOR
