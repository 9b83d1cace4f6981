/*
 * Tests one filter that smooths for negative amounts and sharpens for positive ones. The helper
 * filtered() runs it in place, and the results are compared with a Gaussian blur from OpenCV, with
 * worked edge levels or with the untouched source. The last test calls the filter directly to add
 * a region of interest and a request to stop.
 */
#include "pixel/SmoothFilter.h"

#include "pixel/Image.h"
#include "pixel/Progress.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/imgproc.hpp>

namespace pixel {
namespace {

cv::Mat filtered(const cv::Mat& source, double radius, int amount, int threshold)
{
    const UniqueImage picture = copyToImage(source);
    EXPECT_EQ(ptSmoothFilterSP(picture.get(), picture.get(), radius, amount, threshold), 1);
    return viewOf(picture.get()).clone();
}

// The edge lies between columns 19 and 20, the two that the sharpening test reads.
cv::Mat step(int left, int right)
{
    cv::Mat picture(5, 40, CV_8UC3, cv::Scalar::all(left));
    picture.colRange(20, 40).setTo(cv::Scalar::all(right));
    return picture;
}

TEST(SmoothFilter, FullSmoothingIsAGaussianBlurEvenInPlace)
{
    const cv::Mat photo = test::photoLike(203, 150);
    for (const auto& [radius, taps] : {std::pair(3.0, 11), std::pair(5.0, 17), std::pair(10.0, 27)}) {
        // A pixel's own width adds a twelfth to the variance.
        const double sigma = std::sqrt(0.36 * radius * radius + 1.0 / 12);
        cv::Mat blurred;
        cv::GaussianBlur(photo, blurred, {taps, taps}, sigma, sigma, cv::BORDER_REPLICATE);
        EXPECT_LE(test::largestDifference(filtered(photo, radius, -100, 0), blurred), 2) << radius;
    }
}

TEST(SmoothFilter, SharpeningOvershootsEdgesAboveTheThresholdOnly)
{
    const cv::Mat sharp = filtered(step(100, 160), 3, 100, 0);
    EXPECT_LT(sharp.at<cv::Vec3b>(2, 19)[0], 85);
    EXPECT_GT(sharp.at<cv::Vec3b>(2, 20)[0], 175);
    // Both sides are already at the ends of the range, so the overshoot is cut off.
    EXPECT_EQ(test::largestDifference(filtered(step(0, 255), 3, 100, 0), step(0, 255)), 0);
    // Blurring moves a pixel beside the edge by less than half the step of 20, which is not above
    // the threshold of 10.
    EXPECT_EQ(test::largestDifference(filtered(step(100, 120), 3, 100, 10), step(100, 120)), 0);
}

TEST(SmoothFilter, LeavesFlatPicturesAndNeutralSettingsAlone)
{
    for (const double radius : {0.11, 1.0, 2.0, 10.0}) {
        for (const int level : {0, 1, 128, 255}) {
            // At two by three pixels the picture is smaller than the blur's reach, so most of what
            // is averaged comes from beyond its borders.
            const cv::Mat flat(3, 2, CV_8UC3, cv::Scalar::all(level));
            EXPECT_EQ(test::largestDifference(filtered(flat, radius, -100, 0), flat), 0) << radius << " " << level;
        }
    }
    EXPECT_EQ(test::largestDifference(filtered(step(100, 160), 3, 0, 0), step(100, 160)), 0);
    // A radius of 0.1 has no effect, even at full sharpening.
    EXPECT_EQ(test::largestDifference(filtered(step(100, 160), 0.1, 100, 0), step(100, 160)), 0);
}

TEST(SmoothFilter, KeepsToTheRegionOfInterestAndStopsWhenAsked)
{
    const cv::Mat photo = test::photoLike(60, 700);
    const cv::Rect region(10, 20, 30, 600);
    cv::Mat expected = photo.clone();
    // The region is cut from a filtered whole photo, so at its edges the filter must read the
    // neighbours outside the region, though it may not write there.
    filtered(photo, 2, 80, 0)(region).copyTo(expected(region));

    const UniqueImage picture = copyToImage(photo);
    IplROI roi{0, region.x, region.y, region.width, region.height};
    picture->roi = &roi;
    Progress_info progress;
    EXPECT_EQ(ptSmoothFilterSP(picture.get(), picture.get(), 2, 80, 0, &progress), 1);
    // The stopped run must leave the picture as the first run made it; a second pass over part of
    // it would show in the comparison.
    progress.flags = 0;
    EXPECT_EQ(ptSmoothFilterSP(picture.get(), picture.get(), 2, 80, 0, &progress), 0);
    EXPECT_EQ(test::largestDifference(viewOf(picture.get()), expected), 0);
}

} // namespace
} // namespace pixel
