#include "app/UpdateOffer.h"

#include "platform/Folders.h"
#include "platform/Settings.h"
#include "ui/common/InformationDlg.h"

#include <QProcess>
#include <QThread>

using platform::setting::kNeedUpdate;

bool isUpdateWaiting()
{
    platform::CSettings settings;
    if (!settings.contains(kNeedUpdate))
        settings.setValue(kNeedUpdate, false);
    return settings.value(kNeedUpdate).toBool();
}

bool offerUpdate(QThread& updateCheck)
{
    if (!CInformationDlg::ask(nullptr, kNoteUpdate))
        return false;
    // The check may be installing a new updater, or about to renew the offer.
    updateCheck.wait();
    if (!QProcess::startDetached(platform::programPath("update"), {}, platform::programPath()))
        return false;
    platform::CSettings().setValue(kNeedUpdate, false);
    return true;
}
