/*
 * Draws one thumbnail with its selection and merge marks, and turns mouse actions on it into
 * signals and drags. The client's answer enters through updateImg, which keeps the large icon and
 * a small scaled copy; the large one may be dropped later. A press arms a drag and a move starts
 * it, or delays it while the icon is missing, in which case the next updateImg starts it.
 */
#include "ui/shell/strip/ActionLabel.h"

#include "ui/common/PictureFormats.h"
#include "ui/common/Pressable.h"
#include "ui/common/Resources.h"
#include "ui/shell/strip/ThumbnailCache.h"

#include <QDrag>
#include <QFileInfo>
#include <QMimeData>
#include <QMouseEvent>
#include <QPainter>
#include <QPointer>

namespace {

constexpr QSize kThumbnailSize(68, 65);
// 88 - 45 puts the mark 43 from the left edge.
constexpr int kCheckMarkLeft = ActionLabel::kWidth - 45;

} // namespace

ActionLabel::ActionLabel(QWidget* parent, const QString& path, int position)
    : QWidget(parent), m_bOrdinary(formats::kindOf(path) == formats::EKind::Ordinary)
{
    setFixedSize(kWidth, kHeight);
    setAttribute(Qt::WA_Hover);
    // The properties are the only store for these values; path and position read them back. A size
    // property that is not yet set converts to 0.
    setProperty("src_path", path);
    setProperty("src_positionNumbers", position);
    pressable::makeButton(this);
    setToolTip(getFormat());
    setAccessibleName(QFileInfo(path).fileName());
}

QString ActionLabel::path() const
{
    return property("src_path").toString();
}

int ActionLabel::position() const
{
    return property("src_positionNumbers").toInt();
}

QSize ActionLabel::sourceSize() const
{
    return {property("src_width").toInt(), property("src_height").toInt()};
}

QString ActionLabel::getFormat() const
{
    return formats::suffixOf(path());
}

void ActionLabel::updateImg(const QImage& icon, QSize sourceSize)
{
    m_icon = icon;
    // Set for a null icon too: it says that an answer came, not that there is a picture.
    m_bIconLoaded = true;
    setProperty("src_width", sourceSize.width());
    setProperty("src_height", sourceSize.height());
    m_thumbnail = {};
    if (!icon.isNull()) {
        // Scaled in device pixels to stay sharp: at a ratio of 2 the box is 136 by 130, and an
        // icon of 1360 by 680 becomes 136 by 68, which is drawn as 68 by 34.
        const qreal ratio = devicePixelRatio();
        m_thumbnail =
            QPixmap::fromImage(icon.scaled(kThumbnailSize * ratio, Qt::KeepAspectRatio, Qt::SmoothTransformation));
        m_thumbnail.setDevicePixelRatio(ratio);
    }
    update();
    // Not at once: a drag returns only when it has ended.
    if (std::exchange(m_bDragDelayed, false))
        QMetaObject::invokeMethod(this, &ActionLabel::startDrag, Qt::QueuedConnection);
}

void ActionLabel::forgetIcon()
{
    m_icon = {};
    // This makes presses ineffective although the old thumbnail is still drawn. The cached file
    // has to go as well, or getIconimg would go on returning the old picture.
    m_bIconLoaded = false;
    QFile::remove(thumbnail_cache::pathFor(path()));
}

QImage ActionLabel::getIconimg() const
{
    const QImage cached = thumbnail_cache::read(path());
    if (!cached.isNull() || !lacksIcon())
        return cached.isNull() ? m_icon : cached;
    QImage thumbnail = m_thumbnail.toImage();
    // With a ratio of 1, receivers see the image at its full pixel size.
    thumbnail.setDevicePixelRatio(1);
    return thumbnail;
}

void ActionLabel::updateBackground(bool normal)
{
    m_bNormal = normal;
    update();
}

void ActionLabel::setIsSelectedForMergeHdr(bool selected)
{
    m_bSelectedForMergeHdr = selected;
    update();
}

bool ActionLabel::event(QEvent* event)
{
    // Upon these Qt repaints each item by itself, for which it looks at all the others. The strip, which shows and
    // enables them together, repaints those in view anyway.
    if (event->type() == QEvent::UpdateLater || event->type() == QEvent::EnabledChange)
        return true;
    return QWidget::event(event);
}

void ActionLabel::paintEvent(QPaintEvent*)
{
    const QString state = !m_bNormal ? "_press" : underMouse() ? "_hover" : "";
    QPainter painter(this);
    painter.drawPixmap(0, 0, resources::pixmap("ToolBar/thumbnailbackground" + state + ".png"));
    if (!m_thumbnail.isNull()) {
        const QSize size = m_thumbnail.deviceIndependentSize().toSize();
        // Centred, then raised by 2: a thumbnail of 68 by 34 lands at 10, 23 in the item of 88 by
        // 85.
        painter.drawPixmap((width() - size.width()) / 2, (height() - size.height()) / 2 - 2, m_thumbnail);
    }
    if (m_bSelectedForMergeHdr)
        painter.drawPixmap(kCheckMarkLeft, 0, resources::pixmap("ToolBar/gougou.png"));
}

void ActionLabel::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !m_bIconLoaded || m_thumbnail.isNull())
        return;
    // Armed before the signal, so that a receiver that calls cancelDrag has the last word.
    m_bDragArmed = true;
    emit pressClicked();
}

void ActionLabel::mouseDoubleClickEvent(QMouseEvent*)
{
    emit doubleClicked();
}

void ActionLabel::mouseMoveEvent(QMouseEvent* event)
{
    if (!(event->buttons() & Qt::LeftButton) || !m_bDragArmed)
        return;
    // A dropped icon has been on its way since the press, and the drag waits for it.
    m_bDragDelayed = lacksIcon();
    if (!m_bDragDelayed)
        startDrag();
}

void ActionLabel::startDrag()
{
    // One press gives at most one drag. A delayed start that arrives after the button was released
    // or the drag cancelled also ends here.
    if (!std::exchange(m_bDragArmed, false))
        return;
    auto* data = new QMimeData;
    data->setImageData(getIconimg());
    data->setText("fromthumbnail");

    const QSize size = m_thumbnail.deviceIndependentSize().toSize();
    // Qt deletes a drag object itself once the drag has run, which the QPointer shows as null. If
    // the receiver left it alone, it is still there and is deleted below.
    const QPointer drag = new QDrag(this);
    drag->setMimeData(data);
    drag->setPixmap(m_thumbnail);
    // The pointer holds the picture at the middle of its bottom edge: 34, 34 for one of 68 by 34.
    drag->setHotSpot({size.width() / 2, size.height()});
    emit dragImage(drag);
    if (drag)
        drag->deleteLater();
}

void ActionLabel::mouseReleaseEvent(QMouseEvent*)
{
    m_bDragArmed = false;
}
