/*
 * Draws one picture at a fixed size that depends on the kind, with a mark over it while
 * highlighted. It does not change its own highlight when pressed: it emits updateTemplate, and the
 * owner answers through updateBackground.
 */
#include "ui/pages/collage/SpliceTemplate.h"

#include "ui/common/Pressable.h"
#include "ui/common/Resources.h"

#include <QMouseEvent>
#include <QPainter>

CSpliceTemplate::CSpliceTemplate(QWidget* parent, EKind kind) : QLabel(parent), m_kind(kind)
{
    setFixedSize(kind == EKind::Thumbnail ? kThumbnailSize : kSwatchSize);
    setCursor(Qt::PointingHandCursor);
    pressable::makeButton(this);
}

void CSpliceTemplate::updateImg(const QPixmap& picture)
{
    m_picture = picture;
    update();
}

void CSpliceTemplate::updateBackground(bool highlighted)
{
    m_bHighlighted = highlighted;
    update();
}

void CSpliceTemplate::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(0, 0, m_picture);
    if (m_bHighlighted) {
        const char* mark =
            m_kind == EKind::Thumbnail ? "SpliceTemplateIcon/TBack2.png" : "SpliceTemplateIcon/CBack.png";
        painter.drawPixmap(0, 0, resources::pixmap(mark));
    }
}

void CSpliceTemplate::mousePressEvent(QMouseEvent* event)
{
    // Only a left press without modifier keys counts, and it acts on the press, without waiting
    // for the release.
    if (event->button() == Qt::LeftButton && event->modifiers() == Qt::NoModifier)
        emit updateTemplate();
}
