/*
 * Gives OpenCV a backend that starts new threads for each parallel loop. The calling thread and
 * its helpers draw task numbers from one atomic counter until none is left, and the loop returns
 * once the helpers are joined.
 */
#include "support/VisibleThreads.h"

#include <opencv2/core.hpp>
#include <opencv2/core/parallel/parallel_backend.hpp>

#include <atomic>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

namespace test {
namespace {

class CVisibleThreads : public cv::parallel::ParallelForAPI
{
public:
    void parallel_for(int tasks, FN_parallel_for_body_cb_t body, void* data) override
    {
        std::atomic<int> next = 0;
        const auto work = [&](int thread) {
            t_thread = thread;
            for (int task = next++; task < tasks; task = next++)
                body(task, task + 1, data);
        };
        // Declared after `next` and `work`, which the helpers use, so that its destructor joins
        // them before those are gone.
        std::vector<std::jthread> helpers;
        try {
            // The caller is thread 0 and works too: 3 tasks start 2 helpers, and a single task
            // starts none.
            for (int thread = 1; thread < std::min(tasks, m_threads); ++thread)
                helpers.emplace_back(work, thread);
        } catch (const std::system_error&) {
            // Without them, this thread does the rest.
        }
        work(0);
    }

    int getThreadNum() const override { return t_thread; }
    int getNumThreads() const override { return m_threads; }
    // Zero or less restores the default of 4. The previous number is returned.
    int setNumThreads(int threads) override { return std::exchange(m_threads, threads > 0 ? threads : kThreads); }
    const char* getName() const override { return "visible threads"; }

private:
    static constexpr int kThreads = 4;
    static inline thread_local int t_thread = 0;

    int m_threads = kThreads;
};

} // namespace

void useVisibleThreads()
{
    // OpenCV makes what this needs at its first use, behind a lock that is invisible too.
    cv::Mat(cv::Mat::zeros(1, 1, CV_8U));
    cv::parallel::setParallelForBackend(std::make_shared<CVisibleThreads>());
}

} // namespace test
