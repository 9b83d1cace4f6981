/*
 * Takes the picture on show and the client's original, brings the original into the same framing
 * and gives both to the compare widget. While that is open the commands, tabs and strip are
 * frozen, and onCompareSrcCancel thaws them through the workspace's endWait.
 */
#include "ui/shell/flows/Comparison.h"

#include "client/IPClient.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/MainWindow.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/CompareSrcWidget.h"
#include "ui/view/RenderViewWidget.h"

CComparison::CComparison(SShell& shell) : CShellPart(shell), m_pCompareSrcWidget(new CCompareSrcWidget(window()))
{
    connect(m_pCompareSrcWidget, &CCompareSrcWidget::cancelFullSrc, this, &CComparison::onCompareSrcCancel);
}

void CComparison::onComparewithSrc()
{
    m_shell.window->hideImageInfo();
    if (m_bOpen) {
        onCompareSrcCancel();
        return;
    }
    const bool onCanvas = m_shell.kind().paintsOnCanvas;
    const QImage after = onCanvas ? m_shell.canvas->shownImage() : m_shell.view->m_imgShow;
    if (after.isNull())
        return;
    const QImage original = g_pClient->getOriginalImage(m_shell.page());
    const QTransform turn = QTransform().rotate(-m_shell.view->m_iRotateAngle);
    // The canvas picture is matched by turning the original and stretching it to the same size: a
    // view angle of 90 becomes rotate(-90). Elsewhere the view does its own framing.
    const QImage before =
        onCanvas ? original.transformed(turn).scaled(after.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                 : m_shell.view->framedLikeShown(original);

    m_bOpen = true;
    m_pCompareSrcWidget->compare(before, after);
    freezeWindow();
}

void CComparison::freezeWindow()
{
    m_shell.commands->showComparing();
    m_shell.tabs->setEnabled(false);
    m_shell.strip->setEnabled(false);
}

void CComparison::onWindowResized()
{
    m_pCompareSrcWidget->onUpdateCompareImage();
}

void CComparison::onCompareSrcCancel()
{
    m_pCompareSrcWidget->hide();
    // A wait that has begun meanwhile frees the window when it ends.
    if (std::exchange(m_bOpen, false) && !m_shell.isBusy())
        m_shell.workspace->endWait();
}
