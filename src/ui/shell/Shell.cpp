/*
 * Holds the shell functions that need the full types of the panels, the window or the client, so
 * that the header can do with declarations.
 */
#include "ui/shell/Shell.h"

#include "client/IPClient.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/MainWindow.h"

EToolTab SShell::tab() const
{
    return tabs ? tabs->getCurrentTabPosition() : CAdjustmentWidget::kFirstTab;
}

bool SShell::awaitsDisk() const
{
    // A merge first reads its files; once the import is over, it no longer counts as waiting for
    // the disk.
    const bool merging = state.awaited == EAwaited::Command && state.awaitedCmdId == ZOR::kCmdMerge;
    return state.awaited == EAwaited::Import || (merging && g_pClient->isImportWorking());
}

void SShell::noteWork(EWorkEvent event)
{
    state.work.note(event);
    window->setWindowModified(isUnsaved());
}
