/*
 * Tests the separate processes that read camera files for the program. One process hands the files
 * out and others read them, so a damaged file can end a reader without ending the editor. The
 * tests find these processes through /proc, kill them, limit their memory or replace their
 * program, and then look at results and messages. Several wait until no reader is left, because
 * one that still runs would keep its old environment or program. The last test answers in a
 * reader's place with altered numbers.
 */
#include "codec/Inquiry.h"
#include "codec/MessageHandler.h"
#include "codec/PictureFile.h"
#include "codec/RawFile.h"
#include "codec/RawImageSource.h"
#include "platform/Folders.h"
#include "platform/SafeFile.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/Repeat.h"
#include "support/Wait.h"
#include "support/codec/PictureFiles.h"

#include <QCoreApplication>
#include <QDir>
#include <gtest/gtest.h>
#include <opencv2/core.hpp>

#include <atomic>
#include <csignal>
#include <random>
#include <thread>

#include <sys/resource.h>

namespace codec {
namespace {

/// The processes that read camera files for a program. The first one only hands the files out.
QList<int> readersOf(qint64 editor)
{
    QList<int> readers;
    // The kernel separates the words of a command line by zero bytes and ends it with one. The
    // zeros around the number keep 12 from matching 123, and comparing only the end leaves the
    // program's folder open.
    const QByteArray words = "picturereader" + QByteArray(1, 0) + QByteArray::number(editor) + '\0';
    for (const QString& process : QDir("/proc").entryList(QDir::Dirs)) {
        if (test::contentsOf("/proc/" + process + "/cmdline").endsWith(words))
            readers << process.toInt();
    }
    // Callers take the first as the process that hands out files and the last as one that reads.
    // This holds as long as process numbers rise.
    std::ranges::sort(readers);
    return readers;
}

class Reader : public testing::Test
{
protected:
    Reader()
    {
        // Messages are gathered here, so tests can compare the whole list.
        setMessageHandler([this](const QString&, const QString& text) { messages << text; });
    }
    ~Reader() override
    {
        // The handler refers to this object and has to go before it does. The program folder is
        // put back because a test points it elsewhere.
        setMessageHandler({});
        platform::setProgramFolder(programs);
    }

    /// Kills every process that reads for this one until `read` has failed.
    static bool failsWhenKilled(const std::function<bool()>& read)
    {
        // A reading can finish before the signal arrives, so one try may not be enough.
        constexpr int kMostTries = 100;
        std::atomic<bool> bDone = false;
        std::thread killer([&] {
            while (!bDone) {
                // With a single process there is only the one that hands out files, which is to
                // survive.
                if (const QList<int> readers = readersOf(QCoreApplication::applicationPid()); readers.size() > 1)
                    ::kill(readers.last(), SIGKILL);
            }
        });
        bool bFailed = false;
        for (int tries = 0; tries < kMostTries && !bFailed; ++tries)
            bFailed = !read();
        bDone = true;
        // The thread uses local variables by reference and must have ended before they go out of
        // scope.
        killer.join();
        return bFailed;
    }

    const QString programs = platform::programPath();
    test::CTemporaryFolder folder;
    QStringList messages;
};

TEST_F(Reader, ThatIsKilledCostsOnlyItsFile)
{
    const QString path = folder.write("a.dng", test::dngOf(test::gradient(1600, 1200)));
    // Three ways to the same file: a reduced preview, the usual preview and the full development.
    const std::function<bool()> readings[]{
        [&] { return bool(loadReducedPreview(path, 100)); },
        [&] { return bool(g_loadFDib(path, true)); },
        [&] { return RawImageSource().load(path, [](int) {}) == RawImageSource::Loaded; },
    };
    for (const auto& read : readings) {
        EXPECT_TRUE(read());
        EXPECT_TRUE(failsWhenKilled(read));
        // The tries stop at the first failure, so one message is expected, however many readings
        // succeeded before. Afterwards the same reading has to work again with a new process.
        EXPECT_EQ(messages, QStringList("The file has ended the process that read it"));
        messages.clear();
        EXPECT_TRUE(read());
    }
}

TEST_F(Reader, GivesAFileWithoutEndUp)
{
    // Its only entry says that a second directory lies a million bytes further. What is read there is a count of
    // four thousand million.
    const QByteArray header = "IIII" + QByteArray::fromHex("00776152 0C000000 01000000 00000000"
                                                           "10010000 04000000 00000000 00001000");
    EXPECT_FALSE(g_loadFDib(folder.write("a.iiq", header.leftJustified(64, 0)), true));
    // LibRaw 0.21 comes to an end by itself.
    messages.removeOne("Reading the file takes too long");
    EXPECT_EQ(messages, QStringList());
}

TEST_F(Reader, TakesNoMoreMemoryWhereThereAreManyProcessors)
{
    // A process takes over the environment when it starts, so an older reader would not see the
    // variable set next.
    ASSERT_TRUE(test::waitUntil([] { return readersOf(QCoreApplication::applicationPid()).isEmpty(); }));
    qputenv("OMP_NUM_THREADS", "64");
    const QString path = folder.write("a.dng", test::dngOf(test::gradient(64, 48)));
    EXPECT_EQ(RawImageSource().load(path, [](int) {}), RawImageSource::Loaded);
    qunsetenv("OMP_NUM_THREADS");
}

TEST_F(Reader, EndsBeforeTheEditorWhenMemoryRunsOutButNotBeforeEveryOtherProgram)
{
    CRawFile file(folder.write("a.dng", test::dngOf(test::gradient(64, 48))));
    ASSERT_TRUE(file.isCameraFile());
    const auto priorityOf = [](qint64 process) {
        return test::contentsOf(QString("/proc/%1/oom_score_adj").arg(process)).trimmed().toInt();
    };
    const qint64 self = QCoreApplication::applicationPid();
    // The kernel ends processes with a higher number first, and 1000 is the highest it accepts.
    // The reader thus goes 500 ahead of the editor.
    EXPECT_EQ(priorityOf(readersOf(self).last()), std::min(priorityOf(self) + 500, 1000));
}

TEST_F(Reader, ShowsNoThumbnailInPlaceOfAPictureThatTheMemoryIsTooSmallFor)
{
    const QString path = folder.write("a.dng", test::dngOf(test::gradient(4000, 3000), 1, test::gradient(160, 120)));
    // As long as it is open, the program stays.
    CRawFile file(path);
    ASSERT_TRUE(file.isCameraFile());
    // The limit is set on the process that hands out files, since processes started from it
    // inherit it.
    const int program = readersOf(QCoreApplication::applicationPid()).first();
    // Only the soft limit is lowered below. The hard one keeps its value, so that the old limit
    // can be restored without special rights.
    rlimit usual = {};
    ASSERT_EQ(::prlimit(program, RLIMIT_DATA, nullptr, &usual), 0);
    // The sensor's data fits.
    const rlimit little{100 << 20, usual.rlim_max};
    ::prlimit(program, RLIMIT_DATA, &little, nullptr);
    // The file does hold a thumbnail of 160 x 120, but showing that would hide that the photograph
    // failed.
    EXPECT_FALSE(g_loadFDib(path, true));
    ::prlimit(program, RLIMIT_DATA, &usual, nullptr);
    EXPECT_EQ(g_loadFDib(path, true).pixels().cols, 4000);
}

TEST_F(Reader, EndsWhenThereIsNothingToRead)
{
    const QString path = folder.write("a.dng", test::dngOf(test::gradient(64, 48)));
    auto file = std::make_unique<CRawFile>(path);
    ASSERT_TRUE(file->isCameraFile());
    const qint64 self = QCoreApplication::applicationPid();
    // The process that hands out files and the one that holds this file.
    EXPECT_EQ(readersOf(self).size(), 2);
    file.reset();
    EXPECT_TRUE(test::waitUntil([&] { return readersOf(self).isEmpty(); }));
    // A new request has to start the processes again after they have ended.
    EXPECT_TRUE(isRawFile(path));
}

TEST_F(Reader, EndsWithAnEditorThatIsKilledMeanwhile)
{
    constexpr const char* kNote = "SOLVANE_TEST_NOTE";
    const qint64 self = QCoreApplication::applicationPid();
    // The test runs itself a second time, and this branch is that second program. It leaves its
    // process number in the note, keeps readers busy and kills itself, so that no destructor can
    // tidy up.
    if (qEnvironmentVariableIsSet(kNote)) {
        EXPECT_TRUE(platform::writeFileSafely(qEnvironmentVariable(kNote), QByteArray::number(self)));
        const QString path = folder.write("a.dng", test::dngOf(test::gradient(1600, 1200)));
        std::thread([path] {
            for (;;)
                g_loadFDib(path, false);
        }).detach();
        // Waits until there is a reader besides the process that hands out files, so the kill
        // falls into its work.
        while (readersOf(self).size() < 2)
            ;
        ::raise(SIGKILL);
    }
    const QString note = folder.path("note");
    // The process number is spelled out because "self" would mean another process once the shell
    // runs the command. The variable is set for that command alone.
    const QString command = QString("%1=%2 /proc/%3/exe --gtest_filter=Reader.EndsWithAn*").arg(kNote, note).arg(self);
    // The second program dies by a signal, so success would mean that it never got that far.
    EXPECT_NE(std::system(qPrintable(command)), 0);
    const qint64 editor = test::contentsOf(note).toLongLong();
    ASSERT_GT(editor, 0);
    EXPECT_TRUE(test::waitUntil([&] { return readersOf(editor).isEmpty(); }));
}

TEST_F(Reader, ThatCannotBeHadRefusesTheFile)
{
    const QString path = folder.write("a.dng", test::dngOf(test::gradient(64, 48)));
    // Written without the right to run, so the first attempt cannot start it at all. Once it may
    // run, it writes an unexpected greeting to descriptor 0, where the reader has its connection.
    const QString program = folder.write("bin/picturereader", "#!/bin/sh\nprintf 'another build' >&0");
    const QString tiff = folder.write("a.tif", test::tiffOf(test::gradient(64, 48)).file());
    ASSERT_TRUE(test::waitUntil([] { return readersOf(QCoreApplication::applicationPid()).isEmpty(); }));
    platform::setProgramFolder(folder.path("bin"));
    EXPECT_FALSE(g_loadFDib(path, true));
    QFile::setPermissions(program, QFile::ReadOwner | QFile::ExeOwner);
    EXPECT_FALSE(g_loadFDib(path, true));
    // Throws instead of answering no, since without the reader nothing is known about the file.
    EXPECT_THROW(isRawFile(path), std::exception);
    // A TIFF is read without that program and must not suffer from its absence.
    EXPECT_TRUE(g_loadFDib(tiff, false));
    messages.removeDuplicates();
    EXPECT_EQ(messages,
              QStringList({"The program that reads such files cannot be started",
                           "The program that reads such files has been replaced. Please start Solvane again"}));
}

/// What one who has taken the reader over may say, from a whole answer on.
TEST_F(Reader, IsNotBelievedBlindly)
{
    constexpr int kRounds = 3000;
    // Starts from the same seed in each run, so a failing round can be repeated.
    std::minstd_rand random;
    for (int round = 0; round < kRounds; ++round) {
        auto [ours, theirs] = reader::connectedPair(SOCK_STREAM);
        // A consistent answer to begin with: 6 * 4 pixels of 3 bytes make 72, and the 100 bytes
        // sent later are more than that.
        reader::SAnswer answer{.width = 6, .height = 4, .channels = 3, .bits = 8, .bytes = 6 * 4 * 3};
        answer.isJpeg = round % 2;
        answer.storedBytes = 60;
        auto* const bytes = reinterpret_cast<char*>(&answer);
        // Zero, small counts and the edges of signed and unsigned 32-bit numbers. Read as a float,
        // the last is not a number.
        constexpr uint32_t kNumbers[]{0, 1, 2, 7, 0x7FFF'FFFF, 0x8000'0000, 0xFFFF'FFFF, 0x7FC0'0000};
        // Up to five aligned words are overwritten. In some rounds it is none, so sound answers
        // are tried too.
        for (int changes = int(random() % 6); changes > 0; --changes)
            std::memcpy(bytes + random() % (sizeof answer / 4) * 4, &kNumbers[random() % std::size(kNumbers)], 4);
        const QByteArray picture(100, char(random()));
        // Everything is sent before the file asks. The sending side is then shut down, so a
        // request for more bytes meets the end instead of waiting.
        ASSERT_TRUE(reader::send(theirs, &answer, sizeof answer) && reader::send(theirs, picture.data(), 100));
        ::shutdown(theirs.number(), SHUT_WR);
        CRawFile file(std::make_unique<CInquiry>(std::move(ours), 1000));
        try {
            // Halving the round first gives each of the four calls both values of isJpeg, which
            // changes from round to round.
            switch (round / 2 % 4) {
            case 0:
                file.embeddedPreview();
                break;
            case 1:
                file.developLinear();
                break;
            case 2:
                file.demosaic(reader::EDemosaic::Ahd, [] {});
                break;
            default:
                file.developedSize();
            }
        } catch (const SReaderLost&) {
        }
    }
}

} // namespace
} // namespace codec
