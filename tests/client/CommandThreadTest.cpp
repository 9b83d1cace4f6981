#include "client/CommandThread.h"

#include "support/Files.h"
#include "support/Wait.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace ZOR {
namespace {

class CommandThread : public testing::Test
{
protected:
    CommandThread() { EXPECT_EQ(::pipe(m_ends), 0); }

    ~CommandThread() override
    {
        ::close(m_ends[0]);
        closeInput();
    }

    int input() const { return m_ends[0]; }
    void type(const QByteArray& text) { EXPECT_EQ(::write(m_ends[1], text.data(), text.size()), text.size()); }
    void closeInput() { ::close(std::exchange(m_ends[1], -1)); }

private:
    int m_ends[2] = {-1, -1};
};

TEST_F(CommandThread, KeepsTheTypedLinesInOrderAfterTheInputHasEnded)
{
    CCommandThread reader(nullptr, input());
    reader.start();
    type("skipped\n\nhelp\r\n" + QByteArray(300, 'x') + "\nexit");
    closeInput();
    ASSERT_TRUE(reader.wait(60000));

    EXPECT_TRUE(reader.popCmd(nullptr));
    QStringList lines;
    for (QString line; reader.popCmd(&line);)
        lines << line;
    EXPECT_EQ(lines, QStringList({"help", QString(119, u'x'), "exit"}));
}

TEST_F(CommandThread, StopsWhileItWaitsForTheRestOfALine)
{
    CCommandThread reader(nullptr, input());
    reader.start();
    type("help\nhalf a li");
    ASSERT_TRUE(test::waitUntil([&] { return reader.popCmd(nullptr); }));

    reader.exit(0);
    EXPECT_TRUE(reader.wait(60000));
}

} // namespace
} // namespace ZOR
