/*
 * Answers a page's calls to its shell from plain public fields instead of real widgets. A test
 * sets fields such as `blendWanted` or `quality`, lets the page work through IShellHost, then
 * reads the fields or `calls` back. A plain setter overwrites its field, so the field shows the
 * last value and not how often it was set, while the log keeps order and repeats. Nothing here
 * empties `calls` or `dropped`, so they grow until the test clears them.
 */
#pragma once

#include "ui/common/ShellHost.h"

/// Stands in for the main window: keeps the state that a page sets, and logs the calls that have none.
class CFakeShellHost : public IShellHost
{
public:
    explicit CFakeShellHost(EToolTab currentTab = kTabQuickAdjust) : tab(currentTab) {}

    // Both getToolPage and getAdjustCurrentTabIndex read this, so assigning it switches the page
    // and the tab together.
    int tab;
    bool modified = false;
    bool toApply = false;
    bool undoEnabled = false;
    bool redoEnabled = false;
    bool busy = false;
    bool switching = false;
    bool cutButtonEnabled = false;
    bool blendWanted = false;
    bool clearAllEnabled = false;
    bool exportEnabled = false;
    bool splashBrushActive = false;
    int zoomPercent = 100;
    int effectStrength = 100;
    int tiltShiftStrength = 36;
    int quality = 0;
    int precision = 1;
    double cropRatio = 0;
    QStringList dropped;
    /// Names of the calls, in order, such as "showWaitMsg" or "cancelSingleGouGou /a.jpg".
    QStringList calls;

    ZOR::E_TOOL_PAGE getToolPage() const override { return toolPageOfTab(tab); }
    int getAdjustCurrentTabIndex() const override { return tab; }

    void setMainWindowModified(bool value) override { modified = value; }
    bool isMainWindowModified() const override { return modified; }
    void setToApply(bool value) override { toApply = value; }
    void enabledUndo(bool enabled) override { undoEnabled = enabled; }
    void enabledRedo(bool enabled) override { redoEnabled = enabled; }

    // `busy` is a flag, not a count: after two calls of showWaitMsg, one endWaitMsg or
    // enableRightTabWidge makes isBusy false. The command is dropped, so the log can't tell which
    // wait was announced.
    void showWaitMsg(ZOR::ECommandId) override { setBusy(true, "showWaitMsg"); }
    void endWaitMsg() override { setBusy(false, "endWaitMsg"); }
    void enableRightTabWidge() override { setBusy(false, "enableRightTabWidge"); }
    bool isBusy() const override { return busy; }
    void setSwitchingToolBar(bool value) override { switching = value; }

    // Cuts to whole percents instead of rounding: 0.5 gives 50, but 0.29 gives 28, because 0.29 *
    // 100 falls just short of 29 in a double. stepZoomSlider adds to the result without limits.
    void setZoomSliderValue(double scale) override { zoomPercent = static_cast<int>(scale * 100); }
    void stepZoomSlider(int percent) override { zoomPercent += percent; }
    void resetAdjustMask() override {}
    void hideImageInfo() override { calls << "hideImageInfo"; }

    void doCut() override { calls << "doCut"; }
    void resetCut() override { calls << "resetCut"; }
    void setConstrainScale(double ratio) override { cropRatio = ratio; }
    void setDoCutButtonEnabled(bool enabled) override { cutButtonEnabled = enabled; }

    bool showFXBlendWidget() override { return blendWanted; }
    // Logged and also carried out, so that getFXBlendValue returns 100 straight after the reset.
    void resetFXBlendValue() override
    {
        calls << "resetFXBlendValue";
        effectStrength = 100;
    }
    int getFXBlendValue() const override { return effectStrength; }
    void setFXBlendValue(int percent) override { effectStrength = percent; }
    int getTiltShiftStrengthValue() const override { return tiltShiftStrength; }
    void setTiltShiftButtonUnchecked() override { calls << "setTiltShiftButtonUnchecked"; }

    void showHDR(bool show) override { calls << (show ? "showHDR true" : "showHDR false"); }
    void setClearHDRAllActEnabled(bool enabled) override { clearAllEnabled = enabled; }
    void clearGouGouList() override { calls << "clearGouGouList"; }
    void cancelSingleGouGou(const QString& path) override { calls << "cancelSingleGouGou " + path; }
    // The flag is not logged, here or in disableToolBar; showHDR does log its own.
    void changeActionIcon(bool) override { calls << "changeActionIcon"; }
    void disableToolBar(bool) override { calls << "disableToolBar"; }
    void initAdjust() override { calls << "initAdjust"; }

    bool isSplashBrushActive() const override { return splashBrushActive; }
    void enabledActSaveAs(bool enabled) override { exportEnabled = enabled; }
    void enabledStatasBar() override { calls << "enabledStatasBar"; }
    void onDropUpdate(const QStringList& paths) override { dropped << paths; }

    int getIquality() const override { return quality; }
    int getCurrentPrecsize() const override { return precision; }

private:
    void setBusy(bool value, const char* call)
    {
        busy = value;
        calls << call;
    }
};
