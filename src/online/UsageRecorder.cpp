/*
 * Gathers one run's counts and running time in `g_run` and writes them at the end as one record.
 * `initWithEnvInfo` creates the run and starts a thread that sends the file left by earlier runs
 * and empties it on confirmation. `closeReporter` ends that thread before it appends, then tries
 * to send the file within a short limit. This last attempt never empties the file, so the same
 * records are offered again at the next start.
 */
#include "online/UsageRecorder.h"

#include "online/HttpModel.h"
#include "online/JsonWriter.h"

#include <QDateTime>
#include <QFile>

#include <array>
#include <future>

using namespace std::chrono_literals;

namespace online {
namespace {

using Clock = std::chrono::steady_clock;

constexpr auto kStartTimeout = 15s;
constexpr auto kExitTimeout = 1s;

// `upload` is the last member and so is destroyed first. The future of std::async waits for its
// thread there, while the members that the thread uses still exist.
struct SRun
{
    QString path;
    std::string url;
    CJsonWriter record;
    std::array<quint64, 4096> counts{};
    Clock::duration runningTime{};
    /// Nothing while the clock is paused.
    std::optional<Clock::time_point> clockStart = Clock::now();

    std::atomic<bool> cancelUpload = false;
    /// Set by the upload, which ends first.
    bool isServerUnreachable = false;
    /// The file belongs to this thread until it has ended.
    std::future<void> upload;
};

std::unique_ptr<SRun> g_run;

bool connectTo(CHttpModel& server, const SRun& run, CHttpModel::Duration timeout)
{
    server.initServerFromURL(run.url);
    return server.start(timeout);
}

void sendEarlierRecords(SRun& run)
{
    if (!QFile::exists(run.path))
        return;
    CHttpModel server(&run.cancelUpload);
    run.isServerUnreachable = !connectTo(server, run, kStartTimeout);
    // Emptied only on a confirmed receipt; after a failure the records stay, and later ones are
    // added behind them.
    if (!run.isServerUnreachable && server.upload(run.path))
        QFile::resize(run.path, 0);
}

void startUpload(SRun& run)
try {
    if (!run.url.empty())
        run.upload = std::async(std::launch::async, sendEarlierRecords, std::ref(run));
} catch (const std::system_error&) {
    // Without a thread the records wait for the next start.
}

void endUpload(SRun& run)
{
    // The flag cuts the network waits short. The wait below keeps the thread from emptying the
    // file after the new record has been appended.
    run.cancelUpload = true;
    if (run.upload.valid())
        run.upload.wait();
}

std::vector<std::string> actionsOf(const SRun& run)
{
    std::vector<std::string> actions;
    for (size_t code = 0; code < run.counts.size(); ++code) {
        if (run.counts[code] > 0)
            actions.push_back(std::to_string(code) + '|' + std::to_string(run.counts[code]));
    }
    return actions;
}

void appendRecord(const SRun& run)
{
    QFile file(run.path);
    if (file.open(QIODevice::Append, QFileDevice::ReadOwner | QFileDevice::WriteOwner))
        file.write(QByteArray::fromStdString(run.record.print()));
}

} // namespace

void initWithEnvInfo(const char* folder, const char* reportUrl, RPT_ENV_INFO environment)
{
    g_run = std::make_unique<SRun>();
    g_run->path = QFile::decodeName(folder) + "/act_recoder.rec";
    g_run->url = reportUrl ? reportUrl : "";
    // The path and the address must be set by now, as the new thread may read them at once. It
    // does not touch `record`, which is filled meanwhile.
    startUpload(*g_run);

    CJsonWriter& record = g_run->record;
    record.AddMemString("platform", "mac_os");
    record.AddMemString("mac_add", environment.macAddress);
    record.AddMemString("cpu_id", environment.cpuId);
    record.AddMemString("mem_size", environment.memorySize);
    record.AddMemString("start", QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm:ss").toStdString());
    record.AddMemString("osver", environment.systemVersion);
    record.AddMemString("pname", environment.productName);
    record.AddMemString("pver", environment.productVersion);
}

void act_rpt(unsigned short code)
{
    resumeReporter();
    if (g_run && code < g_run->counts.size())
        ++g_run->counts[code];
}

int pauseReporter()
{
    if (!g_run)
        return 0;
    // Taking the start time out makes a second pause add nothing: 90 seconds, a pause and 15 more
    // give 105, however often this is then called.
    if (const auto start = std::exchange(g_run->clockStart, std::nullopt))
        g_run->runningTime += Clock::now() - *start;
    return static_cast<int>(g_run->runningTime / 1s);
}

void resumeReporter()
{
    if (g_run && !g_run->clockStart)
        g_run->clockStart = Clock::now();
}

void closeReporter()
{
    if (!g_run)
        return;
    const int seconds = pauseReporter();
    const std::unique_ptr<SRun> run = std::move(g_run);
    endUpload(*run);
    run->record.AddMemVector("action", actionsOf(*run));
    run->record.AddMemString("running_time", std::to_string(seconds));
    appendRecord(*run);

    CHttpModel server;
    if (!run->isServerUnreachable && connectTo(server, *run, kExitTimeout))
        server.uploadTry(run->path);
}

} // namespace online
