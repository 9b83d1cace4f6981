#pragma once

#include "net/VersionFile.h"
#include "updater/Status.h"

#include <QByteArrayView>

namespace updater {

/// Applies a packet, whose signature the caller has verified, to the installation, on which nothing may be left to
/// finish. Then installs the updater and runs the script that it delivered. A malformed packet changes nothing; when a
/// write fails, the records before it stay applied, but the version file, which is written last, is still the old one.
bool ExecUpdate(QByteArrayView packet, net::VERSION version, const StatusCallback& report);

} // namespace updater
