// FIRST CUT
#include "ui/pages/collage/SpliceAdjustWidget.h"

CSpliceAdjustWidget::CSpliceAdjustWidget(QWidget* parent, CSpliceView*) : QWidget(parent) {}

void CSpliceAdjustWidget::initSpliceParam() {}

void CSpliceAdjustWidget::showTemplate() {}
