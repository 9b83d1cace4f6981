#pragma once

#include <QtGlobal>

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

/// A socket that is connected to an IPv4 address, or -1. While it tries, it asks every now and then whether to give up.
qintptr connectTo(quint32 address, quint16 port, const std::function<bool()>& givesUp);

} // namespace platform
