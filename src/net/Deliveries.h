#pragma once

#include <QByteArray>
#include <QString>

/// The two files beside the programs that are acted on after a packet has delivered them. Finding one there is not
/// enough: the updater vouches for its contents once a verified packet has been applied whole.
namespace net {

inline constexpr const char* kSpecialScript = "Special.bat";
inline constexpr const char* kNewUpdater = "tmp.app";

/// Notes, in the user's own folder, what the file `name` must hold.
[[nodiscard]] bool vouchFor(const QString& name, const QByteArray& contents);

/// Takes that back.
void withdraw(const QString& name);

/// Puts a new updater that was vouched for in the place of the old one. Then runs a script that was vouched for, once,
/// and deletes it.
void finishUpdate();

/// Runs each line as a shell command in the programs' folder, whatever became of the line before.
/// The command word "del" stands for "rm".
void excute_cmd(const QByteArray& script);

} // namespace net
