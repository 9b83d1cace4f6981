/*
 * Draws the brush in two opposite senses from the same radial gradient: as a visible white spot
 * for the preview and cursor, and as a stamp whose alpha says how much of the mask survives a dab.
 * The spots are sized for the screen, the stamp for the working picture.
 */
#include "ui/pages/splash/SplashBrush.h"

#include <QPainter>
#include <QRadialGradient>

#include <algorithm>

namespace {

/// Wider than twice the largest working picture; the lowest zoom would ask for 10000.
constexpr int kLargestStamp = 4096;
/// The rim would leave nothing of a smaller stamp.
constexpr int kSmallestRimmedStamp = 10;

QRect insideRim(int size)
{
    // The second point is the bottom right corner, not a size: a size of 10 gives pixels 2 to 6.
    return {QPoint(2, 2), QPoint(size - 4, size - 4)};
}

QRadialGradient centredGradient(int size)
{
    const int radius = size / 2;
    return {QPointF(radius, radius), double(radius)};
}

QImage spotOf(const SSplashBrush& brush, const QRect& outline, double density)
{
    const QColor core(255, 255, 255, brush.opacity);
    QRadialGradient gradient = centredGradient(brush.diameter);
    gradient.setColorAt(0, core);
    gradient.setColorAt(double(brush.softness) / SSplashBrush::kMaxSoftness, core);
    // At full softness the core colour already sits at stop 1; a transparent stop there would
    // replace it.
    if (brush.softness != SSplashBrush::kMaxSoftness)
        gradient.setColorAt(1, Qt::transparent);

    QImage spot(QSize(brush.diameter, brush.diameter) * density, QImage::Format_ARGB32_Premultiplied);
    spot.setDevicePixelRatio(density);
    spot.fill(Qt::transparent);
    QPainter painter(&spot);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(gradient);
    painter.drawEllipse(outline);
    return spot;
}

} // namespace

QImage SSplashBrush::preview(double density) const
{
    return spotOf(*this, {0, 0, diameter, diameter}, density);
}

QImage SSplashBrush::cursor(double density) const
{
    return spotOf(*this, insideRim(diameter), density);
}

QImage SSplashBrush::stamp(double zoom) const
{
    // A diameter of 70 at zoom 0.5 covers 140 picture pixels.
    const int size = int(std::clamp<double>(diameter / zoom, 1, kLargestStamp));
    // Inverted, since the stamp holds what is kept: opacity 255 keeps nothing, opacity 55 keeps
    // 200 of 255.
    const QColor core(255, 255, 255, kMaxOpacity - opacity);
    QImage dab(size, size, QImage::Format_ARGB32_Premultiplied);
    if (size < kSmallestRimmedStamp) {
        dab.fill(core);
        return dab.convertToFormat(QImage::Format_Alpha8);
    }

    QRadialGradient gradient = centredGradient(size);
    gradient.setColorAt(0, core);
    // Stays below 1 so that the white stop at the rim does not replace the core.
    gradient.setColorAt(double(std::min(softness, kMaxSoftness - 1)) / kMaxSoftness, core);
    gradient.setColorAt(1, Qt::white);

    dab.fill(Qt::white);
    QPainter painter(&dab);
    // Replaces the white fill; blending a transparent core over it would leave it white and the
    // dab without effect.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(Qt::white, 0));
    painter.setBrush(gradient);
    painter.drawEllipse(insideRim(size));
    painter.end();
    return dab.convertToFormat(QImage::Format_Alpha8);
}
