/*
 * Lays pictures out in rows on one sheet of fixed width. A first pass finds a place for each
 * picture and the height of the whole, which must be known before the image can be created; a
 * second pass renders them at single scale and writes the names.
 */
#include "ContactSheet.h"

#include "Canvas.h"

namespace artwork {

QImage contactSheet(const QList<SPicture>& pictures)
{
    constexpr int kWidth = 1400;
    constexpr int kGap = 12;
    constexpr int kNameHeight = 14;
    const QFont font = theme::font(9);
    const auto nameOf = [](const SPicture& picture) { return picture.path.section(u'/', -1).section(u'.', 0, 0); };

    QList<QPoint> places;
    QPoint next(kGap, kGap);
    int bottom = 0;
    for (const SPicture& picture : pictures) {
        // A cell is as wide as the wider of picture and name, so long names do not run into the
        // next cell.
        const int width = std::max(picture.size.width(), QFontMetrics(font).horizontalAdvance(nameOf(picture)));
        if (next.x() + width > kWidth)
            next = {kGap, bottom + kGap};
        places << next;
        next.rx() += width + kGap;
        // The lowest edge so far decides where the next row starts: a 32-pixel picture at y = 12
        // gives 12 + 32 + 14 = 58, and the next row begins at 70.
        bottom = std::max(bottom, next.y() + picture.size.height() + kNameHeight);
    }

    QImage sheet(kWidth, bottom + kGap, QImage::Format_RGB32);
    sheet.fill(theme::kCanvas);
    QPainter painter(&sheet);
    painter.setFont(font);
    painter.setPen(theme::kDisabledText.lighter(130));
    for (qsizetype i = 0; i < pictures.size(); ++i) {
        painter.drawImage(places[i], render(pictures[i], 1));
        // The y given to drawText is the baseline; 3 pixels below it are left for descenders.
        painter.drawText(places[i] + QPoint(0, pictures[i].size.height() + kNameHeight - 3), nameOf(pictures[i]));
    }
    return sheet;
}

} // namespace artwork
