#pragma once

#include "ui/shell/ShellPart.h"

/// Shows the pictures with which the processing client answers, and ends the wait for them.
///
/// An import, a crop, a resize and a tone mapping each change the picture's size. Their answer only refits the
/// view; the preview that the view then requests is what gets shown.
class CResultHandler : public CShellPart
{
public:
    explicit CResultHandler(SShell& shell);

    /// Empties the window and says that the picture cannot be loaded.
    void showLoadFailure();

private:
    void onIPClientUpdateResultImg(int page, int cmdId, const QImage& image);
    void onUpdateFullScreenImage(int page, int cmdId, const QImage& image);
    void onIPClientApplyToColor(int page, int nextPage, int cmdId, const QImage& image);
    void onPipelineInfo(int cmdId, int channel, const QString& text);

    void takeImport(int cmdId, const QImage& image);
    void takeEdit(int cmdId, const QImage& image);
    void describePicture(int cmdId);
    void showPreview(const QImage& image);
    void showOnCanvas(const QImage& image);
    void showCurrentFileName();

    /// Of the merge under way. The user is told once its picture is there to be looked at.
    bool m_bUnaligned = false;
};
