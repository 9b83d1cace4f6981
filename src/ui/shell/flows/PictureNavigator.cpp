#include "ui/shell/flows/PictureNavigator.h"

#include "client/IPClient.h"
#include "ui/pages/fine/AlgorithmWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/flows/PageSwitcher.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/flows/SaveQuestion.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailLoader.h"
#include "ui/view/RenderViewWidget.h"

#include <QDrag>

CPictureNavigator::CPictureNavigator(SShell& shell) : CShellPart(shell)
{
    connect(shell.strip, &CThumbnailStrip::pressed, this, &CPictureNavigator::onChangeImage);
    connect(shell.strip, &CThumbnailStrip::dragStarted, this, [this](QDrag* drag) {
        if (m_shell.tab() == kTabCollage)
            drag->exec(Qt::MoveAction);
    });
    connect(shell.thumbnails, &CThumbnailLoader::iconLoaded, this, [this](const ActionLabel* item) {
        if (item == m_shell.strip->current() && m_state.awaited == EAwaited::Import)
            showStandIn(*item);
    });
    // An import reports a missing file by itself. A drag into a collage would just not begin.
    connect(shell.thumbnails, &CThumbnailLoader::iconLost, this, [this] {
        if (m_shell.tab() == kTabCollage)
            showNote(kNoteCannotLoad);
    });

    // The save question must exist before this object, as it is dereferenced here. The step
    // handlers carry a direction, not an item, so the neighbour is looked up when the action runs.
    CSaveQuestion& question = *shell.saveQuestion;
    question.define(EPendingAction::NextPicture, [this](ActionLabel*) { step(CThumbnailStrip::kForward); });
    question.define(EPendingAction::PreviousPicture, [this](ActionLabel*) { step(CThumbnailStrip::kBackward); });
    question.define(EPendingAction::ChangePicture, [this](ActionLabel* item) {
        if (m_shell.tab() == kTabHdr)
            m_shell.mergeSet->startNewSet(item);
        else if (item)
            changImage(item);
    });
}

void CPictureNavigator::onChangeImage(ActionLabel* item)
{
    // For the drag into a collage that this press may begin.
    m_shell.thumbnails->fetchIcon(item);
    if (!mayChangePicture() || m_shell.tab() == kTabCollage)
        return;
    // While the HDR result is visible, a press extends the merge without a question. Otherwise the
    // question is skipped only on the HDR tab with nothing unsaved, where a new set starts at
    // once.
    if (m_shell.view->HDRIsVisible())
        m_shell.mergeSet->addImageForHDR(item);
    else if (m_shell.isUnsaved() || m_shell.tab() != kTabHdr)
        m_shell.saveQuestion->request(EPendingAction::ChangePicture, item);
    else
        m_shell.mergeSet->startNewSet();
}

void CPictureNavigator::onPreviousImage()
{
    requestStep(CThumbnailStrip::kBackward);
}

void CPictureNavigator::onNextImage()
{
    requestStep(CThumbnailStrip::kForward);
}

bool CPictureNavigator::mayChangePicture() const
{
    // Browsing may overtake a picture that is still loading.
    if (m_shell.tab() == kTabBrowse && m_state.awaited == EAwaited::Import)
        return true;
    return !m_shell.isBusy() && !(m_shell.tab() == kTabBrowse && m_shell.workspace->awaitsPreview());
}

void CPictureNavigator::requestStep(CThumbnailStrip::EDirection direction)
{
    // Testing for a neighbour first means that nobody is asked about unsaved work at the end of
    // the strip, where no step could follow.
    if (!mayChangePicture() || !m_shell.strip->neighbour(direction))
        return;
    if (!m_shell.isUnsaved() && m_shell.workspace->awaitsPreview())
        return;
    // The canvas asks about its strokes itself, and false means the user stays. This comes after
    // the other tests, so it is not asked for a step that is refused anyway.
    if (m_shell.kind().paintsOnCanvas && !m_shell.pages->leaveCanvas(ESplashQuestion::Save))
        return;
    m_shell.saveQuestion->request(direction == CThumbnailStrip::kForward ? EPendingAction::NextPicture
                                                                         : EPendingAction::PreviousPicture);
}

void CPictureNavigator::step(CThumbnailStrip::EDirection direction)
{
    if (ActionLabel* target = m_shell.strip->neighbour(direction)) {
        m_shell.strip->scrollTo(*target);
        changImage(target);
    }
}

// The item must not be null. The save target goes first, so that Save cannot write the new picture
// into the old one's file. The current item and the wait state are set before showBackground()
// fetches the icon, because the iconLoaded handler tests both.
void CPictureNavigator::changImage(ActionLabel* item)
{
    m_shell.saver->forgetTarget();
    m_shell.view->initMouseStyle();
    m_shell.workspace->dropPicture();
    m_shell.strip->setCurrent(item);
    m_shell.strip->select(item);
    m_shell.workspace->showWaitMsg(EAwaited::Import);
    showBackground(item);
    import(item->path());
}

void CPictureNavigator::showBackground(ActionLabel* item)
{
    m_shell.thumbnails->fetchIcon(item);
    m_shell.view->setNullImg(false);
    if (m_shell.kind().paintsOnCanvas) {
        m_shell.canvas->initCurShowImg();
        m_shell.canvas->showWaitIcon();
    }
    showStandIn(*item);
}

void CPictureNavigator::showStandIn(const ActionLabel& item)
{
    if (m_shell.kind().paintsOnCanvas)
        m_shell.canvas->setMapChangeImage(item.getIconimg());
    else
        m_shell.view->setCurrentBackgroundImg(item.sourceSize(), item.getIconimg());
}

void CPictureNavigator::import(const QString& path)
{
    const ZOR::E_TOOL_PAGE page = m_shell.page();
    const int precision = m_shell.preferences.precision;
    const int limit = platform::importLimitOf(precision);
    const int cmdId = page == ZOR::kPageColorSplash ? ZOR::kCmdColorSplashImport : ZOR::kCmdImport;
    const bool fullSize = precision == platform::kPrecisionFullSize;
    // False on the develop page alone; the other pages ask for the raw preview.
    const bool rawPreview = page != ZOR::kPageDevelop;
    g_pClient->import(page, path, false, false, limit, limit, cmdId, false, fullSize, rawPreview);
    m_shell.tabs->m_pAlgorithmWidget->recordFirstSmallImage();
}
