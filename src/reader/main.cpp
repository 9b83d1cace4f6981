// The reader of camera and OpenEXR files; see Protocol.h. This process only waits for files, and makes a new one for
// each, so that none of them can harm the next.

#include "reader/CameraFile.h"
#include "reader/Channel.h"
#include "reader/Confinement.h"
#include "reader/ExrFile.h"
#include "reader/FileBuffer.h"
#include "reader/MemoryPriority.h"

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <ctime>
#include <new>

#include <fcntl.h>
#include <poll.h>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <sys/wait.h>

using namespace reader;

namespace {

/// Of the process for one file. Either the answer or the news that it takes too long is on its way, never both.
int g_iChannel = -1;
std::atomic_flag g_speaks;
std::atomic<int64_t> g_iSeconds = kSecondsForHeader;

void checkTime(int)
{
    // The signal may come a moment early.
    if ((std::clock() + CLOCKS_PER_SEC / 2) / CLOCKS_PER_SEC < g_iSeconds)
        return;
    const SAnswer answer{.outcome = EOutcome::TookTooLong};
    if (!g_speaks.test_and_set())
        ::send(g_iChannel, &answer, sizeof answer, MSG_NOSIGNAL);
    ::_exit(EXIT_FAILURE);
}

void tell(const CDescriptor& editor, const SAnswer& answer, const void* bytes)
{
    if (g_speaks.test_and_set())
        g_speaks.wait(true);
    if (!send(editor, &answer, sizeof answer) || !send(editor, bytes, answer.bytes))
        ::_exit(EXIT_SUCCESS);
    g_speaks.clear();
}

[[noreturn]] void serve(const CDescriptor& editor, pid_t starter)
{
    // The editor may end at any time, and then nobody wants to know.
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    if (::getppid() != starter)
        ::_exit(EXIT_SUCCESS);

    g_iChannel = editor.number();
    const CDescriptor picture = receiveDescriptor(editor);
    struct stat facts = {};
    ::fstat(picture.number(), &facts);
    const int64_t length = facts.st_size;
    CFileBuffer bytes(picture.number(), length);
    // The first question tells what kind of file it is.
    SQuestion question;
    if (!receive(editor, &question, sizeof question))
        ::_exit(EXIT_SUCCESS);
    const bool isExr = question.about >= EQuestion::ExrSize;
    const SLimits limits = isExr ? limitsForExr(length) : limitsForCameraFile(length);
    confineSelf(limits, checkTime);
    const Teller teller = [&](const SAnswer& answer, const void* bytes) { tell(editor, answer, bytes); };
    try {
        CCameraFile cameraFile(bytes, length);
        CExrFile exrFile(bytes, length, limits.memory);
        do {
            const int64_t seconds =
                isExr ? secondsForExr(length, exrFile.pixels()) : secondsForCameraFile(length, question.about);
            g_iSeconds = std::max<int64_t>(g_iSeconds, seconds);
            if (isExr)
                exrFile.answer(question, teller);
            else
                cameraFile.answer(question, teller);
        } while (receive(editor, &question, sizeof question));
    } catch (const std::bad_alloc&) {
        tell(editor, {.outcome = EOutcome::OutOfMemory}, nullptr);
    }
    ::_exit(EXIT_SUCCESS);
}

/// LibRaw asks for the time zone with each date. The C library must not look for it in a file then.
void rememberTimeZone()
{
    ::setenv("TZ", ":/etc/localtime", /*replace=*/0);
    ::tzset();
}

/// False when there has been nothing to read for a while.
bool awaitFile(const CDescriptor& editor)
{
    constexpr int kIdleMs = 2000;
    pollfd news{editor.number(), POLLIN, 0};
    while (::poll(&news, 1, kIdleMs) == 0) {
        const bool bReading = ::waitpid(-1, nullptr, WNOHANG) == 0;
        if (!bReading)
            return false;
    }
    return true;
}

} // namespace

/// The editor names its process.
int main(int, char** arguments)
{
    // Nobody has to wait for the process that stays.
    if (::fork() != 0)
        ::_exit(EXIT_SUCCESS);
    std::signal(SIGCHLD, SIG_IGN);
    rememberTimeZone();

    const CDescriptor editor(STDIN_FILENO);
    if (!send(editor, kGreeting, sizeof kGreeting))
        return EXIT_FAILURE;
    const pid_t self = ::getpid();
    while (awaitFile(editor)) {
        const CDescriptor channel = receiveDescriptor(editor);
        if (!channel)
            break;
        const pid_t process = ::fork();
        if (process == 0) {
            ::close(editor.number());
            yieldMemory(arguments[1]);
            // A crash costs one file, and is nothing to show the user or to keep.
            ::prctl(PR_SET_DUMPABLE, 0);
            serve(channel, self);
        }
        const EStart start = process > 0 ? EStart::Done : EStart::Failed;
        send(editor, &start, sizeof start);
    }
    return EXIT_SUCCESS;
}
