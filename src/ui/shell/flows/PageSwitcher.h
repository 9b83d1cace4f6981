#pragma once

#include "ui/common/ApplyQuestion.h"
#include "ui/shell/ShellPart.h"

/// The wordings of the colour-splash canvas's own save question.
enum class ESplashQuestion {
    Save = 0,
    SwitchToHdr = 1,
    SwitchToCollage = 2,
};

/// What happens between a click on a module button and the change of tab.
///
/// Most pages continue with the working picture, and first ask whether to apply the changes of the page that is
/// left. The develop, HDR and collage pages start afresh, and ask whether to save instead.
class CPageSwitcher : public CShellPart
{
public:
    explicit CPageSwitcher(SShell& shell);

    /// A click on a module button.
    void switchTo(EToolTab target);
    /// Applies the current page's changes and stays on it.
    void onApplyResultImage();
    /// Lets the colour-splash canvas ask about its strokes. False when the user wants to stay.
    bool leaveCanvas(ESplashQuestion question);

private:
    void continueOn(EToolTab target);
    void startAfresh(EToolTab target);
    /// Enters the develop, HDR or collage page without a question.
    void enterAfresh(EToolTab target);
    /// Enters the colour-splash page with the working picture as it is, without a question.
    void enterColorSplash();

    EApplyAnswer askToApply() const;
    void apply(EToolTab target);
    void discard();
    bool leaveMergePage();
    bool leaveCollage();
    void onIPClientApplyFinished(int page, int nextPage, int cmdId, bool ok);
};
