// The pointer over the view: cursors, panning, the colour picker and dropped files.

#include "ui/view/RenderViewWidget.h"

#include "client/IPClient.h"
#include "ui/common/Drop.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/Resources.h"
#include "ui/common/ShellHost.h"
#include "ui/view/FXBlendWidget.h"

#include <QMimeData>
#include <QMouseEvent>

#include <cmath>

namespace {

constexpr int kWheelZoomPercent = 5;

bool isStrictlyInside(const QPoint& position, const QRect& rect)
{
    // Leaves out the left column and the top row: for x 10 and width 100 it accepts 11 to 109.
    return rect.adjusted(1, 1, 0, 0).contains(position);
}

bool acceptsDropOf(formats::EKind kind, bool merging, bool developing)
{
    switch (kind) {
    case formats::EKind::Ordinary:
        // Ordinary pictures are refused only on the develop page, and even there the merge page
        // takes them.
        return merging || !developing;
    case formats::EKind::CameraRaw:
        return true;
    case formats::EKind::Hdr:
        return !merging;
    case formats::EKind::Unknown:
        break;
    }
    return false;
}

} // namespace

const CRenderViewWidget::SColourSignals* CRenderViewWidget::colourSignals() const
{
    using View = CRenderViewWidget;
    // Static, so the pointer handed out stays valid. Each set lists the signals for a picked
    // colour and for a dropped picker, and one for messages.
    static constexpr SColourSignals kQuick{&View::colorOfPoint, &View::mouseStyleChange, &View::transPostMsg};
    static constexpr SColourSignals kDevelop{&View::colorOfRawPoint, &View::rawMouseStyleChange, &View::transRawMsg};
    static constexpr SColourSignals kHdr{&View::colorOfHdrPoint, &View::hdrMouseStyleChange, &View::transHdrMsg};
    switch (m_pHost->getAdjustCurrentTabIndex()) {
    case kTabQuickAdjust:
        return &kQuick;
    case kTabDevelop:
        return &kDevelop;
    case kTabHdr:
        return &kHdr;
    default:
        // Other tabs have no receiver, and callers must test for that.
        return nullptr;
    }
}

void CRenderViewWidget::showHandCursor(Qt::CursorShape hand)
{
    // On the HDR tab the arrow stands in for either hand.
    setCursor(m_pHost->getAdjustCurrentTabIndex() == kTabHdr ? Qt::ArrowCursor : hand);
}

void CRenderViewWidget::showToolCursor(Qt::CursorShape hand)
{
    if (m_bCutFrameShown || isOverlayShown() || m_imgShow.isNull())
        setCursor(Qt::ArrowCursor);
    else
        showHandCursor(hand);
}

void CRenderViewWidget::initMouseStyle()
{
    m_bMousePickerEnabled = false;
    m_bPickerCursorShown = false;
    showHandCursor(Qt::OpenHandCursor);
    emit pickerCleared();
}

void CRenderViewWidget::enterEvent(QEnterEvent*)
{
    if (isEnabled()) {
        // While this is set, mouseMoveEvent() returns early, which keeps the picker's cursor from
        // being replaced.
        m_bPickerCursorShown = m_bMousePickerEnabled;
        if (m_bMousePickerEnabled)
            setCursor(resources::cursor(resources::pixmap("Algorightm/mousePickerPen.png"), {3, 3}));
        else
            showToolCursor(Qt::OpenHandCursor);
    }
    showFXBlendUnderPointer();
}

void CRenderViewWidget::leaveEvent(QEvent*)
{
    if (isEnabled()) {
        setCursor(Qt::ArrowCursor);
        // The overlay comes back when the pointer next moves over the picture.
        if (isOverlayShown())
            m_bOverlayVisible = false;
    }
    hideFXBlendWidget();
    update();
}

void CRenderViewWidget::mousePressEvent(QMouseEvent* event)
{
    if (isWaiting())
        return;
    const QPoint position = event->position().toPoint();
    // The starting point for drags. A frame drag measures from here throughout, while panning
    // moves it along.
    m_ptLastMouse = position;
    // A frame that lies on the picture's edge can be taken hold of from outside it too.
    const bool onFrame = m_bCutFrameShown && m_cropFrame.reaches(position);
    // With the overlay visible, a press beside the picture only hides the overlay and starts no
    // drag. With it hidden, a press anywhere counts.
    m_bMousePressed = onFrame || !m_bOverlayVisible || centred(m_imgShow).adjusted(0, 0, 1, 1).contains(position);
    if (!m_bMousePressed) {
        setOverlayVisible(false);
        return;
    }
    if (m_pHost->isSplashBrushActive())
        return;

    if (onFrame) {
        m_cropFrame.grab(position);
        setOverlayVisible(true);
        setCursor(m_cropFrame.cursorAt(position));
    } else if (!isOverlayShown() || !m_pOverlay->press(position)) {
        // Reached when neither the frame nor the overlay has taken the press.
        getBackImg();
        if (!m_bMousePickerEnabled)
            showToolCursor(Qt::ClosedHandCursor);
        else if (event->button() == Qt::LeftButton)
            pickColour(position);
    }
}

void CRenderViewWidget::pickColour(const QPoint& position)
{
    const QPoint inShown = position - shownRect().topLeft();
    // The image is indexed in device pixels: 100 across at a ratio of 2 is pixel 200.
    const QPoint pixel = inShown * m_imgShow.devicePixelRatio();
    const SColourSignals* receiver = colourSignals();
    if (!receiver || !isStrictlyInside(inShown, m_rcImageDraw.toRect()) || !m_imgShow.valid(pixel))
        return;
    // What is shown has the present white balance, and perhaps highlights that it has clipped.
    const int side = std::max(1, int(std::ceil(m_dScale)));
    const QRect part = pictureRectOf(QRect(position, QSize(side, side))).translated(cutOrigin());
    const std::optional<QRgb> unadjusted =
        g_pClient ? g_pClient->getWorkingColor(m_pHost->getToolPage(), part) : std::nullopt;
    // Without a client, or when it has no colour to give, the pixel on screen is used.
    emit(this->*receiver->picked)(unadjusted.value_or(m_imgShow.pixel(pixel)));
}

void CRenderViewWidget::mouseMoveEvent(QMouseEvent* event)
{
    if (isWaiting() || m_bPickerCursorShown)
        return;
    if (m_imgShow.isNull()) {
        setCursor(Qt::ArrowCursor);
        return;
    }
    const QPoint position = event->position().toPoint();
    // Brings the overlay back after a press beside the picture, or the pointer's leaving, has
    // hidden it.
    if (!m_bOverlayVisible && isStrictlyInside(position, centred(m_imgShow)))
        setOverlayVisible(true);

    if (m_pHost->isSplashBrushActive())
        m_ptLastMouse = position;
    else if (m_bMousePressed)
        dragTo(position);
    else
        switchCursor(position);
}

void CRenderViewWidget::switchCursor(const QPoint& position)
{
    // The same precedence as in dragTo(): the frame, then the overlay, then the plain picture.
    if (m_bCutFrameShown)
        setCursor(m_cropFrame.cursorAt(position));
    else if (isOverlayShown())
        m_pOverlay->hover(position);
    else
        showHandCursor(Qt::OpenHandCursor);
}

void CRenderViewWidget::dragTo(const QPoint& position)
{
    if (m_cropFrame.isGrabbed()) {
        // The frame wants the whole way since the press, so m_ptLastMouse stays. Panning wants
        // steps and moves it on: positions 10, 14 and 19 give the frame 4 and 9, but panning 4 and
        // 5.
        m_cropFrame.drag(position - m_ptLastMouse);
    } else if (isOverlayShown()) {
        m_pOverlay->drag(position, m_ptLastMouse);
        m_bOverlayVisible = true;
    } else if (m_bPartShown) {
        m_bDragged = true;
        m_ptShowPos += pan(position - std::exchange(m_ptLastMouse, position));
    }
    update();
}

void CRenderViewWidget::mouseReleaseEvent(QMouseEvent* event)
{
    // A wait may begin during a drag; the drag must not outlive its button.
    const bool wasPressed = std::exchange(m_bMousePressed, false);
    // Stands before the early return for the same reason; without a grab it changes nothing in the
    // frame.
    m_cropFrame.release();
    update();
    if (isWaiting() || m_imgShow.isNull())
        return;
    if (wasPressed && isOverlayShown())
        m_pOverlay->release();

    if (m_bMousePickerEnabled && event->button() == Qt::RightButton) {
        // The right button gives up the picker, and the signal tells the current tab's listeners.
        if (const SColourSignals* receiver = colourSignals())
            emit(this->*receiver->pickerDropped)();
        m_bPickerCursorShown = false;
        showHandCursor(Qt::OpenHandCursor);
    } else if (!m_bMousePickerEnabled) {
        m_bPickerCursorShown = false;
        showToolCursor(Qt::OpenHandCursor);
    }

    // A panned picture gets a new preview once the button is up, not at each step of the drag. The
    // cursor flag has to be settled above first.
    if (wasPressed && m_bPartShown && !m_bPickerCursorShown) {
        m_covered = requestRoi().size() * m_dScale;
        requestPreview(requestRoi(), turned(requestPlace().size()), ZOR::kCmdPreview);
    }
}

void CRenderViewWidget::wheelEvent(QWheelEvent* event)
{
    if (m_pHost->isBusy() || m_imgShow.isNull() || isWaiting())
        return;
    // Two notches move the slider by 10; zero leaves it alone.
    if (const int notches = m_wheel.add(*event))
        m_pHost->stepZoomSlider(notches * kWheelZoomPercent);
}

void CRenderViewWidget::dragEnterEvent(QDragEnterEvent* event)
{
    // An enter event that is not accepted keeps the rest of the drag away from the view.
    if (!isWaiting())
        acceptDrop(event);
}

void CRenderViewWidget::dragMoveEvent(QDragMoveEvent* event)
{
    acceptDrop(event);
}

void CRenderViewWidget::dropEvent(QDropEvent* event)
{
    // Tested again, since a wait may have begun after the drag entered.
    if (isWaiting()) {
        event->ignore();
        return;
    }
    const bool merging = HDRIsVisible();
    const bool developing = m_pHost->getToolPage() == ZOR::kPageDevelop;
    QStringList paths;
    for (const QUrl& url : event->mimeData()->urls()) {
        // Files of the wrong kind are left out one by one, and the rest of the drop still counts.
        if (acceptsDropOf(formats::kindOf(url.toLocalFile()), merging, developing))
            paths << url.toLocalFile();
    }
    acceptDrop(event);
    // The merge page is handed the list even if it is empty; dropData() is emitted only with at
    // least one path.
    if (merging)
        setDropMergeFiles(paths);
    else if (!paths.isEmpty())
        emit dropData(paths);
}
