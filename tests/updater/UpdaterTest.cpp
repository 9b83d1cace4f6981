/*
 * Runs the updater against a fake server and a temporary installation and checks both its closing
 * message and the files it leaves. A test first configures the installation and publishes a list
 * and packets with their signatures, then replaces some of them to cause a fault. outcome() runs
 * the updater inside the test process and clicks its message away. Tests about killing, replacing
 * or detaching the program start a copy of the built updater instead. Files are compared before
 * and after where a failure must change nothing.
 */
#include "updater/BegingUpdater.h"

#include "PacketBuilder.h"
#include "net/Deliveries.h"
#include "net/VersionFile.h"
#include "platform/FolderLock.h"
#include "platform/Folders.h"
#include "platform/Settings.h"
#include "support/FullDisk.h"
#include "support/Wait.h"
#include "support/net/FakeServer.h"
#include "support/net/Installation.h"
#include "updater/UpdateInformationDlg.h"

#include <QApplication>
#include <QDirIterator>
#include <QLabel>
#include <QProcess>
#include <QPushButton>
#include <QTest>
#include <QTimer>
#include <gtest/gtest.h>

#include <csignal>
#include <map>

#include <sys/stat.h>
#include <unistd.h>

namespace {

using namespace test;

// The version numbers that the packets for 1.0.1 and 1.0.2 carry in their headers.
constexpr uint32_t kFirst = 0x01000001;
constexpr uint32_t kSecond = 0x01000002;
const QString kSucceeded = "The update succeeded.";
const QString kFailed = "The update failed.";
const QString kLatest = "This is already the latest version.";

/// Version 1.0.0, and a server that offers 1.0.1 and 1.0.2.
class Updater : public testing::Test
{
protected:
    Updater()
    {
        configure("1.0.0", signer.publicKey());
        installation.write("data", "0123456789");
        publish("/list", firstLine() + secondLine());
        publish("/one", packet(kFirst, addRecord("first", "1")));
        publish("/two", packet(kSecond, {}));
    }

    QByteArray firstLine() const { return "1.0.1 " + server.url("/one") + '\n'; }
    QByteArray secondLine() const { return "1.0.2 " + server.url("/two") + '\n'; }

    QByteArray settings(const QByteArray& version, const QByteArray& key) const
    {
        return "Version=" + version + "\nUpdateURL=" + server.url("/list") + "\nUpdateKey=" + key;
    }

    void configure(const QByteArray& version, const QByteArray& key) { installation.configure(settings(version, key)); }

    void serve(const QByteArray& path, const SHttpReply& reply)
    {
        const std::lock_guard lock(mutex);
        replies[path] = reply;
    }

    // Replaces both the reply and its signature. Calling serve() afterwards changes only one of
    // them, which is how the tests make the two disagree.
    void publish(const QByteArray& path, const QByteArray& bytes)
    {
        serve(path, httpReply(bytes));
        serve(path + ".sig", httpReply(signer.sign(bytes)));
    }

    /// Runs the updater and returns what its message box says. `meanwhile` is offered the progress window.
    static QString outcome(const std::function<void(QWidget*)>& meanwhile = {})
    {
        QString words;
        QTimer watch;
        // runUpdater() returns only when the update is over, so the timer has to act from within
        // its event loop. Every 5 ms it reads and confirms the message box, or passes any other
        // window to the callback, which may therefore be called many times.
        QObject::connect(&watch, &QTimer::timeout, [&] {
            for (QWidget* window : QApplication::topLevelWidgets()) {
                if (qobject_cast<CUpdateInformationDlg*>(window)) {
                    words = window->findChild<QLabel*>("noteImageLabel")->text();
                    QTest::mouseClick(window->findChild<QPushButton*>("ok_btn"), Qt::LeftButton);
                } else if (meanwhile) {
                    meanwhile(window);
                }
            }
        });
        watch.start(5);
        runUpdater();
        return words;
    }

    /// Every file but the downloads and the lock.
    std::map<QString, QByteArray> files() const
    {
        std::map<QString, QByteArray> found;
        for (QDirIterator entry(installation.path(), QDir::Files, QDirIterator::Subdirectories); entry.hasNext();) {
            if (const QString path = entry.next(); !path.contains("/download/") && !path.endsWith("/update.lock"))
                found[path] = contentsOf(path);
        }
        return found;
    }

    void expectFailureWithNothingChanged() const
    {
        // Taken after the test has prepared its fault, so only what the updater itself does counts
        // as a change.
        const auto before = files();
        EXPECT_EQ(outcome(), kFailed);
        EXPECT_EQ(files(), before);
    }

    QByteArray file(const QString& name) const { return contentsOf(installation.path(name)); }

    // Members are built in this order, so the path is read before the installation is set up.
    const QString stagedProgram = platform::programPath("update");
    const CInstallation installation;
    const CSigner signer;
    std::mutex mutex;
    std::map<QByteArray, SHttpReply> replies;
    // Comes last because its handler uses the mutex and the replies, which must outlive it. Paths
    // that were never served get a 404.
    const CFakeServer server{[this](const SHttpRequest& request) {
        const std::lock_guard lock(mutex);
        return replies.contains(request.target) ? replies[request.target] : httpReply("", "404 Not Found");
    }};
};

TEST_F(Updater, TheRealProgramAppliesBothKindsOfPacketAndReplacesItself)
{
    ASSERT_TRUE(QFile::copy(stagedProgram, installation.path("bin/update")));
    installation.write("bin/old.dat", "x");
    // Mixes both kinds of line end, a DOS command and a line of more than 600 characters.
    const QByteArray script = "del old.dat\r\necho model " + QByteArray(600, 'x') + " >> log\n";
    publish("/one", packet(kFirst, addRecord("a/b/c.txt", "new") + addRecord("bin/Special.bat", script) +
                                       addRecord("bin/update", "next") + addRecord("a;touch b/x", "")));
    // Each skip counts from the end of the previous chunk. "ab" lands at 4 and "c" at 6, then 5
    // more bytes lead from 7 to 12, beyond the ten bytes of the file, so 10 and 11 become zeros
    // and "z" makes the length 13.
    publish("/two",
            packet(kSecond, modifyRecord("data", chunk(4, "ab") + chunk(0, "c") + chunk(5, "z")), ECompression::Lzo));
    platform::CSettings().setValue(platform::setting::kNeedUpdate, true);

    QProcess program;
    // Takes all rights from group and others in the child, so the checks below show that installed
    // files are readable regardless of the caller's mask.
    program.setChildProcessModifier([] { ::umask(S_IRWXG | S_IRWXO); });
    program.start(installation.path("bin/update"), {});
    // The cleared setting marks the end of the work. Nobody clicks the closing message here, so
    // the process is killed.
    EXPECT_TRUE(waitUntil([] { return !platform::CSettings().value(platform::setting::kNeedUpdate).toBool(); }));
    program.kill();
    program.waitForFinished();

    EXPECT_EQ(file("a/b/c.txt"), "new");
    EXPECT_TRUE(QFile::permissions(installation.path("a/b/c.txt")) & QFile::ReadOther);
    EXPECT_TRUE(QFile::permissions(installation.path("a/b")) & QFile::ExeOther);
    EXPECT_EQ(file("data"), QByteArray("0123abc789\0\0z", 13));
    EXPECT_EQ(file("bin/log"), "model " + QByteArray(600, 'x') + "\n");
    EXPECT_EQ(file("bin/update"), "next");
    EXPECT_TRUE(QFileInfo(installation.path("bin/update")).isExecutable());
    // Neither the script nor old.dat nor a temporary copy of the updater may remain.
    EXPECT_EQ(QDir(installation.path("bin")).entryList(QDir::Files), QStringList({"log", "update"}));
}

TEST_F(Updater, KnowsItsInstallationWhenItWasReplacedWhileItStarted)
{
    ASSERT_TRUE(QFile::copy(stagedProgram, installation.path("bin/update")));
    QProcess program;
    program.setWorkingDirectory(installation.path());
    // The shell keeps the program open as descriptor 3, deletes it and runs it from there, so the
    // path of the running program no longer names an existing file.
    program.start("/bin/sh", {"-c", "exec 3<bin/update; rm bin/update; exec /proc/self/fd/3"});
    EXPECT_TRUE(waitUntil([this] { return file("first") == "1"; }, 10'000));
    program.kill();
    program.waitForFinished();
}

TEST_F(Updater, SaysHowItEnded)
{
    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_FALSE(platform::CSettings().contains(platform::setting::kNeedUpdate));
    configure("1.0.2", signer.publicKey());
    EXPECT_EQ(outcome(), kLatest);

    // Cutting 8 bytes leaves "1.0.1 a", which reads like a whole list with nothing newer than
    // 1.0.2. Only the length announced in the header shows that something is lacking, and the
    // result must not be "already the latest".
    serve("/list", {httpReply("1.0.1 a 1.0.3 b").bytes.chopped(8)});
    const size_t before = server.requests().size();
    EXPECT_EQ(outcome(), kFailed);
    EXPECT_EQ(server.requests().size(), before + 4);
    installation.configure("Version=1.0.0\nUpdateURL=");
    EXPECT_EQ(outcome(), kFailed);
}

TEST_F(Updater, ActsOnNoListUnlessItIsOursWholeAndInOrder)
{
    const QByteArray one = firstLine();
    const QByteArray two = secondLine();
    const QByteArray portal = "<html><body>Please sign in</body></html>";
    // Where only the list is served anew, the signature of the good list stays and no longer fits.
    // The cases marked as signed pass that check, and have to fail on the order or the form of the
    // list.
    const std::map<std::string, std::function<void()>> faults{
        {"a line skipped", [&] { serve("/list", httpReply(two)); }},
        {"every line skipped", [&] { serve("/list", httpReply("")); }},
        {"swapped", [&] { serve("/list", httpReply(two + one)); }},
        {"swapped and signed", [&] { publish("/list", two + one); }},
        {"repeated and signed", [&] { publish("/list", one + one + one + two); }},
        {"unsigned", [&] { serve("/list.sig", httpReply("", "404 Not Found")); }},
        {"another key", [&] { serve("/list.sig", httpReply(CSigner().sign(one + two))); }},
        {"a signed packet", [&] { publish("/list", packet(kFirst, {})); }},
        {"cut in the header", [&] { serve("/list", {"HTTP/1.1 200 OK\r\nContent-Le"}); }},
        {"cut between chunks",
         [&] {
             // Removes the closing chunk of five bytes. Both lines have arrived whole, but the
             // reply never said that it was complete.
             serve("/list", {chunkedReply({one, two}).bytes.chopped(5)});
         }},
        {"a portal's page", [&] { serve("/list", httpReply(portal)); }}};
    for (const auto& [name, spoil] : faults) {
        SCOPED_TRACE(name);
        publish("/list", one + two);
        spoil();
        expectFailureWithNothingChanged();
    }
    // No packet was even fetched for any of these lists.
    EXPECT_FALSE(QFile::exists(installation.path("download")));

    publish("/list", one + two);
    // Splits the first version number between two chunks, which a valid reply may do.
    serve("/list", chunkedReply({one.left(3), one.mid(3) + two}));
    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_EQ(file("first"), "1");
}

TEST_F(Updater, StoresAPacketInItsFolderWhateverItsName)
{
    const QByteArray bytes = packet(kFirst, {});
    // Qt takes a path that begins with a colon for a built-in resource, so the name must be joined
    // to its folder before it is opened.
    publish("/:x", bytes);
    publish("/list", "1.0.1 " + server.url("/:x"));
    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_EQ(file("download/:x"), bytes);
}

TEST_F(Updater, AppliesNothingUnlessEveryPacketIsOursAndWhole)
{
    const QByteArray good = packet(kSecond, addRecord("second", "2"));
    // The packet for 1.0.1 is good in every case and still must not be applied. The last two cases
    // carry valid signatures: one has the wrong version in its header, the other claims almost 4
    // GiB at offset 8, where the uncompressed size follows the tag and the version.
    const std::map<std::string, std::function<void()>> faults{
        {"tampered", [&] { serve("/two", httpReply(packet(kSecond, addRecord("second", "evil")))); }},
        {"unsigned", [&] { serve("/two.sig", httpReply("", "404 Not Found")); }},
        {"another key", [&] { serve("/two.sig", httpReply(CSigner().sign(good))); }},
        {"no key", [&] { configure("1.0.0", ""); }},
        {"truncated", [&] { serve("/two", {httpReply(good).bytes.chopped(3)}); }},
        {"an older packet", [&] { publish("/two", packet(kFirst, {})); }},
        {"oversized", [&] { publish("/two", QByteArray(good).replace(8, 4, littleEndian(0xFFFFFFF0))); }}};
    for (const auto& [name, spoil] : faults) {
        SCOPED_TRACE(name);
        configure("1.0.0", signer.publicKey());
        publish("/two", good);
        spoil();
        expectFailureWithNothingChanged();
    }
}

TEST_F(Updater, RefusesAMalformedPacketBeforeAnyWrite)
{
    const CTemporaryFolder outside;
    QFile::link(outside.path(), installation.path("door"));
    QFile::link(outside.path("missing"), installation.path("dangling"));
    // The first six names lead out of the installation, through a link, or to a resource. The
    // others break the tag, a count, the data or a chunk. In the chopped "data" record, the four
    // zero bytes that end a packet would pass for the missing contents and leave the packet
    // without an end.
    for (const QByteArray& record :
         {addRecord("../x", ""), addRecord("a/../../x", ""), addRecord(outside.path("x").toUtf8(), ""),
          addRecord("./:x", ""), addRecord("door/x", ""), addRecord("dangling", ""),
          addRecord("x", "").replace(0, 4, "WHAT"), addRecord("x", "").chopped(4) + littleEndian(0xFFFFFFFC),
          addRecord("x", "data").chopped(4), modifyRecord("data", chunk(0xFFFFFFFF, "x")),
          modifyRecord("data", chunk(0, "xy").chopped(1))}) {
        SCOPED_TRACE(record.toPercentEncoding().data());
        // The valid record in front shows that the whole packet is checked before its first file
        // is written.
        publish("/one", packet(kFirst, addRecord("first", "1") + record));
        expectFailureWithNothingChanged();
    }
    EXPECT_TRUE(QDir(outside.path()).isEmpty());
}

TEST_F(Updater, RunsNoScriptOfAPacketThatFailedHalfWay)
{
    // The packet fails at the file that doesn't exist, after its script was already read. The next
    // run succeeds with another packet and must not pick that script up.
    publish("/two", packet(kSecond, addRecord("bin/Special.bat", "echo > ran") + modifyRecord("missing", {})));
    EXPECT_EQ(outcome(), kFailed);
    EXPECT_EQ(file("first"), "1");

    publish("/two", packet(kSecond, {}));
    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_FALSE(QFile::exists(installation.path("bin/ran")));
}

TEST_F(Updater, FinishesAnInterruptedPacketOnTheNextTry)
{
    // The padding makes the version file larger than the editor, so that a disk can have room for
    // one and not for the other.
    const QByteArray raised = "[Main]\n" + settings("1.0.2", signer.publicKey()) + QByteArray(200'000, '\n');
    const QByteArray editor(100'000, 'e');
    publish("/two", packet(kSecond, addRecord("./config//version.cfg", raised) + modifyRecord("data", chunk(4, "ab")) +
                                        addRecord("bin/tmp.app", "next") + addRecord("bin/editor", editor)));
    // Expects the version to stay at 1.0.0, so that the next run takes the packet again, and the
    // new updater not to be put in place before its packet is whole.
    const auto expectAnotherTry = [&](const char* obstacle) {
        EXPECT_EQ(outcome(), kFailed) << obstacle;
        EXPECT_EQ(net::get_setting("Version"), "1.0.0") << obstacle;
        // As the editor does when it is started in between.
        EXPECT_TRUE(net::finishUpdate()) << obstacle;
        EXPECT_EQ(file("bin/update"), "") << obstacle;
    };

    const QString commands = installation.path("update.todo");
    // A folder with this name keeps the updater from writing its file there.
    ASSERT_TRUE(QDir().mkdir(commands));
    EXPECT_EQ(outcome(), kFailed);
    EXPECT_EQ(net::get_setting("Version"), "1.0.0");
    QDir().rmdir(commands);
    // 50,000 bytes are too few for the editor's 100,000. 150,000 hold the editor but not the
    // version file, which comes first in the packet and yet must not take effect before the rest.
    for (const auto& [room, obstacle] :
         {std::pair{50'000, "the editor is too large"}, {150'000, "the version file is too large"}}) {
        const CFullDisk disk(room);
        expectAnotherTry(obstacle);
    }

    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_EQ(outcome(), kLatest);
    // Compared as a truth value, so that a failure doesn't print 100,000 bytes.
    EXPECT_TRUE(file("bin/editor") == editor);
    // Chunks overwrite at fixed positions, so applying the packet again after the failed tries
    // gives the same bytes.
    EXPECT_EQ(file("data"), "0123ab6789");
    EXPECT_EQ(file("bin/update"), "next");
}

TEST_F(Updater, LeavesTheNewestUpdaterHoweverItWasSent)
{
    publish("/one", packet(kFirst, addRecord("bin/tmp.app", "first")));
    publish("/two", packet(kSecond, addRecord("bin/update", "second")));
    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_EQ(file("bin/update"), "second");

    // Left by an update that was interrupted.
    installation.write("bin/tmp.app", "interrupted");
    // Passes the version file as it is on disk, so the leftover counts as belonging to a complete
    // packet. The version is still 1.0.0, so both packets follow and "second" must win over the
    // leftover.
    ASSERT_TRUE(net::leaveToFinish({.hasUpdater = true}, file("config/version.cfg")));
    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_EQ(file("bin/update"), "second");
}

/// The second line of the script waits for the file "go", and tells the process that will mark its end and its own.
class InterruptedScript : public Updater
{
protected:
    InterruptedScript()
    {
        publish("/one", packet(kFirst, addRecord("config/version.cfg", "[Main]\n" + settings("1.0.1", key)) +
                                           addRecord("bin/Special.bat", kScript)));
        publish("/list", firstLine());
        EXPECT_TRUE(QFile::copy(stagedProgram, installation.path("bin/update")));
    }

    /// Returns once the second line has begun.
    void start(QProcess& program, const QString& command = "exec bin/update") const
    {
        program.setWorkingDirectory(installation.path());
        // Makes the program the leader of its own session and process group, so that a signal to
        // the negative process id reaches the group.
        program.setChildProcessModifier([] { ::setsid(); });
        program.start("/bin/sh", {"-c", command});
        EXPECT_TRUE(waitUntil([this] { return file("bin/log").endsWith("two "); }));
    }

    void letGo() const { installation.write("bin/go", ""); }

    static constexpr const char* kScript =
        "echo one >> log\necho $PPID $$ > shells; printf 'two ' >> log; while [ ! -f go ]; do sleep 0.05; "
        "done; echo ended >> log\necho three >> log\n";
    const QByteArray key = signer.publicKey();
};

TEST_F(InterruptedScript, GoesOnWithTheLineThatWasKilledWithoutTheServer)
{
    QProcess program;
    start(program);
    program.kill();
    program.waitForFinished();
    for (const QByteArray& shell : file("bin/shells").simplified().split(' ')) {
        // toInt() gives 0 for text that is no number, and kill() with 0 would hit the test's own
        // process group.
        ASSERT_GT(shell.toInt(), 1);
        EXPECT_EQ(::kill(shell.toInt(), SIGKILL), 0);
    }
    letGo();
    serve("/list", httpReply("", "503 Unavailable"));
    EXPECT_EQ(outcome(), kFailed);
    // The interrupted line starts again from its beginning, hence "two" twice, while the finished
    // first line isn't repeated. The second run finds nothing left to do.
    EXPECT_EQ(file("bin/log"), "one\ntwo two ended\nthree\n");
    EXPECT_EQ(outcome(), kFailed);
    EXPECT_EQ(file("bin/log"), "one\ntwo two ended\nthree\n");
}

TEST_F(InterruptedScript, AwaitsALineThatHasOutlivedItsProgram)
{
    QProcess program;
    start(program);
    ::kill(-pid_t(program.processId()), SIGKILL);
    program.waitForFinished();
    bool hasWaited = false;
    // Releases the line only once the new updater shows its window, so the updater has to wait for
    // it. The flag keeps later ticks from writing the file again.
    EXPECT_EQ(outcome([&](QWidget*) {
                  if (!std::exchange(hasWaited, true))
                      letGo();
              }),
              kLatest);
    // A single "two" shows that the running line was awaited and not started a second time.
    EXPECT_EQ(file("bin/log"), "one\ntwo ended\nthree\n");
}

TEST_F(InterruptedScript, OutlivesALostConnectionWhenRunAsDocumented)
{
    // Takes the text between the first pair of fences, so the command that is tested is the one in
    // the documentation.
    const QString recipe = QString::fromUtf8(contentsOf(SOLVANE_SOURCE "/docs/updates.md")).section("```", 1, 1);
    ASSERT_TRUE(recipe.startsWith("sh\n"));
    QProcess program;
    start(program, recipe.mid(2));
    const auto session = pid_t(program.processId());
    ::kill(-session, SIGHUP);
    program.waitForFinished();
    letGo();
    // Signal 0 only asks whether the group still has a process; the log is complete when it has
    // none.
    EXPECT_TRUE(waitUntil([&] { return ::kill(-session, 0) != 0; }));
    EXPECT_EQ(file("bin/log"), "one\ntwo ended\nthree\n");
    EXPECT_EQ(net::get_setting("Version"), "1.0.1");
}

TEST_F(Updater, RunsNothingThatNoPacketHasLeftWhole)
{
    installation.write("bin/Special.bat", "echo stray >> log");
    // The text differs from the version file on disk, so the script counts as left by an
    // unfinished packet. Both scripts write to the same log, and its absence clears both.
    ASSERT_TRUE(net::leaveToFinish({.script = "echo early >> log"}, "the version file of a packet that was cut short"));
    EXPECT_EQ(outcome(), kSucceeded);
    EXPECT_FALSE(QFile::exists(installation.path("bin/log")));
}

TEST_F(Updater, RunsOnceAtATimeAndSaysSo)
{
    {
        // Held only within this block, so the run after it finds the folder free.
        const platform::CFolderLock other(installation.path());
        EXPECT_EQ(outcome(), "Another update is running.");
        EXPECT_TRUE(server.requests().empty());
    }
    EXPECT_EQ(outcome(), kSucceeded);
}

TEST_F(Updater, TakesTheButtonEscapeAndACloseAsACancel)
{
    // Promises 100 bytes and brings 4, so the download can't complete before the window is
    // cancelled. The first packet is already available by then and must not be applied.
    serve("/two", {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf", true});
    const std::function<void(QWidget*)> ways[] = {
        [](QWidget* window) { QTest::mouseClick(window->findChild<QPushButton*>("pushButton"), Qt::LeftButton); },
        [](QWidget* window) { QTest::keyClick(window, Qt::Key_Escape); }, [](QWidget* window) { window->close(); }};
    const auto before = files();
    for (const auto& cancel : ways)
        EXPECT_EQ(outcome(cancel), "The update was cancelled.");
    EXPECT_EQ(files(), before);
}

} // namespace
