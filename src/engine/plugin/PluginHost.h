#pragma once

#include "engine/plugin/DynLibManager.h"

#include <QVector>

namespace ZOR {

class IPlugin;

/// Starts and stops an engine instance's plug-in libraries, and keeps the plug-ins that they install.
class CPluginHost : public CIPEElement
{
public:
    explicit CPluginHost(CBase* base) : CIPEElement(base), m_Libraries(base) {}

    /// Starts the library at that path below the current folder. Refusals are logged.
    void loadPlugin(const QString& file);
    void unloadPlugin(const QString& name);
    /// Stops every library, then uninstalls the plug-ins that they left.
    void unloadPlugins();

    void installPlugin(IPlugin* plugin);
    void uninstallPlugin(IPlugin* plugin);
    bool hasPlugin(IPlugin* plugin) const { return m_Plugins.contains(plugin); }
    void initialisePlugins();
    void shutdownPlugins();

private:
    bool start(CDynLib& library, const QString& file);
    void stop(CDynLib* library);

    CDynLibManager m_Libraries;
    QVector<CDynLib*> m_StartedLibraries;
    QVector<IPlugin*> m_Plugins;
};

} // namespace ZOR
