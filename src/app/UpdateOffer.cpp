/*
 * Decides whether to offer the update noted by an earlier run, and hands over to the updater if
 * the user agrees. The settings carry the offer from one run to the next.
 */
#include "app/UpdateOffer.h"

#include "app/CheckUpdateThread.h"
#include "net/Deliveries.h"
#include "net/VersionFile.h"
#include "platform/Folders.h"
#include "platform/Settings.h"
#include "ui/common/InformationDlg.h"

#include <QProcess>

using platform::setting::kNeedUpdate;
using platform::setting::kOfferedVersion;

bool isUpdateWaiting()
{
    platform::CSettings settings;
    if (!settings.contains(kNeedUpdate))
        settings.setValue(kNeedUpdate, false);
    // Another user may have installed it meanwhile.
    const bool isNewer =
        !settings.contains(kOfferedVersion) || settings.value(kOfferedVersion).toUInt() > net::get_current_version();
    // With 7 offered and 7 installed the offer lapses. With no version noted, kNeedUpdate and
    // canInstall decide alone.
    return settings.value(kNeedUpdate).toBool() && isNewer && net::canInstall();
}

bool offerUpdate(checkUpdateThread& updateCheck)
{
    if (!CInformationDlg::ask(nullptr, kNoteUpdate))
        return false;
    // It may be installing a new updater, or about to renew the offer.
    updateCheck.cancel();
    if (!QProcess::startDetached(platform::programPath("update"), {}, platform::programPath()))
        return false;
    // The check has ended by now, so it cannot set this to true again.
    platform::CSettings().setValue(kNeedUpdate, false);
    return true;
}
