#include "updater/Install.h"

#include "net/Deliveries.h"
#include "platform/Folders.h"
#include "platform/SafeFile.h"
#include "updater/Packet.h"

#include <QDir>

#include <map>

namespace updater {
namespace {

/// Whether no symbolic link on the way to `name` leads out of `root`.
bool staysInside(const QDir& root, const QString& name)
{
    QString path = root.path();
    for (const QString& step : name.split('/')) {
        path += '/' + step;
        const QFileInfo entry(path);
        if (entry.isSymLink() && !entry.canonicalFilePath().startsWith(root.canonicalPath() + '/'))
            return false;
    }
    return true;
}

/// What the record's file is to hold.
std::optional<QByteArray> contentsAfter(const SRecord& record, const QString& path)
{
    if (!record.modifies)
        return record.contents;
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    QByteArray contents = file.readAll();
    if (contents.size() != file.size())
        return {};
    ExecPatch(contents, record.chunks);
    return contents;
}

bool deliversTheScriptLeft(const QDir& root, const std::vector<SRecord>& records)
{
    const QString path = platform::programPath(net::kSpecialScript);
    QFile left(path);
    return left.open(QIODevice::ReadOnly) &&
           std::ranges::any_of(records, [&, script = left.readAll()](const auto& record) {
               return !record.modifies && root.filePath(record.name) == path && record.contents == script;
           });
}

bool applyRecords(const QDir& root, std::vector<SRecord> records, const StatusCallback& report)
{
    std::map<QString, QByteArray> deliveries;
    const auto apply = [&](const SRecord& record) {
        report(record.modifies ? kStepModifying : kStepAdding);
        const QString path = root.filePath(record.name);
        const auto contents = contentsAfter(record, path);
        if (!contents || !root.mkpath(QFileInfo(path).path()) || !platform::writeFileSafely(path, *contents))
            return false;
        for (const char* name : {net::kSpecialScript, net::kNewUpdater}) {
            if (!record.modifies && path == platform::programPath(name))
                deliveries[name] = *contents;
        }
        return true;
    };
    const auto vouch = [](const auto& file) { return net::vouchFor(file.first, file.second); };

    // A packet is tried again only while the version is the old one, so nothing that can fail comes after that file.
    const QString versionFile = QFileInfo(platform::configPath("version.cfg")).canonicalFilePath();
    const auto versionRecords = std::stable_partition(records.begin(), records.end(), [&](const SRecord& record) {
        return QFileInfo(root.filePath(record.name)).canonicalFilePath() != versionFile;
    });
    if (std::all_of(records.begin(), versionRecords, apply) && std::ranges::all_of(deliveries, vouch) &&
        std::all_of(versionRecords, records.end(), apply))
        return true;

    for (const auto& file : deliveries)
        net::withdraw(file.first);
    return false;
}

} // namespace

bool ExecUpdate(QByteArrayView packet, net::VERSION version, const StatusCallback& report)
{
    report(kStepChecking);
    if (!hasValidHeader(packet, version))
        return false;
    report(kStepUnpacking);
    const auto unpacked = unpack(packet);
    if (!unpacked)
        return false;
    report(kStepUnpacked);

    const QDir root(platform::programPath(".."));
    auto records = readRecords(*unpacked);
    if (!records ||
        !std::ranges::all_of(*records, [&](const SRecord& record) { return staysInside(root, record.name); }))
        return false;
    // The script of this very packet, left by an interrupted try, comes again and runs once all is in place.
    if (deliversTheScriptLeft(root, *records))
        net::withdraw(net::kSpecialScript);
    // What else an interrupted update has left is older than this packet's files, and must not replace them later.
    net::finishUpdate();
    if (!applyRecords(root, std::move(*records), report))
        return false;
    net::finishUpdate();
    return true;
}

} // namespace updater
