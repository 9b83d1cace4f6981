/*
 * Carries out the zoom, rotation, history and information commands by passing each to the canvas
 * or the view, depending on the page kind. Zoom steps and the original size only move the slider,
 * whose valueChanged signal leads to onSetZoomValue, where the scale is really set. Fitting goes
 * to the picture widget directly. Commands that change the view put the crop frame away first, and
 * undo, redo and reset also keep the buttons and the record of unsaved work in step.
 */
#include "ui/shell/flows/ViewCommands.h"

#include "client/IPClient.h"
#include "ui/pages/fine/AlgorithmWidget.h"
#include "ui/pages/hdr/ToneMappingPanel.h"
#include "ui/pages/quick/FastAdjustWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/pages/tiltshift/BasicWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/commands/ZoomSlider.h"
#include "ui/shell/dialogs/ImageInfo.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/FullScreenWidget.h"
#include "ui/view/RenderViewWidget.h"

CViewCommands::CViewCommands(SShell& shell) : CShellPart(shell)
{
    connect(shell.commands->zoomSlider(), &QSlider::valueChanged, this, &CViewCommands::onSetZoomValue);
}

void CViewCommands::onSetZoomValue(int percent)
{
    putFrameAway();
    // The slider counts in percent and the widgets take a factor: 150 becomes 1.5.
    if (m_shell.kind().paintsOnCanvas)
        m_shell.canvas->setScaled(percent / 100.0);
    else
        m_shell.view->setScale(percent / 100.0, ZOR::kCmdPreview);
}

void CViewCommands::stepZoom(int percent)
{
    CZoomSlider& slider = *m_shell.commands->zoomSlider();
    m_shell.imageInfo->hide();
    // QSlider keeps the value within its range, so a step past the end stops there. At the limit
    // the value does not change and no signal follows.
    if (slider.isEnabled())
        slider.setValue(slider.value() + percent);
}

void CViewCommands::onZoomFit()
{
    m_shell.imageInfo->hide();
    putFrameAway();
    if (m_shell.kind().paintsOnCanvas)
        m_shell.canvas->setFitScaled(m_shell.canvas->getFitScale());
    else
        m_shell.view->setFitScale();
}

void CViewCommands::onZoomOriginal()
{
    m_shell.imageInfo->hide();
    // With the slider already at 100 nothing is signalled, and the scale stays as it is.
    m_shell.commands->zoomSlider()->setValue(100);
}

void CViewCommands::onRotateClockwise()
{
    rotate(-90);
}

void CViewCommands::onRotateCounterClockwise()
{
    rotate(90);
}

void CViewCommands::rotate(int degrees)
{
    // Adding 360 keeps the remainder from going negative: from 0, a turn of -90 gives 270, and
    // from 270 a turn of 90 gives 0.
    const int angle = (m_shell.view->m_iRotateAngle + degrees + 360) % 360;
    m_shell.imageInfo->hide();
    if (!m_shell.kind().paintsOnCanvas) {
        putFrameAway();
        m_shell.tabs->m_pBasicWidget->setTiltShiftButtonUnchecked();
        m_shell.view->setRotateAngle(angle);
        return;
    }
    // The canvas is told only the direction, not the angle, so the new angle has to be stored here
    // afterwards.
    if (degrees > 0)
        m_shell.canvas->onRightRound();
    else
        m_shell.canvas->onLeftRound();
    m_shell.view->m_iRotateAngle = angle;
}

void CViewCommands::putFrameAway()
{
    m_shell.tabs->m_pFastAdjustWidget->setCutFrameBack();
}

void CViewCommands::onShowFullScreen()
{
    m_shell.imageInfo->hide();
    if (m_shell.kind().paintsOnCanvas) {
        // The canvas already holds its picture, so there is nothing to request or wait for.
        m_shell.fullScreen->setFullScreenImage(m_shell.canvas->shownImage());
        return;
    }
    // The wait begins before the request, because CResultHandler drops a full-screen picture
    // unless that is what is awaited.
    m_shell.workspace->showWaitMsg(EAwaited::FullScreen);
    g_pClient->doFullScreen(m_shell.page(), ZOR::kCmdFullScreen);
}

void CViewCommands::onShowImageInfo()
{
    CImageInfo& info = *m_shell.imageInfo;
    if (info.isVisible()) {
        info.hide();
        return;
    }
    // Beside the file tool bar, unless that is off the screen.
    const int left = std::max(10, window()->x() + 80) - window()->x();
    // A window at x 200 gives max(10, 280) - 200, so 80 from its own edge. One at x -100 gives
    // max(10, -20) + 100, so 110, which is 10 on the screen.
    info.move(left, m_shell.tab() == kTabHdr ? 200 : 140);
    showPictureSize();
    info.show();
    info.raise();
    info.setFocus();
}

void CViewCommands::showPictureSize()
{
    if (m_state.hasPicture)
        m_shell.imageInfo->showDimensions(m_shell.saver->writtenSize());
}

void CViewCommands::onHideBottomWidget()
{
    m_shell.imageInfo->hide();
    // Passing the hidden state as the wish to show makes this a toggle.
    m_shell.workspace->showStrip(m_shell.strip->isHidden());
}

void CViewCommands::onUndo()
{
    const EToolTab tab = m_shell.tab();
    m_shell.imageInfo->hide();
    // An undo always leaves something to redo. On panel pages, a true result from the undo turns
    // the undo button off; the canvas reports nothing here.
    m_shell.commands->enabledRedo(tab, true);
    if (m_shell.kind().paintsOnCanvas)
        m_shell.canvas->undo();
    else if (m_shell.tabs->undo())
        m_shell.commands->enabledUndo(tab, false);
    // Going back is a change to the work as well, so it is noted like an edit.
    m_shell.noteWork(EWorkEvent::Edited);
}

void CViewCommands::onRedo()
{
    const EToolTab tab = m_shell.tab();
    m_shell.imageInfo->hide();
    m_shell.commands->enabledUndo(tab, true);
    if (m_shell.kind().paintsOnCanvas)
        m_shell.canvas->redo();
    else if (m_shell.tabs->redo())
        m_shell.commands->enabledRedo(tab, false);
    m_shell.noteWork(EWorkEvent::Edited);
}

void CViewCommands::onResetAll()
{
    // Only a pipeline would answer the reset.
    if (!m_state.hasPicture || m_shell.isBusy() || !m_shell.kind().hasPipeline)
        return;
    // Asked before initAdjustment puts the panels back to their defaults, after which the change
    // could no longer be seen. There may be no tone mapping panel at all.
    CToneMappingPanel* const tonePanel = m_shell.tabs->currentToneMappingPanel();
    const bool mapsAgain = tonePanel && tonePanel->isToneMappingChanged();
    // An export of the changes that go does not hold what is left.
    if (m_state.toApply)
        m_shell.noteWork(EWorkEvent::Edited);
    m_shell.tabs->initAdjustment();
    m_shell.tabs->m_pAlgorithmWidget->resetAllDeal();
    m_shell.commands->setUndo_RedoDisabled();
    m_shell.view->initFXBlendValue();
    // New threads hold the defaults that the panels now show.
    g_pClient->CreatPipeline(m_shell.page());
    resetCut();
    // The tone mapping is in the picture that they start from.
    if (mapsAgain)
        tonePanel->sendToneMapping();
}

void CViewCommands::resetCut()
{
    m_shell.view->resetCut(true);
    // The fit scale is read only after the crop has gone, so that it is worked out for the whole
    // picture.
    m_shell.view->setScale(m_shell.view->getFitScale(), ZOR::kCmdRender);
}
