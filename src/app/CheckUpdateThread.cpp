#include "app/CheckUpdateThread.h"

#include "net/Deliveries.h"
#include "net/Download.h"
#include "net/PatchList.h"
#include "platform/FolderLock.h"
#include "platform/Folders.h"
#include "platform/Settings.h"

#include <QFileInfo>

namespace {

void finishInterruptedUpdate(const std::atomic<bool>* cancel)
{
    if (!net::isUpdateUnfinished() || !net::canInstall())
        return;
    const platform::CFolderLock installation(platform::programPath(".."));
    // What cannot be finished now waits for the next start.
    if (installation.isHeld())
        std::ignore = net::finishUpdate(cancel);
}

} // namespace

EUpdateCheck BeginUpdateDetected(const std::atomic<bool>* cancel)
{
    using namespace std::chrono_literals;

    finishInterruptedUpdate(cancel);

    if (!QFileInfo(platform::configPath("version.cfg")).isReadable())
        return EUpdateCheck::NoVersionFile;
    const net::VERSION installed = net::get_current_version();
    if (installed == 0)
        return EUpdateCheck::NoInstalledVersion;
    const std::string address = net::get_setting("UpdateURL");
    if (address.empty())
        return EUpdateCheck::UpToDate;

    std::string list;
    const auto result =
        net::http_download(address, list, {.budget = 5s, .connectTimeout = 1s, .longestSilence = 5s, .cancel = cancel});
    // The list only leads to the offer; the updater verifies it.
    if (result != net::kHttpOk || !net::isPatchList(list))
        return EUpdateCheck::NoAnswer;
    return net::create_patch_list(installed, list).empty() ? EUpdateCheck::UpToDate : EUpdateCheck::NewerVersion;
}

checkUpdateThread::~checkUpdateThread()
{
    cancel();
}

void checkUpdateThread::cancel()
{
    m_bCancelled = true;
    wait();
}

void checkUpdateThread::run()
{
    const EUpdateCheck found = BeginUpdateDetected(&m_bCancelled);
    if (found == EUpdateCheck::NewerVersion || found == EUpdateCheck::UpToDate)
        platform::CSettings().setValue(platform::setting::kNeedUpdate, found == EUpdateCheck::NewerVersion);
}
