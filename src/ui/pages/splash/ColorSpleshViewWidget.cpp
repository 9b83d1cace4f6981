/*
 * Shows one CSplashPainting and turns mouse drags into brush strokes or pans. The panel's signals
 * store the view, tool and brush; a press then makes the stamp from the brush and the current
 * zoom, moves pass line segments to strokeTo, and endDrag records the whole drag as one undo step.
 * m_pPainting is null until setCurrentShowImg gets a picture, and meanwhile the transition
 * pictures are drawn in its place. Scale, zoom mode and m_imageOrigin together decide pictureRect,
 * on which both drawing and the mapping of mouse positions rest.
 */
#include "ui/pages/splash/ColorSpleshViewWidget.h"

#include "ui/common/Drop.h"
#include "ui/common/IsSave.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/Resources.h"
#include "ui/common/SaveFileDialog.h"
#include "ui/common/SaveWithNote.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/splash/ColorSplesh.h"
#include "ui/pages/splash/SplashPainting.h"

#include <QMimeData>
#include <QMouseEvent>
#include <QPainter>

namespace {

constexpr int kWheelStepPercent = 5;
constexpr int kBrushPreviewMs = 60;
constexpr QSize kBrushPreviewSize(170, 130);

enum ESaveAnswer { kCancelled = -1, kDiscarded = 0, kSaved = 1 };

ENote saveNote(int type)
{
    return type == 1 ? kNoteSaveBeforeHdr : type == 2 ? kNoteSaveBeforeCollage : kNoteSave;
}

// The offset is negative where the inner size is larger, so an oversized picture overhangs both
// sides alike: a view 800 wide and a picture 1000 wide give x = -100.
QPoint centredIn(QSize outer, QSize inner)
{
    return {(outer.width() - inner.width()) / 2, (outer.height() - inner.height()) / 2};
}

QRect scaledOutwards(const QRect& area, double scale)
{
    // toAlignedRect rounds outwards, so pixels that are only partly covered stay in. A left edge
    // of 3 and a width of 5 at scale 1.5 span 4.5 to 12, which becomes 4 to 12.
    return QRectF(QPointF(area.topLeft()) * scale, QSizeF(area.size()) * scale).toAlignedRect();
}

/// A picture that fills the view can be pulled until its edge reaches the middle; a smaller one stays put.
int pannedEdge(int edge, int by, int picture, int view)
{
    // With a view of 800 and a picture of 1000 the edge stays between -600 and 400; at -600 the
    // far edge lies at 400, the middle.
    return picture < view ? edge : std::clamp(edge + by, view / 2 - picture, view / 2);
}

} // namespace

CColorSpleshViewWidget::CColorSpleshViewWidget(QWidget* parent, IShellHost* host, CColorSplesh* panel)
    : QWidget(parent), m_pHost(host), m_pPanel(panel)
{
    setObjectName("ColorSpleshViewWidget");
    resize(763, 592);
    setAcceptDrops(true);
    // Moves must arrive without a button too: that is how mouseMoveEvent notices a release that
    // went elsewhere.
    setMouseTracking(true);
    setFocusPolicy(Qt::WheelFocus);
    // Qt no longer clears the widget before a paint, so paintEvent has to fill the exposed area
    // itself.
    setAttribute(Qt::WA_OpaquePaintEvent);

    // Each start begins the countdown again, so a run of quick value changes keeps the preview up
    // until 60 ms after the last one.
    m_brushTimer.setSingleShot(true);
    m_brushTimer.callOnTimeout(this, &CColorSpleshViewWidget::slotShowBrush);
    connectPanel();
}

CColorSpleshViewWidget::~CColorSpleshViewWidget() = default;

void CColorSpleshViewWidget::connectPanel()
{
    connect(m_pPanel, &CColorSplesh::signalBeforOrNext, this, &CColorSpleshViewWidget::slotColorVer);
    connect(m_pPanel, &CColorSplesh::signalEllipseParaChange, this, &CColorSpleshViewWidget::slotEllipseParaChange);
    connect(m_pPanel, &CColorSplesh::sigUpdateBrushWidget, this, &CColorSpleshViewWidget::slotUpdateBrush);
    connect(m_pPanel, &CColorSplesh::sigStopBrushWidget, this, &CColorSpleshViewWidget::slotStopShowBrush);
    connect(m_pPanel, &CColorSplesh::sigSelectPaintObject, this, &CColorSpleshViewWidget::slotupdatePaintObject);
    connect(m_pPanel, &CColorSplesh::signalClearBtnClicked, this, &CColorSpleshViewWidget::slotClearBtnClicked);
}

void CColorSpleshViewWidget::slotColorVer(ColorVer ver)
{
    m_colorVer = ver;
    update();
}

void CColorSpleshViewWidget::slotEllipseParaChange(int diameter, int softness, int opacity)
{
    // A drag under way keeps the stamp made at its press; the new settings paint from the next
    // press on.
    m_brush = {diameter, softness, opacity};
    showToolCursor();
}

void CColorSpleshViewWidget::slotupdatePaintObject(int paintObject)
{
    m_paintObject = EPaintObject(paintObject);
    // Later moves and the release of a drag under way are now ignored, so a drag begun with one
    // tool cannot go on with another.
    m_pressed = false;
    showToolCursor();
}

void CColorSpleshViewWidget::slotClearBtnClicked()
{
    // Clearing also restarts the history, after which changeStrokes reads the new undo and redo
    // states from the painting.
    changeStrokes(&CSplashPainting::clear);
}

void CColorSpleshViewWidget::init()
{
    m_pPainting.reset();
    m_zoomMode = EZoomMode::Fit;
    m_promptNeeded = true;
    m_pPanel->init();
    slotStopShowBrush();
    m_pHost->setMainWindowModified(false);
    m_pHost->setToApply(false);
    m_pHost->enabledUndo(false);
    m_pHost->enabledRedo(false);
}

void CColorSpleshViewWidget::setCurrentShowImg(const QImage& picture)
{
    // Runs for a null picture as well, so the old painting, its history buttons and the modified
    // state are gone before the early return.
    init();
    m_wait.stop();
    m_transitionPixmap = {};
    m_pHost->enabledActSaveAs(!picture.isNull());
    if (picture.isNull()) {
        m_pPanel->disabled();
        return;
    }

    m_pPainting = std::make_unique<CSplashPainting>(picture);
    // Reached only with a real picture. A null one leaves the transition picture and its wait
    // alone, so they can stay on screen until the next picture arrives.
    m_transitionWait.stop();
    m_transitionImage = {};
    // A newly opened picture counts as modified at once, and init has set m_promptNeeded, so
    // isSave asks even before the first stroke.
    m_pHost->setMainWindowModified(true);
    m_pHost->setToApply(true);
    m_pPanel->enabled();
    m_pHost->enabledStatasBar();
    showToolCursor();
    // Has to follow the creation of the painting, because getFitScale answers 1 on an empty
    // canvas.
    fitToView();
}

void CColorSpleshViewWidget::initCurShowImg()
{
    setCurrentShowImg({});
}

QImage CColorSpleshViewWidget::shownImage() const
{
    // Asking for the whole working size gives one picture pixel per image pixel, whatever the
    // zoom; the chosen view still applies.
    return m_pPainting ? m_pPainting->render(m_pPainting->size(), {{}, m_pPainting->size()}, m_colorVer) : QImage();
}

QImage CColorSpleshViewWidget::getSaveImage() const
{
    return m_pPainting ? m_pPainting->result() : QImage();
}

void CColorSpleshViewWidget::onLeftRound()
{
    rotate(true);
}

void CColorSpleshViewWidget::onRightRound()
{
    rotate(false);
}

void CColorSpleshViewWidget::rotate(bool clockwise)
{
    if (!m_pPainting)
        return;
    m_pPainting->rotate(clockwise);
    markUnsaved();
    // A turn swaps width and height, so the old scale and panned corner no longer suit the picture
    // and the zoom returns to fit.
    fitToView();
}

void CColorSpleshViewWidget::undo()
{
    changeStrokes(&CSplashPainting::undo);
}

void CColorSpleshViewWidget::redo()
{
    changeStrokes(&CSplashPainting::redo);
}

// The one path for undo, redo and clear: it runs the given member on the painting, then takes the
// button states from the result. Undoing after a save counts as a change too, since the canvas
// then differs from the file.
void CColorSpleshViewWidget::changeStrokes(void (CSplashPainting::*change)())
{
    if (!m_pPainting)
        return;
    std::invoke(change, *m_pPainting);
    m_pHost->enabledUndo(m_pPainting->canUndo());
    m_pHost->enabledRedo(m_pPainting->canRedo());
    markUnsaved();
    update();
}

void CColorSpleshViewWidget::markUnsaved()
{
    m_promptNeeded = true;
    // strokeTo comes here on each mouse move, so the host is told only when its state really
    // changes. m_promptNeeded is set regardless.
    if (!m_pHost->isMainWindowModified()) {
        m_pHost->setMainWindowModified(true);
        m_pHost->setToApply(true);
    }
}

void CColorSpleshViewWidget::setMapChangeImage(const QImage& picture)
{
    m_transitionPixmap = picture.isNull() ? QPixmap() : QPixmap::fromImage(picture.scaled(size(), Qt::KeepAspectRatio));
    // Both transition pictures share this position, so whichever setter ran last places them both.
    m_transitionPos = centredIn(size(), m_transitionPixmap.size());
    update();
}

void CColorSpleshViewWidget::setRenderImageAndPoint(const QImage& picture, const QPoint& point)
{
    m_transitionImage = picture;
    m_transitionPos = point;
    update();
}

void CColorSpleshViewWidget::showWaitIcon()
{
    m_wait.start();
}

void CColorSpleshViewWidget::showWaitIconIndexChange()
{
    m_transitionWait.start();
}

void CColorSpleshViewWidget::setSaveNote(int type)
{
    m_iSaveNote = type;
}

int CColorSpleshViewWidget::isSave()
{
    if (!m_pPainting || !m_promptNeeded)
        return kDiscarded;

    // Closing the question without pressing either button leaves this value, so cancelling is the
    // default.
    ESaveAnswer answer = kCancelled;
    CIsSave question(window());
    question.noteTip->say(saveNote(m_iSaveNote));
    for (const auto& [button, meaning] : {std::pair{question.btn_Yes, kSaved}, {question.btn_No, kDiscarded}}) {
        // The captured references stay valid because exec blocks until the question closes, and
        // the connections end with the question at the end of this function.
        connect(button, &QPushButton::clicked, &question, [&, chosen = meaning] {
            answer = chosen;
            question.accept();
        });
    }
    question.exec();

    if (answer == kSaved) {
        // Giving up the file choice or failing to write turns the answer into a cancel, so the
        // painting stays on the canvas and the caller knows not to leave.
        const auto target = askForSaveTarget(this, ESaveFormats::EightBit, [this] { return getSaveImage().size(); });
        if (target && saveColorSplesh(target->path, target->filter, m_pHost->getIquality()))
            emit savedOnLeaving(target->path);
        else
            answer = kCancelled;
    }
    if (answer != kCancelled)
        initCurShowImg();
    return answer;
}

bool CColorSpleshViewWidget::saveColorSplesh(const QString& path, const QString&, int quality)
{
    // On failure both flags stay as they were, so the picture still counts as unsaved. After a
    // success isSave stays silent until markUnsaved runs again.
    if (!saveWithNote(window(), getSaveImage(), path, quality))
        return false;
    m_pHost->setMainWindowModified(false);
    m_promptNeeded = false;
    return true;
}

double CColorSpleshViewWidget::getFitScale() const
{
    if (!m_pPainting)
        return 1;
    const QSize working = m_pPainting->size();
    // The tighter side decides: a view of 900 x 500 and a picture of 1800 x 1200 give min(0.5,
    // 0.417) = 0.417. Small pictures get a scale above 1. The floor of one pixel keeps the scale
    // above zero, since strokeTo and the stamp divide by it.
    return std::min(double(std::max(1, width())) / working.width(), double(std::max(1, height())) / working.height());
}

void CColorSpleshViewWidget::setScaled(double scale)
{
    m_scale = scale;
    // Leaving the panned mode drops the panned corner, so each new zoom value centres the picture
    // again.
    m_zoomMode = EZoomMode::Fixed;
    update();
}

void CColorSpleshViewWidget::setFitScaled(double scale)
{
    m_pHost->setZoomSliderValue(scale);
    // The argument only feeds the slider; the canvas works out its own scale. Scale and mode are
    // set after the slider call, so the fit holds even if moving the slider leads back to
    // setScaled.
    m_scale = getFitScale();
    m_zoomMode = EZoomMode::Fit;
    update();
}

void CColorSpleshViewWidget::fitToView()
{
    setFitScaled(getFitScale());
}

QRect CColorSpleshViewWidget::pictureRect() const
{
    if (!m_pPainting)
        return {};
    // Each side is at least one pixel, so a thin picture at a low zoom does not vanish.
    const QSize shown = (m_pPainting->size() * m_scale).expandedTo({1, 1});
    return {m_zoomMode == EZoomMode::Panned ? m_imageOrigin : centredIn(size(), shown), shown};
}

void CColorSpleshViewWidget::resizeEvent(QResizeEvent*)
{
    // Without this the fitted scale would go stale. A fixed zoom centres itself through
    // pictureRect, and a panned picture keeps its corner.
    if (m_pPainting && m_zoomMode == EZoomMode::Fit)
        fitToView();
}

void CColorSpleshViewWidget::paintEvent(QPaintEvent* event)
{
    QPainter painter(this);
    painter.fillRect(event->rect(), resources::pixmap("Other/renderWidgetBg.png"));
    if (m_pPainting) {
        paintPicture(painter, event->rect());
    } else {
        // Null pictures draw nothing, so neither of the two needs a check.
        painter.drawImage(m_transitionPos, m_transitionImage);
        painter.drawPixmap(m_transitionPos, m_transitionPixmap);
    }
    paintWait(painter);
    if (!m_brushPreview.isNull())
        paintBrushPreview(painter);
}

// Works in device pixels so that the picture stays sharp on dense screens. With density 2, a
// picture at (100, 50) and an exposed area at (150, 60) of 20 x 10, the part is (100, 20) of 40 x
// 20, drawn back at (150, 60). An exposed area beside the picture leaves an empty part, for which
// render returns a null image that draws nothing.
void CColorSpleshViewWidget::paintPicture(QPainter& painter, const QRect& exposed) const
{
    const double density = devicePixelRatio();
    const QRect picture = pictureRect();
    const QSize pixels = picture.size() * density;
    const QRect part = scaledOutwards(exposed.translated(-picture.topLeft()), density) & QRect({}, pixels);
    QImage patch = m_pPainting->render(pixels, part, m_colorVer);
    patch.setDevicePixelRatio(density);
    painter.drawImage(picture.topLeft() + QPointF(part.topLeft()) / density, patch);
}

void CColorSpleshViewWidget::paintWait(QPainter& painter) const
{
    if (m_wait.isActive())
        m_wait.paintBar(painter, tr("Load Color Splash ..."));
    else if (m_transitionWait.isActive() && !m_transitionImage.isNull())
        m_transitionWait.paintBar(painter, tr("Load Color Splash ..."));
}

void CColorSpleshViewWidget::paintBrushPreview(QPainter& painter) const
{
    painter.drawPixmap(brushPreviewRect(), resources::pixmap("ColorSplesh/ban1.png"));
    // The pixmap may hold more pixels than it covers on screen, so it is centred by its
    // device-independent size.
    painter.drawPixmap(centredIn(size(), m_brushPreview.deviceIndependentSize().toSize()), m_brushPreview);
}

QRect CColorSpleshViewWidget::brushPreviewRect() const
{
    return {centredIn(size(), kBrushPreviewSize), kBrushPreviewSize};
}

void CColorSpleshViewWidget::slotUpdateBrush(const QPixmap& brush, bool bValueChange)
{
    m_brushPreview = brush;
    // Keys and the wheel change a value without a release to end the preview.
    if (bValueChange)
        m_brushTimer.start(kBrushPreviewMs);
    update(brushPreviewRect());
}

void CColorSpleshViewWidget::slotShowBrush()
{
    // When the timer ends while the slider is still held, the preview stays; letting the slider go
    // then removes it.
    if (!m_pPanel->isSliderHeld())
        slotStopShowBrush();
}

void CColorSpleshViewWidget::slotStopShowBrush()
{
    m_brushPreview = {};
    m_brushTimer.stop();
    update(brushPreviewRect());
}

void CColorSpleshViewWidget::showToolCursor()
{
    if (!m_pPainting)
        setCursor(Qt::ArrowCursor);
    else if (m_paintObject == kPaintPan)
        setCursor(m_pressed ? Qt::ClosedHandCursor : Qt::OpenHandCursor);
    else
        setCursor(resources::cursor(QPixmap::fromImage(m_brush.cursor(devicePixelRatio())),
                                    {m_brush.diameter / 2, m_brush.diameter / 2}));
}

void CColorSpleshViewWidget::mousePressEvent(QMouseEvent* event)
{
    QWidget::mousePressEvent(event);
    if (!m_pPainting || event->button() != Qt::LeftButton)
        return;
    event->accept();
    m_pressed = true;
    m_lastPoint = event->position().toPoint();
    if (m_paintObject == kPaintPan)
        showToolCursor();
    else
        m_stamp = m_brush.stamp(m_scale);
}

void CColorSpleshViewWidget::mouseMoveEvent(QMouseEvent* event)
{
    if (!m_pressed)
        return;
    // A dialog that opens during a drag takes the release.
    if (!event->buttons().testFlag(Qt::LeftButton))
        endDrag();
    else if (m_paintObject == kPaintPan)
        panTo(event->position().toPoint());
    else
        strokeTo(event->position().toPoint());
}

void CColorSpleshViewWidget::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !m_pressed)
        return;
    if (m_paintObject != kPaintPan) {
        m_lastPoint = event->position().toPoint();
        // Both ends are the release point, so this adds a single dab. It is what makes a click
        // without a move paint at all.
        strokeTo(m_lastPoint);
    }
    endDrag();
}

void CColorSpleshViewWidget::endDrag()
{
    // Comes before showToolCursor, which picks the open hand only when nothing is pressed.
    m_pressed = false;
    if (m_paintObject == kPaintPan) {
        showToolCursor();
        return;
    }
    m_pPainting->recordStroke();
    // Undo is possible now because the painting's history starts with the state before the first
    // stroke; recording has dropped any steps that could be redone.
    m_pHost->enabledUndo(true);
    m_pHost->enabledRedo(false);
}

void CColorSpleshViewWidget::strokeTo(QPoint position)
{
    const QPoint origin = pictureRect().topLeft();
    const auto inPicture = [&](QPoint point) {
        // From view to working picture: with the origin at (100, 50) and scale 0.5, the view point
        // (150, 80) becomes (100, 60).
        return QPoint(int((point.x() - origin.x()) / m_scale), int((point.y() - origin.y()) / m_scale));
    };
    const QRect touched = m_pPainting->stroke(m_stamp, inPicture(m_lastPoint), inPicture(position), m_paintObject);
    m_lastPoint = position;
    // Scaling blends neighbours, so a changed pixel shows a little beyond itself.
    constexpr QMargins kBlend(2, 2, 2, 2);
    if (!touched.isEmpty())
        update(scaledOutwards(touched + kBlend, m_scale).translated(origin) + kBlend);
    markUnsaved();
}

void CColorSpleshViewWidget::panTo(QPoint position)
{
    // The last point moves on even if the pan is refused below, so a later pan does not jump by
    // the distance missed.
    const QPoint by = position - std::exchange(m_lastPoint, position);
    if (m_zoomMode == EZoomMode::Fit || m_scale < getFitScale())
        return;
    // Read before the mode changes: the first pan must start from the centred position, while in
    // panned mode pictureRect would return an old m_imageOrigin.
    const QRect picture = pictureRect();
    m_imageOrigin = {pannedEdge(picture.x(), by.x(), picture.width(), width()),
                     pannedEdge(picture.y(), by.y(), picture.height(), height())};
    m_zoomMode = EZoomMode::Panned;
    update();
}

void CColorSpleshViewWidget::wheelEvent(QWheelEvent* event)
{
    if (!m_pPainting)
        return;
    if (const int notches = m_wheel.add(*event))
        m_pHost->stepZoomSlider(notches * kWheelStepPercent);
}

void CColorSpleshViewWidget::dragEnterEvent(QDragEnterEvent* event)
{
    acceptDrop(event);
}

void CColorSpleshViewWidget::dropEvent(QDropEvent* event)
{
    acceptDrop(event);
    if (const QStringList paths = formats::picturesAmong(event->mimeData()->urls()); !paths.isEmpty())
        emit dropData(paths);
}
