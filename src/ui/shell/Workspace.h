#pragma once

#include "ui/shell/ShellPart.h"
#include "ui/shell/commands/Command.h"

#include <QPointer>
#include <QSize>
#include <QWidget>

class QPushButton;
class Ui_MainWindow;

/// The three states of the window (no picture, busy, ready) across its commands, panels and views, and the small
/// steps that several flows share.
class CWorkspace : public CShellPart
{
    Q_OBJECT

public:
    CWorkspace(SShell& shell, const Ui_MainWindow& form);

    /// @name States
    /// @{
    /// No picture: empty views, and panels reset under the mask.
    void initToolBar();
    /// Busy, until `awaited` is answered.
    void showWaitMsg(EAwaited awaited);
    /// A panel's wait. It takes the place of an earlier one of its kind, and of no other.
    void awaitCommand(ZOR::ECommandId cmdId);
    /// Stops waiting: ready if there is a picture.
    void endWait();
    /// Says that the window is busy, for as long as it is. False when the user takes note of it before that.
    bool letUserWait();
    /// @}

    /// @name Shared steps
    /// @{
    /// Nothing is left to save, in the window or in any panel.
    void markUnmodified();
    /// A file holds what was shown when the export began.
    void markExported();
    /// Lets go of the picture and everything that refers to it, and locks the commands that need one.
    void dropPicture();
    /// Gives the view the working picture's size.
    void showWorkingSize();
    void clearImageInfo();
    void showFileName(const QString& name);
    void showStrip(bool show);
    /// The mask keeps the panels from being used without a picture.
    void showMask(bool show);
    void resetAdjustMask();
    /// Holds the window to the least size that suits its screen, now and when that changes.
    void followScreen();
    /// @}

    SSteps steps() const;
    QSize workingSize() const;
    /// The view has asked for a region that has not arrived yet.
    bool awaitsPreview() const;

signals:
    void waitEnded();

private:
    void settlePanels();
    void setMainWindowDisable(bool frozen);
    void onShowDisTip();

    const Ui_MainWindow& m_form;
    QPushButton* m_pAdjustMask;
    /// A wait disables the panel, and takes the focus from the slider that asked for it.
    QPointer<QWidget> m_pFocusedSlider;
    QSize m_maximumSize;
};
