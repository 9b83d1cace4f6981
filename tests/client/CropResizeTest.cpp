#include "ClientFixture.h"

#include "pixel/Image.h"
#include "pixel/SmoothFilter.h"

#include <opencv2/imgproc.hpp>

namespace ZOR {
namespace {

using namespace test;

class CropResize : public CClientFixture
{
protected:
    CropResize() { import(kPageQuickAdjust, photo); }

    void crop(const cv::Rect2d& part)
    {
        client->setPipeline(kPageQuickAdjust, kFastCrop,
                            QVector<double>{part.x, part.y, part.width, part.height, 100, 80}, kCmdCrop, kDroppable);
    }

    bool resize(int width, int height)
    {
        return client->doResizeImage(false, width, height, {0, 0, 1.0 * width, 1.0 * height, 100, 80, 0}, kCmdResize);
    }

    void enhance(int level) { client->setPipeline(kPageQuickAdjust, kFastEnhance, level, kCmdRender, kQueued); }

    static cv::Mat scaled(const cv::Mat& picture, int width, int height)
    {
        cv::Mat result;
        cv::resize(picture, result, {width, height}, 0, 0, width < picture.cols ? cv::INTER_AREA : cv::INTER_LINEAR);
        return result;
    }

    const cv::Mat photo = photoLike(600, 400);
};

TEST_F(CropResize, SavesExactlyTheLastCrop)
{
    const cv::Rect part(101, 50, 333, 201);
    for (int step = 0; step < 50; ++step) {
        crop({1.0 * step, 0, 200, 200});
        client->getPreview(kPageQuickAdjust, 50, 50, 0, 0, 200, 200, 1, 0, kCmdPreview, kDroppable);
    }
    crop(part);
    client->getPreview(kPageQuickAdjust, 50, 50, 0, 0, 200, 200, 1, 0, kCmdPreview, kDroppable);
    EXPECT_TRUE(same(saved(kPageQuickAdjust), photo(part)));
    EXPECT_TRUE(same(preview(kPageQuickAdjust, {30, 20}, {10, 10, 30, 20}), photo(cv::Rect(111, 60, 30, 20))));

    crop({500, 300, 200, 200});
    EXPECT_TRUE(same(saved(kPageQuickAdjust), photo(cv::Rect(500, 300, 100, 100))));
    crop({0, 0, 0, 0});
    EXPECT_TRUE(same(saved(kPageQuickAdjust), photo));
}

TEST_F(CropResize, ResizesFromTheLatestCropWithoutCompounding)
{
    const cv::Rect first(100, 50, 300, 200);
    crop(first);
    ASSERT_TRUE(resize(60, 50));
    ASSERT_TRUE(resize(450, 300));
    const cv::Mat enlarged = scaled(photo(first), 450, 300);
    EXPECT_TRUE(same(saved(kPageQuickAdjust), enlarged));
    EXPECT_TRUE(same(workingPicture(), enlarged));

    const cv::Rect second(50, 50, 200, 100);
    crop(second);
    ASSERT_TRUE(resize(40, 20));
    EXPECT_FALSE(resize(0, 50));
    EXPECT_TRUE(same(saved(kPageQuickAdjust), scaled(enlarged(second), 40, 20)));

    client->resetResizeImage();
    EXPECT_TRUE(same(workingPicture(), photo));
}

TEST_F(CropResize, SharpensACroppedTurnedOrResizedPictureAsIfItHadBeenOpenedSo)
{
    const cv::Rect part(200, 130, 200, 140);
    cv::Mat turned;
    cv::rotate(photo, turned, cv::ROTATE_90_COUNTERCLOCKWISE);
    const std::pair<cv::Mat, std::function<void()>> cases[] = {
        {photo(part), [&] { crop(part); }},
        {turned,
         [&] {
             preview(kPageQuickAdjust, {60, 40}, {}, 90);
         }},
        {scaled(photo, 128, 100), [&] { resize(128, 100); }},
        {scaled(photo, 900, 600), [&] { resize(900, 600); }},
    };
    for (const auto& [plain, reshape] : cases) {
        SCOPED_TRACE(plain.size());
        const pixel::UniqueImage expected = pixel::copyToImage(plain);
        pixel::ptSmoothFilterSP(expected.get(), expected.get(), 1.5, 100, 0);

        import(kPageQuickAdjust, photo);
        client->setPipeline(kPageQuickAdjust, kFastSharpenAmount, 100, kCmdAdjust, kQueued);
        reshape();
        EXPECT_TRUE(same(saved(kPageQuickAdjust), pixel::viewOf(expected.get())));
    }
}

TEST_F(CropResize, SharpensAnIconWithATenthOfTheRadius)
{
    const cv::Mat icon = scaled(photo, 128, 100);
    const pixel::UniqueImage expected = pixel::copyToImage(icon);
    pixel::ptSmoothFilterSP(expected.get(), expected.get(), 0.5, 100, 0);

    import(kPageQuickAdjust, icon);
    client->setPipeline(kPageQuickAdjust, kFastSharpenAmount, 100, kCmdAdjust, kQueued);
    client->setPipeline(kPageQuickAdjust, kFastSharpenRadius, 500, kCmdAdjust, kQueued);
    EXPECT_TRUE(same(preview(kPageQuickAdjust, {128, 100}, {}), pixel::viewOf(expected.get())));
    EXPECT_TRUE(same(saved(kPageQuickAdjust), pixel::viewOf(expected.get())));
}

TEST_F(CropResize, EnhancesOnceWhateverTheOrder)
{
    resize(300, 200);
    enhance(70);
    const cv::Mat expected = saved(kPageQuickAdjust);
    EXPECT_GT(meanDifference(expected, scaled(photo, 300, 200)), 1);

    import(kPageQuickAdjust, photo);
    enhance(70);
    awaitPreview(kCmdRender);
    resize(300, 200);
    crop({10, 10, 100, 100});
    EXPECT_TRUE(same(saved(kPageQuickAdjust), expected(cv::Rect(10, 10, 100, 100))));
    EXPECT_EQ(std::ranges::count(previews, int{kCmdResize}, &SPicture::cmdId), 1);
    // The picker's colour is the one that the white balance meets.
    const auto seen = expected.at<cv::Vec3b>(20, 20);
    EXPECT_EQ(client->getWorkingColor(kPageQuickAdjust, {20, 20, 1, 1}), qRgb(seen[2], seen[1], seen[0]));

    enhance(0);
    EXPECT_TRUE(same(saved(kPageQuickAdjust), scaled(photo, 300, 200)(cv::Rect(10, 10, 100, 100))));
}

TEST_F(CropResize, KeepsAnAppliedResizeAndForgetsAnEnhancementThatWasLeftBehind)
{
    resize(300, 200);
    ASSERT_TRUE(apply(kPageQuickAdjust));
    client->resetResizeImage();
    const cv::Mat applied = workingPicture();
    EXPECT_EQ(applied.size(), cv::Size(300, 200));

    enhance(70);
    client->destroyPipeline(kPageQuickAdjust);
    EXPECT_FALSE(resize(100, 100));
    client->CreatPipeline(kPageQuickAdjust);
    EXPECT_TRUE(same(saved(kPageQuickAdjust), applied));
}

} // namespace
} // namespace ZOR
