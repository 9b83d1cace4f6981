// FIRST CUT
#include "ui/pages/effects/EffectTab.h"

CEffectTab::CEffectTab(QWidget* parent, IShellHost*) : QWidget(parent) {}

void CEffectTab::initEffctParams() {}

void CEffectTab::showCurrentEffect() {}

bool CEffectTab::getShowBlendWidget() const
{
    return false;
}

void CEffectTab::getEffectParam(int&, int&, int&) const {}

bool CEffectTab::undo()
{
    return true;
}

bool CEffectTab::redo()
{
    return true;
}
