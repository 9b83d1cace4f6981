/*
 * Checks the node that owns a list of pictures together with the properties describing them.
 * Storing a picture updates size and format, and changing those properties in turn rescales or
 * drops the pictures. Entities can also share: reads and writes then go through to the root of the
 * chain, even across engines and threads. Pictures are held by shared pointers, so several cases
 * keep an old one and confirm that later changes leave it alone.
 */
#include "engine/image/ImageEntity.h"

#include "support/Pictures.h"
#include "support/engine/TestEngine.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

#include <thread>

namespace ZOR {
namespace {

// The engine can create by name only types whose factories it was given, and these cases need this
// one besides the built-in ones.
constexpr FactoryMaker kTypes[] = {makeFactory<CImageEntityFactory>};

// Takes width before height, but cv::Mat wants rows first, hence the swap. The matrix is a
// temporary, so its pixels have to be copied into the returned picture.
pixel::SharedImage flat(int width, int height, int type = CV_8UC3, double value = 0)
{
    return pixel::copyToImage({height, width, type, cv::Scalar::all(value)});
}

cv::Mat pixelsOf(const CImageEntity& entity, int index = 0)
{
    // The view points into the entity's picture, so it is cloned while the shared pointer is still
    // held. Without that, a later replacement could leave the matrix without its pixels.
    return pixel::viewOf(entity.picture(index).get()).clone();
}

class ImageEntity : public testing::Test
{
protected:
    CImageEntity& add(const QString& name) { return engine.add<CImageEntity>("ImageEntity", name); }
    bool flag(const QString& key) const { return entity.findProperty<bool>(key)->get(); }
    cv::Size size() const { return {entity.getWidth(), entity.getHeight()}; }

    // Must stay ahead of entity, since members are built in this order and entity is created
    // inside the engine.
    test::CTestEngine engine{kTypes};
    CImageEntity& entity = add("Entity");
};

TEST_F(ImageEntity, AnswersWhileEmpty)
{
    EXPECT_EQ(size(), cv::Size(128, 128));
    EXPECT_TRUE(entity.isLDR());
    EXPECT_EQ(entity.getDepth(), 0);
    EXPECT_FALSE(entity.picture(0) || entity.picture(-1) || entity.getExifInfo() || entity.resizeImage(4, 4, 0));
    EXPECT_FALSE(entity.removeImage(0) || entity.setImage(flat(2, 2), 0) || entity.addImage(nullptr));
    EXPECT_TRUE(entity.getQImage(0).isNull() && entity.getByteArray(0).isEmpty() && !entity.getBuffer(nullptr, 0));
    // Asking an empty entity is normal use: the calls above answer with null, false or defaults
    // and log nothing.
    EXPECT_EQ(engine.log.messages(), QStringList());
}

TEST_F(ImageEntity, ASolePictureSetsThePropertiesAndSeveralMustMatch)
{
    ASSERT_TRUE(entity.createImage(6, 4, IPL_DEPTH_16U, 3, 0));
    EXPECT_EQ(size(), cv::Size(6, 4));
    EXPECT_TRUE(flag("uint16_format") && !flag("float_format") && !entity.isLDR());

    // With a single picture inside, storeImage replaces it and the properties follow the new size
    // and depth.
    ASSERT_TRUE(entity.storeImage(flat(8, 2)));
    EXPECT_EQ(size(), cv::Size(8, 2));
    EXPECT_TRUE(!flag("uint16_format") && entity.isLDR());

    // One picture is now held, so another is accepted only with the same depth and size.
    EXPECT_FALSE(entity.addImage(flat(8, 2, CV_16UC3)));
    EXPECT_FALSE(entity.addImage(flat(8, 3)));
    EXPECT_TRUE(entity.addImage(flat(8, 2, CV_8UC3, 1)));
    // Two 8-bit pictures together no longer count as LDR.
    EXPECT_FALSE(entity.isLDR());
    EXPECT_FALSE(entity.setImage(flat(9, 2), 0));
    EXPECT_TRUE(entity.cloneImage(flat(8, 2, CV_8UC3, 7).get(), 1));

    EXPECT_TRUE(entity.removeImage(0));
    // Removing picture 0 moves picture 1 down, which the 7 written there a moment ago shows.
    EXPECT_EQ(pixelsOf(entity).at<uchar>(0), 7);
    entity.setSmallImage(flat(1, 1));
    entity.clearImages();
    EXPECT_FALSE(entity.picture() || entity.getSmallImage());
    // Clearing drops the pictures and the small one but keeps the last size, not the 128 x 128 of
    // a new entity.
    EXPECT_EQ(size(), cv::Size(8, 2));
}

TEST_F(ImageEntity, ANewSizeScalesEveryPictureAndANewFormatDropsThem)
{
    const pixel::SharedImage held = flat(64, 48, CV_8UC3, 10);
    entity.addImage(held);
    entity.addImage(flat(64, 48, CV_8UC3, 20));
    // Only the width changes, so the pictures go from 64 x 48 to 32 x 48.
    entity.setWidth(32);
    EXPECT_EQ(test::largestDifference(pixelsOf(entity, 1), {48, 32, CV_8UC3, cv::Scalar::all(20)}), 0);
    EXPECT_EQ(entity.picture(0)->width, 32);
    // Scaling has to build new pictures, as others may still hold the old ones.
    EXPECT_EQ(held->width, 64);

    entity.load(true);
    entity.findProperty<bool>("uint16_format")->init(true);
    // The formats exclude each other: choosing float clears the 16-bit flag and also empties the
    // list.
    entity.findProperty<bool>("float_format")->set(true);
    EXPECT_EQ(entity.getImageCount(), 0);
    EXPECT_FALSE(flag("uint16_format"));
}

TEST_F(ImageEntity, ConvertsEightBitPicturesToAndFromQt)
{
    // A row of 7 pixels takes 21 bytes, which Qt pads to 24, so a conversion that ignores the row
    // length would slant the picture.
    const cv::Mat picture = test::gradient(7, 3);
    const QImage argb = test::toQImage(picture).convertToFormat(QImage::Format_ARGB32);
    entity.setQImage(&argb, 0);
    EXPECT_EQ(test::largestDifference(pixelsOf(entity), picture), 0);
    const QImage shown = entity.getQImage(0);

    // Both held and shown are taken before the bytes are overwritten. Each must keep the gradient,
    // so setByteArray may not write into memory it has already handed out.
    const pixel::SharedImage held = entity.picture();
    const QByteArray tooShort(10, 9);
    const QByteArray nines(entity.getByteArray(0).size(), 9);
    EXPECT_FALSE(entity.setByteArray(&tooShort, 0));
    EXPECT_TRUE(entity.setByteArray(&nines, 0));
    EXPECT_EQ(entity.getQImage(0).pixel(6, 2), qRgb(9, 9, 9));
    EXPECT_EQ(shown, argb.convertToFormat(QImage::Format_RGB888));
    EXPECT_EQ(test::largestDifference(pixel::viewOf(held.get()), picture), 0);

    entity.storeImage(flat(2, 2, CV_16UC3));
    int bytes = 0;
    EXPECT_TRUE(entity.getBuffer(&bytes, 0));
    // 2 x 2 pixels with 3 channels of 2 bytes each make 24. The raw buffer is available at this
    // depth, whereas the conversion to Qt below fails and logs an error.
    EXPECT_EQ(bytes, 24);
    EXPECT_TRUE(entity.getQImage(0).isNull());
    // The list is exact, so the byte array refused above for its length has logged no error.
    EXPECT_EQ(engine.log.messages(ELogMessageLevel::Error), QStringList{"Image cannot be converted."});
}

TEST_F(ImageEntity, KeepsItsOwnCopyOfBothRecords)
{
    _ExifInfo exif;
    exif.iso = "400";
    entity.setExifInfo(&exif);
    // Changes the caller's record after handing it over; the entity must still say 400.
    exif.iso = "800";
    EXPECT_EQ(entity.getExifInfo()->iso, "400");

    const tomParam given{1, 2, 3, 4, 5, flat(4, 2, CV_32FC1, 0.5)};
    entity.setTomParam(&given, 4, 2);
    tomParam record;
    entity.getTomParam(&record);
    // The plane was copied on its way in, so the caller's own one is never shared with the entity.
    EXPECT_NE(record.lumPlane, given.lumPlane);

    // From the very plane that is being replaced.
    entity.setTomParam(&record, 4, 2);
    const tomParam again = entity.radiance().record;
    EXPECT_EQ(again.lumOffset, 5);
    EXPECT_EQ(test::largestDifference(pixel::viewOf(again.lumPlane.get()), pixel::viewOf(given.lumPlane.get())), 0);
}

TEST_F(ImageEntity, SharingLeadsToTheRootAndEndsSafely)
{
    CImageEntity& middle = add("Middle");
    CImageEntity& view = add("View");
    engine.add("Node", "Plain");
    // Builds the chain view to middle to entity, so what view stores ends up in entity.
    middle.setShareImageEntity(&entity);
    // Each name ends the sharing: the word for none, the entity itself, a node of another type and
    // an unknown name. View then falls back on its own list, which is empty, and the root keeps
    // its picture.
    for (const char* other : {"NONE", "View", "Plain", "Nobody"}) {
        view.setShareImageEntity("Middle");
        view.storeImage(flat(5, 3));
        EXPECT_EQ(entity.getImage(0), view.getImage(0));
        view.setShareImageEntity(other);
        EXPECT_EQ(view.getImageCount(), 0) << other;
    }

    view.setShareImageEntity(&middle);
    // View already leads to entity through middle, so this link would close a ring in which no
    // root could be found.
    entity.setShareImageEntity(&view);
    EXPECT_EQ(entity.sharedEntity(), nullptr) << "a cycle";

    view.load(true);
    // Unloading a sharing entity must not empty the root it looks at.
    view.unload();
    EXPECT_EQ(entity.getImageCount(), 1);

    {
        test::CTestEngine other(kTypes);
        // The shared entity goes down with its engine at the end of this block. View has to let go
        // of it and answer with its own default width again.
        view.setShareImageEntity(&other.add<CImageEntity>("ImageEntity", "Passing"));
    }
    EXPECT_EQ(view.getWidth(), 128);
}

TEST_F(ImageEntity, AReaderSeesWholePicturesWhileAnotherEngineReplacesThem)
{
    entity.storeImage(flat(20, 20, CV_8UC3, 20));
    test::CTestEngine other(kTypes);
    auto& view = other.add<CImageEntity>("ImageEntity", "View");
    view.setShareImageEntity(&entity);
    // Declared after the entities it uses, so the thread is joined before they are destroyed, even
    // if an assertion below leaves early.
    std::jthread writer([&] {
        for (int round = 0; round < 2000; ++round)
            view.storeImage(flat(10 + round % 50, 20, CV_8UC3, 10 + round % 50));
    });
    // Each picture is as wide as its grey value, from 10 to 59. The last pixel of the last row
    // therefore betrays a size from one picture combined with pixels from another.
    for (int round = 0; round < 2000; ++round) {
        const QImage shown = entity.getQImage(0);
        ASSERT_EQ(qRed(shown.pixel(shown.width() - 1, 19)), shown.width());
        ASSERT_EQ(entity.getHeight(), 20);
    }
}

} // namespace
} // namespace ZOR
