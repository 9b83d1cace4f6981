/*
 * Loads DNG files into a RawImageSource and asks it for regions of the developed picture. The
 * order is to choose the demosaicing method, load, and then render as often as needed; the colour
 * space can change after loading. A source can be loaded again, and a failed load leaves no
 * picture behind. Colours, orientation, cancelling and the reasons for failure are checked.
 */
#include "codec/RawImageSource.h"

#include "codec/RawFile.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace codec {
namespace {

class RawSource : public testing::Test
{
protected:
    RawImageSource::EResult load(const QByteArray& file)
    {
        // The progress reports are of no interest here, so the callback does nothing.
        return source.load(folder.write("a.dng", file), [](int) {});
    }

    /// As BGR; samples that were not written are 1.
    cv::Mat render(cv::Size size, PreviewProps region) const
    {
        std::vector<cv::Mat> planes;
        Image16 image{size.width, size.height, {}, {}, {}};
        for (auto* rows : {&image.b, &image.g, &image.r}) {
            // The image gets pointers to the rows. They stay valid when the vector grows, since
            // that moves the headers and not the pixels.
            planes.emplace_back(size, CV_16UC1, cv::Scalar(1));
            for (int y = 0; y < size.height; ++y)
                rows->push_back(planes.back().ptr<uint16_t>(y));
        }
        source.getImage(image, region);
        cv::Mat picture;
        cv::merge(planes, picture);
        return picture;
    }

    static double distance(const cv::Vec3w& first, const cv::Vec3i& second)
    {
        // Converted to int first, because unsigned 16-bit subtraction would saturate at 0 and hide
        // differences. The result is the largest one among the channels.
        return cv::norm(cv::Vec3i(first) - second, cv::NORM_INF);
    }

    test::CTemporaryFolder folder;
    RawImageSource source;
};

TEST_F(RawSource, DevelopsLinearWhiteBalancedSamplesWithEveryMethod)
{
    // The sRGB levels 60, 120 and 180 are these fractions of 65535 in linear light.
    const cv::Vec3i linear(2961, 12309, 29911);
    for (const char* method : {"hphd", "vng4", "eahd"}) {
        // Has to be set before loading, which is when the file is developed.
        source.demosaicMethod = method;
        ASSERT_EQ(load(test::dngOf({48, 64, CV_8UC3, {60, 120, 180}})), RawImageSource::Loaded);
        // The region is given as left, top, width, height and reduction.
        EXPECT_LT(distance(render({4, 4}, {30, 20, 4, 4, 1}).at<cv::Vec3w>(1, 1), linear), 100) << method;
    }

    // Adobe RGB shares sRGB's red and blue primaries, so it mixes only green into them.
    source.setColorParam("AdobeRGB", 0);
    // Red becomes about 0.715 * 29911 + 0.285 * 12309 = 24897, while green stays the same. The
    // file is not loaded again for this.
    EXPECT_LT(distance(render({4, 4}, {30, 20, 4, 4, 1}).at<cv::Vec3w>(1, 1), {3346, 12309, 24897}), 100);
}

TEST_F(RawSource, TurnsThePictureAsTheCameraWasHeld)
{
    const cv::Mat scene = test::fourCorners(96, 64);
    // Orientation as the file states it, and the turn that sets the scene upright. For 6 and 8
    // width and height change places.
    const std::pair<int, cv::RotateFlags> turns[]{
        {3, cv::ROTATE_180}, {6, cv::ROTATE_90_CLOCKWISE}, {8, cv::ROTATE_90_COUNTERCLOCKWISE}};
    for (const auto& [orientation, turn] : turns) {
        SCOPED_TRACE(orientation);
        cv::Mat upright;
        cv::rotate(scene, upright, turn);
        ASSERT_EQ(load(test::dngOf(scene, orientation)), RawImageSource::Loaded);
        ASSERT_EQ(source.getFullSize(), upright.size());
        EXPECT_EQ(developedSizeOf(folder.path("a.dng")), upright.size());

        // One eighth of the size, so pixel (x, y) belongs to (8x, 8y) of the upright scene.
        const cv::Mat reduced = render(upright.size() / 8, {0, 0, upright.cols, upright.rows, 8});
        for (const int y : {1, reduced.rows - 2}) {
            // The factor 257 takes 255 to 65535. For linear samples this is exact only at the
            // levels 0 and 255, which the sRGB curve leaves alone.
            for (const int x : {1, reduced.cols - 2})
                EXPECT_LT(distance(reduced.at<cv::Vec3w>(y, x), cv::Vec3i(upright.at<cv::Vec3b>(y * 8, x * 8)) * 257),
                          500);
        }
    }
}

TEST_F(RawSource, TellsWhyAFileFailsAndStopsWhenCancelled)
{
    const QByteArray dng = test::dngOf(test::gradient(64, 48));
    ASSERT_EQ(load(dng), RawImageSource::Loaded);
    source.cancelled = true;
    // The samples keep the 1 they were filled with, so the largest is 1 and nothing was developed.
    EXPECT_EQ(cv::norm(render({8, 8}, {20, 20, 8, 8, 1}), cv::NORM_INF), 1);

    EXPECT_EQ(source.load(folder.path("missing.dng"), [](int) {}), RawImageSource::CannotOpen);
    EXPECT_EQ(load(test::encoded(test::gradient(64, 48), "PNG")), RawImageSource::NotRaw);
    EXPECT_EQ(load(dng.chopped(2000)), RawImageSource::DecodeFailed);
    // The size of the picture loaded first must not survive the failures after it.
    EXPECT_TRUE(source.getFullSize().empty());
}

} // namespace
} // namespace codec
