#include "engine/plugin/PluginHost.h"

#include "engine/Base.h"
#include "engine/plugin/Plugin.h"

#include <QDir>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ZOR {

void CPluginHost::loadPlugin(const QString& file)
{
    CDynLib* library = m_Libraries.load(QDir::currentPath() + QDir::separator() + file);
    if (!library || m_StartedLibraries.contains(library))
        return;
    if (start(*library, file))
        m_StartedLibraries.append(library);
    else
        m_Libraries.unload(library);
}

bool CPluginHost::start(CDynLib& library, const QString& file)
{
    CLog& log = *m_pBase->m_pLog;
    const auto getVersion = library.getSymbol<int()>("ZORGetVersion");
    if (!getVersion || getVersion() != kPluginVersion) {
        log.logMessage(u"Not a plugin or incompatible version: expected "_s + m_pBase->getVersion(),
                       ELogMessageLevel::Warning);
        return false;
    }
    const auto startPlugin = library.getSymbol<void(CBase*)>("ZORStartPlugin");
    if (!startPlugin) {
        log.logMessage(u"Cannot find symbol ZORStartPlugin in library %1CBase::loadPlugin"_s.arg(file),
                       ELogMessageLevel::Warning);
        return false;
    }
    startPlugin(m_pBase);
    return true;
}

void CPluginHost::stop(CDynLib* library)
{
    if (const auto stopPlugin = library->getSymbol<void()>("ZORStopPlugin"))
        stopPlugin();
    m_StartedLibraries.removeOne(library);
    m_Libraries.unload(library);
}

void CPluginHost::unloadPlugin(const QString& name)
{
    const auto library = std::ranges::find(m_StartedLibraries, name, &CDynLib::getName);
    if (library != m_StartedLibraries.end())
        stop(*library);
}

void CPluginHost::unloadPlugins()
{
    while (!m_StartedLibraries.isEmpty())
        stop(m_StartedLibraries.first());
    while (!m_Plugins.isEmpty())
        m_Plugins.takeFirst()->uninstall();
}

void CPluginHost::installPlugin(IPlugin* plugin)
{
    CLog& log = *m_pBase->m_pLog;
    log.logMessage(u"Installing plugin: "_s + plugin->getName());
    if (!hasPlugin(plugin))
        m_Plugins.append(plugin);
    if (plugin->install() && (!m_pBase->isInitialised() || plugin->initialise()))
        log.logMessage(u"Plugin successfully installed"_s);
    else
        log.logMessage(u"Plugin installation failed"_s, ELogMessageLevel::Error);
}

void CPluginHost::uninstallPlugin(IPlugin* plugin)
{
    m_pBase->m_pLog->logMessage(u"Uninstalling plugin: "_s + plugin->getName());
    if (hasPlugin(plugin)) {
        if (m_pBase->isInitialised())
            plugin->shutdown();
        plugin->uninstall();
        m_Plugins.removeOne(plugin);
    }
    m_pBase->m_pLog->logMessage(u"Plugin successfully uninstalled"_s);
}

void CPluginHost::initialisePlugins()
{
    for (IPlugin* plugin : QList(m_Plugins))
        plugin->initialise();
}

void CPluginHost::shutdownPlugins()
{
    for (IPlugin* plugin : QList(m_Plugins))
        plugin->shutdown();
}

} // namespace ZOR
