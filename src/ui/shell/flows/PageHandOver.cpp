/*
 * Reacts to the tab container's change signal and moves the whole window from one page to the
 * next. onCurrentChanged remembers the page left, decides whether its picture survives, clears
 * what belonged to that page, and then swaps the centre widget, the panel and the client's
 * pipeline. With a surviving picture a new pipeline is created for the page entered; otherwise the
 * old one is only destroyed and the tool bar reset. The steps depend on their order, because
 * several read state that a later one changes.
 */
#include "ui/shell/flows/PageHandOver.h"

#include "client/IPClient.h"
#include "ui/pages/collage/SpliceAdjustWidget.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/effects/EffectTab.h"
#include "ui/pages/fine/AlgorithmWidget.h"
#include "ui/pages/hdr/HdrTab.h"
#include "ui/pages/quick/FastAdjustWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/pages/tiltshift/BasicWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/MainWindow.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QLayout>

// The signal carries only the new tab, so the current one is remembered from the start as the
// first page to be left.
CPageHandOver::CPageHandOver(SShell& shell) : CShellPart(shell), m_iLastTabPosition(shell.tab())
{
    connect(shell.tabs, &CAdjustmentWidget::currentChanged, this, &CPageHandOver::onCurrentChanged);
}

void CPageHandOver::onCurrentChanged(int tab)
{
    const auto entered = static_cast<EToolTab>(tab);
    const EToolTab left = std::exchange(m_iLastTabPosition, entered);
    // Worked out before the work is noted as discarded, because keepsPicture asks whether there is
    // unsaved work.
    const bool keeps = keepsPicture(left);
    // An apply has already taken what is to be kept.
    m_shell.noteWork(EWorkEvent::Discarded);

    m_shell.window->hideImageInfo();
    m_shell.view->hideFXBlendWidget();
    m_shell.commands->setUndo_RedoDisabled();
    m_shell.commands->setCSRedoUndoAction(entered == kTabColorSplash);
    m_shell.commands->setVisible({ECommand::Information}, entered != kTabCollage);
    m_shell.commands->changeActionIconPressed(entered);

    // Done before handOverCentre, which may give the canvas the picture for the page entered.
    if (kindOfTab(left).paintsOnCanvas)
        m_shell.canvas->initCurShowImg();
    if (left == kTabCollage) {
        m_shell.collage->getSpliceView()->closeTemplateTool();
        m_shell.collage->getSpliceView()->clearView();
        m_shell.collage->setIsSave(false);
    }
    handOverCentre(left, entered);

    if (keeps) {
        initPanel(entered);
        creatNewToolThread(left);
    } else {
        g_pClient->destroyPipeline(toolPageOfTab(left));
        m_shell.workspace->initToolBar();
        initPanel(entered);
    }
}

bool CPageHandOver::keepsPicture(EToolTab left) const
{
    // A merge goes with its page, unless it is being applied or was applied in place and is still unsaved.
    return m_state.hasPicture && (left != kTabHdr || m_state.toApply || m_shell.isUnsaved());
}

void CPageHandOver::handOverCentre(EToolTab left, EToolTab entered)
{
    const SPageKind& kind = kindOfTab(entered);
    // The strip is touched only when the two pages differ in this respect.
    if (kind.opensOrdinaryPictures != kindOfTab(left).opensOrdinaryPictures)
        m_shell.strip->hideLDRImage(!kind.opensOrdinaryPictures);
    // Entering the HDR tab opens the merge page and leaving it closes the page; other changes do
    // not concern it.
    if (left == kTabHdr || entered == kTabHdr)
        m_shell.mergeSet->showHDR(entered == kTabHdr);
    if (kind.paintsOnCanvas && m_state.hasPicture) {
        m_shell.canvas->setRenderImageAndPoint(m_shell.view->getLastImage(), m_shell.view->getLastImagePoint());
        m_shell.canvas->showWaitIconIndexChange();
    }

    // The casts give the three different widget classes one common type, which the conditional
    // operator needs.
    QWidget* const centre = entered == kTabCollage ? static_cast<QWidget*>(m_shell.collage)
                            : kind.paintsOnCanvas  ? static_cast<QWidget*>(m_shell.canvas)
                                                   : m_shell.view;
    // Hidden first, so that the one shown gets the whole width at once.
    for (QWidget* other : std::initializer_list<QWidget*>{m_shell.collage, m_shell.view, m_shell.canvas}) {
        if (other != centre)
            other->hide();
    }
    centre->show();
    // The tab container has passed the focus on to the new panel's first slider, which would take the arrow keys.
    centre->setFocus();
    // A layout normally waits for an event before it places its widgets. Activating it now gives
    // the centre its final size before resizeCanvase runs.
    centre->parentWidget()->layout()->activate();
    m_shell.view->resizeCanvase();
}

// Only the panel entered is started afresh, and tabs without a case need nothing of their own
// here. The calls after the switch run for every tab, so the crop box, the mouse picker and the
// tilt-shift buttons are reset whichever page was left.
void CPageHandOver::initPanel(EToolTab entered)
{
    CAdjustmentWidget& tabs = *m_shell.tabs;
    switch (entered) {
    case kTabHdr:
        tabs.m_pHdrTab->initHdrTabWidget();
        break;
    case kTabFineAdjust:
        tabs.m_pAlgorithmWidget->openLDRWorkflow();
        break;
    case kTabQuickAdjust:
        tabs.m_pFastAdjustWidget->setCutFrameBack();
        tabs.m_pFastAdjustWidget->initFastAdjustWidget();
        break;
    case kTabEffects:
        tabs.m_pEffectTab->initEffctParams();
        tabs.m_pEffectTab->showCurrentEffect();
        break;
    case kTabTiltShift:
        tabs.m_pBasicWidget->initBasicWidget();
        break;
    case kTabCollage:
        tabs.m_pSpliceAdjustWidget->initSpliceParam();
        tabs.m_pSpliceAdjustWidget->showTemplate();
        tabs.m_pSpliceAdjustWidget->setEnabled(true);
        break;
    default:
        break;
    }
    tabs.m_pFastAdjustWidget->displayCutBox(false);
    tabs.m_pAlgorithmWidget->setMousePickerEnabled();
    tabs.m_pBasicWidget->setTiltShiftButtonUnchecked();
}

// The tab left is passed in because the two calls concern different pages: its pipeline is
// destroyed, and one is created for the shell's current page.
void CPageHandOver::creatNewToolThread(EToolTab left)
{
    g_pClient->destroyPipeline(toolPageOfTab(left));
    g_pClient->CreatPipeline(m_shell.page());
    // While this is set, CPageSwitcher::switchTo refuses further changes.
    m_state.switching = true;
    m_shell.view->setFitScale();
}
