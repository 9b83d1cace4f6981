#include "codec/ReaderProgram.h"

#include "platform/Folders.h"
#include "reader/Protocol.h"

#include <QFile>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <mutex>
#include <stdexcept>
#include <string>
#include <vector>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

namespace codec {
namespace {

/// What lets many processes read at once, each only for a moment.
constexpr const char* kSettings[]{
    // Idle threads do not take each other's processors.
    "OMP_WAIT_POLICY=passive",
    // Otherwise they are as large as the user lets stacks grow, which may be more than a reader can have.
    "OMP_STACKSIZE=8M",
    // Functions are looked up before there is a file, and not anew for each.
    "LD_BIND_NOW=1",
    // A new process has no memory yet that it could use again. It gets it in large pages, which costs half as much.
    // All threads share this memory, which each would otherwise get for itself.
    "GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.mmap_threshold=1073741824:glibc.malloc.top_pad=33554432:"
    "glibc.malloc.arena_max=1",
};

bool isSetAnew(const char* variable)
{
    return std::ranges::any_of(kSettings, [&](const char* setting) {
        return std::strncmp(variable, setting, std::strcspn(setting, "=") + 1) == 0;
    });
}

/// In place of the editor's own variables of the same names. Of two, some libraries take the first and some the last.
std::vector<char*> readersEnvironment()
{
    std::vector<char*> variables;
    for (const char* setting : kSettings)
        variables.push_back(const_cast<char*>(setting));
    for (char** variable = environ; *variable; ++variable) {
        if (!isSetAnew(*variable))
            variables.push_back(*variable);
    }
    variables.push_back(nullptr);
    return variables;
}

/// The program with `input` as its standard input, and with nothing else that is open here. -1 when it cannot be had.
pid_t spawn(const QByteArray& program, const reader::CDescriptor& input)
{
    posix_spawn_file_actions_t actions;
    posix_spawnattr_t attributes;
    sigset_t none;
    sigset_t all;
    ::sigemptyset(&none);
    ::sigfillset(&all);
    ::posix_spawn_file_actions_init(&actions);
    ::posix_spawn_file_actions_adddup2(&actions, input.number(), STDIN_FILENO);
    for (const int output : {STDOUT_FILENO, STDERR_FILENO})
        ::posix_spawn_file_actions_addopen(&actions, output, "/dev/null", O_WRONLY, 0);
    ::posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    ::posix_spawnattr_init(&attributes);
    ::posix_spawnattr_setsigmask(&attributes, &none);
    ::posix_spawnattr_setsigdefault(&attributes, &all);
    ::posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK | POSIX_SPAWN_SETSIGDEF | POSIX_SPAWN_SETSID);

    // With its own number, a list of processes shows whose reader it is.
    std::string words[] = {program.toStdString(), std::to_string(::getpid())};
    char* const arguments[] = {words[0].data(), words[1].data(), nullptr};
    pid_t process = -1;
    if (::posix_spawn(&process, program.constData(), &actions, &attributes, arguments, readersEnvironment().data()) !=
        0)
        process = -1;
    ::posix_spawnattr_destroy(&attributes);
    ::posix_spawn_file_actions_destroy(&actions);
    return process;
}

reader::CDescriptor startProgram()
{
    auto [ours, theirs] = reader::connectedPair(SOCK_SEQPACKET);
    const pid_t process = spawn(QFile::encodeName(platform::programPath("picturereader")), theirs);
    theirs = {};
    if (process < 0)
        throw std::runtime_error("The program that reads such files cannot be started");
    char greeting[sizeof reader::kGreeting] = {};
    const ssize_t length =
        reader::untilDone([&, &ours = ours] { return ::recv(ours.number(), greeting, sizeof greeting, 0); });
    // It goes on in a process of its own.
    reader::untilDone([&] { return ::waitpid(process, nullptr, 0); });
    if (length <= 0)
        throw std::runtime_error("The system has no process for reading the file");
    if (std::memcmp(greeting, reader::kGreeting, sizeof greeting) != 0)
        throw std::runtime_error("The program that reads such files has been replaced. Please start Solvane again");
    return std::move(ours);
}

/// False when there is no program, or it has ended, as it does when it is idle.
bool handOver(const reader::CDescriptor& program, const reader::CDescriptor& channel)
{
    auto start = reader::EStart::Failed;
    if (!program || !reader::sendDescriptor(program, channel) || !reader::receive(program, &start, sizeof start))
        return false;
    if (start == reader::EStart::Failed)
        throw std::runtime_error("The system has no process for reading the file");
    return true;
}

} // namespace

reader::CDescriptor startReading(const reader::CDescriptor& file)
{
    static std::mutex s_mutex;
    // It is not closed at exit, when other threads may still read. The program ends with this one.
    static reader::CDescriptor& s_program = *new reader::CDescriptor;

    auto [ours, theirs] = reader::connectedPair(SOCK_STREAM);
    if (!ours)
        throw std::runtime_error("The system has no connection for reading the file");
    {
        const std::scoped_lock lock(s_mutex);
        if (!handOver(s_program, theirs)) {
            s_program = startProgram();
            if (!handOver(s_program, theirs))
                throw std::runtime_error("The program that reads such files has ended");
        }
    }
    // Only the new process gets the file. Whoever closes it may have to wait for its disk.
    reader::sendDescriptor(ours, file);
    return std::move(ours);
}

} // namespace codec
