#pragma once

#include "ui/adjust/UndoHistory.h"

class IShellHost;

/// The step for a choice of another effect, which is about to be made. `undo` and `redo` make the choice, at full
/// strength; the step then gives each effect the strength at which it was left.
SUndoStep effectStep(IShellHost& host, std::function<void()> undo, std::function<void()> redo);
