#pragma once

// FIRST CUT

#include "ui/view/MergePage.h"

class IShellHost;

/// Collects the photos of a bracketed set and starts their merge.
class CMergeHDRWidget : public CMergePage
{
public:
    CMergeHDRWidget(QWidget* parent, IShellHost*) : CMergePage(parent) {}

    bool switchHDRInfo() override { return true; }
    void startMergeToHDR() override {}
    void merHdrEnd() override {}
    void setMsgAndProcessValue(const QString&, int) override {}
    void addImages(const QStringList&, int) override {}
    void addDropPhoto(const QStringList&) override {}
    void deleteAImageLabel(const QString&) override {}
    void onclearAllImages() override {}
    void updateLayoutAndImageLabelSize() override {}
    bool isFileListEmpty() const override { return true; }
    bool isLoadingImage() const override { return false; }
    bool getIsRemoveGhostValue() const override { return false; }
    bool getIsAlginValue() const override { return true; }
    bool getTheFlashImageIconTimerState_isActive() const override { return false; }
};
