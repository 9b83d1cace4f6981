/*
 * Works out whether a newer version can be had and writes the answer to the settings. The thread's
 * run passes its own cancel flag to BeginUpdateDetected, which first tries to complete an
 * interrupted update, then builds packets from the installed version and the downloaded patch
 * list. Cancelling sets that flag before it waits, so that the wait can be short.
 */
#include "app/CheckUpdateThread.h"

#include "net/Deliveries.h"
#include "net/Download.h"
#include "net/PatchList.h"
#include "platform/FolderLock.h"
#include "platform/Folders.h"
#include "platform/Settings.h"

#include <QFileInfo>

#include <algorithm>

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

EUpdateCheck BeginUpdateDetected(const std::atomic<bool>* cancel, net::VERSION* newest)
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
    const auto packets = net::create_patch_list(installed, list);
    if (packets.empty())
        return EUpdateCheck::UpToDate;
    // The packets are not empty here, which std::ranges::max requires. Versions 5, 7 and 6 give 7.
    if (newest)
        *newest = std::ranges::max(packets, {}, &net::UpdatePacket::version).version;
    return EUpdateCheck::NewerVersion;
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
    net::VERSION newest = 0;
    const EUpdateCheck found = BeginUpdateDetected(&m_bCancelled, &newest);
    // Without a clear answer the settings stay as they are, so an offer noted by an earlier run
    // survives a failed download.
    if (found != EUpdateCheck::NewerVersion && found != EUpdateCheck::UpToDate)
        return;
    platform::CSettings settings;
    settings.setValue(platform::setting::kNeedUpdate, found == EUpdateCheck::NewerVersion);
    // Still 0 when up to date, and then the version noted before is kept.
    if (newest > 0)
        settings.setValue(platform::setting::kOfferedVersion, newest);
}
