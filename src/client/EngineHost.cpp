/*
 * Owns one engine with its pipeline project, finds objects in it and runs chains of them. The
 * constructor creates the base, gives it a shell and loads the scene, on which lookups and runs
 * depend. The object manager holds a failure until run takes it as the outcome.
 */
#include "client/EngineHost.h"

#include "engine/Base.h"
#include "engine/ShellSystem.h"
#include "engine/scene/ObjectManager.h"
#include "nodes/BuiltInTypes.h"
#include "platform/Folders.h"

#include <QCoreApplication>
#include <QDir>

namespace ZOR {
namespace {

constexpr int kProjectLoaded = 1;

QMap<QString, QString> optionsFor(CEngineHost::ELogEcho echo)
{
    if (echo == CEngineHost::ELogEcho::Silent)
        return {{kSilentOption, {}}};
    return {};
}

} // namespace

void CEngineHost::SRelease::operator()(CBase* base) const
{
    ZOR_ReleaseBase(base);
}

CEngineHost::CEngineHost(const QString& configName, ELogEcho echo)
    : m_pBase(ZOR_CreateBase(platform::resourcePath(configName), optionsFor(echo), QStringLiteral("ZOR.dmp")))
{
    // The shell needs the base, so it is made second, yet its member is declared first: the base
    // is then released while its shell still exists.
    m_pShellSystem = std::make_unique<CDummyShellSystem>(m_pBase.get());
    m_pBase->initialise(m_pShellSystem.get());
    SOLVANE_ASSERT(m_pBase->m_pObjectMgr);

    const QString project = m_pBase->getConfigValue("Project", "PipelineFile").toString();
    log().logMessage(project);
    // A failed load is only logged, and construction goes on; the trouble then shows at the first
    // lookup of an object that is not there.
    if (m_pBase->m_pObjectMgr->loadScene(QDir(platform::programPath()).filePath(project), false) != kProjectLoaded) {
        log().logMessage(QCoreApplication::translate("ZOR::CIPClient", "Error in loading project file!"),
                         ELogMessageLevel::Error);
    }
}

CEngineHost::~CEngineHost() = default;

CLog& CEngineHost::log() const
{
    return *m_pBase->m_pLog;
}

CBaseObject& CEngineHost::findObject(const QString& name) const
{
    CBaseObject* pObject = m_pBase->m_pObjectMgr->findObject(name);
    if (!pObject)
        qCritical("The pipeline project has no object \"%s\"", qPrintable(name));
    SOLVANE_ASSERT(pObject);
    return *pObject;
}

SOutcome CEngineHost::run(CBaseObject& entry)
{
    CObjectManager& scene = *m_pBase->m_pObjectMgr;
    // Drops a failure left from before, which would otherwise be taken for this run's.
    scene.takeFailure();
    entry.work(true);
    const std::optional<QString> failure = scene.takeFailure();
    return failure ? SOutcome::failure(*failure) : SOutcome{};
}

void prepareTarget(CImageEntity& entity, QSize size)
{
    entity.clearImages();
    entity.setWidth(size.width());
    entity.setHeight(size.height());
}

} // namespace ZOR
