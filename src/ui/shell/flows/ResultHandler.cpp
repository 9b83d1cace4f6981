/*
 * Sorts the pictures that the client signals, hands them to the view, the canvas or the
 * full-screen widget, and moves the shell's wait along as they come. An answer to an import or a
 * merge resets the state for a new picture in takeImport; another answer goes to takeEdit if it
 * belongs to the page on show. The steps are linked by m_state.awaited: an import answer or the
 * awaited command sets it to Picture, and a later preview ends the wait in showPreview. A page
 * that paints on the canvas skips that second step, because its import answer is itself the
 * picture to show.
 */
#include "ui/shell/flows/ResultHandler.h"

#include "client/IPClient.h"
#include "engine/Log.h"
#include "engine/image/ExifInfo.h"
#include "nodes/hdr/AlgorithmMerge.h"
#include "ui/common/PictureFormats.h"
#include "ui/pages/hdr/HdrTab.h"
#include "ui/pages/hdr/RawTab.h"
#include "ui/pages/quick/FastAdjustWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/dialogs/ImageInfo.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/flows/ViewCommands.h"
#include "ui/shell/flows/WindowCloser.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/FullScreenWidget.h"
#include "ui/view/RenderViewWidget.h"

#include <QFileInfo>

using namespace ZOR;

namespace {

/// The engine's stand-in for a picture that it does not have.
bool isBlank(const QImage& image)
{
    // Both sides must be this small: 2 by 2 is blank, 2 by 3 is not. A null image, being 0 by 0,
    // counts as blank too.
    return image.width() <= 2 && image.height() <= 2;
}

QList<QString> exifTexts()
{
    // The texts carry no labels, so the receiver can tell them apart only by their order.
    const _ExifInfo& exif = *g_pClient->getImageExif();
    return {exif.iso, exif.exposureTime, exif.fNumber, exif.focalLength, exif.camera, exif.dateTime, exif.artist};
}

} // namespace

CResultHandler::CResultHandler(SShell& shell) : CShellPart(shell)
{
    // The client must exist before this object is made, since its signals are connected here.
    connect(g_pClient, &CIPClient::updatePreview, this, &CResultHandler::onIPClientUpdateResultImg);
    connect(g_pClient, &CIPClient::updateFullScreenImage, this, &CResultHandler::onUpdateFullScreenImage);
    connect(g_pClient, &CIPClient::applyToColor, this, &CResultHandler::onIPClientApplyToColor);
    connect(g_pClient, &CIPClient::pipelineInfo, this, &CResultHandler::onPipelineInfo);
}

void CResultHandler::onPipelineInfo(int cmdId, int channel, const QString& text)
{
    // A message on the import channel clears the mark whichever command sent it, so that a mark
    // from one merge does not reach the next picture. Other alignment values leave the mark as it
    // is.
    if (channel == kImportChannel)
        m_bUnaligned = false;
    else if (cmdId == kCmdMerge && channel == kAlignmentChannel && text.toInt() == kAlignmentIncomplete)
        m_bUnaligned = true;
}

void CResultHandler::onIPClientUpdateResultImg(int page, int cmdId, const QImage& image)
{
    // A merge answer is taken as a new picture whatever is awaited, an import answer only while an
    // import is awaited. A late import answer therefore falls through to the test for edits.
    const bool importAnswer = cmdId == kCmdImport || cmdId == kCmdColorSplashImport;
    if (cmdId == kCmdMerge || (importAnswer && m_state.awaited == EAwaited::Import))
        takeImport(cmdId, image);
    else if (m_state.hasPicture && page == m_shell.page())
        takeEdit(cmdId, image);
}

void CResultHandler::takeImport(int cmdId, const QImage& image)
{
    // This comes before the null test, because a close that waited for the import uses up the
    // answer: even a failed import then shows no note.
    if (m_shell.closer->onLoadFullImageOK())
        return;
    if (image.isNull()) {
        showLoadFailure();
        return;
    }

    const bool merged = cmdId == kCmdMerge;
    m_state.hasPicture = true;
    m_state.isComposed = merged;
    // From here the wait is for the preview that the refit below brings. It also means that a
    // second import answer is no longer taken as an import.
    m_state.awaited = EAwaited::Picture;
    describePicture(cmdId);
    // CViewCommands::rotate adds to this angle, so a new picture has to start from zero.
    m_shell.view->m_iRotateAngle = 0;
    m_shell.workspace->showWorkingSize();
    if (m_shell.kind().paintsOnCanvas) {
        showOnCanvas(image);
        return;
    }

    m_shell.view->setFitScale();
    m_shell.tabs->initAdjustment();
    if (merged) {
        m_shell.view->setNullImg(false);
        m_shell.view->merHdrOK();
        m_shell.tabs->m_pHdrTab->setToneMappingEnabled(true);
    }
    // A merge exists in no file yet, and is the working picture only once it is applied.
    m_state.toApply = merged;
    m_shell.noteWork(merged ? EWorkEvent::Edited : EWorkEvent::Dropped);
}

void CResultHandler::takeEdit(int cmdId, const QImage& image)
{
    // Answers come in order, so every picture from this one on holds what the command did.
    if (m_state.awaited == EAwaited::Command && cmdId == m_state.awaitedCmdId)
        m_state.awaited = EAwaited::Picture;

    m_shell.view->m_bPreviewPending = false;
    // While something other than a view picture is awaited, a preview is still drawn but ends no
    // wait, and other answers are dropped, null ones included.
    if (m_shell.isBusy() && !m_shell.awaitsViewPicture()) {
        if (!image.isNull() && cmdId == kCmdPreview)
            m_shell.view->setCurrentShowImg(image, true);
        return;
    }
    if (image.isNull()) {
        // Read before endWait, so that the note appears only if somebody was waiting for this
        // picture.
        const bool userWaited = m_shell.isBusy();
        m_state.switching = false;
        m_shell.workspace->endWait();
        if (userWaited)
            showNote(kNoteCannotLoad);
        return;
    }

    // The three named cases neither draw the image nor end the wait. It lasts until the preview
    // reaches the default case.
    switch (cmdId) {
    case kCmdToneMapping:
    case kCmdResize:
        m_shell.workspace->showWorkingSize();
        m_shell.view->setFitScale();
        break;
    case kCmdCrop:
        m_shell.view->setFitScale();
        break;
    default:
        showPreview(image);
        // The exchange clears the mark, so the note comes once per merge and not with each later
        // preview.
        if (std::exchange(m_bUnaligned, false))
            showNote(kNoteNotAligned);
    }
}

void CResultHandler::describePicture(int cmdId)
{
    // The strip may have no current item; the path is then empty and the file kind is judged from
    // that.
    const ActionLabel* item = m_shell.strip->current();
    const QString path = item ? item->path() : QString();
    const QSize size = m_shell.workspace->workingSize();
    m_shell.tabs->m_pRawTab->formatFilter(formats::kindOf(path) == formats::EKind::Hdr);
    m_shell.imageInfo->setExifValue(exifTexts(), path, QString("%1*%2").arg(size.width()).arg(size.height()), cmdId);
    m_shell.tabs->m_pFastAdjustWidget->setOriginalSize(size.width(), size.height());
}

void CResultHandler::showPreview(const QImage& image)
{
    if (m_shell.view->HDRIsVisible())
        m_shell.mergeSet->showMergedPicture();
    m_shell.view->setCurrentShowImg(image, true);
    m_shell.view->setCenter();
    m_shell.viewCommands->showPictureSize();
    showCurrentFileName();

    m_state.switching = false;
    // The command's own answer has not come yet, so this picture was made before it took effect.
    // It is shown, but the wait goes on.
    if (m_state.awaited == EAwaited::Command)
        return;
    m_shell.workspace->endWait();
    m_shell.tabs->setAdjustmentEnabled(!isBlank(image));
    if (isBlank(image)) {
        m_shell.workspace->showMask(true);
        m_shell.commands->setEnabled({ECommand::Save, ECommand::Export}, false);
    }
}

void CResultHandler::showOnCanvas(const QImage& image)
{
    m_state.switching = false;
    m_shell.canvas->setCurrentShowImg(image);
    showCurrentFileName();
    m_shell.workspace->endWait();
}

void CResultHandler::showCurrentFileName()
{
    // A merged picture has no file of its own, so the name is cleared instead of showing that of
    // the strip's current item.
    const ActionLabel* item = m_state.isComposed ? nullptr : m_shell.strip->current();
    m_shell.workspace->showFileName(item ? QFileInfo(item->path()).fileName() : QString());
}

void CResultHandler::showLoadFailure()
{
    const bool merging = m_shell.view->HDRIsVisible();
    m_shell.canvas->setCurrentShowImg({});
    m_shell.workspace->initToolBar();
    m_shell.commands->setSteps(m_shell.workspace->steps());
    // A failed merge also has to leave the merging view and begin a new set, which a failed single
    // import does not need.
    if (merging) {
        m_shell.view->merHdrOK();
        m_shell.mergeSet->startNewSet();
    }
    showNote(kNoteCannotLoad);
}

void CResultHandler::onUpdateFullScreenImage(int, int, const QImage& image)
{
    // An answer that comes after the wait has ended or changed is dropped. A null one ends the
    // wait but leaves the full-screen widget alone.
    if (m_state.awaited != EAwaited::FullScreen)
        return;
    m_shell.workspace->endWait();
    if (!image.isNull()) {
        m_shell.fullScreen->setFullScreenImage(image);
        m_shell.viewCommands->onZoomFit();
    }
}

void CResultHandler::onIPClientApplyToColor(int, int, int, const QImage& image)
{
    showOnCanvas(image);
}
