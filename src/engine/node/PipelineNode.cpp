#include "engine/node/PipelineNode.h"

#include "engine/Base.h"
#include "engine/scene/ObjectManager.h"

#include <QCoreApplication>

using namespace Qt::StringLiterals;

namespace ZOR {

SPropertyRow CPipelineNode::sourceRow()
{
    return row(&CPipelineNode::m_psSourceEntityName, u"source_name"_s, u"Source Name"_s, u"source image entity name"_s)
        .entity(EEntityRole::Input);
}

SPropertyRow CPipelineNode::targetRow()
{
    return row(&CPipelineNode::m_psTargetEntityName, u"target_name"_s, u"Target Name"_s, u"target image entity name"_s)
        .entity(EEntityRole::Output);
}

void CPipelineNode::work(bool flag)
{
    if (canWork() && guardedStep() == EChain::Continue)
        CBaseObject::work(flag);
}

EChain CPipelineNode::guardedStep()
{
    try {
        return step();
    } catch (const std::exception& error) {
        return fail(u"Can not execute %1: %2"_s.arg(getName(), QString::fromUtf8(error.what()).trimmed()));
    }
}

CImageEntity* CPipelineNode::sourceEntity() const
{
    return findEntity(m_psSourceEntityName->get());
}

CImageEntity* CPipelineNode::targetEntity() const
{
    return findEntity(m_psTargetEntityName->get());
}

CImageEntity* CPipelineNode::findEntity(const QString& name) const
{
    return m_pObjectMgr->findEntity(name);
}

EChain CPipelineNode::fail(const QString& message)
{
    m_psLastError->set(message);
    m_pObjectMgr->recordFailure(message);
    log().logMessage(message);
    return EChain::Stop;
}

EChain CPipelineNode::failWithoutSource(const char* text)
{
    return fail(QString::fromUtf8(text).arg(m_psSourceEntityName->get()));
}

CLog& CPipelineNode::log() const
{
    return *m_pBase->m_pLog;
}

void CPipelineNode::warn(const char* text) const
{
    log().logMessage(QCoreApplication::translate("Algorithm", text), ELogMessageLevel::Warning);
}

void CPipelineNode::reportProgress(int channel, int percent) const
{
    log().logProgress(channel, percent);
}

} // namespace ZOR
