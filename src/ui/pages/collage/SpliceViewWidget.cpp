// FIRST CUT
#include "ui/pages/collage/SpliceViewWidget.h"

#include "ui/pages/collage/SpliceView.h"

CSpliceViewWidget::CSpliceViewWidget(QWidget* parent, IShellHost* host, int, int)
    : QWidget(parent), m_pSpliceView(new CSpliceView(this, host))
{}

CSpliceView* CSpliceViewWidget::getSpliceView() const
{
    return m_pSpliceView;
}

bool CSpliceViewWidget::getIsSaveSplice() const
{
    return false;
}

void CSpliceViewWidget::setIsSave(bool) {}

bool CSpliceViewWidget::save(const QString&)
{
    return false;
}
