#include "app/CheckUpdateThread.h"

#include "net/Deliveries.h"
#include "net/Download.h"
#include "net/PatchList.h"
#include "platform/Folders.h"
#include "platform/Settings.h"

#include <QFileInfo>

EUpdateCheck BeginUpdateDetected()
{
    using namespace std::chrono_literals;

    net::installPendingUpdater();
    net::runPendingScript();

    if (!QFileInfo(platform::configPath("version.cfg")).isReadable())
        return EUpdateCheck::NoVersionFile;
    const net::VERSION installed = net::get_current_version();
    if (installed == 0)
        return EUpdateCheck::NoInstalledVersion;

    std::string list;
    const auto result = net::http_download(net::get_setting("UpdateURL"), list,
                                           {.budget = 5s, .connectTimeout = 1s, .longestSilence = 5s});
    // The list only leads to the offer; the updater verifies it.
    const bool isNewer =
        result == net::kHttpOk && net::isPatchList(list) && !net::create_patch_list(installed, list).empty();
    return isNewer ? EUpdateCheck::NewerVersion : EUpdateCheck::UpToDate;
}

checkUpdateThread::~checkUpdateThread()
{
    wait();
}

void checkUpdateThread::run()
{
    if (BeginUpdateDetected() == EUpdateCheck::NewerVersion)
        platform::CSettings().setValue(platform::setting::kNeedUpdate, true);
}
