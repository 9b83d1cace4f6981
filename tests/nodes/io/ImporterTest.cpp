#include "IoScene.h"
#include "nodes/io/ImageImporter.h"
#include "nodes/io/PreviewImporter.h"
#include "support/codec/PictureFiles.h"

#include <QDir>

#include <thread>

namespace ZOR {
namespace {

using testing::ElementsAre;

class Importer : public test::CIoScene
{
protected:
    QString bmp(const QString& name, cv::Size size, int grey = 100)
    {
        return folder.write(name, test::encoded({size, CV_8UC3, cv::Scalar::all(grey)}, "BMP"));
    }

    /// Returns the error code.
    int import(const QString& paths, CImporterBase* node = nullptr)
    {
        node = node ? node : &importer;
        log.clear();
        node->enableWork(false);
        node->setSourceImagePath(paths);
        node->enableWork(true);
        EXPECT_TRUE(continuesAfter(*node));
        return node->getLastError();
    }

    static cv::Size sourceSizeOf(const CImporterBase& node)
    {
        return {node.m_piSourceWidth->get(), node.m_piSourceHeight->get()};
    }

    void askForThumbnails()
    {
        importer.m_pbReadPreview->init(true);
        importer.m_piTargetWidth->init(160);
        importer.m_piTargetHeight->init(120);
    }

    CImageImporter& importer = add<CImageImporter>(
        "ImageImporter", "Importer",
        {{"target_name", "Target"}, {"adjust_target_size", true}, {"screen_Width", 160}, {"screen_Height", 100}});
};

TEST_F(Importer, FitsThePictureToTheScreenWidthAndTellsItsFormerSize)
{
    const std::pair<cv::Size, cv::Size> cases[]{
        {{400, 300}, {160, 119}}, {{300, 400}, {119, 160}}, {{200, 200}, {159, 160}}, {{160, 119}, {160, 119}},
        {{100, 160}, {100, 160}}, {{160, 160}, {160, 160}}, {{900, 1}, {160, 1}}};
    for (const auto& [before, after] : cases) {
        ASSERT_EQ(import(bmp("a.bmp", before)), 0);
        EXPECT_EQ(pixelsOf(target).size(), after);
        EXPECT_EQ(sourceSizeOf(importer), before);
    }
    EXPECT_THAT(log.progress(kImportChannel), ElementsAre(-1));

    importer.m_bKeepFullSize = true;
    import(folder.path("a.bmp"));
    EXPECT_EQ(pixelsOf(target).size(), cv::Size(900, 1));
}

TEST_F(Importer, FitsFinePatternsWithoutSkippingPixels)
{
    ASSERT_EQ(import(folder.write("a.bmp", test::encoded(test::fineLines(800, 600), "BMP"))), 0);
    EXPECT_LT(test::largestDifference(pixelsOf(target), cv::Mat(119, 160, CV_8UC3, cv::Scalar::all(128))), 30);
}

TEST_F(Importer, AThumbnailFillsItsBoxWithoutExifOrProgress)
{
    askForThumbnails();
    const std::pair<cv::Size, cv::Size> cases[]{
        {{2000, 1500}, {160, 120}}, {{1200, 800}, {160, 106}}, {{100, 50}, {160, 80}}, {{2, 900}, {1, 120}}};
    for (const auto& [before, after] : cases) {
        ASSERT_EQ(import(folder.write("a.jpg", test::cameraJpeg(test::gradient(before.width, before.height)))), 0);
        EXPECT_EQ(pixelsOf(target).size(), after);
        EXPECT_EQ(sourceSizeOf(importer), before);
    }
    EXPECT_FALSE(target.getExifInfo());
    EXPECT_THAT(log.progress(kImportChannel), ElementsAre());
}

TEST_F(Importer, DeepAndFloatPicturesKeepTheirDepthExceptInThumbnails)
{
    for (const int type : {CV_16UC3, CV_32FC3}) {
        const cv::Mat picture(6, 8, type, cv::Scalar(300, 2000, 9000));
        const QString path = folder.write("a.tif", test::tiffOf(picture).file());
        importer.m_pbReadPreview->init(false);
        import(path);
        EXPECT_EQ(test::largestDifference(pixelsOf(target), picture), 0);
        importer.m_pbReadPreview->init(true);
        import(path);
        EXPECT_EQ(pixelsOf(target).type(), CV_8UC3);
        EXPECT_EQ(pixelsOf(target).size(), picture.size());
    }
    EXPECT_EQ(import(folder.write("grey.tif", test::tiffOf(cv::Mat::ones(2, 2, CV_32FC1)).file())), -1);
    EXPECT_THAT(log.messages(ELogMessageLevel::Error), ElementsAre("Can not convert to 24 bits, need ToneMapping!"));
}

TEST_F(Importer, AListIsAppendedOrScaledIntoTheFirstPicture)
{
    const QString first = bmp("1.bmp", {20, 10}, 1);
    ASSERT_EQ(import(first + ';' + bmp("2.bmp", {20, 10}, 2)), 0);
    EXPECT_EQ(pixelsOf(target, 0).at<uchar>(0), 1);
    EXPECT_EQ(pixelsOf(target, 1).at<uchar>(0), 2);

    const QString unequal = first + ';' + bmp("3.bmp", {30, 10}, 3);
    EXPECT_EQ(import(unequal), -1);

    importer.m_pbAdjustTargetSize->init(false);
    target.setWidth(7);
    target.setHeight(5);
    ASSERT_EQ(import(unequal), 0);
    EXPECT_EQ(target.getImageCount(), 1);
    EXPECT_EQ(test::largestDifference(pixelsOf(target), {5, 7, CV_8UC3, cv::Scalar::all(3)}), 0);
}

TEST_F(Importer, AFailureLeavesAPlaceholderAndTheNextImportWorks)
{
    const QString good = bmp("good.bmp", {20, 10});
    const QString bad = folder.write("bad %1.jpg", "no picture");
    for (const QString& paths : {QString(), bad, good + ';' + bad + ';' + good}) {
        const QString message = "Can not load image:" + QDir::current().relativeFilePath(paths);
        EXPECT_EQ(import(paths), -1);
        EXPECT_EQ(errorOf(importer), message);
        EXPECT_THAT(log.messages(), testing::Contains(message));
        EXPECT_EQ(target.getImageCount(), 1);
        EXPECT_EQ(pixelsOf(target).size(), cv::Size(1, 1));
    }

    const QString awkward = bmp("我的 照片; %1 %2.bmp", {20, 10});
    EXPECT_EQ(import(awkward), 0);
    EXPECT_EQ(errorOf(importer), "Load image " + QDir::current().relativeFilePath(awkward) + " successfully!");
    EXPECT_EQ(pixelsOf(target).size(), cv::Size(20, 10));

    importer.m_psTargetEntityName->init("Nobody");
    EXPECT_EQ(import(bad), 0);
}

TEST_F(Importer, ThePreviewImporterGivesEightUnconvertedBitsAtTheFirstFilesSize)
{
    auto& preview =
        add<CPreviewImporter>("PreviewImporter", "Preview", {{"target_name", "Target"}, {"screen_Width", 4}});
    const QByteArray deep = test::tiffOf({9, 30, CV_16UC3, cv::Scalar(0x3300, 0x9900, 0x6600)})
                                .blob(34675, test::contentsOf("AdobeRGB.icc"))
                                .file();
    ASSERT_EQ(import(bmp("a.bmp", {20, 10}) + ';' + folder.write("b.tif", deep), &preview), 0);
    EXPECT_EQ(test::largestDifference(pixelsOf(target), {10, 20, CV_8UC3, cv::Scalar(0x33, 0x99, 0x66)}), 0);
    EXPECT_EQ(sourceSizeOf(preview), cv::Size(30, 9));

    ASSERT_EQ(import(folder.write("c.dng", test::dngOf(test::gradient(96, 64), 1, test::gradient(360, 240))), &preview),
              0);
    EXPECT_EQ(pixelsOf(target).size(), cv::Size(360, 240));
    ASSERT_EQ(
        import(folder.write("thumbnail.dng", test::dngOf(test::gradient(96, 64), 1, test::gradient(48, 32))), &preview),
        0);
    EXPECT_EQ(pixelsOf(target).size(), cv::Size(96, 64));
    EXPECT_THAT(log.progress(kImportChannel), ElementsAre(50, 70));
    EXPECT_EQ(import(folder.path("missing.jpg"), &preview), -1);
}

class RawImport : public Importer
{
protected:
    RawImport() { importer.m_bRawFromPreview = false; }

    const cv::Mat scene = test::gradient(600, 400) * 0.6 + cv::Scalar::all(50);
    const QByteArray file = test::dngOf(scene, 1, test::fourCorners(360, 240));
    const QString path = folder.write("a.dng", file);
};

TEST_F(RawImport, TakesTheEmbeddedPreviewUnlessToldToDevelop)
{
    importer.m_bRawFromPreview = importer.m_bKeepFullSize = true;
    ASSERT_EQ(import(path), 0);
    EXPECT_LT(test::meanDifference(pixelsOf(target), test::fourCorners(360, 240)), 5);
    EXPECT_EQ(target.getExifInfo()->iso, "400");

    askForThumbnails();
    ASSERT_EQ(import(path), 0);
    EXPECT_EQ(sourceSizeOf(importer), scene.size());
}

TEST_F(RawImport, AFileWithoutAPreviewLooksAsItWillDevelop)
{
    importer.m_bRawFromPreview = importer.m_bKeepFullSize = true;
    const cv::Mat dusk = scene / 2;
    ASSERT_EQ(import(folder.write("bare.dng", test::dngOf(dusk, 3))), 0);
    cv::Mat upright;
    cv::rotate(dusk, upright, cv::ROTATE_180);
    EXPECT_LT(test::meanDifference(pixelsOf(target), upright), 1.5);
}

TEST_F(RawImport, DevelopsTheSceneInSixteenBits)
{
    cv::Mat expected;
    scene.convertTo(expected, CV_16U, 257);
    importer.m_bKeepFullSize = true;
    ASSERT_EQ(import(path), 0);
    EXPECT_LT(test::meanDifference(pixelsOf(target), expected), 257);
    EXPECT_EQ(target.getExifInfo()->iso, "400");
    EXPECT_THAT(log.progress(kImportChannel), ElementsAre(10, 10, 35, 40, 60, 70, 80, 100));

    ASSERT_EQ(import(folder.write("a.SRF", file)), 0);
    EXPECT_LT(test::meanDifference(pixelsOf(target), expected), 257);
    EXPECT_THAT(log.progress(kImportChannel), ElementsAre(10, 30, 50, 70, 80));
}

TEST_F(RawImport, ReducesTowardsTheScreenAndSharesProgressAmongFiles)
{
    // A third is 200 x 133, which the screen fit takes further.
    ASSERT_EQ(import(path + ';' + path + ';' + path), 0);
    EXPECT_EQ(pixelsOf(target, 2).size(), cv::Size(160, 106));
    EXPECT_EQ(sourceSizeOf(importer), scene.size());
    const QList<int> progress = log.progress(kImportChannel);
    EXPECT_THAT(progress.first(9), ElementsAre(3, 3, 11, 13, 20, 23, 26, 33, 36));
    EXPECT_EQ(progress.last(), 99);
}

TEST_F(RawImport, ACancelFromAnotherThreadFailsThatImportOnly)
{
    struct SCanceller : ILogListener
    {
        void messageLogged(const QString& text, ELogMessageLevel, int, const QString&) override
        {
            if (text == "35")
                thread = std::jthread([this] { importer->cancelImporter(); });
            else if (text == "80")
                thread.join();
        }
        CImageImporter* importer = nullptr;
        std::jthread thread;
    } canceller;
    canceller.importer = &importer;

    base().m_pLog->addListener(&canceller);
    EXPECT_EQ(import(path), -1);
    base().m_pLog->removeListener(&canceller);
    EXPECT_EQ(pixelsOf(target).size(), cv::Size(1, 1));

    importer.cancelImporter();
    EXPECT_EQ(import(path), 0);
}

} // namespace
} // namespace ZOR
