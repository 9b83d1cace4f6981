#pragma once

#include "ui/shell/ShellPart.h"

class CCompareSrcWidget;

/// Shows what the user sees beside the unedited picture in the same framing, and keeps the window still meanwhile.
class CComparison : public CShellPart
{
public:
    explicit CComparison(SShell& shell);

    /// Opens the comparison, or closes it when it is open.
    void onComparewithSrc();
    void onCompareSrcCancel();
    bool isOpen() const { return m_bOpen; }
    void freezeWindow();
    void onWindowResized();

private:
    CCompareSrcWidget* m_pCompareSrcWidget;
    bool m_bOpen = false;
};
