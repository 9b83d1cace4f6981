#pragma once

#include <QString>

namespace ZOR {

/// What a plug-in library's `ZORGetVersion` must return.
constexpr int kPluginVersion = 0x800;

/// An extension that a library installs with CBase::installPlugin from its `ZORStartPlugin`.
class IPlugin
{
public:
    virtual ~IPlugin() = default;
    virtual const QString& getName() const = 0;
    virtual bool install() = 0;
    /// The scene manager exists by now: this is where to register factories and serializers.
    virtual bool initialise() = 0;
    virtual void shutdown() = 0;
    virtual void uninstall() = 0;
};

} // namespace ZOR
