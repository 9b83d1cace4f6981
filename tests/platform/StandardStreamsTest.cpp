#include "platform/StandardStreams.h"

#include <gtest/gtest.h>

#include <array>
#include <csignal>
#include <cstdlib>

#include <sys/wait.h>
#include <unistd.h>

TEST(StandardStreams, WritingToAReaderThatEndedFailsButEndsOnlyOtherPrograms)
{
    platform::outliveStandardStreams();
    std::array<int, 2> pipe{};
    ASSERT_EQ(::pipe(pipe.data()), 0);
    ::close(pipe[0]);
    EXPECT_EQ(::write(pipe[1], "x", 1), -1);
    ::close(pipe[1]);

    const int status = std::system("kill -PIPE $$");
    EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGPIPE);
}
