#pragma once

class QString;

namespace ZOR {

/// How the nodes store their paths.
QString relativeToCurrentFolder(const QString& text);

} // namespace ZOR
