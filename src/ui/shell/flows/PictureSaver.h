#pragma once

#include "ui/common/SaveFileDialog.h"
#include "ui/shell/ShellPart.h"

#include <functional>

enum class ESaveOutcome {
    /// Cancelled, or the write failed.
    NotWritten,
    Written,
    /// The client is rendering and writing; the window is busy until it answers.
    Started,
};

/// Save and Export. The colour-splash and collage pages write their own files; every other page's is written by the
/// processing client. Only a file that was written, and holds every edit, makes the picture count as saved.
class CPictureSaver : public CShellPart
{
public:
    explicit CPictureSaver(SShell& shell);

    /// `onFinished` hears of every save that was `Started`, and whether a file now holds all the work.
    void setOnFinished(std::function<void(bool saved)> onFinished) { m_onFinished = std::move(onFinished); }

    /// Save: writes to the file of the last save of this picture, and asks for one when there is none.
    void onsaveFile();
    /// Export: always asks.
    ESaveOutcome onsaveFileAs();
    /// The size of the picture that an export would write now.
    QSize writtenSize() const;
    /// Another picture is current, so Save must ask again.
    void forgetTarget();

private:
    ESaveOutcome write();
    ESaveOutcome finishOwnWrite(bool ok);
    void onIPClientSaveFile(int page, int nextPage, int cmdId, bool ok);

    std::optional<SSaveTarget> m_target;
    /// How far the picture was turned when a file last took all of it.
    int m_iSavedAngle = 0;
    std::function<void(bool saved)> m_onFinished;
};
