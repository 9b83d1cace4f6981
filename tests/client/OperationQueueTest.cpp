/*
 * Checks which waiting operations a queue gives up when newer ones are pushed behind them, and
 * that a thread blocked in take() wakes for a push and for a stop. An operation counts as running
 * from take() until finish(), so the tests pair the two calls.
 */
#include "client/pages/OperationQueue.h"

#include <QStringList>
#include <gtest/gtest.h>

#include <thread>

namespace ZOR {
namespace {

/// "a10" is the value 10 for algorithm a, droppable; "A10" is the same, not droppable.
SOperation operationOf(const QString& word)
{
    // Lower and upper case give the same algorithm number; the case decides just whether the
    // operation may be dropped.
    return {.algorithm = word[0].toLower().unicode(),
            .param = {.iValue = word.mid(1).toInt()},
            .bDropIfBusy = word[0].isLower()};
}

/// What runs when the first command is still running while the others are pushed.
std::string runOrder(const QString& pushed)
{
    COperationQueue queue;
    const QStringList words = pushed.split(' ');
    EXPECT_TRUE(queue.push(operationOf(words.first())));
    // Taken but not finished, the first command stays the running one during the pushes below.
    queue.take();
    for (const QString& word : words.mid(1))
        queue.push(operationOf(word));
    queue.finish();

    QStringList order{words.first()};
    for (; queue.isWorking(); queue.finish()) {
        const SOperation next = *queue.take();
        const QChar name(next.algorithm);
        order << (next.bDropIfBusy ? name : name.toUpper()) + QString::number(next.param.iValue);
    }
    return order.join(' ').toStdString();
}

TEST(OperationQueue, DropsOnlyWhatANewerValueOfTheSameAlgorithmMakesPointless)
{
    // In "a1 a2 a3 a4", a1 runs and a4 replaces a2 and a3. In "a10 a11 a10" the last value
    // replaces a11 and then equals the running one, so nothing is left to do. Another algorithm in
    // between, as b1, keeps both sides.
    const std::pair<const char*, const char*> cases[] = {
        {"a1 a2 a3 a4", "a1 a4"},       {"a1 a2 b1 b2", "a1 a2 b2"},    {"a1 a2 A3", "a1 a2 A3"},
        {"a1 a2 S0 a3", "a1 a2 S0 a3"}, {"A1 A2 A2", "A1 A2 A2"},       {"a10 a10", "a10"},
        {"a10 a11 a10", "a10"},         {"a10 A11 a10", "a10 A11 a10"}, {"a10 a11 b1 a10", "a10 a11 b1 a10"},
    };
    for (const auto& [pushed, run] : cases)
        EXPECT_EQ(runOrder(pushed), run) << pushed;
}

TEST(OperationQueue, RunsARepeatThatIsPushedAfterTheFirstHasFinished)
{
    COperationQueue queue;
    queue.push(operationOf("a1"));
    queue.take();
    queue.finish();

    EXPECT_TRUE(queue.push(operationOf("a1")));
    EXPECT_TRUE(queue.isWorking());
}

TEST(OperationQueue, NeverSleepsThroughAPushOrAStop)
{
    for (int round = 0; round < 200; ++round) {
        COperationQueue queue;
        std::atomic<int> last = -1;
        std::jthread worker([&] {
            for (; const auto operation = queue.take(); queue.finish()) {
                last = operation->param.iValue;
                last.notify_one();
            }
        });
        for (int value = 0; value < 20; ++value)
            queue.push(operationOf(QString("a%1").arg(value)));
        // The worker may skip values, but 19 is the newest and has to arrive.
        for (int seen = last; seen != 19; seen = last)
            last.wait(seen);
        // Without the stop, the worker would wait in take() and its destructor would join forever.
        queue.stop();
    }
}

} // namespace
} // namespace ZOR
