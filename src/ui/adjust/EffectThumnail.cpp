/*
 * Paints a picture, its name and a selection image by hand, bypassing QLabel's own text and
 * pixmap. The setters store their value, and paintEvent() puts the layers together from the stored
 * state. A plain left press is only reported; the selected state changes through
 * updateBackground() alone.
 */
#include "ui/adjust/EffectThumnail.h"

#include "ui/common/Pressable.h"
#include "ui/common/Resources.h"

#include <QFontMetrics>
#include <QMouseEvent>
#include <QPainter>

namespace {

constexpr QPoint kPictureOrigin(0, 2);
constexpr QColor kNameColor(200, 200, 200);
constexpr int kNamePixelSize = 10;
constexpr int kSmallestNamePixelSize = 8;

/// The name's font, made smaller where the name would not fit.
QFont nameFont(QFont font, const QString& name, int width)
{
    font.setStyleStrategy(QFont::PreferAntialias);
    font.setWeight(QFont::Bold);
    font.setPixelSize(kNamePixelSize);
    // Tries 10, 9 and then 8 pixels. The weight is set beforehand because bold text measures
    // wider. At 8 the name is accepted even if it is still too wide.
    while (font.pixelSize() > kSmallestNamePixelSize && QFontMetrics(font).horizontalAdvance(name) > width)
        font.setPixelSize(font.pixelSize() - 1);
    return font;
}

} // namespace

CEffectThumnail::CEffectThumnail(QWidget* parent)
    : QLabel(parent), m_selectImage(resources::pixmap("EffectTab/thumnail_select.png").toImage())
{
    setMinimumSize(kSize);
    pressable::makeButton(this);
}

void CEffectThumnail::setEffectName(const QString& name)
{
    m_sEffectName = name;
    // The name is painted and never becomes the label's text, so assistive tools have to be given
    // it here.
    setAccessibleName(name);
}

void CEffectThumnail::updateImg(const QImage& image)
{
    m_image = image;
    update();
}

void CEffectThumnail::updateBackground(bool selected)
{
    m_bSelected = selected;
    update();
}

void CEffectThumnail::paintEvent(QPaintEvent*)
{
    if (m_image.isNull())
        return;
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(kPictureOrigin, m_image);

    painter.setPen(kNameColor);
    painter.setFont(nameFont(font(), m_sEffectName, width()));
    // Both corners are inclusive: at a height of 97 the band covers rows 76 to 88.
    const QRect band(QPoint(0, height() - 21), QPoint(width() - 1, height() - 9));
    painter.drawText(band, Qt::AlignCenter, m_sEffectName);

    if (m_bSelected)
        painter.drawImage(kPictureOrigin, m_selectImage);
}

void CEffectThumnail::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton && event->modifiers() == Qt::NoModifier)
        emit pressClicked();
}
