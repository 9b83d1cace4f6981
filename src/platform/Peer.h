#pragma once

#include <QDeadlineTimer>

#include <functional>
#include <string>
#include <vector>

/// What a socket needs to know of the other end. Any thread may ask.
namespace platform {

/// Whether the process at the other end of a connected local socket runs as this user.
bool isPeerSameUser(qintptr socket);

/// The IPv4 addresses of a host, the best one first, or none. Without a network it can take half a minute, and nothing
/// ends it sooner.
std::vector<quint32> findHost(const std::string& name);

/// A socket that is connected to one of a host's IPv4 addresses, or -1. They are tried in their order, and share the
/// time until the deadline, so that a silent one does not use it up. Every now and then it asks whether to give up.
qintptr connectTo(const std::vector<quint32>& addresses, quint16 port, QDeadlineTimer deadline,
                  const std::function<bool()>& givesUp);

} // namespace platform
