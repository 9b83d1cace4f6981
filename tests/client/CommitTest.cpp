#include "ClientFixture.h"

#include "nodes/creative/SpliceParam.h"
#include "support/NoThreads.h"
#include "support/Wait.h"
#include "support/codec/PictureFiles.h"

#include <QFile>
#include <QSignalSpy>

namespace ZOR {
namespace {

using namespace test;

class Commit : public CClientFixture
{
protected:
    /// A 200 x 100 canvas that one cell of this colour covers.
    static QList<spliceParam> collageOf(QColor color)
    {
        QList<spliceParam> layout(2);
        layout[0].m_bBackground = true;
        layout[0].m_rect = layout[1].m_rect = {0, 0, 200, 100};
        layout[1].m_image = QImage(10, 10, QImage::Format_RGB32);
        layout[1].m_image.fill(color);
        return layout;
    }

    const cv::Mat photo = photoLike(300, 200);
};

TEST_F(Commit, AnAppliedPageIsWhatTheNextPageStartsFrom)
{
    QSignalSpy toColor(&*client, &CIPClient::applyToColor);
    import(kPageFineAdjust, photo);
    client->setPipeline(kPageFineAdjust, kPostBrightness, 40, kCmdAdjust, kDroppable);
    const cv::Mat brighter = saved(kPageFineAdjust);
    EXPECT_TRUE(same(workingPicture(), photo));

    ASSERT_TRUE(apply(kPageFineAdjust, kPageColorSplash));
    EXPECT_EQ(smallPreviews.last().cmdId, kCmdApply);
    ASSERT_EQ(toColor.size(), 1);
    EXPECT_TRUE(same(toMat(toColor[0][3].value<QImage>()), brighter));
    client->CreatPipeline(kPageEffects);
    EXPECT_TRUE(same(saved(kPageEffects), brighter));

    const cv::Mat painted = fourCorners(33, 21);
    client->applyColorSpleshImg(kPageColorSplash, kPageQuickAdjust, toQImage(painted), kCmdApply);
    EXPECT_EQ(applies.last(), (SAnswer{kPageColorSplash, kPageQuickAdjust, kCmdApply, true}));
    client->CreatPipeline(kPageQuickAdjust);
    EXPECT_TRUE(same(saved(kPageQuickAdjust), painted));
}

TEST_F(Commit, AFailureChangesNothingAndIsAnsweredWithFalse)
{
    const QString old = folder.write("old.png", "old bytes");
    // The adjustments refuse a picture one pixel high.
    const cv::Mat line = gradient(50, 1);
    import(kPageFineAdjust, line);
    EXPECT_FALSE(apply(kPageFineAdjust));
    EXPECT_FALSE(save(kPageFineAdjust, old));
    EXPECT_TRUE(same(workingPicture(), line));

    import(kPageFineAdjust, photo);
    EXPECT_FALSE(save(kPageFineAdjust, folder.path("no such folder/out.png")));
    EXPECT_FALSE(save(kPageFineAdjust, folder.path("out.gif")));
    EXPECT_FALSE(save(kPageEffects, old));

    // Nothing renders without the rotation, and the last preview must not take the picture's place.
    preview(kPageFineAdjust, {30, 20}, {0, 0, 300, 200});
    client->enablePipeline(kPageFineAdjust, kPostRotate, false);
    EXPECT_FALSE(save(kPageFineAdjust, old));
    EXPECT_EQ(contentsOf(old), "old bytes");
}

TEST_F(Commit, NoEditIsLostWhereNoThreadCanBeStarted)
{
    const auto brighten = [this] {
        client->setPipeline(kPageFineAdjust, kPostBrightness, 40, kCmdAdjust, kDroppable);
        awaitPreview(kCmdAdjust);
    };
    import(kPageFineAdjust, photo);
    brighten();
    const cv::Mat brighter = saved(kPageFineAdjust);
    {
        const CNoThreads none;
        client->CreatPipeline(kPageFineAdjust);
        brighten();
        EXPECT_FALSE(save(kPageFineAdjust, folder.path("unwritten.png")));
    }
    EXPECT_TRUE(same(saved(kPageFineAdjust), brighter));
}

TEST_F(Commit, ASecondSaveIsRefusedAndAnOvertakenOneFails)
{
    import(kPageBrowse, photo);
    startSave(kPageBrowse, folder.path("first.png"));
    startSave(kPageBrowse, folder.path("second.png"), kCmdShare);
    EXPECT_TRUE(saves.isEmpty());
    ASSERT_TRUE(waitUntil([&] { return saves.size() == 2; }));
    EXPECT_EQ(saves, QList<SAnswer>({{0, 0, kCmdShare, false}, {0, 0, kCmdSave, true}}));
    EXPECT_FALSE(QFile::exists(folder.path("second.png")));

    saves.clear();
    startSave(kPageBrowse, folder.path("third.png"));
    import(kPageBrowse, gradient(20, 20));
    EXPECT_EQ(saves, QList<SAnswer>({{0, 0, kCmdSave, false}}));
    EXPECT_FALSE(QFile::exists(folder.path("third.png")));
}

TEST_F(Commit, OnlyASaveOfTheImportedPictureKeepsItsMetadata)
{
    QString camera = folder.write("camera.jpg", cameraJpeg(photo));
    const auto keepsCamera = [&](int cmdId) {
        EXPECT_TRUE(save(kPageBrowse, folder.path("out.jpg"), cmdId));
        return contentsOf(folder.path("out.jpg")).contains("Model One");
    };
    import(kPageBrowse, camera);
    // Another program replaces the file.
    QFile::rename(camera, folder.path("renamed.jpg"));
    camera = folder.path("renamed.jpg");
    folder.write("camera.jpg", encoded(photo, "JPEG"));
    EXPECT_TRUE(keepsCamera(kCmdSave));
    EXPECT_FALSE(keepsCamera(kCmdShare));

    client->doSplice(collageOf(Qt::red), kCmdFirstCollage);
    ASSERT_TRUE(apply(kPageCollage));
    EXPECT_FALSE(keepsCamera(kCmdSave));
    import(kPageBrowse, camera);
    EXPECT_TRUE(keepsCamera(kCmdSave));
}

TEST_F(Commit, AnOrdinaryPictureCanBeSavedAsRadianceWhateverTheCase)
{
    import(kPageBrowse, photo);
    ASSERT_TRUE(save(kPageBrowse, folder.path("out.HDR")));
    EXPECT_EQ(import(kPageDevelop, folder.path("out.HDR")).size(), QSize(300, 200));

    // So can a collage, although the radiance of that import is still there.
    client->doSplice(collageOf(Qt::red), kCmdFirstCollage);
    ASSERT_TRUE(apply(kPageCollage));
    client->CreatPipeline(kPageBrowse);
    ASSERT_TRUE(save(kPageBrowse, folder.path("collage.hdr")));
    EXPECT_EQ(import(kPageDevelop, folder.path("collage.hdr")).size(), QSize(200, 100));
}

TEST_F(Commit, TheLastCollageIsComposedAndAppliedEvenUnderTheSameId)
{
    QSignalSpy composed(&*client, &CIPClient::updateSpliceImg);
    for (const QColor color : {Qt::red, Qt::green, Qt::blue})
        client->doSplice(collageOf(color), kCmdFirstCollage);
    ASSERT_TRUE(apply(kPageCollage));
    EXPECT_TRUE(same(workingPicture(), cv::Mat(100, 200, CV_8UC3, cv::Scalar(255, 0, 0))));
    ASSERT_EQ(composed.size(), 2);
    EXPECT_EQ(composed[0][1].value<QImage>().pixelColor(100, 50), QColor(Qt::red));

    applies.clear();
    client->applyPipeline(kPageCollage, kPageBrowse, kCmdApply);
    EXPECT_EQ(applies.size(), 1);

    // The import would replace whatever was applied now.
    startImport(kPageBrowse, writePng(photo));
    client->applyColorSpleshImg(kPageColorSplash, kPageBrowse, toQImage(photo), kCmdApply);
    EXPECT_FALSE(applies.last().ok);
}

} // namespace
} // namespace ZOR
