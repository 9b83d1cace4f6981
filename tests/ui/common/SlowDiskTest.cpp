/*
 * Checks that slow_disk answers with nullopt, instead of hanging or failing, while `none` keeps
 * threads from starting.
 */
#include "ui/common/SlowDisk.h"

#include "support/NoThreads.h"
#include "support/Wait.h"

#include <gtest/gtest.h>

TEST(SlowDisk, GivesNoAnswerWhereNoThreadCanBeStarted)
{
    const auto question = [] { return 7; };
    QObject receiver;
    QList<std::optional<int>> taken;
    const auto take = [&](std::optional<int> answer) { taken << answer; };
    {
        const test::CNoThreads none;
        EXPECT_EQ(slow_disk::ask(question), std::nullopt);
        slow_disk::askAside(question, &receiver, take);
        // Even a failure is delivered later, from the event loop, so the caller never sees its
        // callback run inside askAside. The wait stays in this block so that the answer arrives
        // before threads work again.
        EXPECT_TRUE(taken.isEmpty()) << "within the call";
        ASSERT_TRUE(test::waitUntil([&] { return taken.size() == 1; }));
    }
    EXPECT_EQ(slow_disk::ask(question), 7);
    slow_disk::askAside(question, &receiver, take);
    ASSERT_TRUE(test::waitUntil([&] { return taken.size() == 2; }));
    EXPECT_EQ(taken, (QList<std::optional<int>>{std::nullopt, 7}));
}
