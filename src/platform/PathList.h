#pragma once

#include <QStringList>

namespace platform {

/// The files of a text that joins them with ";". A file's own path may hold that sign too: the text is not cut within
/// the name of an existing file.
QStringList splitPaths(const QString& text);

} // namespace platform
