/*
 * Records which steps CUndoHistory runs, as "-a" for undoing a and "+a" for redoing it. Adding a
 * step runs neither.
 */
#include "ui/adjust/UndoHistory.h"

#include <gtest/gtest.h>

#include <string>

namespace {

class UndoHistory : public testing::Test
{
protected:
    void add(char name, int kind = 0)
    {
        history.add({[=, this] { log += {'-', name}; }, [=, this] { log += {'+', name}; }, kind});
    }

    std::string log;
    CUndoHistory history;
};

} // namespace

// The result is true when nothing is left in that direction after the call: undoing b returns
// false because a remains, and undoing a returns true.
TEST_F(UndoHistory, ReportsEachEndAndForgetsTheRedoTailOnANewStep)
{
    EXPECT_TRUE(history.undo());
    EXPECT_TRUE(history.redo());
    add('a');
    add('b');
    EXPECT_FALSE(history.undo());
    add('c');
    EXPECT_TRUE(history.redo());
    EXPECT_FALSE(history.undo());
    EXPECT_TRUE(history.undo());
    EXPECT_FALSE(history.redo());
    EXPECT_TRUE(history.redo());
    EXPECT_EQ(log, "-b-c-a+a+c");
}

TEST_F(UndoHistory, CompactsOneKindAwayWithTheRedoTail)
{
    add('a', 1);
    add('b');
    add('c', 1);
    add('d');
    history.undo();
    // Drops a and c for their kind and d because it was undone, which leaves b alone.
    history.compact(1);
    EXPECT_TRUE(history.redo());
    EXPECT_TRUE(history.undo());
    EXPECT_EQ(log, "-d-b");
}
