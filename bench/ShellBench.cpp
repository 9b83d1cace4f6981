/*
 * Measures the shell as a user meets it: the start of the program, the longest freeze while a
 * large folder opens, scrolling past photos, and filling the strip. The start runs the real
 * program in its own process, and the others build the widgets in this one. Where the time of the
 * loop would be the wrong figure, the case reports its own seconds. The cases that load thumbnails
 * set `g_pClient` for their duration and clear it before the client goes.
 */
#include "bench/support/Budget.h"
#include "client/IPClient.h"
#include "codec/PictureWriter.h"
#include "platform/Folders.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/Wait.h"
#include "ui/common/Resources.h"
#include "ui/shell/MainWindow.h"
#include "ui/shell/flows/PictureOpener.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailLoader.h"
#include "ui/shell/strip/ThumbnailStrip.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QProcess>
#include <QTimer>

namespace {

/// Fills the folder with one photo under many names.
QStringList photos(const test::CTemporaryFolder& folder, QSize size, int count)
{
    QStringList paths{folder.path("0.jpg")};
    if (!codec::writePicture(test::photoLike(size.width(), size.height()), paths.first()))
        throw std::runtime_error("cannot write a photo");
    while (paths.size() < count) {
        paths << folder.path(QString("%1.jpg").arg(paths.size()));
        QFile::link(paths.first(), paths.last());
    }
    return paths;
}

/// Times the real program, from before its process exists to the line that it logs at its window's first paint.
void startEditor(benchmark::State& state)
{
    double seconds = 0;
    for (auto _ : state) {
        QProcess editor;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        // Turns on the log category that carries the awaited line. The next setting sends it to
        // standard error, the channel that is read below.
        environment.insert("QT_LOGGING_RULES", "solvane.startup.debug=true");
        environment.insert("QT_FORCE_STDERR_LOGGING", "1");
        editor.setProcessEnvironment(environment);
        editor.setReadChannel(QProcess::StandardError);

        QElapsedTimer clock;
        clock.start();
        editor.start(platform::programPath("Solvane"), {});
        QByteArray log;
        // Output can arrive in pieces, so the search goes over all that was read so far. The wait
        // gives up when the process ends or nothing comes in time, and the check after the loop
        // then reports the failure.
        while (!log.contains("window painted") && editor.waitForReadyRead())
            log += editor.readAll();
        // Taken before the editor is killed, so that closing it is not counted.
        seconds += static_cast<double>(clock.nsecsElapsed()) / 1e9;
        if (!log.contains("window painted"))
            state.SkipWithError("the editor did not start");
        editor.kill();
        // Waits for the process to be gone, so that the next start does not compete with it.
        editor.waitForFinished();
    }
    bench::reportSeconds(state, seconds / static_cast<double>(state.iterations()));
}

/// The longest time that the event loop stands still between opening a folder and having its visible thumbnails.
void openLargeFolder(benchmark::State& state)
{
    const test::CTemporaryFolder folder;
    photos(folder, {3000, 2000}, 500);

    resources::applyLook();
    ZOR::CIPClient client;
    g_pClient = &client;
    qint64 longestNs = 0;
    for (auto _ : state) {
        CMainWindow window(client.m_pBase);
        window.resize(1920, 1080);
        window.show();
        // Lets the window's first events pass before the clock starts, as they are no part of
        // opening the folder.
        QCoreApplication::processEvents();

        QElapsedTimer sinceTick;
        QTimer tick;
        // The timer is due each millisecond, so a longer gap between two ticks is time in which
        // the event loop could not run. A handler that blocks for 40 ms shows as a gap of at least
        // 40 ms.
        QObject::connect(&tick, &QTimer::timeout, [&] {
            longestNs = std::max(longestNs, sinceTick.nsecsElapsed());
            sinceTick.start();
        });
        tick.start(1);
        // Started before the folder is opened, so that work done inside `openDir` counts as a
        // stall too.
        sinceTick.start();
        window.shell().opener->openDir(folder.path());

        const QList<ActionLabel*>& items = window.shell().strip->items();
        // One more than fit whole, for the item cut off at the edge. If an item were 100 wide,
        // 1920 / 100 + 1 would give 20.
        const int visible = window.width() / ActionLabel::kWidth + 1;
        const auto loaded = std::mem_fn(&ActionLabel::isIconLoaded);
        // `isBusy` is asked first because the range is valid only if the strip has at least
        // `visible` items.
        const bool done = test::waitUntil(
            [&] { return !window.isBusy() && std::all_of(items.begin(), items.begin() + visible, loaded); });
        // Two thumbnails beyond the visible ones are tolerated. More would mean that loading did
        // not start with what the user sees.
        if (!done || std::ranges::count_if(items, loaded) > visible + 2)
            state.SkipWithError("the visible thumbnails did not come first");
    }
    g_pClient = nullptr;
    bench::reportSeconds(state, static_cast<double>(longestNs) / 1e9);
}

/// Scrolls through a folder until every photo has had its thumbnail.
void scrollPastPhotos(benchmark::State& state)
{
    const test::CTemporaryFolder folder;
    const QStringList paths = photos(folder, {1500, 1000}, 126);
    ZOR::CIPClient client;
    g_pClient = &client;
    for (auto _ : state) {
        CThumbnailStrip strip;
        new CThumbnailLoader(&strip);
        strip.resize(1920, strip.height());
        strip.show();
        strip.append(paths);
        // Goes item by item and waits for each thumbnail. It scrolls just for those not loaded
        // yet, as a thumbnail may already have come with an earlier scroll.
        for (ActionLabel* item : strip.items()) {
            if (!item->isIconLoaded())
                strip.scrollTo(*item);
            if (!test::waitUntil([item] { return item->isIconLoaded(); }))
                state.SkipWithError("a thumbnail is missing");
        }
    }
    g_pClient = nullptr;
}

// No thumbnail loader is attached and the paths lead nowhere, so the cost is that of the strip's
// items alone. Clearing is part of each pass, so that the next one starts from an empty strip.
std::function<void(benchmark::State&)> fillStrip(int count)
{
    return [count](benchmark::State& state) {
        QStringList paths;
        while (paths.size() < count)
            paths << QString("/missing/%1.jpg").arg(paths.size());
        CThumbnailStrip strip;
        strip.resize(1920, strip.height());
        strip.show();
        for (auto _ : state) {
            strip.append(paths);
            QCoreApplication::processEvents();
            strip.clearMinimapList();
        }
    };
}

const bench::CCase kStart("shell/start to first painted window", {{2, bench::kCodec}}, startEditor);
const bench::CCase kScroll("shell/scroll past 126 photos", {{300, bench::kMebibytes}}, scrollPastPhotos);
const bench::CCase kFolder("shell/longest stall, folder of 500 photos", {{8, bench::kPass}}, openLargeFolder);
const bench::CCase kStrip("shell/strip of 5000 photos", {{25, bench::kPass}}, fillStrip(5000));
// Four times the photos may take six times as long. A cost that grew with the square of the count
// would take sixteen times.
const bench::CCase kLongStrip("shell/strip of 20000 photos", {{6, "shell/strip of 5000 photos"}}, fillStrip(20000));

} // namespace
