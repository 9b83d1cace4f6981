/*
 * Checks the command console from the text of a line to the answers of its targets. A line is
 * split into a command and named parameters, handed to the registered targets in turn, and the
 * answers come back keyed by target. SEcho returns the parameters it received as text, which makes
 * the splitting visible, and can stop the command from travelling on.
 */
#include "Probe.h"

#include "engine/console/Console.h"

namespace ZOR {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Answers with its parameters as "name=value|".
struct SEcho : ICmdTarget
{
    QVariant onCommand(const QString&, int count, const SCommandParam* params, bool* goOn, QVariant) override
    {
        QString text;
        for (const SCommandParam& param : std::span(params, count))
            text += param.name + '=' + param.value + '|';
        *goOn = passesOn;
        return text;
    }

    // Handed back through goOn; false keeps the command from reaching targets registered later.
    bool passesOn = true;
};

class Console : public testing::Test, public test::CTestEngine
{
protected:
    CConsole& console = *base().m_pConsole;
    SEcho first;
    SEcho second;
};

TEST_F(Console, SplitsALineIntoParameters)
{
    // Words before the first dash are dropped. A dash with a digit is a value when a parameter is
    // waiting for one, as in -y -5, but a name when none is, as in -5 x; -.5 is a name in either
    // place. Quotes count only at the start of a word: inside one they stay as text, and one left
    // open runs to the end of the line.
    const std::pair<const char*, const char*> cases[] = {
        {" \tcmd\r\n", ""},
        {"cmd junk -x 1 2 -y -5 -keep", "x=1 2|y=-5|keep=|"},
        {"cmd -a -.5", "a=|.5=|"},
        {"cmd -5 x", "5=x|"},
        {R"(cmd -a "two  words"next)", "a=two  words next|"},
        {R"(cmd -a in"side out")", R"(a=in"side out"|)"},
        {R"(cmd -a "" -b "never closed)", "a=|b=never closed|"},
        {"cmd - \"", "=|"},
    };
    console.registerCommand("cmd", {{}, &first});
    for (const auto& [line, parameters] : cases)
        EXPECT_EQ(console.exec(line).value(&first), QVariant(QString(parameters))) << line;
}

TEST_F(Console, DeliversToEveryTargetUntilOneStopsIt)
{
    EXPECT_TRUE(console.registerCommand("cmd", {{}, &first}));
    EXPECT_TRUE(console.registerCommand("cmd", {{}, &second}));
    // The same target cannot register twice for one command, and a command without a target is
    // refused.
    EXPECT_FALSE(console.registerCommand("cmd", {{}, &first}));
    EXPECT_FALSE(console.registerCommand("other", {}));

    EXPECT_EQ(console.exec("cmd").size(), 2);
    first.passesOn = false;
    EXPECT_THAT(console.exec("cmd").keys(), ElementsAre(&first));
    // Naming a target goes straight to it, even though first would stop the command on the usual
    // way.
    EXPECT_THAT(console.exec("cmd", &second).keys(), ElementsAre(&second));

    EXPECT_TRUE(console.unregisterCommand("cmd", &first));
    EXPECT_FALSE(console.unregisterCommand("cmd", &first));
    EXPECT_TRUE(console.unregisterCommand("cmd", &second));
    // Drops the lines of the earlier runs. What remains shows that an unknown command is reported
    // and a blank line passes in silence.
    log.clear();
    EXPECT_THAT(console.exec("cmd"), IsEmpty());
    EXPECT_THAT(console.exec(" \t"), IsEmpty());
    EXPECT_THAT(log.messages(), ElementsAre("Command 'cmd' not found!"));
}

TEST_F(Console, ListsItsCommands)
{
    QStringList names;
    EXPECT_TRUE(console.intelligentCommand("he", &names));
    EXPECT_THAT(names, ElementsAre("help"));

    // The %1 must reach the log as typed, not be taken for a placeholder of the message. The
    // console answers help itself, so its own address is the key.
    EXPECT_EQ(console.exec("help %1").value(&console), true);
    EXPECT_THAT(log.messages(), ElementsAre("Executing(0) 'help %1'...",
                                            "\r\n====== Command List =======\r\n\r\n  help\r\n  loglevel\r\n  exit\r\n"
                                            "\r\n===========================\r\n"));
}

TEST_F(Console, NamesTheCommandsLeftAtItsEnd)
{
    // The console is a temporary and ends with this statement, while render is still registered.
    // Its built-in commands are not reported.
    CConsole(&base()).registerCommand("render", {{}, &first});

    EXPECT_THAT(log.messages(), ElementsAre("Not Unregisted command(s):", "render"));
}

} // namespace
} // namespace ZOR
