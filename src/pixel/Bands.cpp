#include "pixel/Bands.h"

#include <opencv2/core/utility.hpp>

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <thread>
#include <utility>

namespace pixel {

void startThreads(std::chrono::milliseconds patience)
{
    using Clock = std::chrono::steady_clock;
    const auto deadline = Clock::now() + patience;
    const int threads = cv::getNumThreads();
    // The pool starts a thread only for work that no other takes first.
    std::atomic<int> met = 0;
    forEachTask(threads, [&](int) {
        ++met;
        while (met < threads && Clock::now() < deadline)
            std::this_thread::yield();
    });
}

void forEachTask(int count, const std::function<void(int)>& task)
{
    // OpenCV's pool serves one thread at a time, and hands any other its whole range back. That one then does a
    // single task and asks again, so that the view is not left on one core because its twin came a moment earlier.
    for (int done = 0; done < count;) {
        const cv::Range rest(std::exchange(done, count), count);
        cv::parallel_for_(rest, [&](cv::Range range) {
            if (range == rest)
                done = range.end = range.start + 1;
            for (int index = range.start; index < range.end; ++index)
                task(index);
        });
    }
}

void forEachBand(int rows, const std::function<void(int, int)>& band)
{
    constexpr int kLeastRows = 16;
    constexpr int kMostBands = 64;
    if (rows <= 0)
        return;
    const int bands = std::clamp(rows / kLeastRows, 1, kMostBands);
    const auto start = [&](int index) { return int(int64_t(rows) * index / bands); };
    forEachTask(bands, [&](int index) { band(start(index), start(index + 1)); });
}

} // namespace pixel
