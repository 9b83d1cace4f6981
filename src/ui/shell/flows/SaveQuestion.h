#pragma once

#include "ui/shell/ShellPart.h"

#include <QPointer>

#include <functional>
#include <map>

class ActionLabel;

/// Everything that leaves the current picture behind.
enum class EPendingAction {
    None = -1,
    Close = 0,
    ChangePicture = 1,
    OpenRecentFiles = 2,
    OpenFolder = 3,
    OpenFiles = 4,
    NextPicture = 5,
    PreviousPicture = 6,
    EnterDevelop = 7,
    AddDroppedFiles = 8,
    EnterHdr = 9,
    EnterCollage = 10,
    EnterColorSplash = 11,
    NewHdrSet = 12,
    ResetDevelop = 13,
    LogOut = 14,
};

/// The one gate through which unsaved work can be lost. An action that leaves the picture is carried out at once when
/// there is nothing to lose or the user says No, after Yes only once a file holds the work, and otherwise never.
/// The flows that own the actions register them here when they are made.
class CSaveQuestion : public CShellPart
{
public:
    /// Gets the thumbnail that was requested, if there is one.
    using Action = std::function<void(ActionLabel* item)>;

    explicit CSaveQuestion(SShell& shell);

    /// Says what `action` does once nothing can be lost by it.
    void define(EPendingAction action, Action carryOut);
    /// `item` is the thumbnail that `ChangePicture` goes to.
    void request(EPendingAction action, ActionLabel* item = nullptr);
    /// For the pages that write their file at once. True when the work is saved or given up.
    bool askWithNothingPending();
    /// An action waits for a save that was begun after Yes.
    bool awaitsFile() const { return m_iPendingAction != EPendingAction::None; }

private:
    enum EAnswer { kCancel, kYes, kNo };

    EAnswer ask(EPendingAction action);
    void saveTips(ActionLabel* item, EPendingAction action);
    /// Carries out the action that waited for the save, or drops it when the work is still not saved.
    void onSaveFinished(bool saved);
    /// The work stays unsaved until the action really drops the picture: the user may yet cancel its dialog.
    void tagOpen(ActionLabel* item, EPendingAction action);

    std::map<EPendingAction, Action> m_actions;
    EPendingAction m_iPendingAction = EPendingAction::None;
    QPointer<ActionLabel> m_pPendingLabel;
};
