#pragma once

#include "ui/shell/ShellPart.h"

#include <QTimer>

/// Decides whether the window may close now. Unsaved work gets its question first; thumbnails in flight and a
/// running import are waited for, after which the window closes by itself, but no longer than a disk that still answers
/// would need.
class CWindowCloser : public CShellPart
{
public:
    explicit CWindowCloser(SShell& shell);

    bool mayClose();
    /// Call it with an import's answer. True when a close waited for it, and the answer is not wanted.
    bool onLoadFullImageOK();

private:
    /// The save question has been answered.
    void closeWithoutQuestion();
    void onIconArrived();
    void closeSoon();

    void onPatienceOver();

    CInformationDlg* m_pShutdownDlg;
    QTimer m_patience;
    bool m_bAsking = false;
    bool m_bCloseAfterIcons = false;
    bool m_bCloseAfterImport = false;
    /// The next close waits for nothing that is still being read. Work done meanwhile still gets its question.
    bool m_bPatienceOver = false;
};
