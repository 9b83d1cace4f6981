/*
 * Shows the composed collage, scaled down to the space available, and handles selection and drag
 * and drop on its cells. Each change goes into m_collage, then through compose to g_pClient; the
 * picture comes back in onUpdateSpliceImage, which stores it in m_composed and derives m_display
 * from it. m_iSelected is the cell that the tool box edits, and m_iPressed the cell under the last
 * press, which is also the source of a drag. Both are positions in the current template and mean
 * nothing in another.
 */
#include "ui/pages/collage/SpliceView.h"

#include "client/IPClient.h"
#include "codec/PictureWriter.h"
#include "online/ReportInfo.h"
#include "ui/common/Drop.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/Resources.h"
#include "ui/common/SaveWithNote.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/collage/SpliceToolDialog.h"

#include <QDrag>
#include <QMimeData>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>

namespace {

constexpr int kNoCell = CCollageLayout::kNoCell;
constexpr int kCmdContentChanged = -1;
constexpr int kCmdTemplateChanged = 0;
constexpr int kDragThreshold = 5;
constexpr QSize kDragPictureSize(100, 100);
constexpr QPoint kToolBoxPosition(100, 150);
constexpr QColor kSelectionColour(255, 120, 0);

} // namespace

CSpliceView::CSpliceView(QWidget* parent, IShellHost* host, QSize available)
    : QWidget(parent), m_pHost(host), m_pToolBox(new CSpliceToolDialog(this)), m_iCommand(ZOR::kCmdFirstCollage),
      m_available(available)
{
    setAcceptDrops(true);
    connect(m_pToolBox, &CSpliceToolDialog::cellEdited, this, &CSpliceView::doSplice);
    connect(g_pClient, &ZOR::CIPClient::updateSpliceImg, this, &CSpliceView::onUpdateSpliceImage);
}

bool CSpliceView::setTemplateMap(const QList<ZOR::spliceParam>& elements)
{
    // A refused template leaves the old collage, selection and size as they were. The host is told
    // through a queued call, which runs only after control has returned to the event loop.
    if (!m_collage.setTemplate(elements)) {
        // The window waits for a first composition, which will not come.
        QMetaObject::invokeMethod(
            this, [this] { m_pHost->setSwitchingToolBar(false); }, Qt::QueuedConnection);
        return false;
    }
    m_iPressed = kNoCell;
    showSelectedBorder(false);
    // The size has to be set before a picture arrives, since scaleDisplay fits the picture to the
    // widget.
    resizeWidget(m_collage.size());
    compose(kCmdTemplateChanged);
    return true;
}

void CSpliceView::setBackgroundTexture(int index)
{
    if (m_collage.isEmpty())
        return;
    online::CReportInfo().reportSpliceColor(index);
    m_collage.setBackColor(index);
    compose(kCmdContentChanged);
}

void CSpliceView::doSplice(const ZOR::spliceParam& cell)
{
    // An edit names no cell and belongs to the selected one, so without a selection there is
    // nowhere to put it.
    if (m_iSelected == kNoCell)
        return;
    m_collage.replace(m_iSelected, cell);
    // With the photo gone the cell is back to its template state, and the selection border goes
    // too.
    if (!cell.m_bHasPhoto)
        m_iSelected = kNoCell;
    // Successive edits from the tool box carry successive command numbers, which start again at
    // the first after the last. Changes of template, background or dropped photo use the fixed
    // numbers instead.
    m_iCommand = m_iCommand == ZOR::kCmdLastCollage ? int(ZOR::kCmdFirstCollage) : m_iCommand + 1;
    compose(m_iCommand);
}

void CSpliceView::init()
{
    // Forgets the cells but leaves the composed picture on display; clearView does the opposite.
    m_collage = {};
    m_iSelected = m_iPressed = kNoCell;
}

void CSpliceView::clearView()
{
    m_iCommand = ZOR::kCmdFirstCollage;
    m_iSelected = kNoCell;
    m_composed = m_display = {};
    resizeWidget({0, 0});
    update();
}

QImage CSpliceView::finishedImage()
{
    // m_composed is read only after this call, so a picture that is delivered during it is the one
    // returned.
    g_pClient->finishSplice();
    return m_composed;
}

void CSpliceView::compose(int cmdId)
{
    // Empty cells are not worth a question.
    if (m_collage.hasPhotos())
        setIsSave(true);
    g_pClient->doSplice(m_collage.elements(), cmdId);
}

void CSpliceView::onUpdateSpliceImage(int, const QImage& picture)
{
    m_pHost->setSwitchingToolBar(false);
    // The full-size picture is kept for saving and for later scaling; m_display is only for the
    // screen.
    m_composed = picture;
    scaleDisplay();
}

void CSpliceView::setIsSave(bool unsaved)
{
    m_bUnsaved = unsaved;
    m_pHost->setMainWindowModified(unsaved);
    if (unsaved)
        m_pHost->setToApply(true);
}

bool CSpliceView::save(const QString& path)
{
    // An empty path gives false before finishedImage is called.
    return !path.isEmpty() && saveWithNote(this, finishedImage(), path, codec::kHighQuality);
}

void CSpliceView::setFitScale(int width, int height)
{
    m_available = {width, height};
    resizeWidget(m_collageSize);
    scaleDisplay();
}

double CSpliceView::getFitScale() const
{
    // Covers the cleared view, whose 0x0 size would otherwise be a divisor below.
    if (m_collageSize.isEmpty())
        return 1;
    // The tighter side decides, and 1 as the upper limit keeps a small collage from being
    // enlarged. A 2000x1000 collage in 1000x800 gives min(1, 0.5, 0.8) = 0.5.
    return std::min({1.0, double(m_available.width()) / m_collageSize.width(),
                     double(m_available.height()) / m_collageSize.height()});
}

void CSpliceView::resizeWidget(QSize collageSize)
{
    m_collageSize = collageSize;
    const double scale = getFitScale();
    setFixedSize(int(collageSize.width() * scale), int(collageSize.height() * scale));
}

void CSpliceView::scaleDisplay()
{
    m_display = {};
    if (!m_composed.isNull()) {
        // Scaled to device pixels and then marked with their ratio, so that it covers the widget
        // exactly: at ratio 2, a 500 pixel wide widget gets an image 1000 pixels wide.
        m_display = m_composed.scaled(size() * devicePixelRatio(), Qt::KeepAspectRatio, Qt::SmoothTransformation);
        m_display.setDevicePixelRatio(devicePixelRatio());
    }
    update();
}

int CSpliceView::getImageID(QPoint position) const
{
    return m_collage.cellAt(position, getFitScale());
}

void CSpliceView::showSelectedBorder(bool show)
{
    // Hiding also drops the selection and the tool box; showing only repaints, and draws a border
    // only if a cell is selected.
    if (!show) {
        m_iSelected = kNoCell;
        closeTemplateTool();
    }
    update();
}

void CSpliceView::closeTemplateTool()
{
    m_pToolBox->hide();
}

void CSpliceView::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), resources::pixmap("Other/renderWidgetBg.png"));
    painter.drawImage(0, 0, m_display);
    if (m_iSelected == kNoCell)
        return;

    const QRectF border = m_collage.shownRect(m_iSelected, getFitScale());
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(kSelectionColour, 3, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
    // shownRect knows nothing of rotation, so the origin goes to the middle of the cell and the
    // rectangle is drawn around it, which turns the border in place.
    painter.translate(border.center());
    painter.rotate(m_collage.elements()[m_iSelected].m_iRotation);
    painter.drawRect(border.translated(-border.center()));
}

void CSpliceView::mousePressEvent(QMouseEvent* event)
{
    m_pressPosition = event->position().toPoint();
    m_iPressed = getImageID(m_pressPosition);
    // The container ends the selection.
    event->ignore();
}

void CSpliceView::mouseMoveEvent(QMouseEvent* event)
{
    const QPoint moved = event->position().toPoint() - m_pressPosition;
    // A drag needs more than 5 pixels along one axis: (6, 0) starts it, (5, 5) does not. After a
    // press outside the cells m_iPressed is kNoCell, for which hasPhoto is false.
    if (m_collage.hasPhoto(m_iPressed) && std::max(std::abs(moved.x()), std::abs(moved.y())) > kDragThreshold)
        dragPhoto();
}

void CSpliceView::dragPhoto()
{
    const QImage photo = m_collage.elements()[m_iPressed].m_image;
    const QImage small = photo.scaled(kDragPictureSize, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    auto* data = new QMimeData;
    data->setImageData(photo);
    auto* drag = new QDrag(this);
    drag->setMimeData(data);
    drag->setPixmap(QPixmap::fromImage(small));
    // The pointer holds the small picture at the middle of its bottom edge, so the target stays
    // visible below it.
    drag->setHotSpot({small.width() / 2, small.height()});
    // Returns when the drag is over. A drop on this view runs dropEvent during the call and reads
    // m_iPressed there as the source, so it must not be cleared earlier.
    drag->exec(Qt::MoveAction);
    // A drag swallows the release, wherever it ends.
    m_iPressed = kNoCell;
}

void CSpliceView::mouseReleaseEvent(QMouseEvent* event)
{
    const int cell = std::exchange(m_iPressed, kNoCell);
    event->ignore();
    // It is a click only if press and release fall on the same cell and that cell has a photo.
    if (cell != getImageID(event->position().toPoint()) || !m_collage.hasPhoto(cell))
        return;
    // Set before the tool box opens, since doSplice applies its edits to whichever cell is
    // selected.
    m_iSelected = cell;
    m_pToolBox->initSpliceTool(m_collage.elements()[cell]);
    update();
    // The user may have put it elsewhere, but it comes along when the window changes to another monitor.
    if (std::exchange(m_pToolBoxScreen, screen()) != screen())
        m_pToolBox->move(screen()->geometry().topLeft() + kToolBoxPosition);
    m_pToolBox->show();
    m_pToolBox->activateWindow();
}

void CSpliceView::dragEnterEvent(QDragEnterEvent* event)
{
    acceptDrop(event);
}

void CSpliceView::dropEvent(QDropEvent* event)
{
    const QMimeData& data = *event->mimeData();
    // For a drag that began in this view this is the cell it came from; for one from elsewhere it
    // is normally kNoCell, and the photo is simply placed.
    const int source = std::exchange(m_iPressed, kNoCell);
    closeTemplateTool();
    acceptDrop(event);
    m_iSelected = getImageID(event->position().toPoint());

    // Files go to the host, and no cell is filled here.
    if (data.hasUrls()) {
        if (const QStringList paths = formats::picturesAmong(data.urls()); !paths.isEmpty())
            m_pHost->onDropUpdate(paths);
        return;
    }
    const auto photo = data.imageData().value<QImage>();
    if (photo.isNull() || m_iSelected == kNoCell)
        return;
    // A photo dragged from another cell changes places with the target's content. Dropped on its
    // own cell, it also goes through move, which sets the crop back to the middle and the zoom to
    // 1. The text "fromthumbnail" marks data that is placed without touching the source.
    if (m_collage.hasPhoto(source) && data.text() != "fromthumbnail")
        m_collage.move(source, m_iSelected, photo);
    else
        m_collage.place(m_iSelected, photo);
    compose(kCmdContentChanged);
}
