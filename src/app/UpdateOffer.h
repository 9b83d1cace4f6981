#pragma once

class checkUpdateThread;

/// Whether an earlier run has found a newer version, and this user can install it. The first start writes down that
/// none has.
bool isUpdateWaiting();

/// Asks whether to update now and, on Yes, ends `updateCheck` and hands over to the updater. True when the updater
/// runs and this program must end. Otherwise the offer stands, and comes again at the next start.
bool offerUpdate(checkUpdateThread& updateCheck);
