/*
 * Builds an undo step that swaps effects and keeps a strength for each, in an array shared by both
 * closures.
 */
#include "ui/adjust/EffectStep.h"

#include "ui/common/ShellHost.h"

#include <array>
#include <memory>

SUndoStep effectStep(IShellHost& host, std::function<void()> undo, std::function<void()> redo)
{
    enum EEffect { Former, Chosen };
    // Read now, while the former effect is still in place. Left at 60, with the new one later set
    // to 80, undo stores 80 and restores 60, then redo does the reverse. The 0 is overwritten by
    // the first undo, which must precede any redo.
    const auto strengths = std::make_shared<std::array<int, 2>>(std::array{host.getFXBlendValue(), 0});
    const auto change = [&host, strengths](EEffect from, const std::function<void()>& choose, EEffect to) {
        return [=, &host] {
            (*strengths)[from] = host.getFXBlendValue();
            choose();
            host.setFXBlendValue((*strengths)[to]);
        };
    };
    return {.undo = change(Chosen, undo, Former), .redo = change(Former, redo, Chosen)};
}
