/*
 * Fires 500 random calls at a client for each of three seeds, often without waiting for an answer,
 * and checks that each apply and save is answered exactly once. step() rolls a number and picks
 * one action; the others act on the page that open() or enter() set last. commit() counts the
 * requests and gives each its own id, by which the test matches the collected answers at the end.
 */
#include "ClientFixture.h"

#include "nodes/creative/SpliceParam.h"
#include "support/Wait.h"
#include "support/codec/PictureFiles.h"

#include <QElapsedTimer>
#include <QFile>

#include <random>

namespace ZOR {
namespace {

using namespace test;

/// A user who never waits for an answer, and a window that lets them.
class Storm : public CClientFixture, public testing::WithParamInterface<unsigned>
{
protected:
    // Gives 0 to limit - 1; limit must be above zero, since it is the divisor.
    int below(int limit) { return static_cast<int>(m_random() % static_cast<unsigned>(limit)); }

    void enter(E_TOOL_PAGE next)
    {
        // One time in four the old page's pipeline is not destroyed before the next one is
        // created.
        if (below(4) != 0)
            client->destroyPipeline(m_page);
        client->CreatPipeline(m_page = next);
    }

    void open()
    {
        // The first two files, the raw photo and the brackets, go to kPageDevelop and the page
        // after it; the others, a missing file among them, go to a page below kPageColorSplash.
        const int kind = below(static_cast<int>(m_files.size()));
        m_page = kind < 2 ? E_TOOL_PAGE(kPageDevelop + kind) : E_TOOL_PAGE(below(kPageColorSplash));
        startImport(m_page, m_files[kind]);
        // The draw comes first, so about one import in three is not waited for and later steps can
        // run into it.
        EXPECT_TRUE(below(3) == 0 || waitUntil([&] { return !client->isImportWorking(); }));
    }

    void changeValue()
    {
        const int value = below(100);
        const bool drop = below(3) != 0;
        client->setPipeline(m_page, E_FAST_ALGORIGHTM_TYPE(below(kFastCrop)), value, kCmdAdjust, drop);
        client->setPipeline(m_page, E_POST_ALGORIGHTM_TYPE(below(kPostPreview)), value, kCmdAdjust, drop);
        client->setPipeline(m_page, E_HDR_ALGORIGHTM_TYPE(kHdrBrightness + below(20)), value, kCmdAdjust, drop);
        client->setPipeline(m_page, kEffectChoice, QVector<int>{below(3), below(3)}, kCmdEffect, drop);
        client->setPipeline(m_page, kApertureFocus, QVector<int>{below(2), value, 9, 9, 20, 40, 5, 9}, kCmdTiltShift,
                            drop);
    }

    void changeSource()
    {
        client->setPipeline(m_page, kFastEnhance, below(100), kCmdRender, kQueued);
        client->setPipeline(m_page, E_HDR_ALGORIGHTM_TYPE(below(3)), below(4), kCmdToneMapping, kQueued);
        const QVector<double> region{1.0 * below(50), 1.0 * below(50), 1.0 * below(90), 1.0 * below(90), 40, 30};
        if (below(2) != 0)
            client->setPipeline(m_page, kFastCrop, region, kCmdCrop, kDroppable);
        else
            client->doResizeImage(false, 50 + below(90), 50 + below(90), region, kCmdResize);
    }

    void compose()
    {
        // A second entry, when there is one, keeps its default values.
        QList<spliceParam> layout(1 + below(2));
        layout.first().m_bBackground = true;
        layout.first().m_rect = {0, 0, 90, 60};
        client->doSplice(layout, kCmdFirstCollage);
    }

    void commit()
    {
        // One of the two counters grows with each request, so applies and saves never share an id:
        // after two applies and one save the next is 2003.
        const int id = kFirstId + m_applyCount + m_saveCount;
        if (m_page == kPageColorSplash)
            return;
        if (m_page == kPageCollage || below(2) != 0) {
            ++m_applyCount;
            client->applyPipeline(m_page, E_TOOL_PAGE(below(9)), id);
        } else {
            ++m_saveCount;
            startSave(m_page, pathOf(id), id);
        }
    }

    void letAnswersIn()
    {
        QElapsedTimer timer;
        timer.start();
        // The limit is drawn once, when the lambda is made; drawn inside its body it would change
        // with each poll.
        EXPECT_TRUE(waitUntil([&, limit = below(30)] { return timer.elapsed() >= limit; }));
    }

    void step()
    {
        // Each bound adds its share to those before it: 25 in 100 change a value, the next 10 ask
        // for a preview, and the last 21, from 79 to 99, let answers in.
        const int dice = below(100);
        if (dice < 25)
            changeValue();
        else if (dice < 35)
            client->getPreview(m_page, below(90), below(90), below(200) - 50, below(50), below(200), below(90), 1,
                               90 * below(4), kCmdPreview, kDroppable);
        else if (dice < 43)
            changeSource();
        else if (dice < 58)
            commit();
        else if (dice < 65)
            enter(E_TOOL_PAGE(below(9)));
        else if (dice < 72)
            open();
        else if (dice < 74)
            compose();
        else if (dice < 76)
            client->importIcon(m_files.last(), 20, 20, 0, false, m_page);
        else if (dice < 77)
            client->doFullScreen(m_page, kCmdFullScreen);
        else if (dice < 78)
            client->stopImport(), client->resetResizeImage();
        else if (dice < 79)
            restartClient();
        else
            letAnswersIn();
    }

    QString pathOf(int id) const { return folder.path(QString("saved%1.bmp").arg(id)); }

    static constexpr int kFirstId = 2000;
    std::mt19937 m_random{GetParam()};
    // The order matters, as open() chooses the page by the index. The folder comes from the base
    // class and so exists before these files are written.
    const QStringList m_files{folder.write("photo.dng", dngOf(photoLike(400, 32))), writeBrackets(400, 32),
                              folder.path("missing.png"), writePng(photoLike(200, 150)), writePng(gradient(90, 120))};
    E_TOOL_PAGE m_page = kPageBrowse;
    int m_applyCount = 0;
    int m_saveCount = 0;
};

TEST_P(Storm, AnswersEveryApplyAndSaveExactlyOnce)
{
    for (int count = 0; count < 500; ++count)
        step();
    // None may be waiting for the client's end.
    EXPECT_TRUE(waitUntil([&] { return applies.size() >= m_applyCount && saves.size() >= m_saveCount; }));
    client.reset();

    std::set<int> answered;
    // insert() reports false for an id it already holds, which catches a second answer; the count
    // below catches a missing one.
    for (const SAnswer& answer : applies + saves)
        EXPECT_TRUE(answered.insert(answer.cmdId).second) << answer.cmdId;
    EXPECT_EQ(std::ssize(answered), m_applyCount + m_saveCount);
    for (const SAnswer& answer : saves)
        EXPECT_EQ(QFile::exists(pathOf(answer.cmdId)), answer.ok) << answer.cmdId;
}

INSTANTIATE_TEST_SUITE_P(Seeds, Storm, testing::Values(1u, 2u, 3u));

} // namespace
} // namespace ZOR
