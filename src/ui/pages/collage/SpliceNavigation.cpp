/*
 * Lets the user choose the visible part of a cell's photo with a frame over a reduced preview. It
 * works on its own copy of the cell: CCellCrop does the geometry, and doSplice writes crop and
 * zoom back into the copy and emits it as cellEdited. Loading a cell through setNavigationImage
 * emits nothing, while turning, mirroring, zooming and removing do.
 */
#include "ui/pages/collage/SpliceNavigation.h"

#include <QMouseEvent>
#include <QPainter>

namespace {

using EHandle = CCellCrop::EHandle;

constexpr QColor kShade(0, 0, 0, 160);

Qt::CursorShape cursorOf(EHandle handle)
{
    switch (handle) {
    case EHandle::TopLeft:
    case EHandle::BottomRight:
        return Qt::SizeFDiagCursor;
    case EHandle::TopRight:
    case EHandle::BottomLeft:
        return Qt::SizeBDiagCursor;
    case EHandle::Left:
    case EHandle::Right:
        return Qt::SizeHorCursor;
    case EHandle::Top:
    case EHandle::Bottom:
        return Qt::SizeVerCursor;
    case EHandle::Move:
        return Qt::OpenHandCursor;
    case EHandle::None:
        break;
    }
    return Qt::ArrowCursor;
}

// Each corner gets a horizontal and a vertical bar that together form an L. QRect::right() is the
// last pixel inside, hence the + 1: for a frame from 0 to 99, an 11 pixel arm starts at 89 and
// ends at 99.
void paintCornerMarks(QPainter& painter, const QRect& frame)
{
    for (const QSize arm : {QSize(11, 3), QSize(3, 11)}) {
        for (const int x : {frame.left(), frame.right() + 1 - arm.width()}) {
            for (const int y : {frame.top(), frame.bottom() + 1 - arm.height()})
                painter.fillRect(QRect({x, y}, arm), Qt::white);
        }
    }
}

} // namespace

CSpliceNavigation::CSpliceNavigation(QWidget* parent) : QWidget(parent)
{
    setObjectName("navigation");
    setMouseTracking(true);
}

void CSpliceNavigation::setNavigationImage(const ZOR::spliceParam& cell)
{
    m_cell = cell;
    m_crop = CCellCrop(cell.m_image.size(), cell.m_cropRect, cell.m_dZoom);
    m_bPressed = false;
    showPhoto();
}

void CSpliceNavigation::setZoomValue(int percent)
{
    // Compared in whole percent, the slider's unit. When the dialog sets its slider to the zoom of
    // a newly loaded cell, the value comes back here and must not count as an edit.
    if (percent == qRound(m_crop.zoom() * 100))
        return;
    m_crop.setZoom(percent / 100.0);
    showPhoto();
    doSplice();
}

void CSpliceNavigation::setRotate(int degrees)
{
    m_cell.m_image = m_cell.m_image.transformed(QTransform().rotate(degrees));
    // The crop needs no direction, since the frame returns to the middle after either quarter
    // turn.
    m_crop.turn();
    showPhoto();
    doSplice();
}

void CSpliceNavigation::setFlip(bool horizontal)
{
    // Exactly one axis is mirrored: left to right when horizontal is true, otherwise top to
    // bottom.
    m_cell.m_image.mirror(horizontal, !horizontal);
    m_crop.mirror(horizontal);
    showPhoto();
    doSplice();
}

void CSpliceNavigation::deleteSpliceView()
{
    m_cell.m_bHasPhoto = false;
    doSplice();
}

void CSpliceNavigation::doSplice()
{
    m_cell.m_cropRect = m_crop.crop();
    m_cell.m_dZoom = m_crop.zoom();
    update();
    emit cellEdited(m_cell);
}

void CSpliceNavigation::showPhoto()
{
    setFixedSize(m_crop.bounds());
    // Scaled once here rather than at each paint, and in device pixels, so that it stays sharp on
    // a dense screen; paintEvent draws it into the logical rectangle.
    m_preview = m_cell.m_image.scaled(m_crop.previewRect().size() * devicePixelRatio(), Qt::IgnoreAspectRatio,
                                      Qt::SmoothTransformation);
    update();
}

void CSpliceNavigation::paintEvent(QPaintEvent*)
{
    const QRect frame = m_crop.frame();
    QPainter painter(this);
    painter.drawImage(m_crop.previewRect(), m_preview);
    painter.setPen(Qt::white);
    // An outline drawn by QPainter reaches one pixel past the rectangle's right and bottom, so -3
    // there leaves the same two pixel gap as 2 does at the left and top.
    painter.drawRect(frame.adjusted(2, 2, -3, -3));
    // The corner marks vanish while an edge or a corner is being dragged.
    if (m_crop.heldHandle() == EHandle::Move || m_crop.heldHandle() == EHandle::None)
        paintCornerMarks(painter, frame);
    for (const QRect& outside : QRegion(rect()) - frame)
        painter.fillRect(outside, kShade);
}

void CSpliceNavigation::switchCursor(QPoint position)
{
    setCursor(cursorOf(m_crop.handleAt(position)));
}

void CSpliceNavigation::mousePressEvent(QMouseEvent* event)
{
    m_bPressed = true;
    m_crop.press(event->position().toPoint());
    switchCursor(event->position().toPoint());
    update();
}

void CSpliceNavigation::mouseMoveEvent(QMouseEvent* event)
{
    if (!m_bPressed) {
        switchCursor(event->position().toPoint());
        return;
    }
    const QRect before = m_crop.frame();
    m_crop.dragTo(event->position().toPoint());
    // A mouse move that leaves the frame as it was must not cause another composition.
    if (m_crop.frame() != before)
        doSplice();
}

void CSpliceNavigation::mouseReleaseEvent(QMouseEvent*)
{
    m_bPressed = false;
    m_crop.release();
    setCursor(Qt::ArrowCursor);
    update();
}
