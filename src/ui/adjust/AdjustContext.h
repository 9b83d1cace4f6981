#pragma once

#include "ui/adjust/AdjustPipeline.h"
#include "ui/adjust/PanelTable.h"
#include "ui/adjust/UndoHistory.h"

class CRenderViewWidget;
class IShellHost;

/// What the groups and sections of one panel share. The panel owns it, and it outlives their work.
struct SAdjustContext
{
    const SPanelTable& table;
    IShellHost& host;
    CRenderViewWidget& view;
    CAdjustPipeline pipeline;
    CUndoHistory& history;
    /// Follows every command that changes the picture.
    std::function<void()> markChanged;
};
