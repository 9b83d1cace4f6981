#pragma once

#include "ui/common/InformationDlg.h"
#include "ui/shell/Shell.h"

#include <QObject>

/// The base of the classes that do the main window's work, one concern each. GUI thread only.
class CShellPart : public QObject
{
public:
    explicit CShellPart(SShell& shell);

protected:
    /// Shows a message over the window and waits for it to be dismissed. True for OK or Yes.
    bool showNote(ENote note) const;
    QWidget* window() const;

    SShell& m_shell;
    SShellState& m_state;
};
