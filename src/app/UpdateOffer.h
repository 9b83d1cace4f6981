#pragma once

class QThread;

/// Whether an earlier run has found a newer version. The first start writes down that none has.
bool isUpdateWaiting();

/// Asks whether to update now and, on Yes, hands over to the updater once `updateCheck` has ended. True when the
/// updater runs and this program must end. Otherwise the offer stands, and comes again at the next start.
bool offerUpdate(QThread& updateCheck);
