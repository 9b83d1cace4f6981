/*
 * Takes the place of the render server on a local socket and checks how a merge job talks to it.
 * Messages go over the socket, while pixels travel in cache files or shared memory. A test listens
 * before it starts the job, because a job that reaches no server merges by itself; it then awaits
 * the request, puts the pixels in place and replies. The outcome arrives through the inbox and is
 * kept in the fixture.
 */
#include "client/SharedPictures.h"
#include "client/WorkerInbox.h"
#include "client/jobs/RenderServerLink.h"
#include "client/jobs/TMOThread.h"
#include "platform/Folders.h"
#include "support/Brackets.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/Pictures.h"
#include "support/Wait.h"

#include <QDataStream>
#include <QDir>
#include <QLocalServer>
#include <QSharedMemory>
#include <gtest/gtest.h>

#include <unistd.h>

namespace ZOR {
namespace {

using namespace renderserver;

// Puts the length of the body in front of it as four bytes, not counting those four. A single int
// thus becomes eight bytes: the length 4 and the value.
template <typename... Fields>
QByteArray framed(const Fields&... fields)
{
    QByteArray body;
    QDataStream bodyStream(&body, QIODevice::WriteOnly);
    // The version decides how strings and numbers are laid out, so the expected bytes do not
    // depend on the Qt in use.
    bodyStream.setVersion(12);
    (bodyStream << ... << fields);
    QByteArray size;
    QDataStream(&size, QIODevice::WriteOnly) << static_cast<qint32>(body.size());
    return size + body;
}

// Copies the pixels in one run from the first row on, so the picture must be continuous, without
// gaps between rows.
QByteArray bytesOf(const cv::Mat& picture)
{
    return {picture.ptr<char>(), static_cast<qsizetype>(picture.total() * picture.elemSize())};
}

/// A merge job for two exposures of 64 x 32, with this test in the place of the server.
class RenderServer : public testing::Test
{
protected:
    RenderServer()
    {
        // The socket and the key of the shared memory lie in the temporary folder.
        qputenv("TMPDIR", QFile::encodeName(m_temporary.path()));
        QObject::connect(&inbox, &CWorkerInbox::logged, [this](const QString& text, int, int channel) {
            progress << QString("%1:%2").arg(channel).arg(text);
        });
    }

    ~RenderServer() override { m_oldTemporary.isEmpty() ? qunsetenv("TMPDIR") : qputenv("TMPDIR", m_oldTemporary); }

    void startJob()
    {
        // The old job has to be gone before the pictures it works on are cleared.
        job.reset();
        result.reset();
        pictures.clear();
        for (const cv::Mat& exposure : exposures)
            pictures.source.full.addImage(pixel::copyToImage(exposure));
        restartJob();
    }

    // Starts a job on the pictures as they are. Unlike startJob() it leaves the merged picture of
    // the previous job in place, so the next one need not merge again.
    void restartJob()
    {
        job = makeWorker<CTMOThread>(true);
        job->init({.path = "a;b", .align = true, .cmdId = kCmdMerge}, pictures.source.full, pictures.merged.full);
        inbox.start(*job, [this](const SWorkerResult& finished) { result = finished; });
    }

    QByteArray awaitRequest()
    {
        EXPECT_TRUE(test::waitUntil([&] { return server.hasPendingConnections(); }));
        socket = server.nextPendingConnection();
        EXPECT_TRUE(test::waitUntil([&] { return socket->bytesAvailable() > 0; }));
        return socket->readAll();
    }

    bool succeeds()
    {
        EXPECT_TRUE(test::waitUntil([&] { return result.has_value(); }));
        return result && result->outcome.ok() && result->picture;
    }

    static void writeCache(const char* name, const QByteArray& bytes)
    {
        QFile file(platform::cachePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(bytes);
    }

    /// A result of 8 x 4 and a merged picture of 4 x 2, with the sizes that are claimed for them.
    static QByteArray resultMessage(int resultBytes = 96, int height = 4, int mergedBytes = 96, int mergedHeight = 2)
    {
        // The default sizes fit the sides: 8 x 4 x 3 bytes are 96, and 4 x 2 pixels of three
        // floats are 96 as well. A test passes other numbers to break one of these relations.
        return framed(QString("update_tom_result"), 0, resultBytes, 8, height, mergedBytes, 4, mergedHeight, 0, 9.0,
                      1.0, 2.0, 14.0, 0.5);
    }

    template <typename... Rest>
    static QByteArray requestMessage(bool mergeNeeded, const Rest&... rest)
    {
        return framed(false, QString("tmo"), 20, QString("a;b"), true, false, mergeNeeded, 0, 58, 45, 42, 0, 58, 50,
                      100, 50, 0, 0, 0, 50, 50, 0, rest...);
    }

    // Read while the members are initialised, before the constructor body replaces the variable.
    const QByteArray m_oldTemporary = qgetenv("TMPDIR");
    const test::CTemporaryFolder m_temporary;

    const cv::Mat exposures[2] = {test::photograph(test::wideScene(64, 32), -1),
                                  test::photograph(test::wideScene(64, 32), 1)};
    const cv::Mat mapped = test::gradient(8, 4);
    // Six rows of four floats are the 96 bytes of a 4 x 2 picture with three channels. The 32
    // bytes behind them are one more float for each pixel.
    const QByteArray radiance = bytesOf(cv::Mat1f(6, 4, 1.5f)) + bytesOf(cv::Mat1f(2, 4, 3.0f));

    const SSharedPictures pictures;
    CWorkerInbox inbox;
    QLocalServer server;
    QLocalSocket* socket = nullptr;
    QStringList progress;
    std::optional<SWorkerResult> result;
    WorkerPtr<CTMOThread> job;
};

TEST_F(RenderServer, GetsTheExposuresAndGivesBackBothPictures)
{
    ASSERT_TRUE(server.listen(kSocket));
    startJob();
    // Each exposure takes 64 x 32 x 3 = 6144 bytes, and the cache file holds the two one after the
    // other.
    EXPECT_EQ(awaitRequest(), requestMessage(true, 64 * 32 * 3, 64, 32, 8, 2));
    EXPECT_EQ(test::contentsOf(platform::cachePath(kSourceCache)), bytesOf(exposures[0]) + bytesOf(exposures[1]));

    writeCache(kMergeCache, radiance);
    writeCache(kResultCache, bytesOf(mapped));
    const QByteArray reply = resultMessage();
    // The reply is cut after nine bytes, inside its body, and comes behind two messages that must
    // leave no trace and one progress report.
    socket->write(framed(QString("pipeline_info"), 0, QString("chatter"), 1, 0) + framed(QString("other"), 0, 5) +
                  framed(QString("pipeline_info"), 0, QString("40"), 1, 2) + reply.left(9));
    // Waiting for the report makes sure that the job has read the first piece before the rest is
    // sent.
    ASSERT_TRUE(test::waitUntil([&] { return progress.size() == 2; }));
    socket->write(reply.mid(9));
    ASSERT_TRUE(succeeds());

    EXPECT_EQ(progress, QStringList({"3:1", "2:40"}));
    EXPECT_EQ(test::largestDifference(pixel::viewOf(result->picture.get()), mapped), 0);
    EXPECT_EQ(pictures.source.full.getImageCount(), 2);
    // Both exposures still count but have shrunk to 1 x 1, the size that the next request names.
    EXPECT_EQ(sizeOf(pictures.source.full), QSize(1, 1));

    // The merged picture and its record travel back with the next request.
    QFile::remove(platform::cachePath(kMergeCache));
    // With the cache file removed, finding it again shows that the second job wrote the merged
    // picture itself.
    result.reset();
    restartJob();
    EXPECT_EQ(awaitRequest(), requestMessage(false, 4, 1, 1, 8, 2, 96, 4, 2, 32, 1, 9.0, 1.0, 2.0, 14.0, 0.5));
    EXPECT_EQ(test::contentsOf(platform::cachePath(kMergeCache)), radiance);

    QSharedMemory memory(kResultMemory);
    ASSERT_TRUE(memory.create(96));
    // The mapped picture in the cache file looks different, so a result made of nothing but 7 must
    // come from the shared memory.
    std::memset(memory.data(), 7, 96);
    socket->write(framed(QString("update_tom_result"), 0, 96, 8, 4, 0));
    ASSERT_TRUE(succeeds());
    EXPECT_EQ(test::largestDifference(pixel::viewOf(result->picture.get()), cv::Mat(4, 8, CV_8UC3, cv::Scalar::all(7))),
              0);
}

TEST_F(RenderServer, FailsOnAReplyThatDoesNotAddUpOrNeverComes)
{
    ASSERT_TRUE(server.listen(kSocket));
    // Each reply breaks one thing. With 4000 rows the claimed 96000 bytes match the sides, but the
    // file holds 96; with negative sides the product still matches the size. The absurd frame
    // announces 2147483647 bytes and sends none.
    const std::pair<const char*, QByteArray> replies[] = {
        {"size and sides disagree", resultMessage(95)},
        {"more than the file holds", resultMessage(96000, 4000)},
        {"negative side", resultMessage(-96, -4)},
        {"merged size and sides disagree", resultMessage(96, 4, 48)},
        {"more merged than the file holds", resultMessage(96, 4, 48 << 20, 1 << 20)},
        {"no merged picture", resultMessage(96, 4, 0)},
        {"fields missing", framed(QString("update_tom_result"), 0, 96, 8)},
        {"absurd frame", "\x7f\xff\xff\xff"},
        {"closed halfway", resultMessage().left(20)},
    };
    for (const auto& [name, reply] : replies) {
        SCOPED_TRACE(name);
        startJob();
        awaitRequest();
        // Both cache files are in order, so the failure can come from the reply alone.
        writeCache(kMergeCache, radiance);
        writeCache(kResultCache, bytesOf(mapped));
        socket->write(reply);
        // Data still waiting to be sent goes out before the socket closes.
        socket->disconnectFromServer();
        EXPECT_FALSE(succeeds());
        EXPECT_EQ(result->outcome.code, -1);
        EXPECT_FALSE(pictures.merged.picture());
    }

    // A silent server does not keep the job from being deleted.
    startJob();
    awaitRequest();
    job.reset();
}

TEST_F(RenderServer, IsDoneWithoutWhenNobodyListensOrTheCacheCannotBeWritten)
{
    startJob();
    ASSERT_TRUE(succeeds());
    const pixel::SharedImage local = result->picture;

    ASSERT_TRUE(server.listen(kSocket));
    {
        // One byte short of the 12288 that the two exposures need, so the cache cannot be written
        // completely.
        const test::CFullDisk disk(2 * 64 * 32 * 3 - 1);
        startJob();
        ASSERT_TRUE(succeeds());
    }
    // A folder under the name of the cache file keeps it from being opened for writing.
    ASSERT_TRUE(QDir().mkdir(platform::cachePath(kSourceCache)));
    startJob();
    ASSERT_TRUE(succeeds());
    // The fallback must give the same picture as the job that found no server at all.
    EXPECT_EQ(test::largestDifference(pixel::viewOf(result->picture.get()), pixel::viewOf(local.get())), 0);
}

TEST_F(RenderServer, OfAnotherUserIsToldNothing)
{
    constexpr uid_t kNobody = 65534;
    // Opens the temporary folder to everyone, since the other user has to create the socket in it.
    QFile::setPermissions(m_temporary.path(), QFile::Permissions(0x7777));
    // Only the effective user changes. The real one stays root, which allows the way back below.
    if (::seteuid(kNobody) != 0)
        GTEST_SKIP() << "Only root can listen as another user";
    const bool listens = server.listen(kSocket);
    // Comes before the check of listens, because a failed assertion leaves the test and would keep
    // the process running as the other user.
    ASSERT_EQ(::seteuid(0), 0);
    ASSERT_TRUE(listens);

    startJob();
    EXPECT_TRUE(succeeds());
    // The job succeeds by merging itself, and no exposure has been written for the foreign server
    // to read.
    EXPECT_FALSE(QFile::exists(platform::cachePath(kSourceCache)));
}

} // namespace
} // namespace ZOR
