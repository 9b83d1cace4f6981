#pragma once

#include <QtGlobal>

namespace platform {

/// Whether the process at the other end of a connected local socket runs as this user.
bool isPeerSameUser(qintptr socket);

} // namespace platform
