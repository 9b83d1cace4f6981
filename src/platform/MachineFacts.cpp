#include "platform/MachineFacts.h"

#include <QDir>
#include <QNetworkInterface>
#include <QThread>

#include <algorithm>
#include <sys/syscall.h>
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

bool isKeptByDisk(const char* threadName)
{
    constexpr int kLooks = 10;
    constexpr int kPauseMs = 20;
    const QDir threads("/proc/self/task");
    const auto factOf = [&](const QString& id, const char* fact) {
        QFile file(threads.filePath(id + fact));
        return file.open(QIODevice::ReadOnly) ? file.readAll().trimmed() : QByteArray();
    };
    // A thread that has nothing to do waits in a futex, and one that works is "running".
    const QByteArray idle = QByteArray::number(SYS_futex) + ' ';
    const auto waits = [&](const QString& id) {
        const QByteArray call = factOf(id, "/syscall");
        return factOf(id, "/comm") == threadName && !call.isEmpty() && !call.startsWith(idle) && call != "running";
    };
    for (int look = 0; look < kLooks; ++look) {
        if (std::ranges::none_of(threads.entryList(QDir::Dirs | QDir::NoDotAndDotDot), waits))
            return false;
        QThread::msleep(kPauseMs);
    }
    return true;
}

} // namespace platform
