/*
 * Times what a user waits for when the editor asks its client for something: a dragged value
 * reaching the preview, a whole import, adjust and save, and the change to a page. The first three
 * cases send one request at a time and sit in an event loop until the answering signal comes.
 * Sessions are built before the timed loops, and a picture is imported before a region is shown or
 * a value set.
 */
#include "bench/support/Budget.h"
#include "client/IPClient.h"
#include "codec/PictureWriter.h"
#include "platform/Assert.h"
#include "support/Files.h"
#include "support/Pictures.h"

#include <QEventLoop>

namespace {

using namespace ZOR;

constexpr QSize kView(1920, 1080);
constexpr const char* kFittedCase = "client/value to preview 6 MP";

/// A client and a JPEG file for it. The waits block in an event loop, so that no polling is timed.
class CSession
{
public:
    CSession(int width, int height) : m_path(folder.path("photo.jpg"))
    {
        SOLVANE_ASSERT(codec::writePicture(test::photoLike(width, height), m_path));
    }

    // Connects after the request has gone out, so the signal has to arrive through the event loop.
    // One emitted during the request itself would be missed, and the loop would have nothing to
    // end it.
    template <typename Signal>
    void await(Signal signal)
    {
        QEventLoop loop;
        QObject::connect(&client, signal, &loop, &QEventLoop::quit);
        loop.exec();
    }

    void import()
    {
        client.import(kPageQuickAdjust, m_path, false, false, 3000, 3000, kCmdImport, false, true, true);
        await(&CIPClient::updatePreview);
    }

    void show(const QRect& region)
    {
        client.getPreview(kPageQuickAdjust, kView.width(), kView.height(), region.x(), region.y(), region.width(),
                          region.height(), 1, 0, kCmdPreview, kDroppable);
        await(&CIPClient::updatePreview);
    }

    void brighten(int value)
    {
        client.setPipeline(kPageQuickAdjust, kFastBrightness, value, kCmdAdjust, kDroppable);
        await(&CIPClient::updatePreview);
    }

    // Declared first because `m_path` is built from it. The reverse order of destruction also ends
    // the client before its folder.
    test::CTemporaryFolder folder;
    CIPClient client;

private:
    const QString m_path;
};

void dragValue(benchmark::State& state, QSize picture, QRect region)
{
    CSession session(picture.width(), picture.height());
    session.import();
    session.show(region);
    int value = 0;
    // Walks 1 to 99 and then back to 1, as 99 % 99 + 1 is 1. No step repeats the value before it,
    // so each one is a real change.
    for (auto _ : state)
        session.brighten(value = value % 99 + 1);
}

const bench::CCase kFitted(kFittedCase, {{2, bench::kPass}}, [](benchmark::State& state) {
    dragValue(state, {3264, 1836}, {0, 0, 3264, 1836});
});

// The region runs from (2000, 1500) to 3920 by 2580, inside the picture, with one picture pixel
// for each view pixel.
const bench::CCase kZoomed("client/value to preview 24 MP at 1:1", {{1.3, kFittedCase}}, [](benchmark::State& state) {
    dragValue(state, {6000, 4000}, {{2000, 1500}, kView});
});

void roundTrip(benchmark::State& state)
{
    CSession session(6000, 4000);
    const QString target = session.folder.path("out.jpg");
    for (auto _ : state) {
        session.import();
        session.show({0, 0, 1920, 1080});
        session.brighten(20);
        session.client.save(kPageQuickAdjust, kPageQuickAdjust, target, 0, 0, false, kCmdSave, false);
        session.await(&CIPClient::saveOK);
    }
}

const bench::CCase kRoundTrip("client/import, adjust and save 24 MP", {{1.75, bench::kCodec}, {600, bench::kMebibytes}},
                              roundTrip);

const bench::CCase kEnterPage("client/enter a page 24 MP", {{3, bench::kPass}}, [](benchmark::State& state) {
    CSession session(6000, 4000);
    session.import();
    for (auto _ : state) {
        session.client.destroyPipeline(kPageQuickAdjust);
        session.client.CreatPipeline(kPageQuickAdjust);
    }
});

} // namespace
