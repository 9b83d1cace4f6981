// FIRST CUT
#include "ui/pages/splash/ColorSplesh.h"

CColorSplesh::CColorSplesh(QWidget* parent) : QWidget(parent) {}

bool CColorSplesh::isBrushChosen() const
{
    return true;
}
