#include "updater/UpdateFlow.h"

#include "net/Deliveries.h"
#include "net/Download.h"
#include "net/PatchList.h"
#include "platform/Folders.h"
#include "platform/SafeFile.h"
#include "updater/Install.h"
#include "updater/Packet.h"

#include <QDir>

namespace updater {
namespace {

using namespace std::chrono_literals;

class CUpdateFlow
{
public:
    CUpdateFlow(const StatusCallback& report, const std::atomic<bool>& cancel) : m_report(report), m_cancel(cancel) {}

    unsigned run(bool mayInstall)
    {
        m_report(kStepStart);
        if (mayInstall && !net::finishUpdate(&m_cancel))
            return m_cancel ? kResultCancelled : kResultNotStored;
        const net::VERSION installed = net::get_current_version();
        if (installed == 0)
            return kResultUpToDate;

        m_report(kStepPatchList);
        std::string list;
        if (const unsigned result = fetchPatchList(list))
            return result;
        const auto packets = net::create_patch_list(installed, list);
        if (packets.empty())
            return kResultUpToDate;
        if (!net::risesStrictly(packets))
            return kResultBadList;
        if (!mayInstall)
            return kResultNotStored;

        m_report(kStepNewVersion);
        // What is applied is the very bytes that were verified, not the stored file.
        std::vector<std::string> verified;
        for (const net::UpdatePacket& packet : packets) {
            if (const unsigned result = fetchPacket(packet, verified.emplace_back()))
                return result;
        }

        m_report(kStepDownloaded);
        for (size_t index = 0; index < packets.size(); ++index) {
            if (!ExecUpdate(verified[index], packets[index].version, m_report))
                return kResultBadPacket;
        }
        return kResultSuccess;
    }

private:
    net::SDownloadOptions textOptions() const { return {.budget = 10s, .cancel = &m_cancel}; }

    /// Fetches an address and the signature beside it. The result is `ifForged` unless that is the maintainer's.
    unsigned fetchSigned(const std::string& url, std::string& bytes, const net::SDownloadOptions& options,
                         EResult ifForged) const
    {
        if (const unsigned result = net::http_download(url, bytes, options))
            return result;
        std::string signature;
        if (const unsigned result = net::http_download(url + ".sig", signature, textOptions()))
            return result;
        return isSignedBy(net::get_setting("UpdateKey"), bytes, signature) ? kResultSuccess : ifForged;
    }

    unsigned fetchPatchList(std::string& list) const
    {
        constexpr int kAttempts = 4;
        unsigned result = kResultBadList;
        for (int attempt = 0; attempt < kAttempts && result != kResultSuccess; ++attempt) {
            if (m_cancel)
                return kResultCancelled;
            result = fetchSigned(net::get_setting("UpdateURL"), list, textOptions(), kResultBadList);
        }
        // Packets are signed with the same key, and one would read as a list of nothing newer.
        return result == kResultSuccess && !net::isPatchList(list) ? kResultBadList : result;
    }

    unsigned fetchPacket(const net::UpdatePacket& packet, std::string& bytes) const
    {
        const QString name = QString::fromStdString(net::get_filename_from_url(packet.url));
        if (name.isEmpty())
            return kResultNoFileName;

        m_report(kStepDownloading);
        const net::SDownloadOptions options{.budget = 500s,
                                            .largestBody = kLargestSize,
                                            .isPacket = true,
                                            .progress = [&](unsigned percent) { m_report(percent << kPercentShift); },
                                            .cancel = &m_cancel};
        if (const unsigned result = fetchSigned(packet.url, bytes, options, kResultBadPacket))
            return result;
        // The signed header names the version, so an old packet cannot be passed off as a new one.
        if (!hasValidHeader(bytes, packet.version))
            return kResultBadPacket;

        // Not QDir::filePath, to which a name that starts with a colon is absolute.
        const QString folder = platform::programPath("../download");
        return QDir().mkpath(folder) && platform::writeFileSafely(folder + '/' + name, bytes) ? kResultSuccess
                                                                                              : kResultNotStored;
    }

    const StatusCallback& m_report;
    const std::atomic<bool>& m_cancel;
};

} // namespace

void download_patch(const StatusCallback& report, const std::atomic<bool>& cancel, bool mayInstall)
{
    unsigned result = kResultNotStored;
    try {
        result = CUpdateFlow(report, cancel).run(mayInstall);
    } catch (const std::bad_alloc&) {
        // Reported as a packet that could not be stored.
    }
    report(result == kResultSuccess ? kStepDone : result << kResultShift);
}

} // namespace updater
