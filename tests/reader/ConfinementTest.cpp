#include "reader/Confinement.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <thread>
#include <vector>

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <unistd.h>

namespace reader {
namespace {

/// What a reader that was taken over can still do; 0 if it is nothing that it should not.
int powersOfConfined(pid_t other)
{
    constexpr size_t kTooMuch = size_t{2} << 30;
    confineSelf(limitsForCameraFile(/*fileLength=*/10'000), [](int) { ::_exit(0); });
    const bool powers[]{
        ::open("/etc/passwd", O_RDONLY) >= 0,
        ::open("/dev/null", O_WRONLY) >= 0,
        ::unlink("a file") == 0 || errno != ENOSYS,
        ::socket(AF_INET, SOCK_STREAM, 0) >= 0,
        ::socket(AF_UNIX, SOCK_STREAM, 0) >= 0,
        ::kill(other, 0) == 0,
        ::fork() >= 0,
        ::execl("/bin/true", "true", nullptr) != -1,
        ::mmap(nullptr, kTooMuch, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0) != MAP_FAILED,
    };
    int sum = 0;
    for (const bool power : powers)
        sum = 2 * sum + power;
    // It needs threads and memory all the same.
    std::vector<char> memory(100 << 20, 1);
    std::thread([&] { memory[0] = 0; }).join();
    return memory[0] == 0 ? sum : -1;
}

TEST(Confinement, LeavesReadingAndComputing)
{
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "The sanitizers need more";
#endif
    EXPECT_EXIT(::_exit(powersOfConfined(::getppid())), testing::ExitedWithCode(0), "");
}

TEST(Confinement, EndsWhatGoesOnForever)
{
    constexpr int kLate = 7;
    const auto loop = [] {
        confineSelf(limitsForCameraFile(/*fileLength=*/0), [](int) { ::_exit(kLate); });
        // Under the thread sanitizer, signals wait for a call that may block.
        for (;;)
            ::read(-1, nullptr, 0);
    };
    EXPECT_EXIT(loop(), testing::ExitedWithCode(kLate), "");
}

} // namespace
} // namespace reader
