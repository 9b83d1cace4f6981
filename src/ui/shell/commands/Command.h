#pragma once

/// What the user can ask of the main window. A command may have two actions, one in a menu and one on a tool bar;
/// they are always switched together.
enum class ECommand {
    OpenFile,
    OpenDir,
    AddImages,
    AddNetImage,
    Save,
    Export,
    Share,
    Flickr,
    Facebook,
    NewHdr,
    ClearAll,
    Information,
    Help,
    HomePage,
    About,
    InfoMenu,
    Settings,
    Web,
    Undo,
    Redo,
    SplashUndo,
    SplashRedo,
    ResetAll,
    Apply,
    RotateClockwise,
    RotateCounterClockwise,
    PreviousImage,
    NextImage,
    ShowThumbnails,
    FullScreen,
    Compare,
    ZoomFit,
    ZoomOriginal,
    ZoomOut,
    ZoomIn,
    MinimizeWindow,
    ZoomWindow,
};

/// Which of Previous Image and Next Image have somewhere to go.
struct SSteps
{
    bool previous = false;
    bool next = false;
};
