/*
 * Starts Renderhive.exe as a child process, with a port and a mode for each of three uses. The
 * launcher hands back a QProcess even when nothing was started, so callers look at its state
 * instead of testing for null. A render server that fails goes only to the debug log; the other
 * two show a message box.
 */
#include "app/RenderServer.h"

#include "platform/Folders.h"

#include <QFile>
#include <QLoggingCategory>
#include <QMessageBox>
#include <QProcess>

Q_LOGGING_CATEGORY(lcRenderServer, "solvane.renderserver", QtWarningMsg)

namespace {

QProcess* launch(QObject* owner, const char* port, const char* mode)
{
    constexpr int kStartTimeoutMs = 3000;
    auto* server = new QProcess(owner);
    // It is usually not installed, and finding that out by starting it costs a process.
    if (const QString program = platform::programPath("Renderhive.exe"); QFile::exists(program)) {
        server->start(program, {"-p", port, "-m", mode});
        // Blocks for up to three seconds, so that the callers see Running rather than Starting.
        server->waitForStarted(kStartTimeoutMs);
    }
    return server;
}

QProcess* tellIfNotRunning(QProcess* server)
{
    if (server->state() != QProcess::Running)
        QMessageBox::information(nullptr, QObject::tr("suggestion"), QObject::tr("Renderhive start failed!!"));
    return server;
}

} // namespace

QProcess* startRenderServer(QObject* owner)
{
    QProcess* server = launch(owner, "7100", "render");
    if (server->state() != QProcess::Running)
        qCDebug(lcRenderServer, "Server can be not start!");
    return server;
}

QProcess* startBatchServer(QObject* owner)
{
    return tellIfNotRunning(launch(owner, "7300", "batch"));
}

QProcess* startIconServer(QObject* owner)
{
    return tellIfNotRunning(launch(owner, "7200", "icon"));
}
