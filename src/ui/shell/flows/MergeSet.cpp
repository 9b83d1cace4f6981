/*
 * Keeps a list of the strip items whose photos are in the merge set, and mirrors it in their check
 * marks and on the merge page of the view. Adding or removing an item changes all three together.
 * Leaving the page removes the marks but keeps the list, so that the set can be ticked again on
 * return or selected once the merge is done.
 */
#include "ui/shell/flows/MergeSet.h"

#include "ui/common/PictureFormats.h"
#include "ui/common/SlowDisk.h"
#include "ui/pages/hdr/Bracket.h"
#include "ui/pages/hdr/HdrTab.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/flows/SaveQuestion.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QFileInfo>

#include <algorithm>

namespace {

bool isHdrFile(const ActionLabel& item)
{
    return formats::kindOf(item.path()) == formats::EKind::Hdr;
}

} // namespace

CMergeSet::CMergeSet(SShell& shell) : CShellPart(shell)
{
    shell.saveQuestion->define(EPendingAction::NewHdrSet, [this](ActionLabel*) { startNewSet(); });
}

void CMergeSet::onMergeToHDR()
{
    m_shell.saveQuestion->request(EPendingAction::NewHdrSet);
}

void CMergeSet::onClearHDR()
{
    // The note doubles as a confirmation: the page is cleared only when showNote returns true.
    if (showNote(kNoteEmptyMergeSet))
        m_shell.view->clearHDR();
}

void CMergeSet::startNewSet(ActionLabel* first)
{
    m_shell.saver->forgetTarget();
    m_shell.workspace->initToolBar();
    showHDR(true);
    m_shell.view->clearHDR();
    // The item is added last, after the page has been cleared. An HDR file is passed over here
    // without the note that addImageForHDR would show.
    if (first && !isHdrFile(*first))
        addImageForHDR(first);
}

void CMergeSet::addImageForHDR(ActionLabel* item)
{
    const QString path = item->path();
    if (isHdrFile(*item)) {
        showNote(kNoteHdrFileInMergeSet);
        return;
    }
    // The merge page cannot be left while it waits for a photo, so one whose disk does not answer is refused too.
    if (!slow_disk::ask([path] { return QFileInfo::exists(path); }).value_or(false)) {
        showNote(kNoteCannotLoad);
        return;
    }

    m_shell.strip->setCurrent(item);
    // The mark decides the direction. An unmarked item gets the mark, joins the list and goes to
    // the page; a marked one leaves all three, but not while the page is still loading, when the
    // call changes no membership.
    if (!item->getIsSelectedForMergeHdr()) {
        item->setIsSelectedForMergeHdr(true);
        m_listGouGou << item;
        m_shell.view->setDropMergeFiles({path});
    } else if (!m_shell.view->isHDRPanelLoadingImage()) {
        cancelSingleGouGou(path);
        m_shell.view->deleteImageLabelInMergeHdr(path);
    }
}

void CMergeSet::showHDR(bool show)
{
    CCommands& commands = *m_shell.commands;
    m_shell.view->hideMergeHDRPanel(!show);
    // The mask stops only the mouse, and an operator's value that is sent without a picture is never answered.
    m_shell.tabs->m_pHdrTab->setEnabled(!show);
    cancelAllGouGou(show);
    commands.setSaveActionDisable(show);
    commands.setEnabled({ECommand::ClearAll}, show && !m_shell.view->isHDRFileListSizeEmpty());
    commands.setVisible({ECommand::NewHdr}, m_shell.tab() == kTabHdr);
    commands.setEnabled({ECommand::NewHdr}, m_shell.tab() == kTabHdr && !show);
    if (show) {
        commands.hideStatusBar();
        m_shell.strip->clear_m_set();
        m_shell.workspace->showMask(true);
        m_shell.workspace->showStrip(true);
    }
}

void CMergeSet::showMergedPicture()
{
    // This takes the marks off but leaves m_listGouGou filled, which the loop below needs. The
    // strip's old selection is emptied before the set is selected.
    showHDR(false);
    m_shell.strip->clear_m_set();
    for (ActionLabel* item : std::as_const(m_listGouGou))
        m_shell.strip->select(item);
}

void CMergeSet::clearGouGouList()
{
    // The marks are removed through the list, so this must come before it is cleared.
    cancelAllGouGou(false);
    m_listGouGou.clear();
}

void CMergeSet::cancelSingleGouGou(const QString& path)
{
    const auto found = std::ranges::find(m_listGouGou, path, &ActionLabel::path);
    // A photo that was dropped on the page has no strip item, so finding nothing is normal.
    if (found == m_listGouGou.end())
        return;
    (*found)->setIsSelectedForMergeHdr(false);
    m_listGouGou.erase(found);
}

// The list holds plain pointers to items it does not own, so it has to be emptied while they still
// exist.
void CMergeSet::forgetItems()
{
    m_shell.view->clearHDR();
    clearGouGouList();
}

bool CMergeSet::getAlignmentProperty(const QList<ActionLabel*>& items)
{
    QList<SBracket> brackets;
    for (const ActionLabel* item : items)
        brackets << SBracket{item->path(), item->sourceSize()};
    return canBeMerged(brackets);
}

void CMergeSet::cancelAllGouGou(bool tick)
{
    for (ActionLabel* item : std::as_const(m_listGouGou))
        item->setIsSelectedForMergeHdr(tick);
}
