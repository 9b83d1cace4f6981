/*
 * Decides whether the user may go to another page and what becomes of the work on the present one.
 * switchTo sends a request to startAfresh, for pages that begin empty, or to continueOn, which
 * takes the picture along after asking whether to apply or discard. An apply is finished later, in
 * onIPClientApplyFinished, and only then does the tab change. Each tab change sets off
 * CPageHandOver, so m_state has to be right before setCurrentTabPosition is called.
 */
#include "ui/shell/flows/PageSwitcher.h"

#include "client/IPClient.h"
#include "ui/common/ApplyDlg.h"
#include "ui/common/ApplyForHDRDlg.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/fine/AlgorithmWidget.h"
#include "ui/pages/hdr/RawTab.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/commands/ZoomSlider.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/flows/SaveQuestion.h"
#include "ui/shell/flows/ViewCommands.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <algorithm>

namespace {

constexpr int kCanvasCancelled = -1;

/// How a page that starts afresh is entered.
struct SFreshStart
{
    EToolTab tab;
    EPendingAction enter;
    ESplashQuestion question;
};

// Each row becomes an action of the save question in the constructor, and startAfresh finds its
// row by tab.
constexpr SFreshStart kFreshStarts[] = {
    {kTabDevelop, EPendingAction::EnterDevelop, ESplashQuestion::Save},
    {kTabHdr, EPendingAction::EnterHdr, ESplashQuestion::SwitchToHdr},
    {kTabCollage, EPendingAction::EnterCollage, ESplashQuestion::SwitchToCollage},
};
// Compares only the number of rows, so a new page that starts afresh needs a row with its own tab.
static_assert(std::ranges::count(kPageKinds, true, &SPageKind::startsAfresh) == std::ssize(kFreshStarts));

} // namespace

CPageSwitcher::CPageSwitcher(SShell& shell) : CShellPart(shell)
{
    connect(shell.commands, &CCommands::moduleTriggered, this, [this](int tab) { switchTo(EToolTab(tab)); });
    connect(g_pClient, &ZOR::CIPClient::applyPipelineFinished, this, &CPageSwitcher::onIPClientApplyFinished);

    CSaveQuestion& question = *shell.saveQuestion;
    for (const SFreshStart& start : kFreshStarts)
        question.define(start.enter, [this, tab = start.tab](ActionLabel*) { enterAfresh(tab); });
    question.define(EPendingAction::EnterColorSplash, [this](ActionLabel*) { enterColorSplash(); });
    question.define(EPendingAction::ResetDevelop,
                    [this](ActionLabel*) { m_shell.tabs->m_pRawTab->initRawTabWidget(); });
}

void CPageSwitcher::switchTo(EToolTab target)
{
    // A click is ignored while an earlier change is unfinished, while the window is busy, or when
    // the page is already open.
    if (!m_state.switching && !m_shell.isBusy() && target != m_shell.tab()) {
        if (kindOfTab(target).startsAfresh)
            startAfresh(target);
        else
            continueOn(target);
    }
    // The click has toggled its button, whatever came of it.
    m_shell.commands->changeActionIconPressed(m_shell.tab());
}

void CPageSwitcher::continueOn(EToolTab target)
{
    // On a canvas page, any picture on show counts as work to apply; on other pages the toApply
    // flag decides.
    if (m_shell.kind().paintsOnCanvas ? !m_shell.canvas->shownImage().isNull() : m_state.toApply) {
        const EApplyAnswer answer = askToApply();
        if (answer == kAnswerApply)
            apply(target);
        // After Apply the tab changes once the client has answered, and after a cancel it does not
        // change at all. Only Discard goes on from here.
        if (answer != kAnswerDiscard)
            return;
        discard();
    }
    if (!leaveMergePage() || (target == kTabColorSplash && !leaveCollage()))
        return;

    if (target == kTabColorSplash)
        enterColorSplash();
    else
        m_shell.tabs->setCurrentTabPosition(target);
}

void CPageSwitcher::startAfresh(EToolTab target)
{
    // The result is used without a test for the end, so this may be called only for a tab that has
    // a row in kFreshStarts.
    const SFreshStart& start = *std::ranges::find(kFreshStarts, target, &SFreshStart::tab);
    // The questions are asked one after another, and the first refusal stops the rest and leaves
    // the page open.
    if (!leaveMergePage() || !leaveCollage() || (m_shell.kind().paintsOnCanvas && !leaveCanvas(start.question)))
        return;
    m_shell.saveQuestion->request(start.enter);
}

void CPageSwitcher::enterAfresh(EToolTab target)
{
    m_shell.saver->forgetTarget();
    m_shell.canvas->initCurShowImg();
    m_shell.tabs->initAdjustTabParam();
    // The picture goes before the tab changes, because CPageHandOver reads m_state.hasPicture to
    // decide whether the new page gets a pipeline.
    m_shell.workspace->dropPicture();
    if (target == kTabHdr)
        m_shell.view->clearHDR();
    if (target == kTabCollage) {
        m_shell.collage->setIsSave(false);
        m_shell.collage->getSpliceView()->clearView();
    }
    m_shell.tabs->setCurrentTabPosition(target);
}

void CPageSwitcher::enterColorSplash()
{
    // With a picture loaded, the hand-over that this sets off creates the pipeline and marks the
    // change as unfinished. The canvas is filled within this method, so the mark and the wait are
    // ended at its close.
    m_shell.tabs->setCurrentTabPosition(kTabColorSplash);
    if (!m_state.hasPicture) {
        m_shell.canvas->setCurrentShowImg({});
        return;
    }

    const QTransform turn = QTransform().rotate(-m_shell.view->m_iRotateAngle);
    m_shell.view->setCurrentShowImg({}, true);
    m_shell.canvas->initCurShowImg();
    m_shell.canvas->setCurrentShowImg(g_pClient->getOriginalImage(ZOR::kPageColorSplash).transformed(turn));
    m_shell.commands->zoomSlider()->showScale(m_shell.canvas->getFitScale());
    m_state.switching = false;
    m_shell.workspace->endWait();
}

void CPageSwitcher::onApplyResultImage()
{
    // Applying with the current tab as target keeps the user on the page; the answer then has
    // equal page numbers.
    if (m_state.hasPicture && m_shell.kind().hasPipeline)
        apply(m_shell.tab());
}

EApplyAnswer CPageSwitcher::askToApply() const
{
    // The dialog must outlive exec(), because the answer is read from its member afterwards.
    const auto answerOf = [](CApplyQuestion& question) {
        question.exec();
        return static_cast<EApplyAnswer>(question.m_iResult);
    };
    if (!m_shell.kind().isToneMapped) {
        CApplyDlg question(window());
        return answerOf(question);
    }
    CApplyForHDRDlg question(window());
    if (m_shell.tab() == kTabDevelop)
        question.setRawBackImage();
    return answerOf(question);
}

void CPageSwitcher::apply(EToolTab target)
{
    const EToolTab left = m_shell.tab();
    // Flag and wait come before the client is called: an answer that arrives within the call is
    // dropped by onIPClientApplyFinished unless an apply is awaited.
    m_state.toApply = true;
    m_shell.workspace->showWaitMsg(EAwaited::Apply);
    if (kindOfTab(left).isToneMapped)
        m_shell.view->setApplyHDR(true);
    if (left == kTabHdr)
        m_shell.strip->clear_m_set();

    // The colour-splash and collage pages are answered within these calls.
    if (kindOfTab(left).paintsOnCanvas) {
        // RGB888 has three bytes a pixel and no alpha, so any transparency ends here.
        const QImage painted = m_shell.canvas->getSaveImage().convertToFormat(QImage::Format_RGB888);
        g_pClient->applyColorSpleshImg(m_shell.page(), toolPageOfTab(target), painted, ZOR::kCmdApply);
    } else {
        g_pClient->applyPipeline(m_shell.page(), toolPageOfTab(target), ZOR::kCmdApply);
    }
}

void CPageSwitcher::discard()
{
    // Only the quick page's changes of size and crop are undone here, so that the next page does
    // not inherit them.
    if (m_shell.tab() == kTabQuickAdjust) {
        g_pClient->resetResizeImage();
        m_shell.view->initCutParam();
        m_shell.workspace->showWorkingSize();
    }
    m_state.toApply = false;
    m_shell.noteWork(EWorkEvent::Discarded);
    // These pages have no picture to return to: their working picture is the reduced result itself.
    if (m_shell.kind().isToneMapped)
        m_shell.workspace->dropPicture();
}

bool CPageSwitcher::leaveCanvas(ESplashQuestion question)
{
    m_shell.canvas->setSaveNote(static_cast<int>(question));
    // Any answer but -1 lets the user leave.
    return m_shell.canvas->isSave() != kCanvasCancelled;
}

bool CPageSwitcher::leaveMergePage()
{
    // Passes without a question when the merge page is not on show; otherwise the view's answer
    // decides.
    return !m_shell.view->HDRIsVisible() || m_shell.view->switchHDRInfo();
}

bool CPageSwitcher::leaveCollage()
{
    // The question comes up only for an unsaved collage, since the two tests before it end the
    // expression early.
    return m_shell.tab() != kTabCollage || !m_shell.isUnsaved() || m_shell.saveQuestion->askWithNothingPending();
}

void CPageSwitcher::onIPClientApplyFinished(int page, int nextPage, int, bool ok)
{
    // An answer that no apply is waiting for must not change the state or the tab.
    if (m_state.awaited != EAwaited::Apply)
        return;
    if (!ok) {
        // The failure path returns before the tab change, so the user stays on the page with its
        // work.
        m_shell.workspace->endWait();
        showNote(kNoteCannotLoad);
        return;
    }

    const SPageKind& left = m_shell.kind();
    m_shell.noteWork(EWorkEvent::Applied);
    m_state.hasPicture = true;
    // Once a picture is composed of several photos, later applies on other pages leave it marked
    // so.
    m_state.isComposed |= left.composesPhotos;
    // The apply is over, but the wait goes on for the picture.
    m_state.awaited = EAwaited::Picture;
    m_shell.tabs->initAdjustment();
    m_shell.commands->setUndo_RedoDisabled();
    m_shell.view->m_iRotateAngle = 0;
    m_shell.view->initCutParam();
    m_shell.workspace->showWorkingSize();

    if (!left.hasPipeline)
        m_shell.view->setNullImg(false);
    // The fine panel gets no small previews, so it is handed the picture that these pages have made.
    if (nextPage == ZOR::kPageFineAdjust && (left.startsAfresh || left.paintsOnCanvas))
        m_shell.tabs->feedHistograms(g_pClient->getOriginalImage(ZOR::kPageFineAdjust));
    // With equal pages no tab changes and CPageHandOver does not run, so the pipeline is created
    // here. Otherwise the tab change brings it about.
    if (page == nextPage) {
        g_pClient->CreatPipeline(m_shell.page());
        m_shell.viewCommands->onZoomFit();
    } else {
        m_shell.tabs->setCurrentTabPosition(kTabOfToolPage.at(nextPage));
    }
    // Cleared last, because CPageHandOver::keepsPicture reads the flag during the tab change;
    // cleared earlier, it could no longer vouch for a merge that is being applied.
    m_state.toApply = false;
}
