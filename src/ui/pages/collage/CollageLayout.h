#pragma once

#include "nodes/creative/SpliceParam.h"

#include <QList>

/// A template and the photos in its cells. A cell is known by its position in the list, whatever number the
/// template's file gave it.
class CCollageLayout
{
public:
    /// The position of the canvas, which is no cell.
    static constexpr int kNoCell = 0;

    [[nodiscard]] const QList<ZOR::spliceParam>& elements() const { return m_elements; }
    [[nodiscard]] bool isEmpty() const { return m_elements.isEmpty(); }
    /// The size of the composed picture. Not for an empty layout.
    [[nodiscard]] QSize size() const;
    [[nodiscard]] bool hasPhoto(int cell) const;
    [[nodiscard]] bool hasPhotos() const;

    /// Moves the photos, in their order, into the cells of another template; those that find none are dropped.
    /// False, and nothing changes, when the template has no canvas or no cell.
    bool setTemplate(const QList<ZOR::spliceParam>& elements);
    void setBackColor(int index);

    /// The cell shows the largest part of the photo that has its shape, from the middle.
    void place(int cell, const QImage& photo);
    /// `photo` was dragged out of `from`, which gets what `to` held: a photo or none.
    void move(int from, int to, const QImage& photo);
    /// Without a photo, `edited` leaves the cell as the template has it.
    void replace(int cell, const ZOR::spliceParam& edited);

    /// The cell, not turned, on a canvas shown at `scale`.
    [[nodiscard]] QRect shownRect(int cell, double scale) const;
    /// The last cell that takes photos and has `position` inside its outline.
    [[nodiscard]] int cellAt(QPoint position, double scale) const;

private:
    QList<ZOR::spliceParam> m_elements;
    QList<ZOR::spliceParam> m_template;
};
