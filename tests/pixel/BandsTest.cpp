/*
 * Checks how the pixel loops share worker threads. One test counts the program's threads before
 * and after a loop; the other keeps the pool busy in one loop while a second loop starts, which
 * must gain help once the first has ended. Two latches fix that order: taken tells that the first
 * loop is running, and release lets it end.
 */
#include "pixel/Bands.h"

#include "support/Wait.h"

#include <gtest/gtest.h>
#include <opencv2/core/utility.hpp>

#include <atomic>
#include <filesystem>
#include <latch>
#include <thread>

using namespace std::chrono_literals;

namespace {

// Linux lists one directory entry here for each thread of the process.
auto threadsOfThisProgram()
{
    return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {});
}

TEST(Bands, NeedNoThreadThatWasNotStartedAtFirst)
{
    pixel::startThreads(10s);
    const auto started = threadsOfThisProgram();
    pixel::forEachTask(64, [](int) { std::this_thread::sleep_for(2ms); });
    // The system may still list one that has just ended.
    EXPECT_TRUE(test::waitUntil([&] { return threadsOfThisProgram() <= started; }, 1000));
}

TEST(Bands, TakeAllCoresOnceAnotherThreadHasFinishedWithThem)
{
    // The number of threads does not tell when the pool is switched off.
    std::atomic<int> pieces = 0;
    cv::parallel_for_({0, 64}, [&](const cv::Range&) { ++pieces; });
    if (pieces < 2 || cv::getNumThreads() < 2)
        GTEST_SKIP() << "there is no pool to share";

    std::latch taken(1);
    std::latch release(1);
    std::thread other([&] {
        pixel::forEachBand(64, [&](int first, int) {
            if (first == 0) {
                taken.count_down();
                release.wait();
            }
        });
    });
    taken.wait();

    const auto caller = std::this_thread::get_id();
    const auto deadline = std::chrono::steady_clock::now() + 10s;
    std::atomic<bool> helped = false;
    std::vector<int> visits(1080);
    pixel::forEachRow(int(visits.size()), [&](int y) {
        ++visits[y];
        if (std::this_thread::get_id() != caller)
            helped = true;
        // Row 0 lets the first loop end. The join is valid because this row is visited once.
        if (y == 0) {
            release.count_down();
            other.join();
        }
        // Rows from 100 on wait for a second thread to run a row, so the caller cannot finish
        // alone before help comes. The deadline ends the wait if none does.
        while (y >= 100 && !helped && std::chrono::steady_clock::now() < deadline)
            std::this_thread::yield();
    });
    EXPECT_TRUE(helped);
    EXPECT_EQ(visits, std::vector(1080, 1));
}

} // namespace
