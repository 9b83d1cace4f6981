#pragma once

#include <chrono>
#include <functional>

/// The one place where loops are spread over the cores.
namespace pixel {

/// Starts the threads that the loops share, as far as that is soon done. Later, each start can end the program, for
/// OpenCV's pool takes no refusal from the system.
void startThreads(std::chrono::milliseconds patience = std::chrono::milliseconds(200));

/// Calls `task(index)` for 0 to `count`, possibly at the same time. For a few large pieces of work.
void forEachTask(int count, const std::function<void(int index)>& task);

/// Calls `band(first, end)` for bands of rows that together cover 0 to `rows`, possibly at the same time.
/// The bands depend on `rows` alone, never on the number of cores.
void forEachBand(int rows, const std::function<void(int first, int end)>& band);

template <typename Row>
void forEachRow(int rows, Row&& row)
{
    forEachBand(rows, [&](int first, int end) {
        for (int y = first; y < end; ++y)
            row(y);
    });
}

} // namespace pixel
