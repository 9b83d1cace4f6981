#include "reader/MemoryPriority.h"

#include "reader/Channel.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <string>

#include <fcntl.h>

// Nothing here takes memory from the heap. Where a damaged file leaves its picture unfinished, what lay there would
// show.

namespace reader {
namespace {

using Text = std::array<char, 8192>;

/// The start of a file that the system makes up. Empty when there is none.
Text contentsOf(const char* path)
{
    Text text;
    const CDescriptor file(::open(path, O_RDONLY | O_CLOEXEC));
    const ssize_t length = ::read(file.number(), text.data(), text.size() - 1);
    text[size_t(std::max<ssize_t>(length, 0))] = 0;
    return text;
}

/// The least limit of a group of processes, such as "/user/program", and of all around it.
double limitOf(char* group, const char* root, const char* name)
{
    double least = std::numeric_limits<double>::infinity();
    for (;;) {
        Text path;
        std::snprintf(path.data(), path.size(), "%s%s/%s", root, group, name);
        // Without a limit there is a word or no file.
        if (const double limit = std::strtod(contentsOf(path.data()).data(), nullptr); limit > 0)
            least = std::min(least, limit);
        char* last = std::strrchr(group, '/');
        if (!last)
            return least;
        *last = 0;
    }
}

/// In bytes. A container, a user or a program may have less than the machine.
double memoryInAll()
{
    auto memory = double(::sysconf(_SC_PHYS_PAGES)) * double(::sysconf(_SC_PAGESIZE));
    Text groups = contentsOf("/proc/self/cgroup");
    for (char* line = std::strtok(groups.data(), "\n"); line; line = std::strtok(nullptr, "\n")) {
        char* group = std::strchr(line, '/');
        if (group && std::strncmp(line, "0::", 3) == 0)
            memory = std::min(memory, limitOf(group, "/sys/fs/cgroup", "memory.max"));
        else if (group && std::strstr(line, ":memory:"))
            memory = std::min(memory, limitOf(group, "/sys/fs/cgroup/memory", "memory.limit_in_bytes"));
    }
    return memory;
}

double memoryOf(const char* process)
{
    Text path;
    std::snprintf(path.data(), path.size(), "/proc/%s/statm", process);
    const Text pages = contentsOf(path.data());
    char* held = nullptr;
    std::strtod(pages.data(), &held);
    return std::strtod(held, nullptr) * double(::sysconf(_SC_PAGESIZE));
}

} // namespace

void yieldMemory(const char* editor)
{
    constexpr const char* kPriority = "/proc/self/oom_score_adj";
    // Each counts like a thousandth of all memory.
    constexpr double kMost = 1000;
    // An editor that holds much itself may soon hold twice as much.
    const double more = std::max(0.5, 2 * memoryOf(editor) / memoryInAll());
    // What a desktop or a container gave the editor came along.
    const double inherited = std::strtod(contentsOf(kPriority).data(), nullptr);
    const std::string number = std::to_string(int(std::min(inherited + kMost * more, kMost)));
    const CDescriptor priority(::open(kPriority, O_WRONLY | O_CLOEXEC));
    (void)!::write(priority.number(), number.data(), number.size());
}

} // namespace reader
