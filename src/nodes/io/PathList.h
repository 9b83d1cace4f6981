#pragma once

#include "platform/PathList.h"

namespace ZOR {

using platform::splitPaths;

/// How the nodes store their paths.
QString relativeToCurrentFolder(const QString& text);

} // namespace ZOR
