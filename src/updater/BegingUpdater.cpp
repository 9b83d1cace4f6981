/*
 * Runs one update from lock to outcome. The main thread takes the installation's lock and waits in
 * a local event loop, while a second thread downloads and installs. That thread's codes are
 * decoded into signals, which Qt queues to the progress window because the window belongs to the
 * main thread. The result travels separately in an atomic field, read after the thread has been
 * joined.
 */
#include "updater/BegingUpdater.h"

#include "net/Deliveries.h"
#include "platform/FolderLock.h"
#include "platform/Folders.h"
#include "platform/Settings.h"
#include "updater/UpdateFlow.h"
#include "updater/UpdateInformationDlg.h"

#include <QEventLoop>

#include <map>
#include <thread>

using namespace updater;

CBegingUpdater::CBegingUpdater()
{
    connect(this, &CBegingUpdater::downloadProgress, &m_dialog, &UpdateDialog::onDownloadProcess);
    connect(this, &CBegingUpdater::setText, &m_dialog, &UpdateDialog::onSetText);
    connect(this, &CBegingUpdater::closedlg, &m_dialog, &UpdateDialog::onClose);
    connect(this, &CBegingUpdater::disableButton, &m_dialog, &UpdateDialog::onDisableBtn);
}

unsigned CBegingUpdater::run(bool mayInstall)
{
    QEventLoop loop;
    connect(&m_dialog, &QDialog::finished, &loop, &QEventLoop::quit);
    m_dialog.show();

    // The thread may finish before the loop starts. Its close request then waits in the event
    // queue, so `finished` still arrives inside the loop and ends it.
    std::thread download(
        [&] { download_patch([this](unsigned code) { prog_report(code); }, m_dialog.cancelFlag(), mayInstall); });
    loop.exec();
    // Joining comes before the return because the lambdas use this object, its dialog and the
    // local `mayInstall`.
    download.join();
    return m_uErr;
}

void CBegingUpdater::SetTextValue(const QString& text)
{
    emit setText(text);
}

void CBegingUpdater::prog_report(unsigned code)
{
    // `kStepUnpacked` has no text here, so the window keeps the one before it.
    static const std::map<unsigned, const char*> kStepTexts{
        {kStepStart, QT_TR_NOOP("getting new version ...")},
        {kStepPatchList, QT_TR_NOOP("Getting the list of updates ...")},
        {kStepNewVersion, QT_TR_NOOP("A new version is available.")},
        {kStepDownloading, QT_TR_NOOP("Downloading the update ...")},
        {kStepDownloaded, QT_TR_NOOP("downloading finished!")},
        {kStepChecking, QT_TR_NOOP("checking update files ...")},
        {kStepUnpacking, QT_TR_NOOP("decompressing update files ...")},
        {kStepAdding, QT_TR_NOOP("creating files ...")},
        {kStepModifying, QT_TR_NOOP("Changing files ...")},
    };

    // The highest part is tested first. A cancel is 16 << 16 = 1048576, which shifts back to 16.
    // Success is result 0 and would look like a plain step, so `kStepDone` announces it.
    if (code >> kResultShift || code == kStepDone) {
        // Stored before the window is told to close, since closing lets `run` go on to return it.
        m_uErr = code >> kResultShift;
        emit closedlg();
    } else if (code >> kPercentShift) {
        // For example, 42 percent arrives as 42 << 8 = 10752.
        emit downloadProgress(int(code >> kPercentShift));
    } else if (const auto step = kStepTexts.find(code); step != kStepTexts.end()) {
        // From unpacking on, the update can no longer be cancelled through the window, as files
        // are changed next.
        if (code == kStepUnpacking)
            emit disableButton();
        SetTextValue(tr(step->second));
    }
}

int runUpdater()
{
    // Optional, so that the lock can be released before the end of the function.
    std::optional<platform::CFolderLock> installation(platform::programPath(".."));
    if (installation->isHeldByAnother()) {
        // For those, too, who run this unseen.
        qWarning("Another update is running.");
        CUpdateInformationDlg box;
        box.sayBusy();
        box.exec();
        return EXIT_FAILURE;
    }
    // When the lock is neither held here nor by another process, the update still runs, but with
    // `mayInstall` false.
    const unsigned result = CBegingUpdater().run(installation->isHeld() && net::canInstall());
    if (result == kResultSuccess) {
        platform::CSettings settings;
        if (settings.contains(platform::setting::kNeedUpdate))
            settings.setValue(platform::setting::kNeedUpdate, false);
    }
    // The last box waits for the user, and the installation should not stay locked that long.
    installation.reset();

    CUpdateInformationDlg box;
    box.setNoteImage(result == kResultSuccess     ? CUpdateInformationDlg::kSucceeded
                     : result == kResultUpToDate  ? CUpdateInformationDlg::kUpToDate
                     : result == kResultCancelled ? CUpdateInformationDlg::kCancelled
                                                  : CUpdateInformationDlg::kFailed);
    box.exec();
    return EXIT_SUCCESS;
}
