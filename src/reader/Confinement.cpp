#include "reader/Confinement.h"

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstddef>
#include <vector>

#include <linux/audit.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <omp.h>
#include <pthread.h>
#include <sched.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/syscall.h>

namespace reader {
namespace {

/// None is raised.
void limit(__rlimit_resource resource, rlim_t soft, rlim_t hard)
{
    rlimit limits = {};
    ::getrlimit(resource, &limits);
    limits.rlim_max = std::min(hard, limits.rlim_max);
    limits.rlim_cur = std::min({soft, limits.rlim_cur, limits.rlim_max});
    ::setrlimit(resource, &limits);
}

/// More would cost a small file more time and memory than it may take, however many processors there are.
constexpr int kMostThreads = 8;

void limitMemory(uint64_t most)
{
    constexpr rlim_t kStack = 8 << 20;
    // What a thread needs for its piece of the picture while it demosaics.
    constexpr rlim_t kTile = 8 << 20;
    limit(RLIMIT_STACK, kStack, kStack);
    // That comes too late for threads, whose stacks would be as large as the user's may grow.
    pthread_attr_t thread;
    ::pthread_attr_init(&thread);
    ::pthread_attr_setstacksize(&thread, kStack);
    ::pthread_setattr_default_np(&thread);
    const rlim_t memory = most + kMostThreads * (kStack + kTile);
    limit(RLIMIT_DATA, memory, memory);
}

#if defined(__x86_64__)
constexpr unsigned kArchitecture = AUDIT_ARCH_X86_64;
#elif defined(__aarch64__)
constexpr unsigned kArchitecture = AUDIT_ARCH_AARCH64;
#else
constexpr unsigned kArchitecture = 0;
#endif

/// What reading, computing and answering take. What is missing here seems not to exist, for which the C library is
/// prepared.
constexpr int kAllowed[] = {
    __NR_read,
    __NR_pread64,
    __NR_lseek,
    __NR_close,
    __NR_sendto,
    __NR_recvfrom,
    __NR_mmap,
    __NR_munmap,
    __NR_mremap,
    __NR_mprotect,
    __NR_madvise,
    __NR_brk,
    __NR_futex,
    __NR_set_robust_list,
    __NR_rseq,
    __NR_sched_yield,
    __NR_getpid,
    __NR_gettid,
    __NR_sched_getaffinity,
    __NR_rt_sigaction,
    __NR_rt_sigprocmask,
    __NR_rt_sigreturn,
    __NR_sigaltstack,
    __NR_restart_syscall,
    __NR_getrandom,
    __NR_clock_gettime,
    __NR_gettimeofday,
    __NR_nanosleep,
    __NR_clock_nanosleep,
    __NR_exit,
    __NR_exit_group,
};

void lockSelf()
{
    const auto argument = [](int number) {
        return unsigned(offsetof(seccomp_data, args) + sizeof(uint64_t) * size_t(number));
    };
    const sock_filter allow = BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW);
    std::vector<sock_filter> rules{
        // A processor may know a second set of calls, with other numbers.
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, arch)),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, kArchitecture, 1, 0),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_KILL_PROCESS),
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr)),
    };
    for (const int call : kAllowed) {
        rules.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, unsigned(call), 0, 1));
        rules.push_back(allow);
    }
    // Threads, but no processes.
    rules.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, __NR_clone, 0, 3));
    rules.push_back(BPF_STMT(BPF_LD | BPF_W | BPF_ABS, argument(0)));
    rules.push_back(BPF_JUMP(BPF_JMP | BPF_JSET | BPF_K, CLONE_THREAD, 0, 1));
    rules.push_back(allow);
    rules.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | ENOSYS));

    const sock_fprog filter{static_cast<unsigned short>(rules.size()), rules.data()};
    ::prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0);
    ::prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &filter);
}

} // namespace

int64_t secondsForCameraFile(int64_t fileLength, EQuestion question)
{
    // It may be as long as the file, but is only copied.
    constexpr int64_t kBytesOfPreview = 10'000'000;
    constexpr int64_t kBytesOfPicture = 100'000;
    if (question < EQuestion::Preview)
        return kSecondsForHeader;
    return kSecondsForHeader + fileLength / (question == EQuestion::Preview ? kBytesOfPreview : kBytesOfPicture);
}

int64_t secondsForExr(int64_t fileLength, int64_t pixels)
{
    constexpr int64_t kBytesPerSecond = 1'000'000;
    constexpr int64_t kPixelsPerSecond = 2'000'000;
    return kSecondsForHeader + fileLength / kBytesPerSecond + pixels / kPixelsPerSecond;
}

SLimits limitsForCameraFile(int64_t fileLength)
{
    return {secondsForCameraFile(fileLength, EQuestion::Picture), mostMemory(uint64_t(fileLength))};
}

SLimits limitsForExr(int64_t fileLength)
{
    // The editor opens no larger picture.
    constexpr int64_t kMostPixels = 400'000'000;
    // Only some rows are in memory at a time.
    constexpr int64_t kShare = 8;
    return {secondsForExr(fileLength, kMostPixels), mostMemory(uint64_t(fileLength / kShare))};
}

void confineSelf(const SLimits& limits, void (*onSecond)(int))
{
    ::omp_set_num_threads(std::min(::omp_get_max_threads(), kMostThreads));
    std::signal(SIGXCPU, onSecond);
    limit(RLIMIT_CPU, kSecondsForHeader, rlim_t(limits.seconds) + 1);
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    constexpr bool bSanitized = true;
#else
    constexpr bool bSanitized = false;
#endif
    // The sanitizers have memory and files of their own.
    if constexpr (!bSanitized) {
        limitMemory(limits.memory);
        if constexpr (kArchitecture != 0)
            lockSelf();
    }
}

} // namespace reader
