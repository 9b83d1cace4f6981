// The main window as the host of its views and pages. They may call while they are being constructed, when the
// tab container and the window's parts do not exist yet.

#include "ui/shell/MainWindow.h"

#include "ui/pages/quick/FastAdjustWidget.h"
#include "ui/pages/splash/ColorSplesh.h"
#include "ui/pages/tiltshift/BasicWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/commands/ZoomSlider.h"
#include "ui/shell/dialogs/ImageInfo.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/flows/PictureOpener.h"
#include "ui/shell/flows/ViewCommands.h"
#include "ui/view/RenderViewWidget.h"

ZOR::E_TOOL_PAGE CMainWindow::getToolPage() const
{
    return m_shell.page();
}

int CMainWindow::getAdjustCurrentTabIndex() const
{
    // Gives the first tab while the container does not exist yet, so views may ask during their
    // construction.
    return m_shell.tab();
}

void CMainWindow::setMainWindowModified(bool modified)
{
    // False does not simply clear the mark: it is noted as an event, and the title then follows
    // what the record of unsaved work says.
    m_shell.noteWork(modified ? EWorkEvent::Edited : EWorkEvent::PageSettled);
}

bool CMainWindow::isMainWindowModified() const
{
    return m_shell.isUnsaved();
}

void CMainWindow::setToApply(bool toApply)
{
    m_shell.state.toApply = toApply;
}

void CMainWindow::enabledUndo(bool enabled)
{
    // The current tab goes along because the commands are told which page's history the flag is
    // for. The commands are created before any view, so no null test is needed.
    m_shell.commands->enabledUndo(m_shell.tab(), enabled);
}

void CMainWindow::enabledRedo(bool enabled)
{
    m_shell.commands->enabledRedo(m_shell.tab(), enabled);
}

void CMainWindow::showWaitMsg(ZOR::ECommandId awaited)
{
    // Before the workspace exists the request is dropped, and the window does not become busy.
    if (m_shell.workspace)
        m_shell.workspace->awaitCommand(awaited);
}

void CMainWindow::endWaitMsg()
{
    // Ends only a wait for a picture or a panel's command. If a view calls this during a save, for
    // example, `awaited` is `Save` and the wait goes on. During construction it is `Nothing`, so
    // the missing workspace is not touched.
    if (m_shell.awaitsViewPicture())
        m_shell.workspace->endWait();
}

void CMainWindow::enableRightTabWidge()
{
    // Does no more than end the wait, and under the same condition.
    endWaitMsg();
}

bool CMainWindow::isBusy() const
{
    return m_shell.isBusy();
}

void CMainWindow::setSwitchingToolBar(bool switching)
{
    m_shell.state.switching = switching;
}

void CMainWindow::setZoomSliderValue(double scale)
{
    m_shell.commands->zoomSlider()->showScale(scale);
}

void CMainWindow::stepZoomSlider(int percent)
{
    // Needs the parts, so it must not be called before `addParts` has run; the same holds for
    // `resetCut`, `showHDR`, `cancelSingleGouGou` and `onDropUpdate`.
    m_shell.viewCommands->stepZoom(percent);
}

void CMainWindow::resetAdjustMask()
{
    if (m_shell.workspace)
        m_shell.workspace->resetAdjustMask();
}

void CMainWindow::hideImageInfo()
{
    // Tested because the views are built before `initDialog` creates this window.
    if (m_shell.imageInfo)
        m_shell.imageInfo->hide();
}

void CMainWindow::doCut()
{
    m_shell.view->showCut();
}

void CMainWindow::resetCut()
{
    m_shell.viewCommands->resetCut();
}

void CMainWindow::setConstrainScale(double ratio)
{
    m_shell.view->setConstrainScale(ratio);
}

void CMainWindow::setDoCutButtonEnabled(bool enabled)
{
    if (m_shell.tabs)
        m_shell.tabs->m_pFastAdjustWidget->setDoCutButtonEnabled(enabled);
}

bool CMainWindow::showFXBlendWidget()
{
    return m_shell.tabs && m_shell.tabs->showFXBlendWidget();
}

void CMainWindow::resetFXBlendValue()
{
    m_shell.view->resetFXBlendValue();
}

int CMainWindow::getFXBlendValue() const
{
    return m_shell.view->getFXBlendValue();
}

void CMainWindow::setFXBlendValue(int percent)
{
    m_shell.view->setFXBlendValue(percent);
}

int CMainWindow::getTiltShiftStrengthValue() const
{
    // Without the container there is no slider to read, and 0 stands for no strength.
    return m_shell.tabs ? m_shell.tabs->m_pBasicWidget->getStrengthValue() : 0;
}

void CMainWindow::setTiltShiftButtonUnchecked()
{
    if (m_shell.tabs)
        m_shell.tabs->m_pBasicWidget->setTiltShiftButtonUnchecked();
}

void CMainWindow::showHDR(bool show)
{
    m_shell.mergeSet->showHDR(show);
}

void CMainWindow::setClearHDRAllActEnabled(bool enabled)
{
    m_shell.commands->setEnabled({ECommand::ClearAll}, enabled);
}

void CMainWindow::clearGouGouList()
{
    // Tested, unlike in `showHDR`, so a call before the merge set exists does nothing.
    if (m_shell.mergeSet)
        m_shell.mergeSet->clearGouGouList();
}

void CMainWindow::cancelSingleGouGou(const QString& path)
{
    m_shell.mergeSet->cancelSingleGouGou(path);
}

void CMainWindow::changeActionIcon(bool showCurrentPage)
{
    // Only true has an effect; false leaves the icons as they are.
    if (showCurrentPage)
        m_shell.commands->changeActionIconPressed(m_shell.tab());
}

// A call made while busy is dropped, not kept for later, whether it would disable or enable.
void CMainWindow::disableToolBar(bool disable)
{
    // While the window is busy its end restores these commands, and nothing sooner may.
    if (!isBusy())
        m_shell.commands->disableToolBar(disable);
}

void CMainWindow::initAdjust()
{
    m_shell.tabs->initAdjustment();
}

bool CMainWindow::isSplashBrushActive() const
{
    // The order of the two tests matters. While `tabs` is null, `tab()` gives the quick page, the
    // first test fails and the pointer is not used.
    return m_shell.tab() == kTabColorSplash && m_shell.tabs->m_pColorSplesh->isBrushChosen();
}

void CMainWindow::enabledActSaveAs(bool enabled)
{
    m_shell.commands->enabledActSaveAs(enabled);
}

void CMainWindow::enabledStatasBar()
{
    m_shell.commands->enabledStatasBar();
}

void CMainWindow::onDropUpdate(const QStringList& paths)
{
    m_shell.opener->onDropUpdate(paths);
}

int CMainWindow::getIquality() const
{
    // Views that ask during construction get the defaults of `SPreferences`, a quality of 0,
    // because `readSettings` runs after they are built.
    return m_shell.preferences.quality;
}

int CMainWindow::getCurrentPrecsize() const
{
    return m_shell.preferences.precision;
}
