#include "platform/StandardStreams.h"

#include <csignal>
#include <initializer_list>

#include <fcntl.h>
#include <unistd.h>

namespace platform {

void outliveStandardStreams()
{
    // Unlike ignored signals, handlers are not inherited.
    for (const int writeFailed : {SIGPIPE, SIGXFSZ})
        std::signal(writeFailed, [](int) {});

    // The next file to be opened would take the place of a closed stream, and messages would be written into it.
    int descriptor = 0;
    do
        descriptor = ::open("/dev/null", O_RDWR);
    while (descriptor >= 0 && descriptor <= STDERR_FILENO);
    if (descriptor >= 0)
        ::close(descriptor);
}

} // namespace platform
