#pragma once

#include <QByteArray>

#include <atomic>

/// What a packet has delivered to be acted on once it is applied whole: the commands of its script, and before them one
/// that installs a new updater. They wait in a file of the installation, so that the next start of either program can
/// go on with them after an interruption. Whoever calls this holds the installation's `platform::CFolderLock`.
namespace net {

inline constexpr const char* kSpecialScript = "Special.bat";
inline constexpr const char* kNewUpdater = "tmp.app";

struct SDeliveries
{
    QByteArray script = {};
    /// Whether "tmp.app" is to replace "update".
    bool hasUpdater = false;
};

/// Leaves the deliveries to `finishUpdate`. That forgets them unless config/version.cfg, the last file of a packet to
/// be written, holds `versionFile` by then. When this returns true, the disk has all that was written before.
[[nodiscard]] bool leaveToFinish(const SDeliveries& deliveries, const QByteArray& versionFile);

/// Whether this user can write what every update writes.
[[nodiscard]] bool canInstall();

/// Whether `finishUpdate` may have something to do. This needs no lock.
[[nodiscard]] bool isUpdateUnfinished();

/// Runs the commands that have not ended yet, each in the programs' folder and whatever became of the one before.
/// After a `cancel` it returns at once, and the next call awaits the command that is running. False while something is
/// left.
[[nodiscard]] bool finishUpdate(const std::atomic<bool>* cancel = nullptr);

} // namespace net
