/*
 * Holds the constant rows from which CCommands makes its actions: one array for each place,
 * gathered in kPlaces, and one row for each page in kModules. Rows are added in the order written
 * here, so moving a row moves its button or menu entry. A command may stand in several arrays, and
 * its actions are then enabled and disabled together. Texts are only marked for translation here;
 * the lookup happens when the actions are made.
 */
#include "ui/shell/commands/CommandTable.h"

namespace {

using enum ECommand;
// Fills the place of standardKey in rows that go on to name a picture, since a positional
// initialiser cannot skip a field. addActions then uses the key string instead, and an empty
// string gives an action without a shortcut.
constexpr auto kNoKey = QKeySequence::UnknownKey;

// clang-format off
constexpr SActionRow kFileMenu[] = {
    {OpenDir, "m_pActOpenDir", QT_TRANSLATE_NOOP("CMainWindow", "Open a Folder"), "Ctrl+Shift+O"},
    {OpenFile, "m_pActOpenFile", QT_TRANSLATE_NOOP("CMainWindow", "Open a File"), "", QKeySequence::Open},
    {Export, "m_pActExport", QT_TRANSLATE_NOOP("CMainWindow", "Export"), "Ctrl+Shift+S"},
};

// Named fields let these rows set startsGroup without filling in the pictures before it; they must
// keep the order of SActionRow. In a menu, startsGroup puts a separator above the row. Previous
// Image and Next Image have no row elsewhere, so the step buttons on the status bar trigger the
// actions made here.
constexpr SActionRow kEditMenu[] = {
    {.command = RotateClockwise, .name = "m_pActRotateClockwise",
     .text = QT_TRANSLATE_NOOP("CMainWindow", "Rotate (Clockwise)"), .key = "Ctrl+R", .startsGroup = true},
    {.command = RotateCounterClockwise, .name = "m_pActRotateCounterClockwise",
     .text = QT_TRANSLATE_NOOP("CMainWindow", "Rotate (Counter-Clockwise)"), .key = "Ctrl+L"},
    {.command = PreviousImage, .name = "m_pActPreviousImage",
     .text = QT_TRANSLATE_NOOP("CMainWindow", "Previous Image"), .standardKey = QKeySequence::MoveToPreviousChar,
     .startsGroup = true},
    {.command = NextImage, .name = "m_pActNextImage",
     .text = QT_TRANSLATE_NOOP("CMainWindow", "Next Image"), .standardKey = QKeySequence::MoveToNextChar},
    {.command = Undo, .name = "m_pActUndo",
     .text = QT_TRANSLATE_NOOP("CMainWindow", "Undo"), .standardKey = QKeySequence::Undo, .startsGroup = true},
    {.command = Redo, .name = "m_pActRedo",
     .text = QT_TRANSLATE_NOOP("CMainWindow", "Redo"), .standardKey = QKeySequence::Redo},
};

// Neither row has a key, and neither have their twins in kStatusBar, so these two commands can
// only be reached by menu or button.
constexpr SActionRow kViewMenu[] = {
    {ZoomFit, "m_pActFitToWindow", QT_TRANSLATE_NOOP("CMainWindow", "Fit to Window Size")},
    {ZoomOriginal, "m_pActOriginalSize", QT_TRANSLATE_NOOP("CMainWindow", "Original Size")},
};

constexpr SActionRow kWindowMenu[] = {
    {MinimizeWindow, "m_pActMinimize", QT_TRANSLATE_NOOP("CMainWindow", "Minimize"), "Ctrl+M"},
    {ZoomWindow, "m_pActZoom", QT_TRANSLATE_NOOP("CMainWindow", "Zoom")},
};

constexpr SActionRow kHelpMenu[] = {
    {HomePage, "m_pActHomePage", QT_TRANSLATE_NOOP("CMainWindow", "Visit Morvale's Homepage")},
};

// The command is InfoMenu, although the text is the same as that of the Settings command in
// kUnplaced. Locking the commands does not disable this action, so its handler in addActions tests
// the lock itself.
constexpr SActionRow kModuleBar[] = {
    {InfoMenu, "m_pActSetting", QT_TRANSLATE_NOOP("CMainWindow", "Settings"), "", kNoKey, "setting"},
};

// OpenFile, OpenDir and Export leave the key empty because their rows in kFileMenu carry it; the
// key in the text is only for the tool tip. The other rows have no twin in a menu and hold their
// own key. A new row here needs a key only if no other placed row of its command has one.
constexpr SActionRow kFileBar[] = {
    {OpenFile, "m_pActOpenFiles", QT_TRANSLATE_NOOP("CMainWindow", "Open Files  Ctrl+O"),
     "", kNoKey, "openOneImage", "openOneImage_disabled"},
    {OpenDir, "m_pActOpenFolder", QT_TRANSLATE_NOOP("CMainWindow", "Open a Folder  Ctrl+Shift+O"),
     "", kNoKey, "opendir", "opendir_disabled"},
    {AddImages, "m_pActAddImages", QT_TRANSLATE_NOOP("CMainWindow", "Add Images  Ctrl+Shift+N"),
     "Ctrl+Shift+N", kNoKey, "addImage", "addImage_disabled"},
    {Export, "m_pActExportTool", QT_TRANSLATE_NOOP("CMainWindow", "Export  Ctrl+Shift+S"),
     "", kNoKey, "export", "export_disabled"},
    {NewHdr, "m_pActNewHDR", QT_TRANSLATE_NOOP("CMainWindow", "New HDR  Ctrl+N"),
     "Ctrl+N", kNoKey, "HDRNewPanel", "HDRNewPanel_disabled"},
    {ClearAll, "m_pActClearAll", QT_TRANSLATE_NOOP("CMainWindow", "Clear All  Ctrl+E"),
     "Ctrl+E", kNoKey, "clearAll", "clearAll_disabled"},
    {Share, "m_pActShare", QT_TRANSLATE_NOOP("CMainWindow", "Share  Ctrl+P"),
     "Ctrl+P", kNoKey, "share", "share_Disabled"},
    {Information, "m_pActInformation", QT_TRANSLATE_NOOP("CMainWindow", "Information"),
     "Ctrl+I", kNoKey, "exif", "exif_disabled"},
    {Help, "m_pActHelp", QT_TRANSLATE_NOOP("CMainWindow", "Help  Ctrl+Alt+?"),
     "Ctrl+Alt+?", kNoKey, "help"},
};

// These stand between the step buttons and the zoom slider, with ZoomOut last so that it touches
// the slider. The true at the end of the Undo row is startsGroup, which on a tool bar becomes a
// gap of 50 pixels. ShowIcon is only the first picture of ShowThumbnails, which
// showThumbnailsState replaces as the strip comes and goes.
constexpr SActionRow kStatusBar[] = {
    {ShowThumbnails, "m_pActShowThumbnails", QT_TRANSLATE_NOOP("CMainWindow", "Show or Hide thumbnails"),
     "", kNoKey, "ShowIcon"},
    {Undo, "m_pActUndoTool", QT_TRANSLATE_NOOP("CMainWindow", "Undo  Ctrl+Z"),
     "", kNoKey, "undo", "undo_disabled", true},
    {Redo, "m_pActRedoTool", QT_TRANSLATE_NOOP("CMainWindow", "Redo  Shift+Ctrl+Z"),
     "", kNoKey, "redo", "redo_disabled"},
    // These two share their keys with Undo and Redo, but only one pair is ever visible.
    {SplashUndo, "m_pActColorSpleshUndo", QT_TRANSLATE_NOOP("CMainWindow", "Undo  Ctrl+Z"),
     "", QKeySequence::Undo, "undo", "undo_disabled"},
    {SplashRedo, "m_pActColorSpleshRedo", QT_TRANSLATE_NOOP("CMainWindow", "Redo  Shift+Ctrl+Z"),
     "", QKeySequence::Redo, "redo", "redo_disabled"},
    {FullScreen, "m_pActFullScreen", QT_TRANSLATE_NOOP("CMainWindow", "Show Full Screen  Ctrl+Shift+F"),
     "Ctrl+Shift+F", kNoKey, "fullScreenBrowser", "fullScreenBrowser_disabled"},
    {Compare, "m_pActCompareTool", QT_TRANSLATE_NOOP("CMainWindow", "Compare  Shift+C"),
     "Shift+C", kNoKey, "compareSrc", "compareSrc_disabled"},
    {RotateClockwise, "m_pActRotateClockwiseTool", QT_TRANSLATE_NOOP("CMainWindow", "Rotate (Clockwise)  Ctrl+R"),
     "", kNoKey, "rotateclockwise", "rotateclockwiseDisabled"},
    {RotateCounterClockwise, "m_pActRotateCounterClockwiseTool",
     QT_TRANSLATE_NOOP("CMainWindow", "Rotate (Counter-Clockwise)  Ctrl+L"),
     "", kNoKey, "rotatecounterclockwise", "rotatecounterclockwiseDisabled"},
    {ZoomFit, "m_pActFitTool", QT_TRANSLATE_NOOP("CMainWindow", "Fit to Window Size"),
     "", kNoKey, "statusbar_fit", "statusbar_fitDisabled"},
    {ZoomOriginal, "m_pActOneToOne", QT_TRANSLATE_NOOP("CMainWindow", "1:1"),
     "", kNoKey, "statusbar_1_1", "statusbar_1_1Disabled"},
    {ZoomOut, "m_pActZoomOut", QT_TRANSLATE_NOOP("CMainWindow", "Zoom out  Ctrl+-"),
     "Ctrl+-", kNoKey, "minsize", "minsizeDisabled"},
};

// A separate place because the slider is a widget, not an action, and addStatusBar adds it between
// the two sets of rows.
constexpr SActionRow kStatusBarEnd[] = {
    {ZoomIn, "m_pActZoomIn", QT_TRANSLATE_NOOP("CMainWindow", "Zoom in  Ctrl+="),
     "Ctrl+=", kNoKey, "maxsize", "maxsizeDisabled"},
};

// These are made with a null holder and added to no widget, so Ctrl+M on the last row does not
// compete with Minimize. No row here may set startsGroup, since startGroup would have no tool bar
// to put its gap on. They are made first, so where a command also has a placed row, action returns
// the placed one.
constexpr SActionRow kUnplaced[] = {
    {Save, "m_pActSave", QT_TRANSLATE_NOOP("CMainWindow", "Save"), "Ctrl+S"},
    {Save, "m_pActSaveTool", QT_TRANSLATE_NOOP("CMainWindow", "Save  Ctrl+S"),
     "", kNoKey, "filesave", "filesave_disabled"},
    {Compare, "m_pActCompare", QT_TRANSLATE_NOOP("CMainWindow", "Compare")},
    {About, "m_pActAbout", QT_TRANSLATE_NOOP("CMainWindow", "About Solvane Pro")},
    {Web, "m_pActWeb", "", "", kNoKey, "Web"},
    {AddNetImage, "m_pActAddNetImage", QT_TRANSLATE_NOOP("CMainWindow", "Add Net Image"), "", kNoKey, "opennetimage"},
    {Settings, "m_pActSettings", QT_TRANSLATE_NOOP("CMainWindow", "Settings")},
    {Flickr, "m_pActFlickr", QT_TRANSLATE_NOOP("CMainWindow", "Flickr"), "", kNoKey, "flickr"},
    {Facebook, "m_pActFacebook", QT_TRANSLATE_NOOP("CMainWindow", "Facebook"), "", kNoKey, "facebook"},
    {ResetAll, "m_pActResetAll", QT_TRANSLATE_NOOP("CMainWindow", "Reset All")},
    {Apply, "m_pActApply", QT_TRANSLATE_NOOP("CMainWindow", "Apply"), "", kNoKey, "apply_default", "apply_disabled"},
    {ZoomIn, "m_pActMaxSize", QT_TRANSLATE_NOOP("CMainWindow", "MaxSize"), "Ctrl+M", kNoKey, "maxsize"},
};
// clang-format on

constexpr SPlaceRows kPlaces[] = {
    {EPlace::FileMenu, kFileMenu},     {EPlace::EditMenu, kEditMenu},   {EPlace::ViewMenu, kViewMenu},
    {EPlace::WindowMenu, kWindowMenu}, {EPlace::HelpMenu, kHelpMenu},   {EPlace::ModuleBar, kModuleBar},
    {EPlace::FileBar, kFileBar},       {EPlace::StatusBar, kStatusBar}, {EPlace::StatusBarEnd, kStatusBarEnd},
    {EPlace::Nowhere, kUnplaced},
};

// The placed rows appear on the main tool bar in this order, which need not be the order of the
// tabs, as each action is stored under its tab. The last two get an action but no button. The
// picture also names the busy icon: "FX" leads to FX.png and FX_checked.png.
constexpr SModuleRow kModules[] = {
    {kTabQuickAdjust, "m_pActQuickEdit", "FastAdjust", QT_TRANSLATE_NOOP("CMainWindow", "Adjust")},
    {kTabEffects, "m_pActEffect", "FX", QT_TRANSLATE_NOOP("CMainWindow", "Effects")},
    {kTabTiltShift, "m_pActVignette", "Basic", QT_TRANSLATE_NOOP("CMainWindow", "Tilt-Shift")},
    {kTabColorSplash, "m_pActColorSplesh", "ColorSplash", QT_TRANSLATE_NOOP("CMainWindow", "Splash")},
    {kTabHdr, "actHDRMerge", "HDRMerge", QT_TRANSLATE_NOOP("CMainWindow", "HDR")},
    {kTabDevelop, "m_pActRawEdit", "RAW", QT_TRANSLATE_NOOP("CMainWindow", "Develop")},
    {kTabCollage, "m_pActSplice", "Puzzies", QT_TRANSLATE_NOOP("CMainWindow", "Collage")},
    {kTabBrowse, "actBrowsePics", "BrowsePics", QT_TRANSLATE_NOOP("CMainWindow", "Browse"), false},
    {kTabFineAdjust, "m_pActFineEdit", "Algorithm", QT_TRANSLATE_NOOP("CMainWindow", "Fine Adjust"), false},
};
// CCommands uses the action of each page without testing for null, so each page needs its row.
// Only the counts are compared: nine rows with one tab given twice would still pass.
static_assert(std::size(kModules) == kToolTabCount);

} // namespace

// The span refers to static data and stays valid for the whole run. addActions uses the entry it
// finds without checking for a miss, so a new EPlace also needs its line in kPlaces.
std::span<const SPlaceRows> actionTable()
{
    return kPlaces;
}

std::span<const SModuleRow> moduleTable()
{
    return kModules;
}
