#pragma once

#include "client/WorkerResult.h"
#include "engine/image/ImageEntity.h"
#include "platform/Assert.h"

#include <memory>

namespace ZOR {

class CBase;
class CLog;
class CShellSystem;

/// The names under which the pipeline projects keep their first and their last picture.
inline constexpr const char* kSourceName = "SourceImageEntity";
inline constexpr const char* kOutputName = "OutputImageEntity";
inline constexpr const char* kMergeName = "MergeResultImageEntity";

/// An engine with its pipeline project loaded. The projects ship with the program, so a missing object is a
/// broken installation and stops it. One thread at a time may use it.
class CEngineHost
{
public:
    enum class ELogEcho { Silent, Printed };

    /// `configName` is a file of the resource folder, such as "browse.cfg".
    explicit CEngineHost(const QString& configName, ELogEcho echo = ELogEcho::Silent);
    ~CEngineHost();

    CBase& base() const { return *m_pBase; }
    CLog& log() const;

    template <typename Object = CBaseObject>
    Object& object(const QString& name) const
    {
        auto* pObject = dynamic_cast<Object*>(&findObject(name));
        SOLVANE_ASSERT(pObject);
        return *pObject;
    }

    CImageEntity& entity(const QString& name) const { return object<CImageEntity>(name); }

    /// Runs the chain that begins at `entry`. It has failed when any node has, in this run.
    SOutcome run(CBaseObject& entry);

private:
    struct SRelease
    {
        void operator()(CBase* base) const;
    };

    CBaseObject& findObject(const QString& name) const;

    std::unique_ptr<CShellSystem> m_pShellSystem;
    std::unique_ptr<CBase, SRelease> m_pBase;
};

/// A property that the node is known to have.
template <typename T>
TProperty<T>& propertyOf(const CBaseObject& node, const QString& key)
{
    TProperty<T>* pProperty = node.findProperty<T>(key);
    SOLVANE_ASSERT(pProperty);
    return *pProperty;
}

/// Sets a property without running the node, which is enabled afterwards.
template <typename T>
void setQuietly(CBaseObject& node, const QString& key, const T& value)
{
    node.enableWork(false);
    propertyOf<T>(node, key).set(value);
    node.enableWork(true);
}

/// Empties an entity, and sets the size at which a region maker will fill it.
void prepareTarget(CImageEntity& entity, QSize size);

inline QSize sizeOf(const CImageEntity& entity)
{
    const auto lock = entity.lock();
    return {entity.getWidth(), entity.getHeight()};
}

} // namespace ZOR
