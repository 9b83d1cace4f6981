#include "ui/shell/flows/LogOut.h"

#include "ui/shell/Workspace.h"
#include "ui/shell/flows/Comparison.h"
#include "ui/shell/flows/PictureSharer.h"
#include "ui/shell/flows/SaveQuestion.h"
#include "ui/view/FullScreenWidget.h"

#include <QApplication>
#include <QSessionManager>

CLogOut::CLogOut(SShell& shell) : CShellPart(shell)
{
    shell.saveQuestion->define(EPendingAction::LogOut, [this](ActionLabel*) { m_bAgreed = true; });
    connect(qApp, &QGuiApplication::commitDataRequest, this, &CLogOut::onCommitData);
    qApp->installEventFilter(this);
}

void CLogOut::onCommitData(QSessionManager& session)
{
    m_bAgreed = false;
    if (!hasWorkToLose())
        return;
    const bool maySpeak = session.allowsInteraction() || session.allowsErrorInteraction();
    if (!maySpeak || !mayLogOut())
        session.cancel();
}

bool CLogOut::hasWorkToLose() const
{
    // A merge counts as unsaved from its start.
    return (m_shell.isUnsaved() && !m_shell.awaitsDisk()) || m_state.awaited == EAwaited::Save;
}

bool CLogOut::mayLogOut()
{
    comeIntoSight();
    // The end of a merge, an apply or an export decides what there is to save.
    if (m_shell.isBusy()) {
        if (!m_shell.workspace->letUserWait())
            return false;
        // That may have been for the full-screen picture.
        comeIntoSight();
    }
    m_bAgreed = false;
    m_shell.saveQuestion->request(EPendingAction::LogOut);
    while (m_shell.saveQuestion->awaitsFile())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    return m_bAgreed;
}

void CLogOut::comeIntoSight()
{
    m_shell.comparison->onCompareSrcCancel();
    m_shell.fullScreen->hide();
    // It would stay on top of the question, which blocks it.
    m_shell.sharer->endLogin();
    window()->setWindowState(window()->windowState() & ~Qt::WindowMinimized);
    window()->raise();
    window()->activateWindow();
}

bool CLogOut::eventFilter(QObject*, QEvent* event)
{
    // Only the desktop ends the program like this, and it has had its answer.
    if (event->type() == QEvent::Quit && event->spontaneous() && m_bAgreed)
        m_shell.workspace->markUnmodified();
    return false;
}
