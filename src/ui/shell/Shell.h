#pragma once

#include "client/ClientTypes.h"
#include "platform/Settings.h"
#include "ui/common/ToolTab.h"
#include "ui/shell/UnsavedWork.h"

class CAdjustmentWidget;
class CColorSpleshViewWidget;
class CCommands;
class CComparison;
class CFullScreenWidget;
class CImageInfo;
class CLogOut;
class CMainWindow;
class CMergeSet;
class CPageSwitcher;
class CPictureNavigator;
class CPictureOpener;
class CPictureSaver;
class CPictureSharer;
class CRenderViewWidget;
class CResultHandler;
class CSaveQuestion;
class CSpliceViewWidget;
class CThumbnailLoader;
class CThumbnailStrip;
class CViewCommands;
class CWindowCloser;
class CWorkspace;

/// The answer that the busy window waits for. Any picture ends the wait for a picture; the others end only on their
/// own answer, however many late previews come first.
enum class EAwaited {
    Nothing,
    Picture,
    /// A panel's command, the one with the id `SShellState::awaitedCmdId`.
    Command,
    Import,
    Apply,
    Save,
    FullScreen,
};

struct SShellState
{
    EAwaited awaited = EAwaited::Nothing;
    ZOR::ECommandId awaitedCmdId = ZOR::kCmdNone;
    /// The current page has a picture from the engine. Previews that arrive without one are stale.
    bool hasPicture = false;
    /// The working picture was made from several files, and so bears the name of none.
    bool isComposed = false;
    /// Told of events through `SShell::noteWork`.
    CUnsavedWork work;
    /// The page has changes that the working picture does not hold.
    bool toApply = false;
    /// A page is being built and its first picture has not arrived.
    bool switching = false;
};

struct SPreferences
{
    int colorSpace = 0;
    int intent = 0;
    int quality = 0;
    int precision = platform::kDefaultPrecision;
};

/// What the main window is made of, so that its parts can reach each other. The window owns all of it. A pointer is
/// null only while the window is being built or destroyed.
struct SShell
{
    SShellState state;
    SPreferences preferences;

    CMainWindow* window = nullptr;
    CCommands* commands = nullptr;
    CRenderViewWidget* view = nullptr;
    CColorSpleshViewWidget* canvas = nullptr;
    CSpliceViewWidget* collage = nullptr;
    CAdjustmentWidget* tabs = nullptr;
    CThumbnailStrip* strip = nullptr;
    CThumbnailLoader* thumbnails = nullptr;
    CImageInfo* imageInfo = nullptr;
    CFullScreenWidget* fullScreen = nullptr;

    CWorkspace* workspace = nullptr;
    CPictureOpener* opener = nullptr;
    CPictureNavigator* navigator = nullptr;
    CResultHandler* results = nullptr;
    CPageSwitcher* pages = nullptr;
    CMergeSet* mergeSet = nullptr;
    CViewCommands* viewCommands = nullptr;
    CComparison* comparison = nullptr;
    CPictureSaver* saver = nullptr;
    CPictureSharer* sharer = nullptr;
    CSaveQuestion* saveQuestion = nullptr;
    CWindowCloser* closer = nullptr;
    CLogOut* logOut = nullptr;

    EToolTab tab() const;
    ZOR::E_TOOL_PAGE page() const { return toolPageOfTab(tab()); }
    const SPageKind& kind() const { return kindOfTab(tab()); }
    bool isBusy() const { return state.awaited != EAwaited::Nothing; }
    /// What the window waits for is still being read. There is nothing to lose yet, and its disk may never answer.
    bool awaitsDisk() const;
    /// The wait is one that a picture for the view will end.
    bool awaitsViewPicture() const { return state.awaited == EAwaited::Picture || state.awaited == EAwaited::Command; }
    /// The window shows something that no file holds.
    bool isUnsaved() const { return state.work.isUnsaved(); }
    /// Also keeps the title's modified mark true.
    void noteWork(EWorkEvent event);
};
