/*
 * Writes the current picture to a file, either to the remembered target or to one the user picks.
 * The collage and colour-splash pages write at once and finish in finishOwnWrite(). Other pages
 * send the job to the client, and onIPClientSaveFile() completes it when the answer comes.
 * m_target survives a successful save so that Save can reuse it, and a failed write or a change of
 * picture clears it.
 */
#include "ui/shell/flows/PictureSaver.h"

#include "client/IPClient.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/MainWindow.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/strip/ThumbnailLoader.h"
#include "ui/view/RenderViewWidget.h"

CPictureSaver::CPictureSaver(SShell& shell) : CShellPart(shell)
{
    connect(g_pClient, &ZOR::CIPClient::saveOK, this, &CPictureSaver::onIPClientSaveFile);
}

void CPictureSaver::onsaveFile()
{
    if (m_target)
        write();
    else
        onsaveFileAs();
}

ESaveOutcome CPictureSaver::onsaveFileAs()
{
    m_shell.window->hideImageInfo();
    m_shell.thumbnails->setPaused(true);
    const ESaveFormats formats = m_shell.kind().writesOwnFile ? ESaveFormats::EightBit : ESaveFormats::All;
    // The size is passed as a function, so it is worked out when the dialog wants it. Cancelling
    // returns before m_target is touched, and an earlier target stays valid.
    const auto target = askForSaveTarget(window(), formats, [this] { return writtenSize(); });
    m_shell.thumbnails->setPaused(false);
    if (!target)
        return ESaveOutcome::NotWritten;

    m_target = target;
    return write();
}

QSize CPictureSaver::writtenSize() const
{
    if (m_shell.tab() == kTabCollage)
        return m_shell.collage->getSpliceView()->finishedImage().size();
    if (m_shell.kind().paintsOnCanvas)
        return m_shell.canvas->getSaveImage().size();
    const CRenderViewWidget& view = *m_shell.view;
    // The view knows the crop, and the client what lies behind the reduced copy that an operator is shown on.
    const QSize size =
        m_shell.kind().isToneMapped ? g_pClient->toneMappedSize() : QSize(view.m_iImgWidth, view.m_iImgHeight);
    // Only quarter turns swap the sides: 6000 x 4000 at 90 or 270 degrees is written as 4000 x
    // 6000, but at 180 it stays. The two pages above return the size of their finished image
    // without this step.
    return view.m_iRotateAngle % 180 == 0 ? size : size.transposed();
}

// Needs m_target to be set. Started means only that the client has the job; success is known in
// onIPClientSaveFile().
ESaveOutcome CPictureSaver::write()
{
    const SSaveTarget target = *m_target;
    const SPreferences& preferences = m_shell.preferences;
    m_shell.view->initMouseStyle();
    if (m_shell.tab() == kTabCollage)
        return finishOwnWrite(m_shell.collage->save(target.path));
    if (m_shell.kind().paintsOnCanvas)
        return finishOwnWrite(m_shell.canvas->saveColorSplesh(target.path, target.filter, preferences.quality));

    m_shell.workspace->showWaitMsg(EAwaited::Save);
    // Locking the panels has committed what was being typed, so that is part of this export.
    m_shell.noteWork(EWorkEvent::ExportBegan);
    g_pClient->save(m_shell.page(), m_shell.page(), target.path, preferences.colorSpace, preferences.quality,
                    target.tiff16Bit, ZOR::kCmdSave, false);
    return ESaveOutcome::Started;
}

ESaveOutcome CPictureSaver::finishOwnWrite(bool ok)
{
    if (!ok) {
        // Without a target the next Save asks for a file again instead of repeating the failed
        // one.
        m_target.reset();
        return ESaveOutcome::NotWritten;
    }
    // The file just written may itself be a picture in the strip, whose thumbnail would then be
    // out of date.
    m_shell.thumbnails->reload(m_target->path);
    if (m_shell.tab() == kTabCollage)
        m_shell.collage->setIsSave(false);
    return ESaveOutcome::Written;
}

void CPictureSaver::forgetTarget()
{
    m_target.reset();
    // The angle belongs to the previous picture; the next one is compared with the unturned state.
    m_iSavedAngle = 0;
}

void CPictureSaver::onIPClientSaveFile(int, int, int cmdId, bool ok)
{
    // Done for the share dialog's saves too, hence before the test of the command.
    if (m_state.hasPicture)
        m_shell.view->getPreviewAfterSave();
    // The share dialog reports its own saves.
    if (cmdId != ZOR::kCmdSave)
        return;
    if (ok && m_target)
        m_shell.thumbnails->reload(m_target->path);

    m_shell.workspace->endWait();
    // Read before the branches, which treat a file without the edits differently from a complete
    // one. Such a file still holds the turn: at 90 degrees with a saved angle of 0 the work is
    // noted as edited, while with a saved angle of 90 nothing changes.
    const bool leftOutEdits = g_pClient->lastSaveLeftOutEdits();
    const int angle = m_shell.view->m_iRotateAngle;
    if (!ok) {
        m_target.reset();
    } else if (!leftOutEdits) {
        m_iSavedAngle = angle;
        m_shell.workspace->markExported();
    } else if (angle != m_iSavedAngle) {
        // A turn is no event by itself, but whoever has exported it takes it for saved.
        m_shell.noteWork(EWorkEvent::Edited);
        m_state.toApply = true;
    }
    // Another file may hold them.
    const bool editsAreUnsaved = leftOutEdits && m_shell.isUnsaved();
    showNote(!ok ? kNoteSaveFailed : editsAreUnsaved ? kNoteSavedWithoutEdits : kNoteSaved);
    // Evaluated last, since the branches above change what isUnsaved() tells. The callback must
    // have been set with setOnFinished() before a client save ends.
    m_onFinished(ok && !m_shell.isUnsaved());
}
