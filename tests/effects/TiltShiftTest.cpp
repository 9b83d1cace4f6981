/*
 * Checks the tilt-shift blurs against optical arithmetic. A picture first becomes a pyramid of
 * ever narrower levels in linear light, and the line, round and alpha calls then draw from it,
 * choosing the strength by distance or mask. Chequered input shows how much detail is left at a
 * point, flat input shows that brightness is kept, and an edge or a single bright dot shows the
 * shape of the blur. The aperture variants have a start call and a pyramid of their own.
 */
#include "Fixtures.h"

#include "effects/tiltshift/Aperture.h"
#include "effects/tiltshift/ShiftBlur.h"

#include <gtest/gtest.h>

using namespace effects;
using cv::Scalar;
using cv::Vec3b;
using test::flat;
using test::largestDifference;
using test::rendered;

namespace {

/// Black and white in turn, so that any blur shows as grey.
cv::Mat chequers(int width, int height)
{
    cv::Mat_<Vec3b> picture(height, width);
    // The position arrives as row, then column, so the top left pixel is black and its right
    // neighbour white. OpenCV may call this from several threads, which is harmless as long as
    // each call writes only its own pixel.
    picture.forEach([](Vec3b& pixel, const int* at) { pixel = Vec3b::all((at[0] + at[1]) % 2 * 255); });
    return picture;
}

// On chequers the result is near 255 where the picture is sharp and near 0 where it is fully
// blurred. It also reads the pixel to the right, so x must stay below the last column.
int contrastAt(const cv::Mat& picture, int x, int y)
{
    return std::abs(picture.at<Vec3b>(y, x)[1] - picture.at<Vec3b>(y, x + 1)[1]);
}

// Blurs around the line through the two points: sharp up to inner pixels away from it, fully
// blurred from outer on. The null position stands for rendering the whole picture.
cv::Mat banded(const cv::Mat& picture, cv::Point from, cv::Point to, int inner, int outer)
{
    return rendered(picture, [&](auto& src, auto& dst) {
        shift_line(*shift_start(src), dst, from.x, from.y, to.x, to.y, 0.01f, inner, outer, nullptr);
    });
}

TEST(Pyramid, HalvesItsWidthAndKeepsItsHeight)
{
    const auto pyramid = shift_start(flat(1000, 700, Scalar::all(128)));
    std::vector<int> widths;
    for (const cv::Mat& level : pyramid->levels) {
        widths.push_back(level.cols);
        // Levels hold linear light in 16 bits: 128 / 256 = 0.5 decodes to ((0.5 + 0.055) /
        // 1.055)^2.4 = 0.21404, and times 65535 that is 14027.
        EXPECT_LE(largestDifference(level, cv::Mat(700, level.cols, CV_16UC3, Scalar::all(14027))), 16);
    }
    // Odd widths round up, so 125 becomes 63 and 63 becomes 32.
    EXPECT_EQ(widths, (std::vector{1000, 500, 250, 125, 63, 32, 16, 8, 4}));

    // Cubic B-spline weights by fraction of a pixel in 256ths, scaled to 65536. Index 64 is a
    // quarter, so its first weight is 0.75^3 / 6 x 65536 = 4608. Each row adds up to exactly
    // 65536, without which flat areas would change brightness.
    EXPECT_EQ(pyramid->kernel[0], (ShiftData::Weights{10922, 43692, 10922, 0}));
    EXPECT_EQ(pyramid->kernel[64], (ShiftData::Weights{4608, 40108, 20650, 170}));
    EXPECT_EQ(pyramid->kernel[128], (ShiftData::Weights{1365, 31404, 31402, 1365}));
    EXPECT_EQ(pyramid->kernel[192], (ShiftData::Weights{170, 20650, 40108, 4608}));
}

TEST(ShiftBlur, IsAGaussianOfTheRightWidthInLinearLight)
{
    cv::Mat edge = flat(1024, 1024, {});
    edge(cv::Rect(512, 0, 512, 1024)) = Scalar::all(255);
    // The pyramid shrinks only widths, so the horizontal and vertical blur need separate proof.
    // The turned result is turned back to let the same row be read in both rounds.
    for (const bool turned : {false, true}) {
        cv::Mat result = rendered(turned ? edge.t() : edge, [](auto& src, auto& dst) {
            shift_blur(*shift_start(src), dst, nullptr, 1 / 128.0f);
        });
        result = turned ? result.t() : result;
        // Level 3: three reductions and the spline add up to a variance of 21 + 64 / 3.
        for (const int x : {500, 506, 512, 520}) {
            // The edge lies at 511.5, between two pixels, and 0.991 is white, 255 / 256, in linear
            // light. At x = 512 this gives 0.526, which encodes to about 193. Even at x = 500 the
            // light is 0.038, well above the straight toe of the sRGB curve, so the power formula
            // is enough.
            const double light = 0.991 * 0.5 * std::erfc((511.5 - x) / std::sqrt(2 * 42.3));
            EXPECT_NEAR(result.at<Vec3b>(300, x)[0], 256 * (1.055 * std::pow(light, 1 / 2.4) - 0.055), 4) << x;
        }
    }
}

TEST(ShiftBlur, GrowsWithTheDistanceFromALineOrACentre)
{
    const cv::Mat picture = chequers(200, 200);
    // Row 120 is exactly 20 from the line and still sharp; row 39 is 61 away, past the outer
    // limit.
    const cv::Mat shallow = banded(picture, {0, 100}, {50, 100}, 20, 60);
    EXPECT_EQ(contrastAt(shallow, 150, 120), 254);
    EXPECT_GT(contrastAt(shallow, 150, 130), contrastAt(shallow, 150, 150));
    EXPECT_GT(contrastAt(shallow, 150, 150), 10);
    EXPECT_LE(contrastAt(shallow, 150, 39), 1);
    EXPECT_LE(largestDifference(banded(picture, {100, 0}, {100, 50}, 20, 60).t(), shallow), 2);
    // An outer distance smaller than the inner one is not used as given: 30 and 5 must draw the
    // same as 30 and 60.
    EXPECT_EQ(
        largestDifference(banded(picture, {0, 100}, {50, 100}, 30, 5), banded(picture, {0, 100}, {50, 100}, 30, 60)),
        0);

    // Distance is measured at right angles to the line: (100, 127) is 27 / 1.414 = 19.1 away and
    // sharp, (100, 135) is 24.7 away and already softened.
    const cv::Mat diagonal = banded(picture, {0, 0}, {90, 90}, 20, 60);
    EXPECT_EQ(contrastAt(diagonal, 100, 127), 254);
    EXPECT_LT(contrastAt(diagonal, 100, 135), 240);

    const cv::Mat disc = rendered(
        picture, [](auto& src, auto& dst) { shift_round(*shift_start(src), dst, 60, 100, 20, 60, 0.01f, nullptr); });
    EXPECT_EQ(contrastAt(disc, 60, 119), 254);
    // This pixel is straight below the centre, 40 away from both the centre and the line, so the
    // two shapes must agree on it.
    EXPECT_EQ(disc.at<Vec3b>(140, 60), shallow.at<Vec3b>(140, 60));
    EXPECT_LE(contrastAt(disc, 125, 100), 1);
}

TEST(ShiftBlur, SurvivesDegenerateGeometryAndTinyPictures)
{
    const cv::Mat picture = chequers(200, 200);
    // Equal distances leave no ramp to divide by: the blur has to jump from none at row 120 to
    // full at row 121.
    const cv::Mat hardEdge = banded(picture, {0, 100}, {50, 100}, 20, 20);
    EXPECT_EQ(contrastAt(hardEdge, 9, 120), 254);
    EXPECT_LE(contrastAt(hardEdge, 9, 121), 1);
    // Two equal points give the line no direction, and the picture must come back nearly
    // unchanged.
    EXPECT_LE(largestDifference(banded(picture, {5, 5}, {5, 5}, 0, 0), picture), 1);
    // Far from a line outside the picture the blur stays full.
    EXPECT_LE(contrastAt(banded(picture, {0, -70000}, {90000, -70000}, 1, 2), 100, 100), 1);
    EXPECT_EQ(largestDifference(banded(flat(5, 100, {0, 128, 255}), {0, 0}, {1, 0}, 1, 2), flat(5, 100, {0, 127, 254})),
              0);
}

TEST(ShiftBlur, NeverMakesAReducedViewSharperThanItsPixels)
{
    const auto pyramid = shift_start(chequers(1024, 1024));
    // The tile is a 100 x 100 cutout at (100, 200) of a 512 x 512 view of the 1024 picture. Its
    // row 56 is view row 256, hence picture row 512, which is where the line runs.
    const _Position half{{}, 100, 200, 512, 512};
    cv::Mat tile(100, 100, CV_8UC3);
    shift_line(*pyramid, tile, 0, 512, 10, 512, 0.01f, 50, 100, &half);
    // A black pixel on the line, mixed equally with the mean: a quarter of white in linear light.
    EXPECT_NEAR(tile.at<Vec3b>(56, 50)[0], 136, 1);
}

TEST(Aperture, SpreadsLightInItsShapeAndPicksLevelsByDistance)
{
    // The opening is a row of nine pixels, so the white dot spreads over columns 46 to 54 and
    // nowhere else. A ninth of its light is 0.991 / 9 = 0.110, which encodes to 93.
    cv::Mat slit = flat(9, 9, {});
    slit.row(4) = Scalar(0, 255, 0);
    cv::Mat star = flat(100, 100, {});
    star.at<Vec3b>(50, 50) = Vec3b::all(255);
    const cv::Mat streak =
        rendered(star, [&](auto& src, auto& dst) { shift_ap_blur(*shift_ap_start(src, slit, 0.045f), dst); });
    EXPECT_NEAR(streak.at<Vec3b>(50, 54)[0], 93, 1) << "a ninth of white";
    EXPECT_EQ(streak.at<Vec3b>(51, 50)[0] + streak.at<Vec3b>(50, 55)[0], 0);

    // Each level gets its own grey, 0, 80, 160 or 240, so the brightness drawn tells which levels
    // were mixed.
    SAperturePyramid steps;
    for (int level = 0; level < 4; ++level)
        steps.levels[level] = flat(4, 200, Scalar::all(80 * level));
    cv::Mat dst(200, 4, CV_8UC3);
    const auto expectRows = [&] {
        // With limits of 10 and 50, rows 120 and 130 lie a quarter and half of the way out and hit
        // the second and third level exactly. Rows 112 and 145 fall between levels. Column 0 holds
        // the centre of the round shape, so the same numbers serve for both calls.
        for (const auto& [y, level] : {std::pair(95, 0), {112, 31}, {120, 80}, {130, 160}, {145, 199}, {160, 240}})
            EXPECT_NEAR(dst.at<Vec3b>(y, 0)[0], level, 1) << y;
    };
    shift_ap_line(steps, dst, 0, 100, 200, 100, 10, 50);
    expectRows();
    shift_ap_round(steps, dst, 0, 100, 10, 50);
    expectRows();
    // The mask value is taken from the sole channel, the second of three or the fourth of four. A
    // full mask leads to the third level, 160, not to the last.
    for (const cv::Mat& mask : {flat(4, 200, {255}, 1), flat(4, 200, {0, 255, 0}), flat(4, 200, {0, 0, 0, 255}, 4)}) {
        shift_ap_alpha(steps, dst, mask);
        EXPECT_EQ(dst.at<Vec3b>(0, 0)[0], 160);
    }
}

} // namespace
