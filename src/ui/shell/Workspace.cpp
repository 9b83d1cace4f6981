/*
 * Moves the window between having no picture, being busy and being ready, switching commands,
 * panels, view and mask together. showWaitMsg begins a wait and endWait ends it. Both work on the
 * shared shell state: endWait reads hasPicture to choose what the window returns to, so a flow
 * must set that flag before the call.
 */
#include "ui/shell/Workspace.h"

#include "client/IPClient.h"
#include "ui/pages/fine/AlgorithmWidget.h"
#include "ui/pages/hdr/HdrTab.h"
#include "ui/pages/hdr/RawTab.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/MainWindow.h"
#include "ui/shell/WindowPlace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/dialogs/FileInfoPage.h"
#include "ui/shell/dialogs/ImageInfo.h"
#include "ui/shell/flows/Comparison.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QAbstractSlider>
#include <QLabel>
#include <QPushButton>
#include <QScreen>

// The maximum size is read here, before a wait can fix the window's size, so that
// setMainWindowDisable can put it back.
CWorkspace::CWorkspace(SShell& shell, const Ui_MainWindow& form)
    : CShellPart(shell), m_form(form), m_pAdjustMask(new QPushButton(shell.tabs->parentWidget())),
      m_maximumSize(window()->maximumSize())
{
    m_pAdjustMask->setObjectName("m_pAdjustMask");
    m_pAdjustMask->setFocusPolicy(Qt::NoFocus);
    connect(m_pAdjustMask, &QPushButton::clicked, this, &CWorkspace::onShowDisTip);
    connect(shell.tabs, &CAdjustmentWidget::geometryChanged, this, &CWorkspace::resetAdjustMask);
}

void CWorkspace::initToolBar()
{
    m_shell.tabs->initAdjustment();
    m_shell.tabs->setAdjustmentEnabled(false);
    m_shell.canvas->initCurShowImg();
    // Clears hasPicture first, so that endWait takes its branch for no picture.
    dropPicture();
    endWait();
    // Opening a single file hides the strip, which is now the only way back to it.
    if (!m_shell.strip->isEmpty())
        showStrip(true);
}

void CWorkspace::showWaitMsg(EAwaited awaited)
{
    // An import forgets the slider, so its end moves no focus. Other waits replace it only when a
    // slider has the focus, so a second wait, begun while the panel is disabled, keeps the first
    // one's slider.
    if (awaited == EAwaited::Import)
        m_pFocusedSlider = nullptr;
    else if (auto* slider = qobject_cast<QAbstractSlider*>(window()->focusWidget()))
        m_pFocusedSlider = slider;
    // Set before steps is called, which offers no neighbours during a save or an apply.
    m_state.awaited = awaited;
    m_shell.commands->toolBarDisabled(m_shell.tab(), steps());
    setMainWindowDisable(true);
    m_shell.tabs->setEnabled(false);
    showMask(true);
    if (m_state.awaited == EAwaited::Save)
        m_shell.view->showSaveInfo();
    else
        m_shell.view->showWaitIcon();
}

void CWorkspace::awaitCommand(ZOR::ECommandId cmdId)
{
    // A refused command leaves awaitedCmdId as it was, so the running wait still matches its own
    // answer.
    if (m_shell.isBusy() && !m_shell.awaitsViewPicture())
        return;
    m_state.awaitedCmdId = cmdId;
    showWaitMsg(EAwaited::Command);
}

void CWorkspace::endWait()
{
    // Cleared before steps is called below, which would otherwise still see the save or the apply.
    m_state.awaited = EAwaited::Nothing;
    m_shell.view->hideWaitIcon();
    m_shell.view->hideSaveInfo();
    m_shell.tabs->setEnabled(true);
    setMainWindowDisable(false);
    m_shell.strip->setEnabled(true);
    // Comes after the panels are enabled, since a disabled widget cannot take the focus. The
    // QPointer is null if the slider has been destroyed meanwhile.
    const QPointer<QWidget> slider = std::exchange(m_pFocusedSlider, nullptr);
    if (slider && slider->isVisible())
        slider->setFocus();

    const EToolTab tab = m_shell.tab();
    // The collage page can be used without a picture: it gets no mask, and its save commands are
    // switched on again below, after showNoPicture has switched them off.
    showMask(!m_state.hasPicture && tab != kTabCollage);
    if (m_state.hasPicture)
        m_shell.commands->toolBarEnabled(tab, steps());
    else
        m_shell.commands->showNoPicture(tab);
    if (tab == kTabCollage)
        m_shell.commands->enabledActSaveAs(true);
    if (m_shell.comparison->isOpen())
        m_shell.comparison->freezeWindow();
    // Emitted last, so that a listener finds the window already settled.
    emit waitEnded();
}

// exec runs its own event loop, in which endWait can run and close the note through waitEnded. The
// flag is declared before the note, so it outlives the connection that writes to it.
bool CWorkspace::letUserWait()
{
    bool ended = false;
    CInformationDlg note(window());
    note.setNoteImage(kNoteProcessing);
    connect(this, &CWorkspace::waitEnded, &note, [&] {
        ended = true;
        note.reject();
    });
    note.exec();
    return ended;
}

void CWorkspace::markUnmodified()
{
    m_shell.noteWork(EWorkEvent::Dropped);
    settlePanels();
}

void CWorkspace::markExported()
{
    m_shell.noteWork(EWorkEvent::Exported);
    // While something is still unsaved, the panels keep their marks of change.
    if (!m_shell.isUnsaved())
        settlePanels();
}

void CWorkspace::settlePanels()
{
    m_shell.tabs->m_pAlgorithmWidget->setImageParamChanged(false);
    m_shell.tabs->m_pRawTab->setImageParamChanged(false);
    m_shell.tabs->m_pHdrTab->setImageParamChanged(false);
}

// Does not end a wait itself; initToolBar calls endWait for that.
void CWorkspace::dropPicture()
{
    m_state.hasPicture = false;
    m_state.toApply = false;
    m_state.switching = false;
    markUnmodified();

    m_shell.view->setCurrentShowImg({}, true);
    m_shell.view->m_iRotateAngle = 0;
    m_shell.view->hideFXBlendWidget();
    m_shell.view->initCutParam();
    m_shell.tabs->feedHistograms({});
    m_shell.strip->clear_m_set();
    clearImageInfo();
    showFileName({});
    showMask(true);

    m_shell.commands->setUndo_RedoDisabled();
    m_shell.commands->enabledActSaveAs(false);
    m_shell.commands->setEnabled({ECommand::Apply}, false);
    m_shell.commands->hideStatusBar();
}

void CWorkspace::showWorkingSize()
{
    const QSize size = workingSize();
    m_shell.view->showSize(0, size.width(), size.height(), 0, 1.0);
}

void CWorkspace::clearImageInfo()
{
    m_shell.imageInfo->setExifValue({}, {}, {}, ZOR::kCmdNone);
    m_shell.tabs->m_pFileInfoPage->setExifValue({}, {}, {}, ZOR::kCmdNone);
}

void CWorkspace::showFileName(const QString& name)
{
    m_form.directoryLabel->setText(name);
}

void CWorkspace::showStrip(bool show)
{
    m_shell.strip->setVisible(show);
    m_form.bottomWidget->setVisible(show);
    m_shell.commands->showThumbnailsState(show);
}

void CWorkspace::showMask(bool show)
{
    m_pAdjustMask->setVisible(show);
}

void CWorkspace::resetAdjustMask()
{
    // The mask has the same parent as the tabs, so their geometry fits it unchanged.
    m_pAdjustMask->setGeometry(m_shell.tabs->geometry());
}

void CWorkspace::followScreen()
{
    // The unique connection lets this slot run again and again for one screen without piling up
    // calls.
    connect(window()->screen(), &QScreen::availableGeometryChanged, this, &CWorkspace::followScreen,
            Qt::UniqueConnection);
    // During a wait the size may be fixed and must stay so; endWait then applies the new least
    // size.
    if (!m_shell.isBusy())
        setMainWindowDisable(false);
}

SSteps CWorkspace::steps() const
{
    // Waits for an import or a command still report neighbours, which toolBarDisabled needs for
    // browsing.
    const bool saving = m_state.awaited == EAwaited::Save || m_state.awaited == EAwaited::Apply;
    if (saving || m_shell.kind().composesPhotos)
        return {};
    return {m_shell.strip->neighbour(CThumbnailStrip::kBackward) != nullptr,
            m_shell.strip->neighbour(CThumbnailStrip::kForward) != nullptr};
}

QSize CWorkspace::workingSize() const
{
    QSize size;
    g_pClient->getLDRCacheImageInfo(size.rwidth(), size.rheight());
    return size;
}

bool CWorkspace::awaitsPreview() const
{
    // Without a pipeline, a request is never answered.
    return m_state.hasPicture && m_shell.kind().hasPipeline && m_shell.view->m_bPreviewPending;
}

void CWorkspace::setMainWindowDisable(bool frozen)
{
    // A window manager un-maximises a window whose size becomes fixed.
    const bool fixed = frozen && !window()->isMaximized() && !window()->isFullScreen();
    // Equal limits fix the size: a window of 1300 by 800 gets both as its maximum and its minimum.
    window()->setMaximumSize(fixed ? window()->size() : m_maximumSize);
    window()->setMinimumSize(fixed ? window()->size() : window_place::leastSize(*window()));
}

void CWorkspace::onShowDisTip()
{
    // The mask also covers the panels during a wait, when a click on it should not claim that
    // there is no picture.
    if (!m_shell.isBusy() && !m_shell.view->HDRIsVisible())
        showNote(kNoteNoImage);
}
