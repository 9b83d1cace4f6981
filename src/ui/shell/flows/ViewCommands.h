#pragma once

#include "ui/shell/ShellPart.h"

/// The status bar's commands: zoom, rotation, full screen, undo and redo. Each goes to the colour-splash canvas on
/// its page and to the image view or the current panel on every other.
class CViewCommands : public CShellPart
{
public:
    explicit CViewCommands(SShell& shell);

    void stepZoom(int percent);
    void onZoomFit();
    void onZoomOriginal();
    void onRotateClockwise();
    void onRotateCounterClockwise();
    void onShowFullScreen();
    void onShowImageInfo();
    /// Keeps the picture information true while edits change the size.
    void showPictureSize();
    /// Shows or hides the thumbnail strip.
    void onHideBottomWidget();

    void onUndo();
    void onRedo();
    void onResetAll();
    /// Removes the crop and refits the view.
    void resetCut();

private:
    void onSetZoomValue(int percent);
    void rotate(int degrees);
    /// The crop frame does not survive a change of the view. The view itself ends a tilt-shift shape.
    void putFrameAway();
};
