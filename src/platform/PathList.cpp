#include "platform/PathList.h"

#include <QFileInfo>

namespace platform {

QStringList splitPaths(const QString& text)
{
    const QStringList parts = text.split(u';');
    QStringList paths;
    for (qsizetype first = 0; first < parts.size();) {
        qsizetype count = parts.size() - first;
        // The longest, so that "a;b.jpg" is found although there may be a file "a".
        while (count > 1 && !QFileInfo(parts.sliced(first, count).join(u';')).isFile())
            --count;
        paths << parts.sliced(first, count).join(u';');
        first += count;
    }
    return paths;
}

} // namespace platform
