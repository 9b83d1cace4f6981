#pragma once

#include "ui/common/ToolTab.h"
#include "ui/shell/commands/Command.h"

#include <QIcon>
#include <QObject>

#include <array>
#include <initializer_list>
#include <map>

class CHeldControl;
class CZoomSlider;
class QAction;
class QMainWindow;
class QPushButton;
class QToolBar;
class Ui_MainWindow;
enum class EPlace;

/// The main window's actions, menus, tool bars and status bar, and which of them are available in each of its
/// states. It knows nothing of what the commands do.
class CCommands : public QObject
{
    Q_OBJECT

public:
    CCommands(QMainWindow* window, const Ui_MainWindow& form);

    /// The command's tool-bar action, or its only one.
    QAction* action(ECommand command) const;
    QAction* moduleAction(int tab) const;
    CZoomSlider* zoomSlider() const { return m_pZoomSlider; }

    /// @name The states of the window
    /// @{
    void showNoPicture(int tab);
    void toolBarDisabled(int tab, SSteps steps);
    void toolBarEnabled(int tab, SSteps steps);
    void showComparing();
    /// @}

    /// @name What the pages change on top of a state
    /// @{
    void setEnabled(std::initializer_list<ECommand> commands, bool enabled);
    void setVisible(std::initializer_list<ECommand> commands, bool visible);
    void setSteps(SSteps steps);
    /// The commands that open pictures, and the module tool bar.
    void disableToolBar(bool disable);
    /// Disables the commands that view the picture or step away from it.
    void hideStatusBar();
    void enabledStatasBar();
    /// The commands that export, share or describe the picture.
    void enabledActSaveAs(bool enabled);
    /// Puts Clear All in the place of Export, or back.
    void setSaveActionDisable(bool disable);
    void showThumbnailsState(bool stripShown);
    /// Checks the module action of `tab` and no other.
    void changeActionIconPressed(int tab);
    /// @}

    /// @name Undo and Redo
    /// The colour-splash page has a pair of its own. A state set while the window is busy shows when it is ready.
    /// @{
    void enabledUndo(int tab, bool enabled);
    void enabledRedo(int tab, bool enabled);
    void setUndo_RedoDisabled();
    void setCSRedoUndoAction(bool colorSplash);
    /// @}

signals:
    void triggered(ECommand command);
    /// Not emitted while the window is busy or comparing.
    void moduleTriggered(int tab);

private:
    struct SHistory
    {
        bool undo = false;
        bool redo = false;
    };

    struct SModule
    {
        QAction* action = nullptr;
        QIcon normalIcon;
        QIcon busyIcon;
    };

    void addModuleActions();
    void addActions(EPlace place, QWidget* holder);
    void addMenus(QMainWindow* window);
    void addToolbars(const Ui_MainWindow& form);
    void addStatusBar(const Ui_MainWindow& form);
    QPushButton* addStepButton(QToolBar* bar, ECommand command, const char* name);

    void finishInput();
    void lock();
    void unlock(int tab);
    void setViewCommandsEnabled(bool enabled);
    void setActUndoRedoState();

    CHeldControl* m_pHeldControl;
    std::map<ECommand, QList<QAction*>> m_actions;
    std::array<SModule, kToolTabCount> m_modules;
    QToolBar* m_pMainToolBar = nullptr;
    CZoomSlider* m_pZoomSlider = nullptr;
    QPushButton* m_pPreviousButton = nullptr;
    QPushButton* m_pNextButton = nullptr;
    SHistory m_history;
    SHistory m_splashHistory;
    bool m_bLocked = false;
};
