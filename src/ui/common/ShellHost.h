#pragma once

#include "client/ClientTypes.h"
#include "ui/common/ToolTab.h"

#include <QStringList>

/// Everything that views, tool pages and dialogs ask of the main window. `CMainWindow` implements it, and
/// tests hand a page a `CFakeShellHost` instead. GUI thread only.
class IShellHost
{
public:
    virtual ~IShellHost() = default;

    /// @name Where the user is
    /// @{
    virtual ZOR::E_TOOL_PAGE getToolPage() const = 0;
    /// The current `EToolTab`.
    virtual int getAdjustCurrentTabIndex() const = 0;
    /// @}

    /// @name Unsaved and unapplied work
    /// @{
    /// Whether the page's own changes want saving. False does not clear what earlier pages have applied.
    virtual void setMainWindowModified(bool modified) = 0;
    /// While true, leaving the picture asks whether to save it.
    virtual bool isMainWindowModified() const = 0;
    /// While set, leaving the page asks whether to apply its changes.
    virtual void setToApply(bool toApply) = 0;
    virtual void enabledUndo(bool enabled) = 0;
    virtual void enabledRedo(bool enabled) = 0;
    /// @}

    /// @name Waiting for the processing client
    /// @{
    /// Locks commands and panels and starts the wait animation, until the answer with this id is shown.
    virtual void showWaitMsg(ZOR::ECommandId awaited) = 0;
    /// Undoes `showWaitMsg` entirely, for a request that turned out to have no answer.
    virtual void endWaitMsg() = 0;
    /// The merge page has all its thumbnails: ends a wait for them, if there is one.
    virtual void enableRightTabWidge() = 0;
    virtual bool isBusy() const = 0;
    /// While set, the module buttons do not switch page.
    virtual void setSwitchingToolBar(bool switching) = 0;
    /// @}

    /// @name Zoom and layout
    /// @{
    /// Shows a scale (1.0 is 100 %) that a view chose itself, without zooming again.
    virtual void setZoomSliderValue(double scale) = 0;
    /// Moves the zoom slider by `percent`, which zooms the current view.
    virtual void stepZoomSlider(int percent) = 0;
    virtual void resetAdjustMask() = 0;
    virtual void hideImageInfo() = 0;
    /// @}

    /// @name Crop
    /// @{
    virtual void doCut() = 0;
    virtual void resetCut() = 0;
    virtual void setConstrainScale(double ratio) = 0;
    virtual void setDoCutButtonEnabled(bool enabled) = 0;
    /// @}

    /// @name Effects and tilt-shift
    /// @{
    /// Whether the current page has an effect for the view's blend slider to act on.
    virtual bool showFXBlendWidget() = 0;
    virtual void resetFXBlendValue() = 0;
    /// The strength of the effect, in percent.
    virtual int getFXBlendValue() const = 0;
    virtual void setFXBlendValue(int percent) = 0;
    virtual int getTiltShiftStrengthValue() const = 0;
    virtual void setTiltShiftButtonUnchecked() = 0;
    /// @}

    /// @name HDR merge set
    /// @{
    virtual void showHDR(bool show) = 0;
    virtual void setClearHDRAllActEnabled(bool enabled) = 0;
    /// Takes the check mark off every thumbnail of the strip.
    virtual void clearGouGouList() = 0;
    /// Takes the check mark off the thumbnail of `path`, if the strip has one.
    virtual void cancelSingleGouGou(const QString& path) = 0;
    virtual void changeActionIcon(bool showCurrentPage) = 0;
    virtual void disableToolBar(bool disable) = 0;
    /// Resets and enables every panel.
    virtual void initAdjust() = 0;
    /// @}

    /// @name Colour splash and collage
    /// @{
    /// The colour-splash page is shown and a drag would paint rather than pan.
    virtual bool isSplashBrushActive() const = 0;
    virtual void enabledActSaveAs(bool enabled) = 0;
    virtual void enabledStatasBar() = 0;
    /// Adds dropped pictures to the strip.
    virtual void onDropUpdate(const QStringList& paths) = 0;
    /// @}

    /// @name Preferences
    /// @{
    /// JPEG quality index: 0 high, 1 middle, 2 low.
    virtual int getIquality() const = 0;
    /// Stored precision index: 0 full size, 1 at most 3000 pixels, 2 at most 2000.
    virtual int getCurrentPrecsize() const = 0;
    /// @}
};
