#pragma once

#include "nodes/creative/SpliceParam.h"
#include "ui/pages/collage/CellCrop.h"

#include <QWidget>

/// Shows the photo of one collage cell under a frame that chooses the part the cell shows. Every change is announced
/// at once, and nothing else is: the frame is coarser than the crop that it was made from, and would move it.
class CSpliceNavigation : public QWidget
{
    Q_OBJECT

public:
    explicit CSpliceNavigation(QWidget* parent);

    void setNavigationImage(const ZOR::spliceParam& cell);
    void setZoomValue(int percent);
    /// 90 is clockwise, -90 the other way.
    void setRotate(int degrees);
    void setFlip(bool horizontal);
    /// Takes the photo out of the cell.
    void deleteSpliceView();

signals:
    void cellEdited(const ZOR::spliceParam& cell);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void doSplice();
    void showPhoto();
    void switchCursor(QPoint position);

    ZOR::spliceParam m_cell;
    CCellCrop m_crop;
    QImage m_preview;
    bool m_bPressed = false;
};
