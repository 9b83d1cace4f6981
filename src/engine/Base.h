#pragma once

#include "engine/Log.h"

#include <QMap>
#include <QVariant>

#include <memory>
#include <span>

namespace ZOR {

class CBase;
class CBaseObjectFactory;
class CCodecSession;
class CConsole;
class CObjectManager;
class CPluginHost;
class CShellSystem;
class IPlugin;

/// With this key among its options, an instance prints nothing, not even its greeting.
inline constexpr const char* kSilentOption = "Silent";

using FactoryMaker = std::unique_ptr<CBaseObjectFactory> (*)(CBase* engine);

template <typename Factory>
std::unique_ptr<CBaseObjectFactory> makeFactory(CBase* engine)
{
    return std::make_unique<Factory>(engine);
}

/// An engine instance: a configuration, a log, a console, plug-ins and, once initialised, a scene.
/// Hosts make one with ZOR_CreateBase. One thread at a time may use it; instances are independent.
class CBase
{
public:
    /// A missing configuration file is an empty one. `builtInTypes` must outlive the instance; they take the
    /// type ids after the engine's own four, in order.
    CBase(const QString& configFile, const QMap<QString, QString>& options,
          std::span<const FactoryMaker> builtInTypes = {});
    virtual ~CBase();
    Q_DISABLE_COPY_MOVE(CBase)

    /// Makes the scene manager, unless one was made beforehand. The shell must outlive the instance.
    bool initialise(CShellSystem* shell);
    void shutdown();
    bool isInitialised() const { return m_bInitialised; }

    QVariant getConfigValue(const QString& group, const QString& key, const QVariant& fallbackValue = {}) const;
    /// Holds for this instance only. The file is never written.
    void setConfigValue(const QString& group, const QString& key, const QVariant& value);

    const QString& getVersion() const { return m_sVersion; }
    CShellSystem* getShellSystem() const { return m_pShellSystem; }
    std::span<const FactoryMaker> getBuiltInTypes() const { return m_BuiltInTypes; }
    void setObjectManager(CObjectManager* manager) { m_pObjectMgr = manager; }

    /// For a plug-in library's start and stop functions. The plug-in stays the library's.
    void installPlugin(IPlugin* plugin);
    void uninstallPlugin(IPlugin* plugin);
    bool hasPlugin(IPlugin* plugin) const;
    /// Stops the library of that full path.
    void unloadPlugin(const QString& name);

    const std::unique_ptr<CLog> m_pLog;
    const std::unique_ptr<CConsole> m_pConsole;
    /// Never null between `initialise` and `shutdown`.
    CObjectManager* m_pObjectMgr = nullptr;

private:
    void loadPlugins();

    QString m_sVersion;
    /// Values by "group/key".
    QVariantMap m_Config;
    QMap<QString, QString> m_Options;
    std::span<const FactoryMaker> m_BuiltInTypes;
    std::unique_ptr<CPluginHost> m_pPlugins;
    std::unique_ptr<CCodecSession> m_pCodecSession;
    std::unique_ptr<CObjectManager> m_pOwnedObjectMgr;
    CShellSystem* m_pShellSystem = nullptr;
    bool m_bInitialised = false;
};

} // namespace ZOR
