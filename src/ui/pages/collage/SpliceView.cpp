// FIRST CUT
#include "ui/pages/collage/SpliceView.h"

CSpliceView::CSpliceView(QWidget* parent, IShellHost*) : QWidget(parent) {}

QImage CSpliceView::composedImage() const
{
    return {};
}

void CSpliceView::setIsSave(bool) {}

void CSpliceView::clearView() {}

void CSpliceView::closeTemplateTool() {}
