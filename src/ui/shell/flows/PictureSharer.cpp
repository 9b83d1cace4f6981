/*
 * Opens the share dialog with a preview of the current picture. Collage and colour-splash pictures
 * are finished here, so they are written to the shared file first and shown themselves. For other
 * pages the last small preview from the client is scaled and turned to stand for the full picture,
 * and the dialog is told that the file is not yet written. Both ways meet in showDialog().
 */
#include "ui/shell/flows/PictureSharer.h"

#include "client/IPClient.h"
#include "codec/PictureWriter.h"
#include "platform/Folders.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/share/ShareView.h"
#include "ui/shell/MainWindow.h"
#include "ui/view/RenderViewWidget.h"

namespace {

constexpr QSize kFrame(480, 400);

// The path is fixed, so each picture shared from a page that writes its own replaces the one
// before.
QString sharedFilePath()
{
    return platform::cachePath("Photo.jpg");
}

// The limits are included: 480 x 400 fits, 481 x 400 does not.
bool fitsFrame(QSize size)
{
    return size.width() <= kFrame.width() && size.height() <= kFrame.height();
}

// Scales the short side along with the long one, rounding down: 2000 beside 3000 in a frame side
// of 480 gives 319. A very narrow picture, such as 10 beside 10000, would come to 0 and is raised
// to 1.
int shortSide(int side, int longSide, int frameSide)
{
    return std::max(1, static_cast<int>(side / (longSide + 0.5) * frameSide));
}

} // namespace

SSharePreview sharePreviewOf(const QImage& small, QSize size, int rotation)
{
    // Scaling comes before turning, so the target size is that of the unturned picture.
    const auto turned = [&](QSize target, Qt::AspectRatioMode aspect) {
        return small.scaled(target, aspect, Qt::SmoothTransformation)
            .transformed(QTransform().rotate(360 - rotation), Qt::SmoothTransformation);
    };
    if (fitsFrame(size))
        return {turned(size, Qt::KeepAspectRatio), SSharePreview::kAsItIs};

    // A square counts as tall. Thus 3000 x 2000 becomes 480 x 319, and 2000 x 3000 becomes 266 x
    // 400.
    const bool wide = size.height() < size.width();
    const QSize target = wide ? QSize(kFrame.width(), shortSide(size.height(), size.width(), kFrame.width()))
                              : QSize(shortSide(size.width(), size.height(), kFrame.height()), kFrame.height());
    // A quarter turn swaps the orientation: a wide picture turned by 90 degrees is fitted by
    // height, a tall one by width.
    const bool shownWide = wide == (rotation % 180 == 0);
    return {turned(target, Qt::IgnoreAspectRatio), shownWide ? SSharePreview::kFitWidth : SSharePreview::kFitHeight};
}

CPictureSharer::CPictureSharer(SShell& shell) : CShellPart(shell)
{
    // Empty updates are ignored, so the last usable preview is kept for the next share.
    connect(g_pClient, &ZOR::CIPClient::updateSmallPreview, this, [this](int, const QImage& image) {
        if (!image.isNull())
            m_smallPreview = image;
    });
}

// Defined here because the header only declares CShareView, and deleting it through the unique_ptr
// needs the complete type.
CPictureSharer::~CPictureSharer() = default;

void CPictureSharer::onShare()
{
    m_shell.window->hideImageInfo();
    m_pShareView.reset();
    if (m_shell.tab() == kTabCollage) {
        shareOwnPicture(m_shell.collage->getSpliceView()->finishedImage());
    } else if (m_shell.kind().paintsOnCanvas) {
        shareOwnPicture(m_shell.canvas->getSaveImage());
    } else {
        const CRenderViewWidget& view = *m_shell.view;
        const QSize size(view.m_iImgWidth, view.m_iImgHeight);
        showDialog(sharePreviewOf(m_smallPreview, size, view.m_iRotateAngle), false);
    }
}

void CPictureSharer::endLogin()
{
    if (m_pShareView)
        m_pShareView->endLogin();
}

void CPictureSharer::shareOwnPicture(const QImage& picture)
{
    if (picture.isNull())
        return;
    // The file must exist before the dialog opens, as showDialog() is told that it is written; a
    // failed write therefore ends in a note and no dialog.
    if (!codec::writePicture(picture, sharedFilePath())) {
        showNote(kNoteSaveFailed);
        return;
    }
    const auto scaling = picture.width() > picture.height() ? SSharePreview::kFitWidth : SSharePreview::kFitHeight;
    showDialog({picture, fitsFrame(picture.size()) ? SSharePreview::kAsItIs : scaling}, true);
}

void CPictureSharer::showDialog(const SSharePreview& preview, bool written)
{
    // show() returns at once, so the member has to keep the dialog alive after this method ends.
    m_pShareView = std::make_unique<CShareView>(window());
    m_pShareView->setDisplayImage(preview.image, preview.mode);
    m_pShareView->setSaveParam(sharedFilePath(), m_shell.page(), written);
    m_pShareView->setWindowModality(Qt::WindowModal);
    m_pShareView->show();
}
