#pragma once

#include <QWidget>

/// What the view asks of the HDR merge page, which it hosts in place of the picture.
class CMergePage : public QWidget
{
public:
    using QWidget::QWidget;

    /// Why a list of photos is laid out. All but `kReplacePhotos` keep the thumbnails that have been read.
    enum EListMode : int {
        kAppendPhotos = 1,
        kReplacePhotos = 2,
        kAfterRemoval = 3,
        kAfterResize = 4,
    };

    /// With photos listed, asks whether to drop them. True when the page may be left.
    virtual bool switchHDRInfo() = 0;
    virtual void startMergeToHDR() = 0;
    virtual void merHdrEnd() = 0;
    virtual void setMsgAndProcessValue(const QString& message, int channel) = 0;

    virtual void addImages(const QStringList& paths, EListMode mode) = 0;
    virtual void addDropPhoto(const QStringList& paths) = 0;
    virtual void deleteAImageLabel(const QString& path) = 0;
    virtual void onclearAllImages() = 0;
    virtual void updateLayoutAndImageLabelSize() = 0;

    virtual bool isFileListEmpty() const = 0;
    virtual bool isLoadingImage() const = 0;
    virtual bool getIsRemoveGhostValue() const = 0;
    virtual bool getIsAlginValue() const = 0;
    virtual bool getTheFlashImageIconTimerState_isActive() const = 0;
};
