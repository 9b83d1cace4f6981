#pragma once

#include "ui/view/MergePage.h"

#include <QPointer>

class CMergeHdrImageLabelWidget;
class CMergePhotoGrid;
class CMergeStartPanel;
class IShellHost;
class QTimer;

/// Collects the photos of a bracketed set, reads their thumbnails one at a time, and starts their merge. Photos can be
/// added while thumbnails are read, but removed only when the page is at rest. GUI thread only.
class CMergeHDRWidget : public CMergePage
{
    Q_OBJECT

public:
    /// `host` must outlive the page, and the processing client must exist.
    CMergeHDRWidget(QWidget* parent, IShellHost* host);

    /// Lists exactly `paths`, and reads the thumbnails that are missing.
    void addImages(const QStringList& paths, EListMode mode) override;
    /// Like appending, with the loader looking for its turn twice as often.
    void addImagesLayout(const QStringList& paths);
    /// Appends the photos, or none of them when one is listed already.
    void addDropPhoto(const QStringList& paths) override;
    void deleteAImageLabel(const QString& path) override;
    void onclearAllImages() override;
    void updateLayoutAndImageLabelSize() override;
    bool switchHDRInfo() override;

    void startMergeToHDR() override;
    void setMsgAndProcessValue(const QString& message, int channel) override;
    /// The photos and the options stay, so the set can be merged again.
    void merHdrEnd() override;

    bool isFileListEmpty() const override;
    bool isLoadingImage() const override { return nextWithoutThumbnail() != nullptr; }
    bool getIsRemoveGhostValue() const override { return m_bRemoveGhost; }
    bool getIsAlginValue() const override { return m_bAlign; }
    bool getTheFlashImageIconTimerState_isActive() const override;

private:
    void onWaitLoadImagesIcon();
    void onIPClientUpdateHDRIcon(int cmdId, const QImage& image, int error, int sourceWidth, int sourceHeight);
    void changePhotoSelectState(const QString& path);

    CMergeHdrImageLabelWidget* nextWithoutThumbnail() const;
    bool isAtRest() const { return !m_bMerging && !isLoadingImage(); }
    bool isTheImageFileAlreadyAddedIn(const QStringList& paths) const;
    bool isSameTypeImage() const;
    /// Locks or unlocks the cells and the start button.
    void updateControls();
    void updateClearAll();

    IShellHost* m_pMainWindow;
    CMergePhotoGrid* m_pGrid;
    CMergeStartPanel* m_pStartPanel;
    QTimer* m_pLoadIconTimer;
    /// The cell that the next thumbnail is for.
    QPointer<CMergeHdrImageLabelWidget> m_pRequested;
    bool m_bMerging = false;
    /// The options of the last merge.
    bool m_bAlign = true;
    bool m_bRemoveGhost = false;
};
