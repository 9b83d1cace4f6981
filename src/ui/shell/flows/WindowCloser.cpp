/*
 * Answers each attempt to close the window, and when it has to refuse, arranges for the close to
 * be tried again. A refusal sets a flag for the import or the icons and starts the patience timer;
 * the matching answer or the timeout clears the flag and calls closeSoon.
 */
#include "ui/shell/flows/WindowCloser.h"

#include "client/IPClient.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/flows/SaveQuestion.h"
#include "ui/shell/strip/ThumbnailLoader.h"

#include <QScopedValueRollback>

namespace {

constexpr int kPatienceMs = 4000;

} // namespace

CWindowCloser::CWindowCloser(SShell& shell) : CShellPart(shell), m_pShutdownDlg(new CInformationDlg(window()))
{
    m_pShutdownDlg->setNoteImage(kNoteShuttingDown);
    m_patience.setSingleShot(true);
    m_patience.setInterval(kPatienceMs);
    connect(&m_patience, &QTimer::timeout, this, &CWindowCloser::onPatienceOver);
    connect(g_pClient, &ZOR::CIPClient::updateIcon, this, &CWindowCloser::onIconArrived);
    // The save question must exist before this object, as its Close action is registered here.
    shell.saveQuestion->define(EPendingAction::Close, [this](ActionLabel*) { closeWithoutQuestion(); });
}

bool CWindowCloser::mayClose()
{
    // The exemption holds for one attempt only.
    const bool hasWaited = std::exchange(m_bPatienceOver, false);
    if (m_shell.awaitsDisk()) {
        if (hasWaited)
            return true;
        m_shell.thumbnails->setPaused(true);
        m_bCloseAfterImport = true;
        g_pClient->stopImport();
        m_patience.start();
        return false;
    }
    if (m_shell.isBusy()) {
        m_shell.thumbnails->setPaused(false);
        m_shell.workspace->letUserWait();
        return false;
    }
    if (m_shell.isUnsaved()) {
        // If the question is settled during this call, closeWithoutQuestion sees the flag and
        // queues no second close. If a save has only started, the work is still unsaved and this
        // attempt fails; the finished save then calls closeWithoutQuestion with the flag down,
        // which closes the window.
        const QScopedValueRollback asking(m_bAsking, true);
        m_shell.thumbnails->setPaused(false);
        m_shell.saveQuestion->request(EPendingAction::Close);
        if (m_shell.isUnsaved())
            return false;
    }

    m_shell.thumbnails->setPaused(true);
    m_bCloseAfterIcons = !hasWaited && g_pClient->isLoadingIcon();
    m_pShutdownDlg->setVisible(m_bCloseAfterIcons);
    if (m_bCloseAfterIcons)
        m_patience.start();
    return !m_bCloseAfterIcons;
}

void CWindowCloser::closeWithoutQuestion()
{
    m_shell.workspace->markUnmodified();
    // Otherwise the close that asked is still under way, and goes on by itself.
    if (!m_bAsking)
        closeSoon();
}

bool CWindowCloser::onLoadFullImageOK()
{
    if (!std::exchange(m_bCloseAfterImport, false))
        return false;
    m_shell.workspace->initToolBar();
    closeSoon();
    return true;
}

void CWindowCloser::onIconArrived()
{
    // Each icon signals, but only the one that leaves none loading lets the window close.
    if (!m_bCloseAfterIcons || g_pClient->isLoadingIcon())
        return;
    m_bCloseAfterIcons = false;
    m_pShutdownDlg->hide();
    closeSoon();
}

void CWindowCloser::onPatienceOver()
{
    // What has been read is being merged. That ends by itself, and then the window closes.
    if (m_bCloseAfterImport && !m_shell.awaitsDisk())
        return;
    const bool waitsForIcons = std::exchange(m_bCloseAfterIcons, false);
    const bool waitsForImport = std::exchange(m_bCloseAfterImport, false);
    // The timer is not stopped when a wait ends early, so it can run out with nothing left to do.
    if (!waitsForIcons && !waitsForImport)
        return;
    m_bPatienceOver = true;
    m_pShutdownDlg->hide();
    closeSoon();
}

void CWindowCloser::closeSoon()
{
    // Queued, so that the close starts from the event loop and not inside the handler that asked
    // for it.
    QMetaObject::invokeMethod(window(), &QWidget::close, Qt::QueuedConnection);
}
