#include "ui/shell/Shell.h"

#include "ui/shell/AdjustmentWidget.h"

EToolTab SShell::tab() const
{
    return tabs ? tabs->getCurrentTabPosition() : CAdjustmentWidget::kFirstTab;
}
