/*
 * Checks that this process outlives signals raised by failed writes, while the programs it starts
 * still die of them.
 */
#include "platform/StandardStreams.h"

#include <gtest/gtest.h>

#include <array>
#include <csignal>
#include <cstdlib>
#include <string>

#include <sys/wait.h>
#include <unistd.h>

TEST(StandardStreams, AWriteThatFailsEndsOnlyOtherPrograms)
{
    platform::outliveStandardStreams();
    std::array<int, 2> pipe{};
    ASSERT_EQ(::pipe(pipe.data()), 0);
    ::close(pipe[0]);
    // Without a reader, this write raises SIGPIPE, which by default would end the test.
    EXPECT_EQ(::write(pipe[1], "x", 1), -1);
    ::close(pipe[1]);

    for (const int signal : {SIGPIPE, SIGXFSZ}) {
        EXPECT_EQ(std::raise(signal), 0);
        // An ignored signal stays ignored in a started program, so the child must get the default
        // action back.
        const int status = std::system(("kill -" + std::to_string(signal) + " $$").c_str());
        EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == signal);
    }
}
