#pragma once

#include "ui/shell/ShellPart.h"
#include "ui/shell/strip/ThumbnailStrip.h"

/// Changes the picture being edited to another of the strip, and is the one place that imports a picture.
class CPictureNavigator : public CShellPart
{
public:
    explicit CPictureNavigator(SShell& shell);

    /// @name Commands, which ask about unsaved work first
    /// @{
    void onChangeImage(ActionLabel* item);
    void onPreviousImage();
    void onNextImage();
    /// @}

    /// Imports the item's picture for the current page, and shows its thumbnail meanwhile.
    void changImage(ActionLabel* item);

private:
    bool mayChangePicture() const;
    void requestStep(CThumbnailStrip::EDirection direction);
    void step(CThumbnailStrip::EDirection direction);
    void showBackground(ActionLabel* item);
    void showStandIn(const ActionLabel& item);
    void import(const QString& path);
};
