/*
 * Declares a window that stands between two flows of calls. Commands come in through `run` and go
 * out to the parts; views and panels call back through the `IShellHost` overrides, which read or
 * change the same `SShell`. The parts are owned by `m_parts`, while `m_shell` holds plain pointers
 * to them and to the widgets. Because the shell fills up during construction, what an override can
 * do depends on how far the window has been built.
 */
#pragma once

#include "engine/IPEElement.h"
#include "ui/common/ShellHost.h"
#include "ui/shell/MainWindowForm.h"
#include "ui/shell/Shell.h"
#include "ui/shell/commands/Command.h"

#include <QMainWindow>

#include <memory>
#include <vector>

class CInfoDlg;
class CSettingsDlg;
class CShareMenu;
class CShellPart;

/// The editor's window. It builds the widgets, hands each command to the part that carries it out, and is the host
/// that views and pages call. docs/main-window.md says which part does what. `g_pClient` must outlive it.
class CMainWindow : public QMainWindow, public ZOR::CIPEElement, public IShellHost
{
    Q_OBJECT

public:
    explicit CMainWindow(ZOR::CBase* base, QWidget* parent = nullptr);
    // Has to be defined where `CShellPart` is a complete type, since destroying `m_parts` deletes
    // the parts and this header only declares the class.
    ~CMainWindow() override;

    // The shell's state and pointers cannot be changed through this reference, but the objects
    // pointed to are not const and can still be called.
    const SShell& shell() const { return m_shell; }

    ZOR::E_TOOL_PAGE getToolPage() const override;
    int getAdjustCurrentTabIndex() const override;
    // True records an edit, false that the page has settled. `isMainWindowModified` answers from
    // that record and not from the last flag passed here.
    void setMainWindowModified(bool modified) override;
    bool isMainWindowModified() const override;
    void setToApply(bool toApply) override;
    void enabledUndo(bool enabled) override;
    void enabledRedo(bool enabled) override;
    void showWaitMsg(ZOR::ECommandId awaited) override;
    void endWaitMsg() override;
    void enableRightTabWidge() override;
    bool isBusy() const override;
    void setSwitchingToolBar(bool switching) override;
    void setZoomSliderValue(double scale) override;
    void stepZoomSlider(int percent) override;
    void resetAdjustMask() override;
    void hideImageInfo() override;
    void doCut() override;
    void resetCut() override;
    void setConstrainScale(double ratio) override;
    void setDoCutButtonEnabled(bool enabled) override;
    // A question, not an order: it tells whether the current page has an effect for the blend
    // slider, and is false before the panels exist.
    bool showFXBlendWidget() override;
    void resetFXBlendValue() override;
    int getFXBlendValue() const override;
    void setFXBlendValue(int percent) override;
    int getTiltShiftStrengthValue() const override;
    void setTiltShiftButtonUnchecked() override;
    void showHDR(bool show) override;
    void setClearHDRAllActEnabled(bool enabled) override;
    void clearGouGouList() override;
    void cancelSingleGouGou(const QString& path) override;
    void changeActionIcon(bool showCurrentPage) override;
    void disableToolBar(bool disable) override;
    void initAdjust() override;
    bool isSplashBrushActive() const override;
    void enabledActSaveAs(bool enabled) override;
    void enabledStatasBar() override;
    void onDropUpdate(const QStringList& paths) override;
    int getIquality() const override;
    int getCurrentPrecsize() const override;

public slots:
    /// Applies and stores the choices of the preferences dialog.
    void getColorSpace(int colorSpace, int intent, int quality, bool startupHidden, int precision);
    void showSettings();
    void onHideAdjustWidget();
    /// Changes to the alternative look.
    void onStyleComboActivated();

protected:
    void changeEvent(QEvent* event) override;
    void closeEvent(QCloseEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    void addMainWidgets();
    void initDialog();
    void addParts();
    // Defined in the source file, which is enough because only `addParts` uses it.
    template <class Part, class... Arguments>
    Part* addPart(Arguments&... arguments);
    void createConnect();
    void readSettings();
    void writeSettings();
    void run(ECommand command);

    Ui_MainWindow m_form;
    SShell m_shell;
    // In order of creation. Emptied first in the destructor, while the widgets the parts use still
    // exist.
    std::vector<std::unique_ptr<CShellPart>> m_parts;
    // These three are not in `SShell`, so the parts get no pointer to them from there.
    CSettingsDlg* m_pSettingsDlg = nullptr;
    CInfoDlg* m_pInfoDlg = nullptr;
    CShareMenu* m_pShareMenu = nullptr;
};
