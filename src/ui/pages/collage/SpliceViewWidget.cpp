/*
 * Centres the collage canvas in the window area and hands it the new room on every resize. Saving
 * and the unsaved flag pass straight through to the canvas, which holds that state, so this widget
 * has none of its own to keep in step.
 */
#include "ui/pages/collage/SpliceViewWidget.h"

#include "ui/common/Resources.h"
#include "ui/pages/collage/SpliceView.h"

#include <QGridLayout>
#include <QPainter>

CSpliceViewWidget::CSpliceViewWidget(QWidget* parent, IShellHost* host, int width, int height)
    : QWidget(parent), m_pSpliceView(new CSpliceView(this, host, {width, height}))
{
    setObjectName("SpliceViewWidget");
    resize(width, height);
    // The canvas follows this widget's size; its own must not keep the window from shrinking.
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    auto* centring = new QGridLayout(this);
    centring->setObjectName("splicViewWigetLayout");
    centring->setSizeConstraint(QLayout::SetNoConstraint);
    centring->setContentsMargins({});
    // With an alignment the layout leaves the canvas at its own size instead of stretching it over
    // the cell.
    centring->addWidget(m_pSpliceView, 0, 0, Qt::AlignCenter);
}

bool CSpliceViewWidget::getIsSaveSplice() const
{
    return m_pSpliceView->isUnsaved();
}

void CSpliceViewWidget::setIsSave(bool unsaved)
{
    m_pSpliceView->setIsSave(unsaved);
}

bool CSpliceViewWidget::save(const QString& path)
{
    return m_pSpliceView->save(path);
}

void CSpliceViewWidget::paintEvent(QPaintEvent*)
{
    // The pixmap turns into a texture brush, so the picture is tiled, not stretched.
    QPainter(this).fillRect(rect(), resources::pixmap("Other/renderWidgetBg.png"));
}

void CSpliceViewWidget::resizeEvent(QResizeEvent*)
{
    m_pSpliceView->setFitScale(width(), height());
}

// A press beside the canvas lands here and ends the selection.
void CSpliceViewWidget::mousePressEvent(QMouseEvent* event)
{
    m_pSpliceView->showSelectedBorder(false);
    QWidget::mousePressEvent(event);
}
