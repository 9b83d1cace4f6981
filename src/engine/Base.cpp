#include "engine/Base.h"

#include "engine/CodecSession.h"
#include "engine/PlatformInformation.h"
#include "engine/console/Console.h"
#include "engine/plugin/PluginHost.h"
#include "engine/scene/ObjectManager.h"

#include <QSettings>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

std::unique_ptr<CLog> makeLog(CBase* engine)
{
    auto log = std::make_unique<CLog>(u"ZOR.log"_s, engine, true, true);
    log->setLogDetail(ELoggingLevel::Everything);
    return log;
}

QVariantMap readConfig(const QString& file)
{
    // Settings objects share a cache behind a lock of Qt's, which the thread sanitizer cannot see. It sees this one.
    static std::mutex mutex;
    const std::scoped_lock lock(mutex);
    const QSettings settings(file, QSettings::IniFormat);
    QVariantMap values;
    for (const QString& key : settings.allKeys())
        values.insert(key, settings.value(key));
    return values;
}

QString configPath(const QString& group, const QString& key)
{
    return group.isEmpty() ? key : group + u'/' + key;
}

} // namespace

CBase::CBase(const QString& configFile, const QMap<QString, QString>& options,
             std::span<const FactoryMaker> builtInTypes)
    : m_pLog(makeLog(this)), m_pConsole(std::make_unique<CConsole>(this)), m_sVersion(u"v0.8.0 unstable (winter)"_s),
      m_Config(readConfig(configFile)), m_Options(options), m_BuiltInTypes(builtInTypes),
      m_pPlugins(std::make_unique<CPluginHost>(this))
{
    m_pLog->m_bEnabled = !m_Options.contains(kSilentOption);
    loadPlugins();
    m_pLog->logMessage(u"*-*-* ZOR Initialising"_s);
    m_pLog->logMessage(u"*-*-* Version "_s + m_sVersion);
}

CBase::~CBase()
{
    shutdown();
    m_pPlugins->unloadPlugins();
}

bool CBase::initialise(CShellSystem* shell)
{
    m_pShellSystem = shell;
    CPlatformInformation::log(m_pLog.get());
    if (!m_pCodecSession)
        m_pCodecSession = std::make_unique<CCodecSession>(*m_pLog);

    // Before the plug-ins, which register their types with it.
    if (!m_pObjectMgr)
        m_pOwnedObjectMgr = std::make_unique<CObjectManager>(this);
    m_pPlugins->initialisePlugins();
    m_pShellSystem = m_pObjectMgr->getShellSystem();
    m_bInitialised = true;
    return true;
}

void CBase::shutdown()
{
    m_pOwnedObjectMgr.reset();
    m_pPlugins->shutdownPlugins();
    m_pCodecSession.reset();
    m_bInitialised = false;
    m_pLog->logMessage(u"*-*-* ZOR shutdown"_s);
}

QVariant CBase::getConfigValue(const QString& group, const QString& key, const QVariant& fallbackValue) const
{
    return m_Config.value(configPath(group, key), fallbackValue);
}

void CBase::setConfigValue(const QString& group, const QString& key, const QVariant& value)
{
    m_Config.insert(configPath(group, key), value);
}

void CBase::loadPlugins()
{
    // A copy, since a starting library may change the configuration.
    const QVariantMap config = m_Config;
    for (const auto& [path, value] : config.asKeyValueRange()) {
        if (path.startsWith("Plugins/Slot"_L1) && path.count(u'/') == 1 && !value.toString().isEmpty())
            m_pPlugins->loadPlugin(value.toString());
    }
}

void CBase::installPlugin(IPlugin* plugin)
{
    m_pPlugins->installPlugin(plugin);
}

void CBase::uninstallPlugin(IPlugin* plugin)
{
    m_pPlugins->uninstallPlugin(plugin);
}

bool CBase::hasPlugin(IPlugin* plugin) const
{
    return m_pPlugins->hasPlugin(plugin);
}

void CBase::unloadPlugin(const QString& name)
{
    m_pPlugins->unloadPlugin(name);
}

} // namespace ZOR
