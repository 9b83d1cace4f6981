// The view's zoom, its previews and the drawing of the picture. The pointer, the crop, the waiting and the merge
// page each have a file of their own beside this one.

#include "ui/view/RenderViewWidget.h"

#include "client/IPClient.h"
#include "ui/common/ShellHost.h"
#include "ui/common/Theme.h"
#include "ui/view/FXBlendWidget.h"
#include "ui/view/MergePage.h"

#include <QPainter>

namespace {

constexpr int kBlendMargin = 5;

// QTransform turns clockwise for positive angles, because y grows downwards; hence the minus sign.
QImage turnedCounterClockwise(const QImage& image, int degrees)
{
    return image.transformed(QTransform().rotate(-degrees));
}

/// An empty canvas with `picture` stretched over `place`.
QImage onCanvas(const QSize& devicePixels, double density, const QImage& picture, const QRectF& place)
{
    QImage canvas(devicePixels, QImage::Format_RGB888);
    // A canvas without area, or one that could not be allocated, is null and can't be painted on.
    if (canvas.isNull())
        return canvas;
    canvas.setDevicePixelRatio(density);
    canvas.fill(theme::kCanvas);
    // The place comes in view units and the stretching needs device pixels: at density 1.5, a
    // place at (10, 20) of 100 x 50 becomes (15, 30) of 150 x 75.
    const QRect target = QRectF(place.topLeft() * density, place.size() * density).toRect();
    if (picture.isNull() || target.isEmpty())
        return canvas;

    // The painter's own scaling skips pixels when it shrinks.
    QImage stretched = picture.scaled(target.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    // With the canvas's own density the painter copies pixel for pixel. Otherwise it would scale
    // the picture a second time.
    stretched.setDevicePixelRatio(density);
    QPainter(&canvas).drawImage(QPointF(target.topLeft()) / density, stretched);
    return canvas;
}

} // namespace

CRenderViewWidget::CRenderViewWidget(QWidget* parent, IShellHost* host)
    : QWidget(parent), m_pHost(host), m_pFXBlendWidget(new CFXBlendWidget(this))
{
    setObjectName("RenderViewWidget");
    resize(699, 632);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    setAcceptDrops(true);
    setContextMenuPolicy(Qt::PreventContextMenu);
    setFocusPolicy(Qt::WheelFocus);
    setMouseTracking(true);
    // Qt then skips erasing the background, so paintEvent must cover the whole widget, which its
    // first fill does.
    setAttribute(Qt::WA_OpaquePaintEvent);

    connect(m_pFXBlendWidget, &CFXBlendWidget::strengthChanged, this, &CRenderViewWidget::onSetFXBlendValue);
    // The view also works without a client; it then gets no reports, and requestPreview sends
    // nothing.
    if (g_pClient) {
        connect(g_pClient, &ZOR::CIPClient::pipelineInfo, this, &CRenderViewWidget::onWaitInfo);
        connect(g_pClient, &ZOR::CIPClient::startLoadTimer, this, &CRenderViewWidget::onStartLoadTimer);
    }
}

CRenderViewWidget::~CRenderViewWidget() = default;

void CRenderViewWidget::showSize(int, int width, int height, int iCmdId, double skip)
{
    m_iImgWidth = width;
    m_iImgHeight = height;
    m_iWaitCmdId = iCmdId;
    m_dSkip = skip;
    // Only the origin of the crop goes back to zero, which cutOrigin() reports; its size stays.
    m_rcCut.moveTo(0, 0);
}

void CRenderViewWidget::resizeCanvase()
{
    m_iViewWidth = width();
    m_iViewHeight = height();
}

double CRenderViewWidget::getFitScale()
{
    // fitScale() reads the stored view size, so that has to be brought up to date first. The
    // view's own scale doesn't change here; setScale does that.
    resizeCanvase();
    const double scale = fitScale();
    m_pHost->setZoomSliderValue(scale);
    return scale;
}

void CRenderViewWidget::setScale(double scale, int iCmdId)
{
    if (scale <= 0)
        return;
    m_bDragged = false;
    // These are copies, taken before computeZoomRoi overwrites both members, so that the
    // comparison below can tell a real change from a repeated request.
    const auto before = std::pair(m_dScale, m_rcRoi);
    resizeCanvase();
    computeZoomRoi(scale);
    // The overlay lies in view pixels. It stays when the same preview is only asked for again.
    if (isOverlayShown() && before != std::pair(m_dScale, m_rcRoi))
        m_pHost->setTiltShiftButtonUnchecked();
    requestPreview(m_rcRoi, m_canvas, iCmdId);
}

void CRenderViewWidget::setFitScale()
{
    setScale(getFitScale(), ZOR::kCmdPreview);
}

// Stores the angle first, because turning the small copy and fitting the scale both read it. A
// quarter turn swaps the sides that must fit, so the zoom is worked out anew and a fresh preview
// is requested.
void CRenderViewWidget::setRotateAngle(int angle)
{
    m_iRotateAngle = angle;
    getBackImg();
    setFitScale();
    if (constrainScale() != 0)
        setConstrainScale(constrainScale());
    hideTiltShift(true);
}

void CRenderViewWidget::requestPreview(const QRectF& region, const QSizeF& size, int iCmdId)
{
    m_bPreviewPending = true;
    if (!g_pClient)
        return;
    const double density = devicePixelRatioF();
    // The window waits for the answer with any other id, so a later preview must not replace that one.
    const bool droppable = iCmdId == ZOR::kCmdPreview;
    // The region is in working-picture pixels and is multiplied by the skip factor; size and scale
    // are multiplied by the density. At density 2, a canvas of 800 x 600 at scale 0.5 is requested
    // as 1600 x 1200 at scale 1.
    g_pClient->getPreview(m_pHost->getToolPage(), size.width() * density, size.height() * density, region.x() * m_dSkip,
                          region.y() * m_dSkip, region.width() * m_dSkip, region.height() * m_dSkip, m_dScale * density,
                          m_iRotateAngle, iCmdId, droppable);
}

// A picture normally fills its canvas, and m_rcImageDraw covers all of it. After a pan, m_covered
// differs from m_canvas and the region may hang over the picture's edge, so the answer must first
// be placed on a canvas of full size.
void CRenderViewWidget::setCurrentShowImg(const QImage& image, bool compose)
{
    if (image.isNull()) {
        m_imgShow = m_imgBackground = m_imgSmall = QImage();
        m_bPreviewPending = false;
    } else {
        m_imgShow = image;
        m_imgShow.setDevicePixelRatio(devicePixelRatioF());
        m_rcImageDraw = QRectF(QPointF(), m_imgShow.deviceIndependentSize());
        if (compose && m_covered != m_canvas)
            m_imgShow = getNewImg(m_imgShow);
        if (m_bCutFrameShown)
            displayCutFrame(true);
    }
    update();
}

QImage CRenderViewWidget::getNewImg(const QImage& preview)
{
    QSize size = shownCanvas().toSize();
    if (isSideways())
        size.setHeight(static_cast<int>(m_canvas.width() - 1));
    // Kept in the member because paintPicture clips to it and framedLikeShown puts the original
    // into the same place.
    m_rcImageDraw = requestPlace();
    return onCanvas(size * devicePixelRatioF(), devicePixelRatioF(), preview, m_rcImageDraw);
}

// Repeats the path of a preview locally: cut out the requested region, turn it, stretch it over
// m_rcImageDraw. The original is uncropped, so an applied crop shifts the region: with the crop at
// (100, 50), a region starting at (20, 10) is read from (120, 60). An empty block gives a bare
// canvas.
QImage CRenderViewWidget::framedLikeShown(const QImage& original) const
{
    const QRectF region = requestRoi().translated(m_bCutApplied ? m_rcCut.topLeft() : QPoint());
    const QRect block =
        QRect(int(region.x()), int(region.y()), int(region.width()), int(region.height())).intersected(original.rect());
    const QImage visible = block.isEmpty() ? QImage() : turnedCounterClockwise(original.copy(block), m_iRotateAngle);
    return onCanvas(m_imgShow.size(), m_imgShow.devicePixelRatio(), visible, m_rcImageDraw);
}

void CRenderViewWidget::setCenter()
{
    if (m_imgShow.isNull())
        return;
    m_ptShowPos = centred(m_imgShow).topLeft();
    update();
}

QRect CRenderViewWidget::centred(const QImage& image) const
{
    // View coordinates are device-independent, so the density is divided out. A 1200-pixel-wide
    // image at density 2 counts as 600 and starts at x = 100 in a view 800 wide; an image wider
    // than the view gets a negative x.
    const QSize size = image.deviceIndependentSize().toSize();
    return {QPoint((m_iViewWidth - size.width()) / 2, (m_iViewHeight - size.height()) / 2), size};
}

QRect CRenderViewWidget::shownRect() const
{
    const QRect rect = centred(m_imgShow);
    // A partly shown picture can be moved away from the centre, so its stored position counts. A
    // whole one is centred afresh on each call.
    return m_bPartShown ? QRect(m_ptShowPos, rect.size()) : rect;
}

void CRenderViewWidget::setNullImg(bool isEmpty)
{
    m_imgShow = m_imgBackground = m_imgSmall = QImage();
    m_bNullImage = isEmpty;
}

void CRenderViewWidget::updateBackImg(const QImage& image)
{
    m_imgSmallSource = image;
    // Turned from the kept source each time, so successive angles don't add up and the copy isn't
    // resampled again and again.
    m_imgSmall = turnedCounterClockwise(image, m_iRotateAngle);
}

void CRenderViewWidget::getBackImg()
{
    updateBackImg(m_imgSmallSource);
    update();
}

void CRenderViewWidget::setCurrentBackgroundImg(const QSize& fullSize, const QImage& thumbnail)
{
    m_backgroundFullSize = fullSize;
    m_imgBackground = thumbnail;
    m_iRotateAngle = 0;
    getCurrentBackgroundImg();
    update();
}

void CRenderViewWidget::getCurrentBackgroundImg()
{
    if (m_backgroundFullSize.isEmpty() || m_imgBackground.isNull())
        return;
    const QSize view(m_iViewWidth, m_iViewHeight);
    // True when neither side is larger than the view. A picture of 6000 x 4000 in a view of 900 x
    // 700 doesn't fit, so its thumbnail is scaled to 900 x 600; one of 300 x 200 is shown at its
    // own size.
    const bool fits = m_backgroundFullSize.boundedTo(view) == m_backgroundFullSize;
    m_imgBackground = m_imgBackground.scaled((fits ? m_backgroundFullSize : view) * m_imgBackground.devicePixelRatio(),
                                             Qt::KeepAspectRatio, Qt::SmoothTransformation);
}

void CRenderViewWidget::setOverlayVisible(bool visible)
{
    m_bOverlayVisible = visible;
    update();
}

void CRenderViewWidget::hideTiltShift(bool hide)
{
    if (hide && m_pOverlay)
        m_pOverlay->hide();
    update();
}

void CRenderViewWidget::onSetFXBlendValue(int percent)
{
    if (!g_pClient)
        return;
    // Without an effect the slider is only being put back, and the picture stays as it is.
    if (m_pHost->showFXBlendWidget()) {
        m_pHost->setMainWindowModified(true);
        m_pHost->setToApply(true);
    }
    // The client is sent the share that the effect leaves alone: a strength of 80 goes out as 20.
    // Pages other than the two below send nothing.
    const int unaffected = 100 - percent;
    const ZOR::E_TOOL_PAGE page = m_pHost->getToolPage();
    if (page == ZOR::kPageQuickAdjust)
        g_pClient->setPipeline(page, ZOR::kFastBlend, unaffected, ZOR::kCmdRender, ZOR::kDroppable);
    else if (page == ZOR::kPageEffects)
        g_pClient->setPipeline(page, ZOR::kEffectBlend, unaffected, ZOR::kCmdRender, ZOR::kDroppable);
}

void CRenderViewWidget::resetFXBlendValue()
{
    setFXBlendValue(CFXBlendWidget::kFullStrength);
}

int CRenderViewWidget::getFXBlendValue() const
{
    return m_pFXBlendWidget->strength();
}

void CRenderViewWidget::setFXBlendValue(int percent)
{
    m_pFXBlendWidget->setStrength(percent);
}

void CRenderViewWidget::initFXBlendValue()
{
    resetFXBlendValue();
    hideFXBlendWidget();
}

void CRenderViewWidget::hideFXBlendWidget()
{
    m_pFXBlendWidget->hide();
}

void CRenderViewWidget::showFXBlendUnderPointer()
{
    if (underMouse() && !isWaiting() && m_pHost->showFXBlendWidget())
        m_pFXBlendWidget->show();
}

void CRenderViewWidget::setFXBlendWidgetPos()
{
    m_pFXBlendWidget->move((width() - m_pFXBlendWidget->width()) / 2,
                           height() - m_pFXBlendWidget->height() - kBlendMargin);
    // Unlike showFXBlendUnderPointer, this shows the slider wherever the pointer is, and also
    // hides it when the conditions fail.
    m_pFXBlendWidget->setVisible(!isWaiting() && m_pHost->showFXBlendWidget());
}

void CRenderViewWidget::resizeEvent(QResizeEvent*)
{
    setFXBlendWidgetPos();
    m_pHost->resetAdjustMask();

    const bool isEmpty = HDRIsVisible() || m_imgShow.isNull();
    if (isEmpty && m_pMergeHDRWidget)
        m_pMergeHDRWidget->updateLayoutAndImageLabelSize();

    // Since the last layout, so that the single pixels of a slow drag add up.
    const bool slight = std::abs(width() - m_iViewWidth) <= 1 && std::abs(height() - m_iViewHeight) <= 1;
    if (isEmpty && !m_bPreviewPending) {
        // There is no picture to fit and no answer on its way, so taking over the new size is
        // enough.
        resizeCanvase();
    } else if (!slight) {
        setFitScale();
        if (m_bCutFrameShown) {
            // It may be applied before the preview comes.
            m_cropFrame.clear();
            layCutFrame();
        }
    } else if (!std::exchange(m_bFirstResize, false)) {
        // The first slight resize only uses up the flag. Later ones fit the background again,
        // still to the size of the last layout, and request no preview.
        getCurrentBackgroundImg();
    }
}

void CRenderViewWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), theme::kCanvas);
    if (m_bNullImage)
        return;
    painter.setRenderHints(QPainter::Antialiasing);
    if (isWaiting()) {
        paintWaitScreen(painter);
        return;
    }

    // Remembers the picture so that the next wait can draw it under its animation. QImage shares
    // its pixels, so this costs no copy.
    m_imgBackground = m_imgShow;
    m_iWaitCode = -1;
    if (HDRIsVisible())
        return;
    paintPicture(painter);
    // The crop frame takes precedence: while it is shown, the overlay isn't painted.
    if (m_bOverlayVisible && m_bCutFrameShown)
        m_cropFrame.paint(painter, shownRect().size());
    else if (m_bOverlayVisible && isOverlayShown())
        m_pOverlay->paint(painter);
}

void CRenderViewWidget::paintPicture(QPainter& painter)
{
    if (m_bPartShown && m_bDragged) {
        // The rectangle of the whole turned picture at the present scale, centred in the view and
        // moved by the drag so far. The small copy stretched over it fills the strips that the
        // sharp preview doesn't cover yet.
        QRectF whole(QPointF(), turned(QSizeF(m_iImgWidth, m_iImgHeight)) * m_dScale);
        whole.moveCenter(QPointF(m_iViewWidth, m_iViewHeight) / 2 + m_ptDragTotal);
        painter.save();
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(whole, m_imgSmall);
        painter.restore();
    }

    // Only the picture's own part: the empty rest of its canvas would hide what a pan brings back.
    const QPoint position = shownRect().topLeft();
    painter.save();
    // toAlignedRect rounds outwards, so a fractional edge doesn't cost the picture its last
    // pixels.
    painter.setClipRect(m_rcImageDraw.toAlignedRect().translated(position));
    painter.drawImage(position, m_imgShow);
    painter.restore();
    // A partly shown picture leaves these two alone, so they keep describing the last one drawn
    // whole.
    if (!m_bPartShown) {
        m_imgLastDrawn = m_imgShow;
        m_ptLastDrawn = position;
    }
}
