#pragma once

#include "ui/shell/ShellPart.h"

/// What every change of tab entails: the centre of the window passes to the view of the page entered, that page's
/// panel starts afresh, and the client replaces the pipeline threads of the page left.
class CPageHandOver : public CShellPart
{
public:
    explicit CPageHandOver(SShell& shell);

private:
    void onCurrentChanged(int tab);
    void handOverCentre(EToolTab left, EToolTab entered);
    void initPanel(EToolTab entered);
    void creatNewToolThread(EToolTab left);
    bool keepsPicture(EToolTab left) const;

    EToolTab m_iLastTabPosition;
};
