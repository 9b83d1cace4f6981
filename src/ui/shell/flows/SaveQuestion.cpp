#include "ui/shell/flows/SaveQuestion.h"

#include "ui/common/IsSave.h"
#include "ui/pages/hdr/RawTab.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/flows/PageSwitcher.h"
#include "ui/shell/flows/PictureNavigator.h"
#include "ui/shell/flows/PictureOpener.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/flows/WindowCloser.h"
#include "ui/shell/strip/ActionLabel.h"

using enum EPendingAction;

namespace {

const char* pictureOf(EPendingAction action)
{
    switch (action) {
    case EnterHdr:
        return "Other/attention_switchHDR.png";
    case EnterCollage:
        return "Other/attention_switchcollage.png";
    case EnterColorSplash:
        return "Other/attention_switchcolorspalsh.png";
    case NewHdrSet:
        return "Other/attention_saveandnewhdr.png";
    default:
        return "Other/attention_save.png";
    }
}

} // namespace

CSaveQuestion::CSaveQuestion(SShell& shell) : CShellPart(shell), m_pIsSaveDlg(new CIsSave(window()))
{
    connect(m_pIsSaveDlg->btn_Yes, &QPushButton::clicked, this, [this] { m_pIsSaveDlg->done(kYes); });
    connect(m_pIsSaveDlg->btn_No, &QPushButton::clicked, this, [this] { m_pIsSaveDlg->done(kNo); });
}

void CSaveQuestion::request(EPendingAction action, ActionLabel* item)
{
    if (m_shell.isUnsaved())
        saveTips(item, action);
    else
        tagOpen(item, action);
}

bool CSaveQuestion::askWithNothingPending()
{
    const EAnswer answer = ask(None);
    if (answer == kNo)
        m_shell.workspace->markUnmodified();
    return answer == kNo || (answer == kYes && m_shell.saver->onsaveFileAs() == ESaveOutcome::Written);
}

CSaveQuestion::EAnswer CSaveQuestion::ask(EPendingAction action)
{
    m_pIsSaveDlg->setQuestion(pictureOf(action));
    return static_cast<EAnswer>(m_pIsSaveDlg->exec());
}

void CSaveQuestion::saveTips(ActionLabel* item, EPendingAction action)
{
    const EAnswer answer = ask(action);
    if (answer == kNo)
        tagOpen(item, action);
    if (answer != kYes)
        return;

    const ESaveOutcome outcome = m_shell.saver->onsaveFileAs();
    if (outcome == ESaveOutcome::Written) {
        tagOpen(item, action);
    } else if (outcome == ESaveOutcome::Started) {
        m_iPendingAction = action;
        m_pPendingLabel = item;
    }
}

void CSaveQuestion::onSaveFinished(bool saved)
{
    const EPendingAction action = std::exchange(m_iPendingAction, None);
    if (saved)
        tagOpen(m_pPendingLabel, action);
}

void CSaveQuestion::tagOpen(ActionLabel* item, EPendingAction action)
{
    switch (action) {
    case None:
        break;
    case Close:
        m_shell.closer->closeWithoutQuestion();
        break;
    case ChangePicture:
        if (m_shell.tab() == kTabHdr)
            m_shell.mergeSet->startNewSet(item);
        else if (item)
            m_shell.navigator->changImage(item);
        break;
    case OpenRecentFiles:
        m_shell.opener->openRecentlyFile();
        break;
    case OpenFolder:
        m_shell.opener->openDir();
        break;
    case OpenFiles:
        m_shell.opener->openFile();
        break;
    case NextPicture:
        m_shell.navigator->step(CThumbnailStrip::kForward);
        break;
    case PreviousPicture:
        m_shell.navigator->step(CThumbnailStrip::kBackward);
        break;
    case AddDroppedFiles:
        m_shell.opener->DropUpdate();
        break;
    case EnterDevelop:
        m_shell.pages->enterAfresh(kTabDevelop);
        break;
    case EnterHdr:
        m_shell.pages->enterAfresh(kTabHdr);
        break;
    case EnterCollage:
        m_shell.pages->enterAfresh(kTabCollage);
        break;
    case EnterColorSplash:
        m_shell.pages->enterColorSplash();
        break;
    case NewHdrSet:
        m_shell.mergeSet->startNewSet();
        break;
    case ResetDevelop:
        m_shell.tabs->m_pRawTab->initRawTabWidget();
        break;
    }
}
