// FIRST CUT
#include "ui/pages/hdr/HdrTab.h"

CHdrTab::CHdrTab(QWidget* parent, IShellHost*, CRenderViewWidget*) : QWidget(parent) {}

void CHdrTab::initHdrTabWidget() {}

void CHdrTab::setToneMappingEnabled(bool) {}

void CHdrTab::setImageParamChanged(bool) {}

bool CHdrTab::undo()
{
    return true;
}

bool CHdrTab::redo()
{
    return true;
}

void CHdrTab::onSetRGB(QRgb) {}

void CHdrTab::onUpdateBackgroundImg(int, const QImage&) {}

void CHdrTab::setMousePickerEnabled() {}

void CHdrTab::onSetTempAndTint(int, int) {}
