// FIRST CUT
#include "ui/pages/splash/ColorSpleshViewWidget.h"

CColorSpleshViewWidget::CColorSpleshViewWidget(QWidget* parent, IShellHost*, CColorSplesh*) : QWidget(parent) {}

QImage CColorSpleshViewWidget::shownImage() const
{
    return {};
}

QImage CColorSpleshViewWidget::getSaveImage()
{
    return {};
}

void CColorSpleshViewWidget::setCurrentShowImg(const QImage&) {}

void CColorSpleshViewWidget::initCurShowImg() {}

void CColorSpleshViewWidget::setMapChangeImage(const QImage&) {}

void CColorSpleshViewWidget::setRenderImageAndPoint(const QImage&, const QPoint&) {}

void CColorSpleshViewWidget::showWaitIcon() {}

void CColorSpleshViewWidget::showWaitIconIndexChange() {}

void CColorSpleshViewWidget::setSaveNote(int) {}

int CColorSpleshViewWidget::isSave()
{
    return 0;
}

bool CColorSpleshViewWidget::saveColorSplesh(const QString&, const QString&, int)
{
    return false;
}

double CColorSpleshViewWidget::getFitScale()
{
    return 1;
}

void CColorSpleshViewWidget::setScaled(double) {}

void CColorSpleshViewWidget::setFitScaled(double) {}

void CColorSpleshViewWidget::onLeftRound() {}

void CColorSpleshViewWidget::onRightRound() {}

void CColorSpleshViewWidget::undo() {}

void CColorSpleshViewWidget::redo() {}
