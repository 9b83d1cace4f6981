/*
 * Builds the main window and turns what the user does into calls on its parts. The constructor
 * fills `m_shell` step by step: commands, then views and panels, then dialogs, then the parts, and
 * only then connects signals and restores settings. From there each command arrives at `run` as
 * one enum value and goes to the part that carries it out, while window events go to the
 * workspace, the comparison or the closer. The destructor takes things down in the opposite
 * direction, parts before panels and panels before views, because each group uses the next.
 */
#include "ui/shell/MainWindow.h"

#include "client/IPClient.h"
#include "engine/Base.h"
#include "ui/common/Resources.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/hdr/HdrTab.h"
#include "ui/pages/hdr/MergeHDRWidget.h"
#include "ui/pages/hdr/RawTab.h"
#include "ui/pages/quick/FastAdjustWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/share/ShareMenu.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/WindowPlace.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/dialogs/AboutApplicationDlg.h"
#include "ui/shell/dialogs/ImageInfo.h"
#include "ui/shell/dialogs/InfoDlg.h"
#include "ui/shell/dialogs/SettingsDlg.h"
#include "ui/shell/dialogs/WebLinks.h"
#include "ui/shell/flows/Comparison.h"
#include "ui/shell/flows/ConsolePump.h"
#include "ui/shell/flows/LogOut.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/flows/PageHandOver.h"
#include "ui/shell/flows/PageSwitcher.h"
#include "ui/shell/flows/PictureNavigator.h"
#include "ui/shell/flows/PictureOpener.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/flows/PictureSharer.h"
#include "ui/shell/flows/ResultHandler.h"
#include "ui/shell/flows/SaveQuestion.h"
#include "ui/shell/flows/ViewCommands.h"
#include "ui/shell/flows/WindowCloser.h"
#include "ui/shell/strip/ThumbnailCache.h"
#include "ui/shell/strip/ThumbnailLoader.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/FullScreenWidget.h"
#include "ui/view/RenderViewWidget.h"

#include <QBoxLayout>
#include <QCloseEvent>
#include <QPushButton>
#include <QWindow>

using platform::CSettings;
namespace setting = platform::setting;

namespace {

// In percent, as `stepZoom` takes it; zooming out passes -10.
constexpr int kZoomStep = 10;
// The same for all three picture widgets. A hidden widget takes no room in a layout, so the one
// that is shown fills the frame whatever the number.
constexpr int kPictureStretch = 132;

/// Links a panel's white balance and histogram to the three signals by which the view addresses its page.
template <class Panel>
void connectPanel(Panel* panel, CRenderViewWidget* view, auto picked, auto pickerDropped, auto balanced)
{
    // The three signals are passed as member pointers because the view has a separate set for each
    // page. A colour picked for the develop page therefore never reaches the HDR or quick panel.
    QObject::connect(view, picked, panel, &Panel::onSetRGB);
    QObject::connect(view, pickerDropped, panel, &Panel::setMousePickerEnabled);
    QObject::connect(view, balanced, panel, &Panel::onSetTempAndTint);
    // Unlike the view's signals, this one is shared: each connected panel gets every small
    // preview, whichever page is showing.
    QObject::connect(g_pClient, &ZOR::CIPClient::updateSmallPreview, panel, &Panel::onUpdateBackgroundImg);
}

} // namespace

// The order of the steps is fixed. Views may call the host while they are being built, and
// `enabledUndo` and its like use `m_shell.commands` unchecked, so the commands come first. The
// connections come after `addParts`, because `run` dereferences the parts without a test.
CMainWindow::CMainWindow(ZOR::CBase* base, QWidget* parent) : QMainWindow(parent), CIPEElement(base)
{
    m_shell.window = this;
    m_form.setupUi(this);
    setContextMenuPolicy(Qt::ActionsContextMenu);
    // Qt replaces `[*]` with the modified mark when `setWindowModified(true)` is called, which
    // `SShell::noteWork` does. Without the placeholder the title could not show unsaved work.
    setWindowTitle(tr("Tessaly") + "[*]");

    m_shell.commands = new CCommands(this, m_form);
    addMainWidgets();
    initDialog();
    addParts();
    createConnect();
    readSettings();
    m_shell.workspace->initToolBar();
    m_shell.workspace->showStrip(false);

    // The base may be null, and then there is no configuration to ask and no pump is made.
    if (base && base->getConfigValue("ZOR", "Console").toBool())
        new CConsolePump(*base, this);
}

CMainWindow::~CMainWindow()
{
    // An edit box commits when it loses the focus, and that needs the whole window.
    if (QWidget* focused = focusWidget())
        focused->clearFocus();
    // The parts reach the widgets through `m_shell`, so they go while all widgets still exist.
    // `workspace` is then cleared because `changeEvent`, `showWaitMsg` and `resetAdjustMask` test
    // it, and widgets may still call these while they are being deleted.
    m_parts.clear();
    m_shell.workspace = nullptr;
    // The panels refer to the views, and both to this object, which is gone by the time Qt deletes its children.
    delete std::exchange(m_shell.tabs, nullptr);
    // Takes the views and the strip with it, as they are its children. The exchange above has
    // already set `tabs` to null, so a late host call such as `setDoCutButtonEnabled` finds no
    // container and returns.
    delete centralWidget();
    thumbnail_cache::clear();
}

// Each widget is built after those it is given: the panels need the image view and the collage's
// inner view, and the splash canvas needs the splash panel. The collage and the canvas start
// hidden, which leaves the image view as the one on show.
void CMainWindow::addMainWidgets()
{
    QWidget* const central = centralWidget();
    m_shell.collage = new CSpliceViewWidget(central, this, width(), height());
    m_shell.collage->hide();
    m_form.m_horizontalLayout->addWidget(m_shell.collage, kPictureStretch);

    m_shell.view = new CRenderViewWidget(central, this);
    m_shell.view->setObjectName("m_pRenderWidget");
    m_shell.view->setMergePage(new CMergeHDRWidget(m_shell.view, this));
    m_form.m_horizontalLayout->addWidget(m_shell.view, kPictureStretch);

    m_shell.strip = new CThumbnailStrip(central);
    m_shell.thumbnails = new CThumbnailLoader(m_shell.strip);
    m_form.m_IconhLayout->addWidget(m_shell.strip);

    // `m_shell.tabs` stays null until this constructor returns, so panels that call the host
    // meanwhile get the answers for a missing container, such as the first tab or a strength of 0.
    m_shell.tabs = new CAdjustmentWidget(central, this, m_shell.view, m_shell.collage->getSpliceView());
    m_form.m_AlgorithmsWidgetLayout->addWidget(m_shell.tabs);

    m_shell.canvas = new CColorSpleshViewWidget(central, this, m_shell.tabs->m_pColorSplesh);
    m_shell.canvas->setObjectName("m_pColorSpleshViewWidget");
    m_shell.canvas->hide();
    m_form.m_horizontalLayout->addWidget(m_shell.canvas, kPictureStretch);
}

// Must run before `addParts`, so that the parts find `fullScreen` and `imageInfo` set. The other
// three are not in the shell; the window keeps them for itself.
void CMainWindow::initDialog()
{
    m_shell.fullScreen = new CFullScreenWidget(this);
    m_shell.imageInfo = new CImageInfo(this);
    m_shell.imageInfo->hide();
    m_pSettingsDlg = new CSettingsDlg(this);
    m_pInfoDlg = new CInfoDlg(this);
    m_pShareMenu = new CShareMenu(this);
    m_pShareMenu->hide();
}

// Builds a part with the shell as its first argument and leaves it in `m_parts`, which owns it.
// The vector holds base pointers, so the cast restores the type just made. Further arguments bind
// as non-const references, so the caller must pass objects that have a name, such as `m_form`.
template <class Part, class... Arguments>
Part* CMainWindow::addPart(Arguments&... arguments)
{
    return static_cast<Part*>(m_parts.emplace_back(std::make_unique<Part>(m_shell, arguments...)).get());
}

void CMainWindow::addParts()
{
    m_shell.workspace = addPart<CWorkspace>(m_form);
    // The other parts tell the save question what their actions do.
    m_shell.saver = addPart<CPictureSaver>();
    m_shell.saveQuestion = addPart<CSaveQuestion>();
    m_shell.opener = addPart<CPictureOpener>();
    m_shell.navigator = addPart<CPictureNavigator>();
    m_shell.results = addPart<CResultHandler>();
    m_shell.pages = addPart<CPageSwitcher>();
    m_shell.mergeSet = addPart<CMergeSet>();
    m_shell.viewCommands = addPart<CViewCommands>();
    m_shell.comparison = addPart<CComparison>();
    m_shell.sharer = addPart<CPictureSharer>();
    m_shell.closer = addPart<CWindowCloser>();
    // The returned pointer is dropped because nothing calls this part through the shell; `m_parts`
    // alone keeps it alive.
    addPart<CPageHandOver>();
    m_shell.logOut = addPart<CLogOut>();
}

void CMainWindow::createConnect()
{
    using View = CRenderViewWidget;
    View* const view = m_shell.view;
    const CAdjustmentWidget& tabs = *m_shell.tabs;
    connectPanel(tabs.m_pRawTab, view, &View::colorOfRawPoint, &View::rawMouseStyleChange, &View::transRawMsg);
    connectPanel(tabs.m_pHdrTab, view, &View::colorOfHdrPoint, &View::hdrMouseStyleChange, &View::transHdrMsg);
    connectPanel(tabs.m_pFastAdjustWidget, view, &View::colorOfPoint, &View::mouseStyleChange, &View::transPostMsg);

    // The single entry for commands, so a new one needs a case in `run` and no connection here.
    connect(m_shell.commands, &CCommands::triggered, this, &CMainWindow::run);
    connect(view, &View::dropData, this, &CMainWindow::onDropUpdate);
    connect(m_shell.canvas, &CColorSpleshViewWidget::dropData, this, &CMainWindow::onDropUpdate);
    connect(m_shell.canvas, &CColorSpleshViewWidget::savedOnLeaving, m_shell.thumbnails, &CThumbnailLoader::reload);
    connect(m_pSettingsDlg, &CSettingsDlg::preferencesAccepted, this, &CMainWindow::getColorSpace);
    // The info dialog does not open the preferences itself; `showSettings` hides the one and shows
    // the other.
    connect(m_pInfoDlg, &CInfoDlg::settingsRequested, this, &CMainWindow::showSettings);
    connect(m_pShareMenu->FlickrBtn, &QPushButton::clicked, m_pShareMenu, &QWidget::hide);
}

// On a first start nothing is stored: colour space, intent and quality become 0, since an invalid
// value converts to 0, and precision gets its own default. `restoreState` refuses an empty array
// and leaves the layout as built.
void CMainWindow::readSettings()
{
    const CSettings settings;
    m_shell.preferences = {.colorSpace = settings.value(setting::kColorSpace).toInt(),
                           .intent = settings.value(setting::kIntent).toInt(),
                           .quality = settings.value(setting::kQuality).toInt(),
                           .precision = settings.value(setting::kPrecision, platform::kDefaultPrecision).toInt()};

    restoreState(settings.value(setting::kWindowLayout).toByteArray());
    window_place::restore(*this);
}

// Stores only the window's place and layout. The preferences are written when they are accepted,
// in `getColorSpace`.
void CMainWindow::writeSettings()
{
    window_place::remember(*this);
    CSettings().setValue(setting::kWindowLayout, saveState());
}

// The switch has no default, so a compiler that warns about unhandled enumerators can point out a
// command added without a case.
void CMainWindow::run(ECommand command)
{
    using enum ECommand;
    CViewCommands& view = *m_shell.viewCommands;
    // clang-format off
    switch (command) {
    case OpenFile:               m_shell.opener->onOpenFile(); break;
    case OpenDir:                m_shell.opener->onOpenDir(); break;
    case AddImages:              m_shell.opener->onAddFiles(); break;
    case Save:                   m_shell.saver->onsaveFile(); break;
    case Export:                 m_shell.saver->onsaveFileAs(); break;
    case Share:                  m_shell.sharer->onShare(); break;
    case NewHdr:                 m_shell.mergeSet->onMergeToHDR(); break;
    case ClearAll:               m_shell.mergeSet->onClearHDR(); break;
    case PreviousImage:          m_shell.navigator->onPreviousImage(); break;
    case NextImage:              m_shell.navigator->onNextImage(); break;
    case Apply:                  m_shell.pages->onApplyResultImage(); break;
    case Compare:                m_shell.comparison->onComparewithSrc(); break;
    // The splash page has its own undo and redo commands, but both pairs end in the same handlers.
    case Undo: case SplashUndo:  view.onUndo(); break;
    case Redo: case SplashRedo:  view.onRedo(); break;
    case ResetAll:               view.onResetAll(); break;
    case RotateClockwise:        view.onRotateClockwise(); break;
    case RotateCounterClockwise: view.onRotateCounterClockwise(); break;
    case ZoomFit:                view.onZoomFit(); break;
    case ZoomOriginal:           view.onZoomOriginal(); break;
    case ZoomOut:                view.stepZoom(-kZoomStep); break;
    case ZoomIn:                 view.stepZoom(kZoomStep); break;
    case FullScreen:             view.onShowFullScreen(); break;
    case Information:            view.onShowImageInfo(); break;
    case ShowThumbnails:         view.onHideBottomWidget(); break;
    // Both open the info dialog, whose `settingsRequested` signal leads on to the preferences.
    case InfoMenu: case Settings: m_pInfoDlg->showInfo(); break;
    case Help:                   hideImageInfo(); weblinks::openHelp(getToolPage()); break;
    case HomePage:               weblinks::openHomePage(); break;
    // Built on the stack and modal: `exec` returns only when the dialog is closed, and the dialog
    // is destroyed right after.
    case About:                  CAboutApplicationDlg(this).exec(); break;
    case MinimizeWindow:         showMinimized(); break;
    case ZoomWindow:             isMaximized() ? showNormal() : showMaximized(); break;
    case Flickr:                 m_pShareMenu->hide(); break;
    case Facebook: case Web: case AddNetImage: break;
    }
    // clang-format on
}

void CMainWindow::getColorSpace(int colorSpace, int intent, int quality, bool startupHidden, int precision)
{
    // Compared before the assignment below, which overwrites the old precision; afterwards the two
    // would always be equal and the notice would never appear.
    if (precision != m_shell.preferences.precision)
        CInformationDlg::ask(this, kNotePrecisionChanged);
    // Filled by position, so the values must follow the order of the fields in `SPreferences`. All
    // four are ints, and a swap would compile without complaint.
    m_shell.preferences = {colorSpace, intent, quality, precision};

    CSettings settings;
    settings.setValue(setting::kColorSpace, colorSpace);
    settings.setValue(setting::kIntent, intent);
    settings.setValue(setting::kQuality, quality);
    // The dialog reports whether the start-up screen is hidden, the setting whether it is shown,
    // hence the negation: hidden true is stored as false.
    settings.setValue(setting::kShowStartup, !startupHidden);
    settings.setValue(setting::kPrecision, precision);
}

void CMainWindow::showSettings()
{
    m_pInfoDlg->hide();
    m_pSettingsDlg->show();
    m_pSettingsDlg->raise();
}

void CMainWindow::onHideAdjustWidget()
{
    // `isHidden` tells whether the column itself was hidden, not whether it can be seen now, so
    // the toggle also works while the window is not on screen.
    m_shell.tabs->setVisible(m_shell.tabs->isHidden());
}

void CMainWindow::onStyleComboActivated()
{
    resources::applyLook("blacktheme.qss");
}

void CMainWindow::changeEvent(QEvent* event)
{
    QMainWindow::changeEvent(event);
    // The state can change before the workspace exists or after it is gone. While the window is
    // not visible nothing is done, because `showEvent` calls `followScreen` itself.
    if (event->type() == QEvent::WindowStateChange && m_shell.workspace && isVisible())
        m_shell.workspace->followScreen();
}

void CMainWindow::closeEvent(QCloseEvent* event)
{
    // A refusal leaves the event ignored, which keeps the window open, and then no settings are
    // written.
    event->setAccepted(m_shell.closer->mayClose());
    if (event->isAccepted())
        writeSettings();
}

void CMainWindow::showEvent(QShowEvent* event)
{
    QMainWindow::showEvent(event);
    // Connected here because the native window handle need not exist before the first showing. The
    // event comes at each showing, and `UniqueConnection` stops a second link from being added.
    connect(windowHandle(), &QWindow::screenChanged, m_shell.workspace, &CWorkspace::followScreen,
            Qt::UniqueConnection);
    // `screenChanged` reports later moves only, so the screen the window opens on has to be dealt
    // with here.
    m_shell.workspace->followScreen();
}

void CMainWindow::resizeEvent(QResizeEvent* event)
{
    QMainWindow::resizeEvent(event);
    m_shell.comparison->onWindowResized();
}

// Receives the clicks that no child widget accepted, so a left click on an empty area dismisses
// the image information.
void CMainWindow::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        hideImageInfo();
}
