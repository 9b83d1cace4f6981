/*
 * Checks the running of shell commands from a file in which a line with "-" follows each command.
 * run() takes the command's start, the position of its "-" and a folder to work in, and turns that
 * "-" into "+".
 */
#include "platform/CommandFile.h"

#include "support/Files.h"

#include <QFile>
#include <gtest/gtest.h>

#include <sys/stat.h>

TEST(CommandFile, MarksACommandHoweverItEnds)
{
    const test::CTemporaryFolder folder;
    platform::CCommandFile file(folder.path("commands"));
    const mode_t usual = ::umask(S_IRWXG | S_IRWXO);
    // These fail, look like an option, kill their own shell, kill its parent, or exceed the 128
    // KiB that Linux allows one argument. Each must still be marked, and run() must still return
    // true.
    for (const QByteArray& command :
         {QByteArray("printf '%s' \"a  b\\n\" > out; exit 3"), QByteArray("-x"), QByteArray("kill -9 $$"),
          QByteArray("kill -9 $PPID"), "true " + QByteArray(200'000, 'x')}) {
        SCOPED_TRACE(command.left(30).constData());
        ASSERT_TRUE(file.write(command + "\n-\nnext\n-\n"));
        EXPECT_TRUE(file.run(0, command.size() + 1, folder.path()));
        EXPECT_TRUE(file.text() == command + "\n+\nnext\n-\n");
    }
    ::umask(usual);
    EXPECT_EQ(test::contentsOf(folder.path("out")), "a  b\\n");
    // The umask of 077 set above must not reach the command, or others could not read its output.
    EXPECT_TRUE(QFile::permissions(folder.path("out")) & QFile::ReadOther);
}

TEST(CommandFile, MarksACommandOnceTheDiskHasWhatItDid)
{
    const test::CTemporaryFolder folder;
    const QByteArray command = "echo done > out";
    // In the place of the program that waits for the disk.
    ::chmod(folder.write("sync", "#!/bin/sh\ncat out commands > seen").toUtf8().constData(), S_IRWXU);
    const QByteArray programs = qgetenv("PATH");
    qputenv("PATH", folder.path().toUtf8() + ':' + programs);
    platform::CCommandFile file(folder.path("commands"));
    ASSERT_TRUE(file.write(command + "\n-\n"));
    EXPECT_TRUE(file.run(0, command.size() + 1, folder.path()));
    qputenv("PATH", programs);
    EXPECT_EQ(test::contentsOf(folder.path("seen")), "done\n" + command + "\n-\n");
    EXPECT_EQ(file.text(), command + "\n+\n");
}
