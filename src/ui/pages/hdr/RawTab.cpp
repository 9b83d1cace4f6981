// FIRST CUT
#include "ui/pages/hdr/RawTab.h"

CRawTab::CRawTab(QWidget* parent, IShellHost*, CRenderViewWidget*) : QWidget(parent) {}

void CRawTab::initRawTabWidget() {}

void CRawTab::formatFilter(bool) {}

void CRawTab::setImageParamChanged(bool) {}

bool CRawTab::undo()
{
    return true;
}

bool CRawTab::redo()
{
    return true;
}

void CRawTab::onSetRGB(QRgb) {}

void CRawTab::onUpdateBackgroundImg(int, const QImage&) {}

void CRawTab::setMousePickerEnabled() {}

void CRawTab::onSetTempAndTint(int, int) {}
