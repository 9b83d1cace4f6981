/*
 * Makes the window's actions from the tables, puts them into menus and bars, and keeps their
 * enabled, visible and checked states. A click or a key first finishes pending input and then
 * becomes a triggered or moduleTriggered signal; the work itself is done by whoever listens.
 * toolBarDisabled and showComparing lock the commands, toolBarEnabled and showNoPicture unlock
 * them. Undo and redo depend on both that lock and the stored histories, so setActUndoRedoState
 * must follow a change to either.
 */
#include "ui/shell/commands/Commands.h"

#include "ui/common/Pressable.h"
#include "ui/common/Resources.h"
#include "ui/shell/MainWindowForm.h"
#include "ui/shell/commands/CommandTable.h"
#include "ui/shell/commands/HeldControl.h"
#include "ui/shell/commands/ZoomSlider.h"

#include <QApplication>
#include <QBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenuBar>
#include <QPushButton>
#include <QToolBar>

using enum ECommand;

namespace {

QString translated(const char* text)
{
    // The context must be the one that QT_TRANSLATE_NOOP names in the tables, or the text comes
    // back untranslated.
    return QCoreApplication::translate("CMainWindow", text);
}

QIcon iconOf(const QString& picture, const char* offPicture = nullptr)
{
    // Given both densities, QIcon enlarges the single one for a scale between them.
    const auto pixmapOf = [](const QString& name) { return resources::pixmap("ToolBar/" + name + ".png"); };
    QIcon icon(pixmapOf(picture));
    // Without a picture of its own, the disabled state is drawn by Qt from the normal one.
    if (offPicture)
        icon.addPixmap(pixmapOf(offPicture), QIcon::Disabled);
    return icon;
}

// The bar has no parent yet; the caller must add it to a layout, which gives it one.
QToolBar* makeToolBar(const QString& title, const char* name, QSize iconSize)
{
    auto* bar = new QToolBar(title);
    bar->setObjectName(name);
    bar->setAccessibleName(title);
    bar->setIconSize(iconSize);
    bar->setToolButtonStyle(Qt::ToolButtonIconOnly);
    bar->setMovable(false);
    bar->setFloatable(false);
    return bar;
}

void addGap(QToolBar* bar, int width)
{
    auto* gap = new QLabel;
    gap->setFixedWidth(width);
    bar->addWidget(gap);
}

// The label takes all the free width, so what is added after it moves to the far end of the bar.
void addStretch(QToolBar* bar)
{
    auto* stretch = new QLabel;
    stretch->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    stretch->setMinimumSize(1, 1);
    bar->addWidget(stretch);
}

// The holder must be a menu or a tool bar, as the cast for the second is not checked.
void startGroup(QWidget* holder)
{
    if (auto* menu = qobject_cast<QMenu*>(holder))
        menu->addSeparator();
    else
        addGap(static_cast<QToolBar*>(holder), 50);
}

} // namespace

CCommands::CCommands(QMainWindow* window, const Ui_MainWindow& form)
    : QObject(window), m_pHeldControl(new CHeldControl(this))
{
    // Menus come first, so that a command's last action is the one on a tool bar.
    addActions(EPlace::Nowhere, nullptr);
    // Must also precede addStatusBar, whose step buttons use the Previous Image and Next Image
    // actions of the Edit menu.
    addMenus(window);
    addToolbars(form);
    addStatusBar(form);

    setEnabled({NewHdr, ClearAll, Settings}, false);
    setVisible({NewHdr, ClearAll}, false);
    // Starts with the ordinary Undo and Redo visible and the splash pair hidden, as both pairs use
    // the same keys.
    setCSRedoUndoAction(false);
}

// The last action is the one on a tool bar if the command has one: for Undo it is m_pActUndoTool,
// not m_pActUndo. An icon or a visibility set through this leaves the menu's twin as it is.
QAction* CCommands::action(ECommand command) const
{
    return m_actions.at(command).last();
}

QAction* CCommands::moduleAction(int tab) const
{
    return m_modules.at(tab).action;
}

// A key can come in the middle of a drag, and menus and tool buttons take no focus. So the drag, or a number that is
// still being typed, would only count after the command.
void CCommands::finishInput()
{
    m_pHeldControl->letGo();
    // Losing the focus makes a line edit report its editing as finished, so that the typed value
    // is taken over before the command runs.
    if (auto* edit = qobject_cast<QLineEdit*>(QApplication::focusWidget()))
        edit->clearFocus();
}

void CCommands::addModuleActions()
{
    for (const SModuleRow& row : moduleTable()) {
        SModule& module = m_modules[row.tab];
        module = {new QAction(translated(row.caption), this), iconOf(row.picture),
                  iconOf(QString(row.picture) + "_checked")};
        module.action->setObjectName(row.name);
        module.action->setIcon(module.normalIcon);
        module.action->setCheckable(true);
        module.action->setIconVisibleInMenu(false);
        connect(module.action, &QAction::triggered, this, [this, tab = row.tab] {
            // Comes before the lock is tested, because finishing a drag can itself begin a wait.
            finishInput();
            if (!m_bLocked)
                emit moduleTriggered(tab);
        });
        if (row.placed) {
            m_pMainToolBar->addAction(module.action);
            // The bar creates the button when the action is added, so it can only be fetched
            // afterwards.
            pressable::makeButton(m_pMainToolBar->widgetForAction(module.action));
        }
    }
}

void CCommands::addActions(EPlace place, QWidget* holder)
{
    for (const SActionRow& row : std::ranges::find(actionTable(), place, &SPlaceRows::place)->rows) {
        // Buttons that find no room on a tool bar move into a menu. That shows the key by itself, and has no room for
        // the picture.
        const QString text = translated(row.text);
        // Cuts the key off at the two spaces: "Clear All  Ctrl+E" becomes "Clear All", while the
        // tool tip keeps the whole. A text without two spaces stays as it is, so no other text may
        // contain them.
        auto* action = new QAction(text.section("  ", 0, 0), this);
        action->setToolTip(text);
        action->setIconVisibleInMenu(false);
        action->setObjectName(row.name);
        // A standard key can stand for several shortcuts on a platform, hence the plural call. It
        // takes precedence over the key string.
        if (row.standardKey != QKeySequence::UnknownKey)
            action->setShortcuts(row.standardKey);
        else
            action->setShortcut(QKeySequence(row.key));
        if (row.picture)
            action->setIcon(iconOf(row.picture, row.offPicture));
        connect(action, &QAction::triggered, this, [this, action, command = row.command] {
            // If finishing the input locks the commands, an action that was enabled is now
            // disabled, the two values differ and nothing is emitted. InfoMenu stays enabled under
            // the lock, so it needs the extra test.
            const bool wasEnabled = action->isEnabled();
            finishInput();
            // That may have begun a wait, or emptied what there was to redo.
            if (action->isEnabled() == wasEnabled && (command != InfoMenu || !m_bLocked))
                emit triggered(command);
        });
        // Appended in the order of the calls, on which action relies.
        m_actions[row.command] << action;

        // Comes before the action is added, so that the gap or separator stands in front of it.
        if (row.startsGroup)
            startGroup(holder);
        if (holder)
            holder->addAction(action);
    }
}

void CCommands::addMenus(QMainWindow* window)
{
    static constexpr std::pair<EPlace, const char*> kMenus[] = {
        {EPlace::FileMenu, QT_TRANSLATE_NOOP("CMainWindow", "File")},
        {EPlace::EditMenu, QT_TRANSLATE_NOOP("CMainWindow", "Edit")},
        {EPlace::ViewMenu, QT_TRANSLATE_NOOP("CMainWindow", "View")},
        {EPlace::WindowMenu, QT_TRANSLATE_NOOP("CMainWindow", "Window")},
        {EPlace::HelpMenu, QT_TRANSLATE_NOOP("CMainWindow", "Help")},
    };
    // The menus appear on the menu bar in the order of kMenus.
    for (const auto& [place, title] : kMenus)
        addActions(place, window->menuBar()->addMenu(translated(title)));
}

void CCommands::addToolbars(const Ui_MainWindow& form)
{
    // Must be set before addModuleActions, which adds the page buttons to this bar. The stretch
    // after them pushes the settings button to the far end.
    m_pMainToolBar = makeToolBar(translated(QT_TRANSLATE_NOOP("CMainWindow", "Pages")), "m_pMainToolBar", {87, 73});
    m_pMainToolBar->setFixedHeight(87);
    addModuleActions();
    addStretch(m_pMainToolBar);
    addActions(EPlace::ModuleBar, m_pMainToolBar);
    form.upToolBarLayout->addWidget(m_pMainToolBar);

    auto* top = new QLabel;
    top->setObjectName("pSubToolBarTop");
    top->setFixedSize(75, 4);
    form.downToolBarLayout->addWidget(top);

    QToolBar* fileBar = makeToolBar(translated(QT_TRANSLATE_NOOP("CMainWindow", "File")), "m_pSubToolBar", {75, 50});
    fileBar->setOrientation(Qt::Vertical);
    fileBar->setFixedWidth(75);
    addActions(EPlace::FileBar, fileBar);
    for (QAction* action : fileBar->actions()) {
        // All eight buttons of the HDR page must fit beside the picture in the smallest window.
        QWidget* button = fileBar->widgetForAction(action);
        // The width stays at the bar's 75 pixels, while the height can grow from 50 to 60 where
        // there is room.
        button->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
        button->setMinimumSize(75, 50);
        button->setMaximumSize(75, 60);
    }
    // The stretch factor gives the bar the height that the label of 4 pixels above it leaves.
    form.downToolBarLayout->addWidget(fileBar, 1);
}

void CCommands::addStatusBar(const Ui_MainWindow& form)
{
    QToolBar* bar =
        makeToolBar(translated(QT_TRANSLATE_NOOP("CMainWindow", "StatusBar")), "m_pStatusTextToolBar", {56, 22});
    bar->setFixedHeight(37);
    m_pPreviousButton = addStepButton(bar, PreviousImage, "m_pPreviousButton");
    m_pNextButton = addStepButton(bar, NextImage, "m_pNextButton");
    addGap(bar, 20);
    // The order of these calls is the order on the bar: the slider ends up between the ZoomOut and
    // ZoomIn buttons.
    addActions(EPlace::StatusBar, bar);
    m_pZoomSlider = new CZoomSlider;
    bar->addWidget(m_pZoomSlider);
    addActions(EPlace::StatusBarEnd, bar);
    addStretch(bar);
    form.m_statusbarhLayout->addWidget(bar);
}

QPushButton* CCommands::addStepButton(QToolBar* bar, ECommand command, const char* name)
{
    auto* button = new QPushButton(action(command)->text());
    button->setObjectName(name);
    // Without width there is nothing to see or to hit with the mouse, although Qt still counts the
    // button as visible.
    button->setFixedWidth(0);
    button->setFocusPolicy(Qt::NoFocus);
    // Going through the action gives a click the same handling as the menu entry, including
    // finishInput. The button does not follow the action's enabled state, so setSteps has to set
    // both.
    connect(button, &QPushButton::clicked, action(command), &QAction::trigger);
    bar->addWidget(button);
    return button;
}

void CCommands::showNoPicture(int tab)
{
    // Cleared before unlock, which refreshes undo and redo from these histories.
    m_history = m_splashHistory = {};
    unlock(tab);
    enabledActSaveAs(false);
    // Must follow enabledActSaveAs, which has just disabled Information along with the save
    // commands.
    setEnabled({Information}, !kindOfTab(tab).startsAfresh);
    setEnabled({Apply}, false);
    hideStatusBar();
}

void CCommands::toolBarDisabled(int tab, SSteps steps)
{
    lock();
    // Marks only the page that is waiting; unlock gives all pages their normal icons back.
    m_modules.at(tab).action->setIcon(m_modules.at(tab).busyIcon);
    setEnabled({Compare}, false);
    // Browsing goes on while a picture loads: the next step cancels its import.
    if (tab == kTabBrowse)
        setSteps(steps);
}

// unlock brings back the opening commands and the history; the rest here needs a picture. Apply
// also needs a page with a pipeline, and NewHdr the HDR page.
void CCommands::toolBarEnabled(int tab, SSteps steps)
{
    unlock(tab);
    enabledActSaveAs(true);
    setEnabled({Settings}, true);
    setEnabled({Apply}, kindOfTab(tab).hasPipeline);
    setEnabled({NewHdr}, tab == kTabHdr);
    setViewCommandsEnabled(true);
    setSteps(steps);
}

void CCommands::showComparing()
{
    lock();
    // Must follow lock, which disables Compare with the other view commands. The pressed icon
    // stays until unlock replaces it.
    setEnabled({Compare}, true);
    action(Compare)->setIcon(iconOf("compareSrc_pressed"));
}

void CCommands::lock()
{
    // Set before setActUndoRedoState below, which reads it to switch off undo and redo.
    m_bLocked = true;
    // The page buttons are not disabled here, and a click would still toggle a checkable one
    // although its signal is held back. The check mark would then no longer match the page shown.
    for (const SModule& module : m_modules)
        module.action->setCheckable(false);
    setEnabled({OpenFile, OpenDir, AddImages, NewHdr, Apply, Settings, ShowThumbnails}, false);
    enabledActSaveAs(false);
    hideStatusBar();
    setActUndoRedoState();
}

void CCommands::unlock(int tab)
{
    // This runs for every preview, and a new icon would lay the tool bar out again each time.
    if (std::exchange(m_bLocked, false)) {
        for (const SModule& module : m_modules) {
            module.action->setIcon(module.normalIcon);
            module.action->setCheckable(true);
        }
        action(Compare)->setIcon(iconOf("compareSrc", "compareSrc_disabled"));
    }
    // Runs on each call, not just after a lock, since the tab may be a different one.
    changeActionIconPressed(tab);
    disableToolBar(false);
    setEnabled({ShowThumbnails}, true);
    setActUndoRedoState();
}

// Reaches all actions of a command, in menus and on bars. Each command passed needs a row in the
// table, as at does not create a missing entry.
void CCommands::setEnabled(std::initializer_list<ECommand> commands, bool enabled)
{
    for (const ECommand command : commands) {
        for (QAction* action : m_actions.at(command))
            action->setEnabled(enabled);
    }
}

void CCommands::setVisible(std::initializer_list<ECommand> commands, bool visible)
{
    for (const ECommand command : commands) {
        for (QAction* action : m_actions.at(command))
            action->setVisible(visible);
    }
}

void CCommands::setSteps(SSteps steps)
{
    setEnabled({PreviousImage}, steps.previous);
    setEnabled({NextImage}, steps.next);
    m_pPreviousButton->setEnabled(steps.previous);
    m_pNextButton->setEnabled(steps.next);
}

void CCommands::disableToolBar(bool disable)
{
    setEnabled({OpenFile, OpenDir, AddImages, AddNetImage}, !disable);
    m_pMainToolBar->setEnabled(!disable);
}

// Hides nothing: the view commands, the zoom slider and the steps are only disabled.
void CCommands::hideStatusBar()
{
    setViewCommandsEnabled(false);
    setSteps({});
}

// Unlike toolBarEnabled, this leaves the previous and next steps as they are.
void CCommands::enabledStatasBar()
{
    setViewCommandsEnabled(true);
    enabledActSaveAs(true);
}

void CCommands::setViewCommandsEnabled(bool enabled)
{
    setEnabled({ZoomFit, ZoomOriginal, ZoomOut, ZoomIn, RotateClockwise, RotateCounterClockwise, Compare, FullScreen},
               enabled);
    m_pZoomSlider->setEnabled(enabled);
}

void CCommands::enabledActSaveAs(bool enabled)
{
    setEnabled({Save, Export, Share, Information, Flickr, Facebook}, enabled);
}

void CCommands::setSaveActionDisable(bool disable)
{
    // Hides only the last action of each command, so Export leaves the tool bar but keeps its menu
    // entry and key. ClearAll is shown in exactly the opposite case.
    for (const ECommand command : {Save, Export, Flickr, Facebook})
        action(command)->setVisible(!disable);
    setVisible({ClearAll}, disable);
}

void CCommands::showThumbnailsState(bool stripShown)
{
    // The icon shows what a click would do: HideIcon while the strip is visible.
    action(ShowThumbnails)->setIcon(iconOf(stripShown ? "HideIcon" : "ShowIcon"));
}

void CCommands::changeActionIconPressed(int tab)
{
    // Checking an action in code does not emit triggered, so this cannot ask for a change of page.
    for (int position = 0; position < kToolTabCount; ++position)
        moduleAction(position)->setChecked(position == tab);
}

// The value is stored even while locked and shows after unlock: an undo that becomes possible
// during a wait stays disabled until the wait ends.
void CCommands::enabledUndo(int tab, bool enabled)
{
    (tab == kTabColorSplash ? m_splashHistory : m_history).undo = enabled;
    setActUndoRedoState();
}

void CCommands::enabledRedo(int tab, bool enabled)
{
    (tab == kTabColorSplash ? m_splashHistory : m_history).redo = enabled;
    setActUndoRedoState();
}

void CCommands::setUndo_RedoDisabled()
{
    m_history = m_splashHistory = {};
    setActUndoRedoState();
}

// A hidden action does not answer to its shortcut, so hiding one pair leaves the undo and redo
// keys to the other.
void CCommands::setCSRedoUndoAction(bool colorSplash)
{
    setVisible({SplashUndo, SplashRedo}, colorSplash);
    setVisible({Undo, Redo}, !colorSplash);
}

void CCommands::setActUndoRedoState()
{
    setEnabled({Undo}, m_history.undo && !m_bLocked);
    setEnabled({Redo}, m_history.redo && !m_bLocked);
    setEnabled({SplashUndo}, m_splashHistory.undo && !m_bLocked);
    setEnabled({SplashRedo}, m_splashHistory.redo && !m_bLocked);
}
