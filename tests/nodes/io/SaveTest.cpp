#include "IoScene.h"
#include "nodes/io/AlgorithmSave.h"
#include "nodes/io/ImageImporter.h"
#include "support/codec/PictureFiles.h"

#include <QDir>
#include <QImage>

namespace ZOR {
namespace {

class SaveNode : public test::CIoScene
{
protected:
    /// Returns the error code.
    int save(const QString& name)
    {
        node.enableWork(false);
        node.setSaveImagePath(folder.path(name));
        node.enableWork(true);
        continued = continuesAfter(node);
        return node.getLastError();
    }

    cv::Mat import(const QString& name)
    {
        importer.m_psSourceImagePath->init(folder.path(name));
        importer.work(true);
        return pixelsOf(target);
    }

    const cv::Mat photo = test::gradient(96, 64);
    CImageEntity& merged = add<CImageEntity>("ImageEntity", "Merged");
    CAlgorithmSave& node =
        add<CAlgorithmSave>("AlgorithmSaveImage", "Save", {{"source_name", "Source"}, {"merge_name", "Merged"}});
    CImageImporter& importer =
        add<CImageImporter>("ImageImporter", "Importer", {{"target_name", "Target"}, {"adjust_target_size", true}});
    bool continued = false;
};

TEST_F(SaveNode, APortraitReopensUprightWithItsExif)
{
    folder.write("In.jpg", test::cameraJpeg(photo, {.orientation = 6}));
    cv::Mat upright;
    cv::rotate(photo, upright, cv::ROTATE_90_CLOCKWISE);
    source.storeImage(pixel::copyToImage(import("In.jpg")));
    source.setMetadata(target.metadata());
    ASSERT_EQ(save("Out.JPG"), 0);
    EXPECT_TRUE(continued);
    EXPECT_THAT(QDir(folder.path()).entryList(), testing::Contains("Out.JPG"));

    // A new importer, since one remembers the fields that a file lacks.
    auto& fresh =
        add<CImageImporter>("ImageImporter", "Fresh", {{"target_name", "Merged"}, {"adjust_target_size", true}});
    fresh.setSourceImagePath(folder.path("Out.JPG"));
    EXPECT_LT(test::meanDifference(pixelsOf(merged), upright), 5);
    EXPECT_EQ(merged.getExifInfo()->iso, "400");
}

TEST_F(SaveNode, MetadataIsThatOfTheSecondOfSeveralFilesUnlessSwitchedOff)
{
    QStringList files;
    for (const int iso : {100, 200, 300})
        files << folder.write(QString::number(iso), test::cameraJpeg(photo, {.iso = iso}));
    importer.setSourceImagePath(files.join(';'));
    // Whatever lies there by now.
    for (const QString& file : files)
        QFile::remove(file);
    source.storeImage(pixel::copyToImage(photo));
    source.setMetadata(target.metadata());
    save("with.jpg");
    import("with.jpg");
    EXPECT_EQ(target.getExifInfo()->iso, "200");

    node.m_bCopyMetadata = false;
    ASSERT_EQ(save("without.jpg"), 0);
    EXPECT_FALSE(test::contentsOf(folder.path("without.jpg")).contains("Exif"));
}

TEST_F(SaveNode, SixteenBitProPhotoComesBackAsItWas)
{
    source.storeImage(pixel::copyToImage(photo));
    source.setColorSpace(2);
    node.m_b16Bit = true;
    cv::Mat expected;
    photo.convertTo(expected, CV_16U, 257);
    for (const char* name : {"a.tif", "a.png"}) {
        ASSERT_EQ(save(name), 0);
        EXPECT_LE(test::largestDifference(import(name), expected), 3 * 257) << name;
    }
    EXPECT_GT(test::largestDifference(test::toMat(QImage(folder.path("a.png"))), photo), 30);
}

TEST_F(SaveNode, AMergedPictureSurvivesRadianceWithinOnePercent)
{
    cv::Mat_<float> luminance(photo.size());
    luminance.forEach([](float& value, const int* at) { value = std::exp2(float(at[1] - at[0]) * 0.37F); });
    pixel::UniqueImage ratios = pixel::createPlanarImage(photo.size(), IPL_DEPTH_32F, 3);
    const cv::Vec3f tint(0.8F, 1, 1.1F);
    for (int plane = 0; plane < 3; ++plane)
        pixel::planeOf(ratios.get(), plane) = tint[plane];
    merged.storeRadiance({std::move(ratios), {.lumPlane = pixel::copyToImage(luminance)}});

    ASSERT_EQ(save("a.HDR"), 0);
    EXPECT_FALSE(continued);
    cv::Mat expected;
    cv::merge(std::vector<cv::Mat>{luminance * tint[0], luminance * tint[1], luminance * tint[2]}, expected);
    EXPECT_LE(test::largestDifference(import("a.HDR") / expected, {photo.size(), CV_32FC3, cv::Scalar::all(1)}), 0.01);
}

TEST_F(SaveNode, ReportsEveryFileThatItDidNotWriteAndLeavesTheOldOne)
{
    const auto expectFailure = [&](const QString& name, bool continues) {
        SCOPED_TRACE(name.toStdString());
        const QString path = folder.write(name, "old bytes");
        node.m_piLastError->init(0);
        EXPECT_EQ(save(name), -1);
        EXPECT_EQ(continued, continues);
        EXPECT_EQ(log.messages().last(), errorOf(node));
        EXPECT_EQ(test::contentsOf(path), "old bytes");
    };
    expectFailure("no picture.png", false);
    EXPECT_EQ(errorOf(node), "Can not execute save algorithm with none image source:Source");

    source.storeImage(pixel::createPlanarImage({4, 4}, IPL_DEPTH_32F, 3));
    expectFailure("planar.png", true);
    source.storeImage(pixel::copyToImage(photo));
    merged.storeImage(source.picture());
    expectFailure("a.gif", true);
    expectFailure("a.exr", false);
    expectFailure("not merged.hdr", false);
    node.m_psMergeEntityName->init("Nobody");
    expectFailure("no entity.hdr", true);

    EXPECT_EQ(save("good.png"), 0);
    EXPECT_EQ(errorOf(node), "");
}

TEST(IoPipeline, ImportsCutsTurnsAndSaves)
{
    test::CNodeScene engine;
    ASSERT_EQ(engine.load(R"(
        <Object name="Whole" typename="ImageEntity"/>
        <Object name="Cut" typename="ImageEntity">
          <Property id="width" type="2" value="20"/><Property id="height" type="2" value="10"/>
        </Object>
        <Object name="Turned" typename="ImageEntity"/>
        <Object name="Import" typename="ImageImporter">
          <Property id="target_name" type="7" value="Whole"/>
        </Object>
        <Object name="Region" typename="ROIMaker" parentnode="Import">
          <Property id="source_name" type="7" value="Whole"/><Property id="target_name" type="7" value="Cut"/>
        </Object>
        <Object name="Turn" typename="Rotate" parentnode="Region">
          <Property id="source_name" type="7" value="Cut"/><Property id="target_name" type="7" value="Turned"/>
          <Property id="angle_value" type="2" value="90"/>
        </Object>
        <Object name="Save" typename="AlgorithmSaveImage" parentnode="Turn">
          <Property id="source_name" type="7" value="Turned"/>
        </Object>)"),
              1);
    CObjectManager& scene = engine.scene();
    scene.findObject("Region")->findProperty<QVector4D>("roi")->init({54, 44, 40, 40});
    scene.find<CAlgorithmSave>("Save")->m_psSaveImagePath->init(engine.folder.path("out.png"));
    scene.find<CImageImporter>("Import")->setSourceImagePath(
        engine.folder.write("in.png", test::encoded(test::fourCorners(128, 128), "PNG")));

    // A quarter of the region lies left of the middle, and so ends up at the bottom.
    const QImage saved(engine.folder.path("out.png"));
    ASSERT_EQ(saved.size(), QSize(10, 20));
    EXPECT_EQ(saved.pixelColor(4, 14), QColor(Qt::green));
    EXPECT_EQ(saved.pixelColor(5, 14), QColor(Qt::yellow));
    EXPECT_EQ(saved.pixelColor(4, 15), QColor(Qt::red));
    EXPECT_EQ(saved.pixelColor(5, 15), QColor(Qt::blue));
}

} // namespace
} // namespace ZOR
