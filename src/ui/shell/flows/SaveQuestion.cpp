/*
 * Holds back an action that would drop the current picture until the unsaved work is settled. With
 * nothing unsaved, request runs the registered action at once; otherwise saveTips asks first. If
 * the save only starts, the action and its item are kept as pending until the saver reports back
 * to onSaveFinished.
 */
#include "ui/shell/flows/SaveQuestion.h"

#include "ui/common/IsSave.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/strip/ActionLabel.h"

using enum EPendingAction;

namespace {

ENote noteOf(EPendingAction action)
{
    switch (action) {
    case EnterHdr:
        return kNoteSaveBeforeHdr;
    case EnterCollage:
        return kNoteSaveBeforeCollage;
    case EnterColorSplash:
        return kNoteSaveBeforeSplash;
    case NewHdrSet:
        return kNoteSaveBeforeNewHdr;
    default:
        return kNoteSave;
    }
}

} // namespace

CSaveQuestion::CSaveQuestion(SShell& shell) : CShellPart(shell)
{
    shell.saver->setOnFinished([this](bool saved) { onSaveFinished(saved); });
}

void CSaveQuestion::define(EPendingAction action, Action carryOut)
{
    // Defining the same action again replaces what it did before.
    m_actions[action] = std::move(carryOut);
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
    // Only a file already written counts here. A save that has merely started gives false, and no
    // action is kept for it.
    return answer == kNo || (answer == kYes && m_shell.saver->onsaveFileAs() == ESaveOutcome::Written);
}

CSaveQuestion::EAnswer CSaveQuestion::ask(EPendingAction action)
{
    // A log-out can come while another question is open.
    CIsSave question(window());
    connect(question.btn_Yes, &QPushButton::clicked, &question, [&] { question.done(kYes); });
    connect(question.btn_No, &QPushButton::clicked, &question, [&] { question.done(kNo); });
    question.noteTip->say(noteOf(action));
    // Closing the dialog without a button gives QDialog's rejected result, 0, which is kCancel.
    return static_cast<EAnswer>(question.exec());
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
    // Cleared before the action runs, so awaitsFile is already false by then, and a failed save
    // drops the action. The item is a QPointer and arrives as null if the thumbnail was deleted
    // meanwhile.
    const EPendingAction action = std::exchange(m_iPendingAction, None);
    if (saved)
        tagOpen(m_pPendingLabel, action);
}

void CSaveQuestion::tagOpen(ActionLabel* item, EPendingAction action)
{
    if (const auto found = m_actions.find(action); found != m_actions.end())
        found->second(item);
}
