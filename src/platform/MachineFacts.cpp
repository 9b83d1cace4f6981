#include "platform/MachineFacts.h"

#include <QFile>
#include <QNetworkInterface>

#include <unistd.h>

namespace platform {

QString GetMacAddress()
{
    const QList<QNetworkInterface> interfaces = QNetworkInterface::allInterfaces();
    if (interfaces.size() < 2)
        return {};
    for (const QNetworkInterface& candidate : interfaces) {
        if (candidate.name() == "en0")
            return candidate.hardwareAddress();
    }
    return interfaces[1].hardwareAddress();
}

QString GetCpuId()
{
    QFile file("/proc/cpuinfo");
    if (!file.open(QIODevice::ReadOnly))
        return {};
    // The file claims to be empty, so its end shows only as an empty read.
    for (QByteArray line = file.readLine(); !line.isEmpty(); line = file.readLine()) {
        if (line.startsWith("model name"))
            return QString::fromUtf8(line.mid(line.indexOf(':') + 1).trimmed());
    }
    return {};
}

long getMemSize()
{
    constexpr long kBytesPerMebibyte = 1024L * 1024;
    return ::sysconf(_SC_PHYS_PAGES) * ::sysconf(_SC_PAGESIZE) / kBytesPerMebibyte;
}

bool isSuperuser()
{
    return ::geteuid() == 0;
}

} // namespace platform
