#pragma once

#include "ui/shell/ShellPart.h"

#include <QImage>

#include <memory>

class CShareView;

/// A picture for the share dialog to show, and how it is to be scaled there.
struct SSharePreview
{
    enum EMode { kFitHeight = -1, kAsItIs = 0, kFitWidth = 1 };

    QImage image;
    EMode mode = kAsItIs;
};

/// Stretches a small preview of a picture of `size` to the dialog's frame, and turns it as the view is turned.
SSharePreview sharePreviewOf(const QImage& small, QSize size, int rotation);

/// The Share command. The dialog that it opens saves and uploads by itself.
class CPictureSharer : public CShellPart
{
public:
    explicit CPictureSharer(SShell& shell);
    ~CPictureSharer() override;

    void onShare();
    /// The dialog itself stays open.
    void endLogin();

private:
    void shareOwnPicture(const QImage& picture);
    void showDialog(const SSharePreview& preview, bool written);

    QImage m_smallPreview;
    std::unique_ptr<CShareView> m_pShareView;
};
