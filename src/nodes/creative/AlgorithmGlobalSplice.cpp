/*
 * Paints a list of elements into one canvas: background colour, backdrop texture, then the cells
 * from the last to the first. Each cell is cropped, resized to its place, framed if it takes a
 * photo, and drawn turned about its centre. The node checks the list before painting, since the
 * painting code takes element 0 as the canvas without testing for it.
 */
#include "nodes/creative/AlgorithmGlobalSplice.h"

#include "engine/image/ImageEntity.h"
#include "platform/Folders.h"

#include <QPainter>

namespace ZOR {

namespace {

constexpr QPainter::RenderHints kSmooth = QPainter::Antialiasing | QPainter::SmoothPixmapTransform;

QColor backgroundColour(int index)
{
    switch (index) {
    case 1:
        return {0, 0, 0};
    case 2:
        return {170, 170, 170};
    case 3:
        return {157, 157, 116};
    default:
        return {255, 255, 255};
    }
}

/// Draws four corners, and slices that repeat pixel by pixel between them. A piece that is missing draws nothing.
void drawFrame(QImage& picture, int frame)
{
    constexpr int kThickness = 17;
    const auto piece = [frame](const char* place) {
        return QImage(platform::resourcePath(QStringLiteral("Frame/%1%2.png").arg(frame).arg(place)));
    };
    picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    const int right = picture.width() - kThickness;
    const int bottom = picture.height() - kThickness;
    QPainter painter(&picture);
    painter.setRenderHints(kSmooth);
    painter.drawImage(0, 0, piece("lu"));
    painter.drawImage(right, 0, piece("ru"));
    painter.drawImage(0, bottom, piece("ld"));
    painter.drawImage(right, bottom, piece("rd"));

    // Loaded once, before the loop, as each call of piece() reads a file. In a picture 100 high
    // the slices fill rows 17 to 82; at 34 or less the corners leave no room for any.
    const std::array sides{piece("left"), piece("right")};
    for (int y = kThickness; y < bottom; ++y) {
        painter.drawImage(0, y, sides[0]);
        painter.drawImage(right, y, sides[1]);
    }
    const std::array ends{piece("up"), piece("down")};
    for (int x = kThickness; x < right; ++x) {
        painter.drawImage(x, 0, ends[0]);
        painter.drawImage(x, bottom, ends[1]);
    }
}

QImage resized(const QImage& picture, QSize size)
{
    const auto pixelsOf = [](const QImage& image, const uchar* bits) {
        // The row stride has to be passed because QImage pads rows to four bytes: 5 RGB pixels
        // take 15 bytes but occupy 16. The const_cast lets one helper wrap both the source, which
        // is only read, and the result.
        return cv::Mat(image.height(), image.width(), CV_8UC(image.depth() / 8), const_cast<uchar*>(bits),
                       size_t(image.bytesPerLine()));
    };
    // Alpha is premultiplied before resizing, so that the colour of transparent pixels does not
    // bleed into their neighbours. Either format gives whole bytes per pixel, 4 or 3 channels.
    const QImage source = picture.convertToFormat(picture.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied
                                                                            : QImage::Format_RGB888);
    QImage result(size, source.format());
    if (!source.isNull() && !result.isNull())
        pixel::resizePixels(pixelsOf(source, source.constBits()), pixelsOf(result, result.bits()));
    return result;
}

void drawCell(QPainter& painter, const spliceParam& cell)
{
    const auto width = float(cell.m_rect.width());
    const auto height = float(cell.m_rect.height());
    QImage picture = cell.m_bCropped ? cell.m_image.copy(cell.m_cropRect) : cell.m_image;
    if (picture.isNull() || width < 1 || height < 1)
        return;
    // Resizing comes before the frame, so that the edge pieces keep their thickness in canvas
    // pixels whatever the photo's size. The proportions are not kept: the photo is stretched to
    // the cell.
    picture = resized(picture, {int(width), int(height)});
    if (cell.m_iFrame != 0 && cell.m_bDrop)
        drawFrame(picture, cell.m_iFrame);

    const QPointF centre(float(cell.m_rect.x()) + width * 0.5f, float(cell.m_rect.y()) + height * 0.5f);
    // Clears the turn of the cell drawn before. The calls below act on coordinates in reverse
    // order: the centre moves to the origin, the turn is made, and the centre moves back.
    painter.resetTransform();
    painter.translate(centre);
    painter.rotate(cell.m_iRotation);
    painter.translate(-centre);
    // The target rectangle may have a fractional size: a cell 120.7 wide gets a picture of 120
    // pixels, stretched here by the rest.
    painter.drawImage(cell.m_rect, picture, picture.rect());
}

/// Null when there can be no canvas of that size.
QImage collageOf(const QList<spliceParam>& elements)
{
    const spliceParam& backdrop = elements.front();
    QImage canvas(int(backdrop.m_rect.width()), int(backdrop.m_rect.height()), QImage::Format_ARGB32_Premultiplied);
    if (canvas.isNull())
        return canvas;
    canvas.fill(backgroundColour(backdrop.m_iBackColor));
    QPainter painter(&canvas);
    painter.setRenderHints(kSmooth);
    painter.drawImage(0, 0, backdrop.m_texture);
    // Counts down so that element 1 is painted last and ends up on top; element 0 is the canvas
    // and is left out.
    for (qsizetype index = elements.size() - 1; index > 0; --index)
        drawCell(painter, elements[index]);
    painter.end();
    return canvas;
}

} // namespace

const SNodeDescription& CAlgorithmGlobalSplice::description()
{
    static const SNodeDescription kind{
        .typeName = "AlgorithmSplice",
        .displayName = "AGSplice",
        .objectType = 33,
        .instanceName = "AlgorithmGlobal_Splice",
        .properties = {sourceRow(), targetRow()},
    };
    return kind;
}

EChain CAlgorithmGlobalSplice::step()
{
    CImageEntity* target = targetEntity();
    if (!target || !sourceEntity())
        return EChain::Continue;
    // A canvas without cells empties the target and lets the chain go on.
    if (m_Elements.size() < 2) {
        target->clearImages();
        return EChain::Continue;
    }
    // A list that does not start with its canvas stops the chain and leaves the target as it was.
    if (!m_Elements.constFirst().m_bBackground)
        return EChain::Stop;

    const QImage collage = collageOf(m_Elements);
    if (collage.isNull())
        return fail(QStringLiteral("Can not create the canvas of the collage"));
    target->setQImage(&collage, 0);
    return EChain::Continue;
}

} // namespace ZOR
