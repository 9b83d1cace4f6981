/*
 * Turns a packet into changed files. The whole packet is checked, unpacked and parsed in memory
 * before the first write, so a malformed one is refused while the installation is untouched.
 * Records are then applied in packet order, except that those for the version file come last, and
 * work left to finish is handed over just before that file is written.
 */
#include "updater/Install.h"

#include "net/Deliveries.h"
#include "platform/Folders.h"
#include "platform/SafeFile.h"
#include "updater/Packet.h"

#include <QDir>

namespace updater {
namespace {

/// Whether no symbolic link on the way to `name` leads out of `root`.
bool staysInside(const QDir& root, const QString& name)
{
    // Each prefix is looked at in turn: for "a/b/c" these are a, a/b and a/b/c below the root. The
    // slash after the root keeps a sibling such as "app2" from passing for "app". A dangling link
    // has an empty canonical path and is refused too.
    QString path = root.path();
    for (const QString& step : name.split('/')) {
        path += '/' + step;
        const QFileInfo entry(path);
        if (entry.isSymLink() && !entry.canonicalFilePath().startsWith(root.canonicalPath() + '/'))
            return false;
    }
    return true;
}

std::optional<QByteArray> contentsOf(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    QByteArray contents = file.readAll();
    // `readAll` returns what it got even after a read error, so a short result counts as a
    // failure.
    return contents.size() == file.size() ? std::optional(contents) : std::nullopt;
}

/// Makes of a file's contents what the record wants them to be.
void change(QByteArray& contents, const SRecord& record)
{
    if (record.modifies)
        ExecPatch(contents, record.chunks);
    else
        contents = record.contents;
}

bool applyRecords(const QDir& root, std::vector<SRecord> records, const StatusCallback& report)
{
    net::SDeliveries deliveries;
    const auto apply = [&](const SRecord& record) {
        report(record.modifies ? kStepModifying : kStepAdding);
        const QString path = root.filePath(record.name);
        // A script delivered whole is not written among the files; its contents go to
        // `leaveToFinish` instead.
        if (!record.modifies && path == platform::programPath(net::kSpecialScript)) {
            deliveries.script = record.contents;
            return true;
        }
        deliveries.hasUpdater |= !record.modifies && path == platform::programPath(net::kNewUpdater);
        // A record that modifies needs a readable file to start from, while one that adds starts
        // empty and replaces whatever is there.
        auto contents = record.modifies ? contentsOf(path) : QByteArray();
        if (!contents)
            return false;
        change(*contents, record);
        return root.mkpath(QFileInfo(path).path()) && platform::writeFileSafely(path, *contents);
    };

    // A packet is tried again only while the version is the old one, so that file is written once all else is done.
    const QString versionPath = QFileInfo(platform::configPath("version.cfg")).canonicalFilePath();
    // Canonical paths are compared because the same file can be reached through a link or "..".
    // The partition is stable, as later records may build on earlier ones.
    const auto versionRecords = std::stable_partition(records.begin(), records.end(), [&](const SRecord& record) {
        return QFileInfo(root.filePath(record.name)).canonicalFilePath() != versionPath;
    });
    // Read before any record is applied, so an unreadable version file stops the update with
    // nothing changed.
    auto versionFile = contentsOf(versionPath);
    if (!versionFile || !std::all_of(records.begin(), versionRecords, apply))
        return false;
    // Several records for the version file add up in memory and lead to a single write.
    std::for_each(versionRecords, records.end(), [&](const SRecord& record) { change(*versionFile, record); });
    // The order matters: if leaving the work to finish fails, the old version stays on disk and
    // the packet can be tried again.
    return net::leaveToFinish(deliveries, *versionFile) &&
           (versionRecords == records.end() || platform::writeFileSafely(versionPath, *versionFile));
}

} // namespace

bool ExecUpdate(QByteArrayView packet, net::VERSION version, const StatusCallback& report)
{
    report(kStepChecking);
    // `unpack` relies on this check for the header's length and the size it allocates.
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
    // Finishing starts only once every file, the version file included, has been written.
    return applyRecords(root, std::move(*records), report) && net::finishUpdate();
}

} // namespace updater
