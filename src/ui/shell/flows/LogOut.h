#pragma once

#include "ui/shell/ShellPart.h"

class QSessionManager;

/// Holds the user's log-out back until unsaved work is in a file or given up.
///
/// The desktop asks all programs before it ends any, and the user may still stay because of another one. So work that
/// is given up here stays as it is, unsaved, until the desktop really ends the program.
class CLogOut : public CShellPart
{
public:
    explicit CLogOut(SShell& shell);

    /// Otherwise the log-out goes on without a word.
    bool hasWorkToLose() const;
    /// Asks, and waits for the file. False when the user cancels anything on the way or the work cannot be saved.
    bool mayLogOut();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void onCommitData(QSessionManager& session);
    void comeIntoSight();

    bool m_bAgreed = false;
};
