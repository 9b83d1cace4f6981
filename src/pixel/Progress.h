#pragma once

#include <atomic>

namespace pixel {

/// Lets any thread watch a pass over a picture, and stop it.
struct Progress_info
{
    std::atomic<int> flags = 1;   ///< 0 asks the pass to stop
    std::atomic<int> total = 0;   ///< rows in the pass
    std::atomic<int> current = 0; ///< the row that the pass has reached
};

/// Calls `work(first, end)` for the rows 0 to `rows`, from the top down. Without a progress record that is one
/// call; with one it is a call for each slab, between which the pass can be stopped. False when it was.
template <class Work>
bool forEachSlab(int rows, Progress_info* progress, Work&& work)
{
    constexpr int kSlabRows = 512;
    if (!progress) {
        work(0, rows);
        return true;
    }
    progress->total = rows;
    for (int first = 0; first < rows; first += kSlabRows) {
        if (progress->flags == 0)
            return false;
        const int end = rows - first > kSlabRows ? first + kSlabRows : rows;
        work(first, end);
        progress->current = end - 1;
    }
    return true;
}

} // namespace pixel
