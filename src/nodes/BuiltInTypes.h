#pragma once

#include "engine/Base.h"

namespace ZOR {

/// The factories of the image entity and of every node kind, in the order of their type ids.
std::span<const FactoryMaker> builtInTypes();

} // namespace ZOR

extern "C" {

/// A new engine instance that knows the built-in types. The last argument is not used. Never null.
[[nodiscard]] ZOR::CBase* ZOR_CreateBase(const QString& configFile, const QMap<QString, QString>& options = {},
                                         const QString& dumpFile = {});
/// Null is ignored.
void ZOR_ReleaseBase(ZOR::CBase* base);
}
