/*
 * Gives the main window's helper classes their shared shell, its state and a parent for messages.
 */
#include "ui/shell/ShellPart.h"

#include "ui/shell/MainWindow.h"

CShellPart::CShellPart(SShell& shell) : m_shell(shell), m_state(shell.state) {}

bool CShellPart::showNote(ENote note) const
{
    return CInformationDlg::ask(window(), note);
}

QWidget* CShellPart::window() const
{
    return m_shell.window;
}
