#include "app/UpdateOffer.h"

#include "app/CheckUpdateThread.h"
#include "platform/Folders.h"
#include "platform/Settings.h"
#include "ui/common/InformationDlg.h"

#include <QFileInfo>
#include <QProcess>

using platform::setting::kNeedUpdate;

namespace {

/// Whether this user can write what every update writes.
bool canInstall()
{
    const auto isWritable = [](const QString& path) { return QFileInfo(path).isWritable(); };
    const QStringList written{platform::programPath(".."), platform::programPath(), platform::configPath(),
                              platform::configPath("version.cfg")};
    // The updater makes this one, unless an administrator's failed try was first.
    const QString packets = platform::programPath("../download");
    return std::ranges::all_of(written, isWritable) && (!QFileInfo::exists(packets) || isWritable(packets));
}

} // namespace

bool isUpdateWaiting()
{
    platform::CSettings settings;
    if (!settings.contains(kNeedUpdate))
        settings.setValue(kNeedUpdate, false);
    return settings.value(kNeedUpdate).toBool() && canInstall();
}

bool offerUpdate(checkUpdateThread& updateCheck)
{
    if (!CInformationDlg::ask(nullptr, kNoteUpdate))
        return false;
    // It may be installing a new updater, or about to renew the offer.
    updateCheck.cancel();
    if (!QProcess::startDetached(platform::programPath("update"), {}, platform::programPath()))
        return false;
    platform::CSettings().setValue(kNeedUpdate, false);
    return true;
}
