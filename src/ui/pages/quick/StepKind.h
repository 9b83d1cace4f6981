#pragma once

/// Crop steps are in the pixels of one picture size and resize steps start from one crop, so making either
/// takes the other kind out of the history.
enum EStepKind {
    kStepCrop = 1,
    kStepResize,
};
