// FIRST CUT
#include "ui/pages/tiltshift/BasicWidget.h"

CBasicWidget::CBasicWidget(QWidget* parent, IShellHost*, CRenderViewWidget*) : QWidget(parent) {}

void CBasicWidget::initBasicWidget() {}

void CBasicWidget::setTiltShiftButtonUnchecked() {}

int CBasicWidget::getStrengthValue() const
{
    return 0;
}
