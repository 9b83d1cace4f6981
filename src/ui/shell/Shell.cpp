#include "ui/shell/Shell.h"

#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/MainWindow.h"

EToolTab SShell::tab() const
{
    return tabs ? tabs->getCurrentTabPosition() : CAdjustmentWidget::kFirstTab;
}

void SShell::noteWork(EWorkEvent event)
{
    state.work.note(event);
    window->setWindowModified(isUnsaved());
}
