/*
 * Draws a push button entirely from pictures picked by its state. `setPictures` takes the size
 * from the normal picture, and each repaint asks `currentPicture` what to show.
 */
#include "ui/common/PictureButton.h"

#include "ui/common/Pressable.h"
#include "ui/common/Resources.h"

#include <QPainter>

SButtonPictures SButtonPictures::of(const QString& stem, const QStringList& suffixes)
{
    // Suffixes that are not given leave their pictures empty: with three of them, `checked` and
    // `disabled` are empty names.
    const auto name = [&](int index) { return index < suffixes.size() ? stem + suffixes[index] + ".png" : QString(); };
    return {name(0), name(1), name(2), name(3), name(4)};
}

CPictureButton::CPictureButton(QWidget* parent, const QString& objectName, const QString& words,
                               const SButtonPictures& pictures)
    : QPushButton(parent)
{
    setObjectName(objectName);
    pressable::makeButton(this);
    resources::describe(this, words);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::NoFocus);
    setAutoDefault(false);
    setPictures(pictures);
}

void CPictureButton::setPictures(const SButtonPictures& pictures)
{
    m_pictures = pictures;
    setFixedSize(resources::pixmap(pictures.normal).deviceIndependentSize().toSize());
    update();
}

QString CPictureButton::currentPicture() const
{
    // The first row that applies and has a picture wins, so the order is the priority. A checked
    // button without a `checked` picture shows `pressed`, even under the pointer, since hover
    // comes last.
    const std::pair<bool, const QString&> candidates[]{
        {!isEnabled(), m_pictures.disabled},
        {isDown(), m_pictures.pressed},
        {isChecked(), m_pictures.checked},
        {isChecked(), m_pictures.pressed},
        {isEnabled() && underMouse(), m_pictures.hover},
    };
    for (const auto& [applies, picture] : candidates) {
        if (applies && !picture.isEmpty())
            return picture;
    }
    return m_pictures.normal;
}

bool CPictureButton::hitButton(const QPoint& position) const
{
    // The whole rectangle takes clicks, also where the picture is transparent.
    return rect().contains(position);
}

void CPictureButton::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    if (!isEnabled() && m_pictures.disabled.isEmpty())
        painter.setOpacity(0.4);
    painter.drawPixmap(rect(), resources::pixmap(currentPicture()));
}
