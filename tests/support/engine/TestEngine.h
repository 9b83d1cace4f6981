#pragma once

#include "engine/Base.h"
#include "engine/ShellSystem.h"
#include "engine/scene/ObjectManager.h"
#include "support/Files.h"

#include <mutex>

namespace test {

/// Keeps what a log says. Any thread may log.
class CLogRecorder : public ZOR::ILogListener
{
public:
    void messageLogged(const QString& message, ZOR::ELogMessageLevel level, int channel, const QString&) override;

    /// The ordinary messages of at least that level.
    QStringList messages(ZOR::ELogMessageLevel least = ZOR::ELogMessageLevel::Information) const;
    /// The percentages reported on the channel.
    QList<int> progress(int channel) const;
    void clear();

private:
    struct SEntry
    {
        QString text;
        ZOR::ELogMessageLevel level;
        int channel;
    };

    mutable std::mutex m_mutex;
    QList<SEntry> m_entries;
};

/// Drops what is printed on standard output for as long as it lives.
class CSilentOutput
{
public:
    CSilentOutput();
    ~CSilentOutput();
    Q_DISABLE_COPY_MOVE(CSilentOutput)

private:
    int m_savedOutput;
};

/// An initialised, silent engine with an empty scene. Its log starts empty.
class CTestEngine
{
public:
    explicit CTestEngine(std::span<const ZOR::FactoryMaker> types = {}, const QString& configFile = {});
    virtual ~CTestEngine();

    ZOR::CBase& base() const { return *m_base; }
    ZOR::CObjectManager& scene() const { return *m_base->m_pObjectMgr; }

    /// Creates an object as a project file would: no setter runs. `add<CRotate>("Rotate", "Turn", {{"angle_value",
    /// 90}})`
    template <typename T = ZOR::CBaseObject>
    T& add(const QString& typeName, const QString& name, ZOR::PropertyMap values = {},
           ZOR::CBaseObject* parent = nullptr)
    {
        return dynamic_cast<T&>(addObject(typeName, name, std::move(values), parent));
    }

    /// Loads "project.zor" in `folder` with these elements inside its root, and returns loadScene's result.
    int load(const QByteArray& elements = {});

    CLogRecorder log;
    CTemporaryFolder folder;

private:
    ZOR::CBaseObject& addObject(const QString& typeName, const QString& name, ZOR::PropertyMap values,
                                ZOR::CBaseObject* parent);

    std::unique_ptr<ZOR::CShellSystem> m_shell;
    std::unique_ptr<ZOR::CBase> m_base;
};

} // namespace test
