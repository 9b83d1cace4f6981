// Turning the crop frame into a crop, and the history of crops.

#include "ui/view/RenderViewWidget.h"

#include "client/IPClient.h"
#include "ui/common/ShellHost.h"

#include <QVector4D>

namespace {

constexpr int kSmallestCut = 5;

QSize uncroppedSize()
{
    // Without a client the size stays 0 by 0.
    QSize size(0, 0);
    if (g_pClient)
        g_pClient->getLDRCacheImageInfo(size.rwidth(), size.rheight());
    return size;
}

} // namespace

void CRenderViewWidget::displayCutFrame(bool show)
{
    // Done before the frame is laid, because layCutFrame() reads the picture's origin and size as
    // they are then.
    if (show && m_bPartShown)
        setFitScale();
    m_bCutFrameShown = show;
    if (show)
        layCutFrame();
    else
        m_cropFrame.clear();
    m_pHost->setDoCutButtonEnabled(show);
    update();
}

void CRenderViewWidget::layCutFrame()
{
    m_bOverlayVisible = true;
    m_cropFrame.lay(canvasOrigin(), shownCanvas(), QSize(m_iViewWidth, m_iViewHeight));
}

void CRenderViewWidget::setConstrainScale(double ratio)
{
    m_cropFrame.setRatio(ratio);
    // Ratio 0 leaves the present frame where it is and only frees its edges.
    if (ratio != 0)
        layCutFrame();
    setOverlayVisible(true);
}

void CRenderViewWidget::showCut()
{
    const QRect picture(0, 0, m_iImgWidth, m_iImgHeight);
    // The result is relative to the picture as already cropped, hence the shift by the old corner
    // further down: (20, 10) inside a crop at (100, 50) is kept as (120, 60).
    QRect cut = cropOf(m_cropFrame.rect(), m_cropFrame.ratio());
    // A frame around the whole picture changes nothing, so it makes no history entry.
    if (cut == picture)
        return;
    if (cut.width() <= kSmallestCut || cut.height() <= kSmallestCut)
        cut = QRect(0, 0, kSmallestCut, kSmallestCut).intersected(picture);
    else
        cut.translate(m_rcCut.topLeft());

    m_rcCut = cut;
    m_bCutApplied = true;
    // Comes before commitCut(), which records and sends the canvas and scale of that moment.
    fitPicture(cut.size());
    commitCut(true);
    m_pHost->setZoomSliderValue(m_dScale);
    update();
}

void CRenderViewWidget::resetCut(bool record)
{
    // Puts the uncropped size into m_rcCut, which the next line relies on.
    removeCut();
    fitPicture(m_rcCut.size());
    commitCut(record);
}

void CRenderViewWidget::removeCut()
{
    m_rcCut = QRect(QPoint(), uncroppedSize());
    m_iImgWidth = m_rcCut.width();
    m_iImgHeight = m_rcCut.height();
    m_bCutApplied = false;
    m_cropFrame.setRatio(0);
    m_cropFrame.clear();
}

void CRenderViewWidget::commitCut(bool record)
{
    const SCut cut{m_rcCut, m_canvas, m_dScale, constrainScale()};
    if (record) {
        emit insetCutValue();
        // Drops whatever could still be redone. With four entries and the index at 1, the index
        // becomes 2, the list is cut to two entries and the new crop becomes entry 2.
        m_listCutUndo.resize(++m_nCutUndoIndex);
        m_listCutUndo << cut;
    }
    sendCut(cut);
}

void CRenderViewWidget::sendCut(const SCut& cut) const
{
    // The frame means nothing until the answer has come and it is laid again.
    m_pHost->setDoCutButtonEnabled(false);
    if (!g_pClient)
        return;
    const QRectF rect = cut.rect;
    // The size goes in twice, first multiplied by m_dSkip and at the end without it: for a width
    // of 300 and a skip of 2, 600 and then 300.
    const QVector<double> command{rect.x() * m_dSkip,
                                  rect.y() * m_dSkip,
                                  rect.width() * m_dSkip,
                                  rect.height() * m_dSkip,
                                  cut.canvas.width(),
                                  cut.canvas.height(),
                                  cut.scale,
                                  cut.ratio,
                                  rect.width(),
                                  rect.height()};
    g_pClient->setPipeline(ZOR::kPageQuickAdjust, ZOR::kFastCrop, command, ZOR::kCmdCrop, ZOR::kDroppable);
}

void CRenderViewWidget::restoreCut(const SCut& cut)
{
    m_rcCut = cut.rect;
    m_bCutApplied = true;
    m_cropFrame.setRatio(cut.ratio);
    fitPicture(cut.rect.size());
    // Sent directly and not through commitCut(), which would cut off the entries that redo needs.
    sendCut(cut);
    m_pHost->setZoomSliderValue(m_dScale);
}

void CRenderViewWidget::undoCut()
{
    if (m_nCutUndoIndex < 0)
        return;
    // Each entry is the state after a crop, so undoing goes to the entry before it. Index -1
    // stands for the uncropped picture, which has no entry of its own.
    if (--m_nCutUndoIndex < 0)
        resetCut(false);
    else
        restoreCut(m_listCutUndo[m_nCutUndoIndex]);
}

void CRenderViewWidget::redoCut()
{
    // At the newest entry, or with an empty list, there is nothing to redo.
    if (m_nCutUndoIndex + 1 < m_listCutUndo.size())
        restoreCut(m_listCutUndo[++m_nCutUndoIndex]);
}

void CRenderViewWidget::clearCutUndo()
{
    m_listCutUndo.clear();
    m_nCutUndoIndex = -1;
    m_bCutApplied = false;
}

void CRenderViewWidget::initCutParam()
{
    clearCutUndo();
    removeCut();
    m_bCutFrameShown = false;
    if (m_pOverlay)
        m_pOverlay->reset();
}

void CRenderViewWidget::getImageCutParam(QVector4D& rect, bool& applied) const
{
    rect = QVector4D(float(m_rcCut.x()), float(m_rcCut.y()), float(m_rcCut.width()), float(m_rcCut.height()));
    applied = m_bCutApplied;
}
