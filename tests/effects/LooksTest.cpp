/*
 * Pins the looks to worked pixel values, using flat pictures small enough to follow by hand. Each
 * look writes into a destination that starts out magenta, so a look that returns without drawing
 * shows as (255, 0, 255). Colours are in blue, green, red order throughout. Relations between
 * renders cover the rest: fallback kinds, tiles against the whole picture, and textures that are
 * missing or transparent. The frame tests number their pieces by colour to show where each one
 * lands.
 */
#include "Fixtures.h"

#include "effects/looks/FilmLooks.h"
#include "effects/looks/Frames.h"
#include "effects/looks/TextureLooks.h"
#include "effects/looks/ToneLooks.h"
#include "effects/looks/Vignettes.h"

#include <gtest/gtest.h>

using namespace effects;
using cv::Scalar;
using cv::Vec3b;
using test::flat;
using test::largestDifference;
using test::rendered;

namespace {

using PlainLook = void (*)(const cv::Mat&, cv::Mat&, int, const _Position*);

// Works for the looks that share the PlainLook signature; the null position makes the picture
// count as the whole one.
cv::Mat withLook(const cv::Mat& picture, PlainLook look, int kind)
{
    return rendered(picture, [&](auto& src, auto& dst) { look(src, dst, kind, nullptr); });
}

Vec3b colourAfter(PlainLook look, int kind, const Scalar& bgr)
{
    return withLook(flat(1, 1, bgr), look, kind).at<Vec3b>(0, 0);
}

// Both pictures are of one level, so scaling the 3 by 3 texture over the 2 by 2 base cannot alter
// the values being mixed.
Vec3b blended(int base, int texture, int opacity, const char* mode)
{
    return rendered(flat(2, 2, Scalar::all(base)),
                    [&](auto& src, auto& dst) {
                        texture2(src, dst, flat(3, 3, Scalar::all(texture)), opacity, mode, EFit::Cover, nullptr);
                    })
        .at<Vec3b>(1, 1);
}

TEST(ToneLooks, GiveTheirWorkedColours)
{
    EXPECT_EQ(colourAfter(lomo2, 6, Scalar::all(0)), Vec3b(84, 0, 3));
    EXPECT_EQ(colourAfter(lomo2, 6, Scalar::all(128)), Vec3b(139, 128, 124));
    EXPECT_EQ(colourAfter(lomo2, 6, Scalar::all(255)), Vec3b(194, 255, 244));
    // Index 2 is red, the last channel in OpenCV's order.
    EXPECT_EQ(colourAfter(lomo2, 5, Scalar::all(15))[2], 0);
    EXPECT_EQ(colourAfter(color2, 10, {0, 0, 255}), Vec3b(255, 255, 255));
    EXPECT_EQ(colourAfter(color2, 13, Scalar::all(255)), Vec3b(238, 255, 255));
    // Black takes the first point of each curve.
    EXPECT_EQ(colourAfter(baw, 1, Scalar::all(0)), Vec3b(48, 30, 29));
}

TEST(ToneLooks, KeepTheColourOfASmallSubjectOnAPlainGround)
{
    cv::Mat fireworks = flat(100, 100, Scalar::all(0));
    // The subject covers 100 of 10000 pixels, or 1 per cent. Its blue leads its red by 160 before
    // the look and must still lead by more than 100 after it.
    fireworks(cv::Rect(45, 45, 10, 10)) = Scalar(200, 40, 40);
    const Vec3b spark = withLook(fireworks, lomo, 3).at<Vec3b>(50, 50);
    EXPECT_GT(spark[0], spark[2] + 100);
}

TEST(ToneLooks, FallBackOnOneKindForUnknownNumbers)
{
    const cv::Mat photo = test::photoLike(60, 40);
    // Each row holds a look, a number it does not know and the kind that must stand in for it.
    for (const auto& [look, unknown, kind] : {std::tuple<PlainLook, int, int>(lomo2, 0, 17),
                                              {lomo2, 21, 17},
                                              {color2, 0, 10},
                                              {color2, 14, 10},
                                              {color, 9, 5},
                                              {bw_color, 0, 6}})
        EXPECT_EQ(largestDifference(withLook(photo, look, unknown), withLook(photo, look, kind)), 0) << unknown;
    // lomo gets its own check because 7 must not end up as kind 5.
    EXPECT_GT(largestDifference(withLook(photo, lomo, 7), withLook(photo, lomo, 5)), 10);
    // An unknown baw number draws nothing at all, so the magenta destination remains.
    EXPECT_EQ(colourAfter(baw, 3, Scalar::all(0)), Vec3b(255, 0, 255));
}

TEST(ToneLooks, KeepTheLightsOfANightPhotoBright)
{
    // Levels 2 and 3 fill all but one of the 10000 pixels. A look that fits its range to the bulk
    // of the picture must not dim or wrap the single white one.
    cv::Mat night = flat(100, 100, Scalar::all(2));
    night.rowRange(0, 50) = Scalar::all(3);
    night.at<Vec3b>(50, 50) = {255, 255, 255};
    // Adapts vignetting to PlainLook: the kind is ignored and the mask is empty.
    const auto vignetted = [](const cv::Mat& src, cv::Mat& dst, int, const _Position*) {
        vignetting(src, dst, {}, nullptr);
    };
    for (const PlainLook look : std::initializer_list<PlainLook>{lomo, bw_color, color, vignetted})
        EXPECT_GT(withLook(night, look, 1).at<Vec3b>(50, 50)[1], 250);
}

TEST(NamedBlend, MixesByModeAndOpacityAndIgnoresUnknownNames)
{
    EXPECT_EQ(blended(90, 201, 0, "difference")[0], 90);
    // Halfway between 90 and 201 is 145.5, and the fraction is cut off.
    EXPECT_EQ(blended(90, 201, 50, "opacity")[0], 145);
    EXPECT_EQ(blended(255, 255, 100, "multiply")[0], 254);
    // On a scale of 0 to 256, screen gives 128 + 128 - 64 = 192.
    EXPECT_EQ(blended(128, 128, 100, "screen")[0], 192);
    // 128 + 127 = 255 stays just under the 256 at which hard mix turns white.
    EXPECT_EQ(blended(128, 127, 100, "hard_mix")[0], 0);
    // Vivid light gives a value far above white here; mixed in at 30 per cent it still has to stop
    // at 255 and not wrap.
    EXPECT_EQ(blended(255, 255, 30, "vivid_light")[0], 255);
    // Names must match exactly, including case and spaces. Otherwise nothing is drawn and the
    // magenta stays.
    for (const char* name : {"Screen", "screen ", ""})
        EXPECT_EQ(blended(1, 2, 100, name), Vec3b(255, 0, 255));
}

TEST(TextureGrades, FollowTheGreenOfTheTexture)
{
    const auto graded = [](const Scalar& mask, int type) {
        return rendered(flat(2, 2, Scalar::all(0)),
                        [&](auto& src, auto& dst) { texture3(src, dst, flat(1, 1, mask), type, nullptr); })
            .at<Vec3b>(0, 0);
    };
    // Full blue and red with no green grade like an absent texture, while the green one below
    // raises red to 104. Only green steers the grade.
    EXPECT_EQ(graded({255, 0, 255}, 5), Vec3b(62, 0, 0));
    EXPECT_EQ(graded({0, 255, 0}, 5), Vec3b(62, 0, 104));
    // Type 9 falls back on type 1.
    EXPECT_EQ(graded({0, 255, 0}, 9), graded({0, 255, 0}, 1));
}

TEST(FilmLooks, ReadOnlyTheTexturesOfTheirVariant)
{
    const cv::Mat photo = test::photoLike(40, 30);
    const cv::Mat grain = test::photoLike(9, 9, 2);
    const cv::Mat clear = flat(4, 4, {10, 200, 90, 0}, 4);
    // The grain is always the first texture; second and third vary, and an empty one stands for a
    // file that was not loaded.
    const auto develop = [&](auto family, int type, const cv::Mat& second, const cv::Mat& third) {
        return rendered(photo, [&](auto& src, auto& dst) { family(src, grain, second, third, dst, type, nullptr); });
    };
    EXPECT_GT(largestDifference(develop(glimmer_filter, 4, grain, {}), photo), 10);
    EXPECT_GT(largestDifference(develop(johnny_filter, 1, grain, {}), photo), 10);
    // Variant 1 does need the third texture, and without it the photo is copied unchanged.
    EXPECT_EQ(largestDifference(develop(glimmer_filter, 1, grain, {}), photo), 0);
    // With a fully transparent second texture variants 3 and 9 agree, and the grain then makes
    // variant 3 differ, so it is the alpha that decides.
    EXPECT_EQ(largestDifference(develop(beattle_filter, 3, clear, {}), develop(beattle_filter, 9, clear, {})), 0);
    EXPECT_GT(largestDifference(develop(beattle_filter, 3, grain, {}), develop(beattle_filter, 3, clear, {})), 10);
}

TEST(Vignetting, MultipliesByItsMaskOrFadesToGreyCorners)
{
    const cv::Mat picture = flat(1000, 1000, Scalar::all(200));
    const auto masked = rendered(picture, [](auto& src, auto& dst) {
        vignetting(src, dst, flat(1, 1, {255, 128, 0}), nullptr);
    });
    // The mask counts in 256ths: 200 * 255 / 256 gives 199, 200 * 128 / 256 gives 100, and 0 gives
    // black.
    EXPECT_EQ(masked.at<Vec3b>(9, 9), Vec3b(199, 100, 0));

    const auto faded =
        rendered(picture, [](auto& src, auto& dst) { vignetting2(src, dst, -100, -100, nullptr, 0.01f, 0.2f, 0); });
    // The corner weight is 455 out of 4096, so level 200 falls to 22.
    EXPECT_EQ(faded.at<Vec3b>(0, 0), Vec3b::all(200 * 455 / 4096));
    EXPECT_EQ(faded.at<Vec3b>(500, 500), Vec3b::all(200));
}

TEST(DarkenCorners, LeavesTheCentreAndFollowsTheWholePicture)
{
    const auto darkened = [](const cv::Mat& picture, int amount, const _Position* pos = nullptr) {
        return rendered(picture, [&](auto& src, auto& dst) { darkenCorners(src, dst, amount, pos); });
    };
    const cv::Mat picture = flat(1000, 500, Scalar::all(200));
    const cv::Mat whole = darkened(picture, 100);
    // The ramp runs from 210 to 413 pixels from the centre.
    for (const auto& [x, level] : {std::pair(500, 200), {710, 200}, {811, 172}, {913, 144}, {999, 144}})
        EXPECT_EQ(whole.at<Vec3b>(250, x)[0], level) << x;
    // Amounts are held between 1 and 100.
    EXPECT_EQ(largestDifference(darkened(picture, 250), whole), 0);
    EXPECT_EQ(largestDifference(darkened(picture, -5), darkened(picture, 1)), 0);
    // The full loss is larger than 5, so the level must stop at 0 and not wrap.
    EXPECT_EQ(darkened(flat(2, 2, Scalar::all(5)), 100).at<Vec3b>(0, 0)[0], 0);

    const cv::Rect tile(600, 20, 300, 200);
    // The picture field is empty because this look needs only the tile's offset and the size of
    // the whole.
    const _Position pos{{}, tile.x, tile.y, 1000, 500};
    EXPECT_EQ(largestDifference(darkened(picture(tile), 100, &pos), whole(tile)), 0);
}

std::vector<cv::Mat> numberedPieces()
{
    std::vector<cv::Mat> pieces;
    for (int index = 0; index < kFramePieces; ++index)
        pieces.push_back(flat(8, 8, {10.0 * index, 0, 0, 255}, 4));
    return pieces;
}

cv::Mat framed(const cv::Mat& picture, const std::vector<cv::Mat>& pieces, bool tile, float thickness)
{
    return rendered(picture, [&](auto& src, auto& dst) { frame2(src, dst, pieces, tile, nullptr, thickness); });
}

TEST(PiecedFrame, PutsEachPieceInItsPlaceAndLeavesTheInside)
{
    const cv::Mat picture = flat(1000, 800, Scalar::all(99));
    // The border is 0.05 of the shorter side, 800, which makes 40 pixels.
    const cv::Mat result = framed(picture, numberedPieces(), true, 0.05f);
    // Pieces run clockwise from the top left corner, with corners at even indices and edges at odd
    // ones.
    const cv::Rect areas[]{{0, 0, 40, 40},     {40, 0, 920, 40},   {960, 0, 40, 40}, {960, 40, 40, 720},
                           {960, 760, 40, 40}, {40, 760, 920, 40}, {0, 760, 40, 40}, {0, 40, 40, 720}};
    for (int index = 0; index < kFramePieces; ++index)
        EXPECT_EQ(
            largestDifference(result(areas[index]), flat(areas[index].width, areas[index].height, {10.0 * index})), 0);
    const cv::Rect inside(40, 40, 920, 720);
    EXPECT_EQ(largestDifference(result(inside), picture(inside)), 0);

    // 0.0005 * 800 is less than one pixel, so no frame is drawn.
    EXPECT_EQ(largestDifference(framed(picture, numberedPieces(), true, 0.0005f), picture), 0);
    // Even an oversized border must leave piece 4 in the bottom right corner.
    EXPECT_EQ(framed(picture, numberedPieces(), true, 0.9f).at<Vec3b>(799, 999), Vec3b(40, 0, 0));
    std::vector<cv::Mat> incomplete = numberedPieces();
    // One missing piece cancels the whole frame rather than leaving a gap.
    incomplete[5].release();
    EXPECT_EQ(largestDifference(framed(picture, incomplete, true, 0.05f), picture), 0);
}

TEST(PiecedFrame, RepeatsAnEdgeAWholeNumberOfTimesOrStretchesIt)
{
    std::vector<cv::Mat> pieces = numberedPieces();
    // The top edge is 40 high like the border, so it keeps its scale. The 920 pixels between the
    // corners hold 9.2 copies, which becomes 9 whole ones; stretched, there is one.
    pieces[1] = flat(100, 40, {0, 0, 0, 255}, 4);
    pieces[1].colRange(40, 60) = Scalar(0, 255, 0, 255);
    for (const auto& [tile, stripes] : {std::pair(true, 9), {false, 1}}) {
        const cv::Mat result = framed(flat(1000, 800, {}), pieces, tile, 0.05f);
        int count = 0;
        // Counts each rise of green above 127 along the middle of the border, so every stripe
        // counts once whatever its width.
        for (int x = 1; x < 1000; ++x)
            count += result.at<Vec3b>(20, x)[1] > 127 && result.at<Vec3b>(20, x - 1)[1] <= 127;
        EXPECT_EQ(count, stripes);
    }
}

TEST(SingleFrame, IsLaidOverByItsAlphaAndCentresASmallerSource)
{
    // The destination is left uninitialised, so frame must also fill the area around the centred 2
    // by 2 source.
    cv::Mat dst(6, 6, CV_8UC3);
    frame(flat(2, 2, Scalar::all(100)), dst, flat(3, 3, {200, 200, 200, 64}, 4), nullptr);
    // Alpha 64 counts as a quarter: 100 + (200 - 100) / 4 = 125 over the source, and 200 / 4 = 50
    // over the black surround.
    EXPECT_EQ(dst.at<Vec3b>(2, 3), Vec3b::all(125));
    EXPECT_EQ(dst.at<Vec3b>(1, 3), Vec3b::all(50));
    EXPECT_EQ(dst.at<Vec3b>(2, 4), Vec3b::all(50));
}

} // namespace
