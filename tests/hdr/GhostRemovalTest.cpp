/*
 * Checks that merging with ghost removal shows a moving thing once and leaves still things alone.
 * A scene is a function of the moment, and the brackets are photographed at different moments. The
 * result is compared with a merge of brackets that share one moment, with a merge without ghost
 * removal, or with values known from the scene. The comparison is made in stops around the median,
 * so the overall brightness does not count.
 */
#include "Merged.h"
#include "support/Brackets.h"
#include "support/Pictures.h"

#include <opencv2/imgproc.hpp>

#include <functional>

namespace {

using test::errorOf;
using test::median;
using test::merged;
using test::photograph;

const cv::Size kSize(600, 400);

/// The scene at the moments 0, 1 and 2, which are photographed at -2, 0 and +2 stops.
using Scene = std::function<cv::Mat3f(int moment)>;

std::vector<cv::Mat> bracketsOf(const Scene& scene)
{
    // The order is mixed on purpose of neither time nor exposure: the brightest comes first, then
    // the darkest, then the middle one. Moment 0 always belongs to the darkest.
    return {test::cameraPicture(scene(2), 2), test::cameraPicture(scene(0), -2), test::cameraPicture(scene(1), 0)};
}

cv::Mat3f textured(cv::Size size, double light, unsigned seed)
{
    cv::Mat3f texture;
    // The offset keeps the texture off black: 0 becomes a fifth of the light and 255 about 1.8
    // times the light.
    test::photoLike(size.width, size.height, seed).convertTo(texture, CV_32F, light / 160, light / 5);
    return texture;
}

/// A room with a window that only the darkest bracket holds, and a figure that takes `step` pixels each moment.
/// Of its columns, one in `pitch` is solid.
Scene figureInRoom(cv::Rect start, cv::Point step, double light, int pitch = 1)
{
    // Captured by value, because the function outlives the arguments it is made from.
    return [=](int moment) {
        cv::Mat3f scene = test::wideScene(kSize.width, kSize.height) * 0.5;
        const cv::Rect window(40, 20, 520, 220);
        // The window lies between about 1.46 and 2.73, so it is clipped at 0 and +2 stops and fits
        // at -2, where it is a quarter of that.
        cv::Mat(textured(window.size(), 0.8, 2) + cv::Scalar::all(1.3)).copyTo(scene(window));
        const cv::Mat3f figure = textured(start.size(), light, 3);
        // With a pitch of 2 the room shows through every other column, as it does between twigs.
        for (int x = 0; x < start.width; x += pitch)
            figure.col(x).copyTo(scene(start + step * moment).col(x));
        return scene;
    };
}

/// The ratio of the luminances in stops, around its median, and with the noise of single pixels averaged out.
cv::Mat1f stopsApart(const cv::Mat3f& first, const cv::Mat3f& second, int blur)
{
    std::array<cv::Mat1f, 2> logs;
    for (int side = 0; side < 2; ++side) {
        cv::cvtColor(side ? second : first, logs[side], cv::COLOR_BGR2GRAY);
        cv::blur(logs[side], logs[side], {blur, blur});
        cv::log(logs[side], logs[side]);
    }
    // The difference of two logarithms is the logarithm of the ratio, and log 2 turns it into
    // stops: twice the light gives 1. Taking the median off removes a scale that the whole picture
    // shares.
    const cv::Mat1f stops((logs[0] - logs[1]) / std::log(2));
    return cv::abs(stops - median(stops));
}

cv::Mat3f frozenAt(const Scene& scene, int moment)
{
    // Nothing moves between these brackets, so their merge shows what a perfect removal would give
    // for that moment.
    return merged(test::cameraBrackets(scene(moment), {-2, 0, 2})).radiance;
}

TEST(GhostRemoval, ShowsAMovingSquareOnce)
{
    const cv::Mat3f scene = test::wideScene(600, 400);
    const std::array places{cv::Rect(230, 60, 40, 40), cv::Rect(230, 180, 40, 40), cv::Rect(230, 300, 40, 40)};
    std::vector<cv::Mat> brackets;
    for (int index = 0; index < 3; ++index) {
        cv::Mat3f seen = scene.clone();
        // Each bracket has the red square in another place, so a plain merge leaves traces in more
        // or fewer than one of them.
        seen(places[index]) = cv::Vec3f(0.002F, 0.002F, 0.12F);
        brackets.push_back(photograph(seen, 2 * index - 2));
    }

    for (const bool removeGhosts : {false, true}) {
        const auto merger = hdr::hmCreateMerger(brackets);
        if (removeGhosts)
            hdr::hmAntiGhost(merger.get());
        const cv::Mat3f error = errorOf(merged(merger, scene.size()).radiance, scene);
        const auto squares =
            std::ranges::count_if(places, [&](const cv::Rect& place) { return median(error(place)) > 0.05; });
        // One square must be left with ghost removal, and any other number without it.
        EXPECT_EQ(squares == 1, removeGhosts) << squares;
    }
}

TEST(GhostRemoval, TakesAWholeMotionFromTheBestBracketThatHoldsIt)
{
    // The last field is the moment that the result must show. It is 0, the darkest bracket, which
    // alone holds the window; the swaying person is so dark and moves so little that the brightest
    // bracket, moment 2, is wanted.
    const struct
    {
        const char* name;
        Scene scene;
        int moment;
    } cases[] = {{"a bird crosses the window", figureInRoom({100, 60, 40, 40}, {170, 0}, 0.2), 0},
                 {"a person walks before it", figureInRoom({200, 100, 110, 280}, {60, 0}, 0.15), 0},
                 {"a person sways before it", figureInRoom({200, 100, 110, 280}, {2, 0}, 0.03), 2},
                 {"a white coat passes below it", figureInRoom({200, 270, 90, 100}, {50, 0}, 2), 0},
                 {"a cat leaps from the window into the shade", figureInRoom({220, 170, 40, 40}, {0, 85}, 0.08), 0},
                 {"twigs swing before it", figureInRoom({100, 60, 60, 100}, {120, 0}, 0.05, 2), 0}};
    for (const auto& [name, scene, moment] : cases) {
        SCOPED_TRACE(name);
        const cv::Mat1f stops = stopsApart(merged(bracketsOf(scene), true).radiance, frozenAt(scene, moment), 9);
        // The largest deviation counts, so one ghost left anywhere fails the test.
        EXPECT_LT(cv::norm(stops, cv::NORM_INF), 0.6);
    }
}

TEST(GhostRemoval, TakesNoFadingColourForMotion)
{
    // A wall in the light of a lamp, and a dark carpet on it.
    cv::Mat3f scene(kSize);
    for (int x = 0; x < scene.cols; ++x)
        scene.col(x) = cv::Vec3f(0.1F, 0.4F, 1) * 0.01F * std::exp2(10.0F * float(x) / float(scene.cols));
    cv::Mat carpet = scene(cv::Rect(20, 100, 150, 200));
    cv::multiply(carpet, textured(carpet.size(), 0.4, 2), carpet);

    std::vector<cv::Mat> brackets;
    for (const int stops : {-4, -2, 0, 2, 4}) {
        cv::Mat3f seen = scene.clone();
        for (cv::Vec3f& light : seen) {
            const float top = std::max({light[0], light[1], light[2]});
            const float exposed = top * std::exp2(float(stops));
            // Colour fades to grey towards both ends of the exposure: by 0.75 at an exposure of 4,
            // by about 0.01 at 0.5 and by a half in full darkness. The same spot thus has another
            // colour in each bracket although nothing moves.
            const float grey = std::max(1 - 1 / std::max(exposed, 1.0F), 0.005F / (0.01F + exposed));
            light += (cv::Vec3f::all(top) - light) * grey;
        }
        brackets.push_back(test::cameraPicture(seen, stops, {.contrast = 0}));
    }
    const cv::Mat3f with = merged(brackets, true).radiance;
    const cv::Mat3f without = merged(brackets).radiance;
    for (int channel = 0; channel < 3; ++channel) {
        cv::Matx33f only;
        // This matrix copies one channel into all three, so the grey value that stopsApart
        // compares is that channel itself.
        only(0, channel) = only(1, channel) = only(2, channel) = 1;
        cv::Mat3f first;
        cv::Mat3f second;
        cv::transform(with, first, only);
        cv::transform(without, second, only);
        const cv::Mat1b differs = stopsApart(first, second, 5) > 0.1;
        // At most one pixel in a hundred, here 2400, may differ by more than a tenth of a stop.
        EXPECT_LT(cv::countNonZero(differs), kSize.area() / 100) << channel;
    }
}

TEST(GhostRemoval, TakesNoNoiseOfADarkBracketForMotion)
{
    cv::Mat3f room = test::wideScene(kSize.width, kSize.height);
    textured({200, 200}, 6e-4, 5).copyTo(room(cv::Rect(60, 100, 200, 200)));
    const struct
    {
        float contrast;
        int black;
    } cameras[] = {{1, 6}, {0.6F, 16}};
    for (const auto& [contrast, black] : cameras) {
        SCOPED_TRACE(black);
        std::vector<cv::Mat> brackets = test::cameraBrackets(room, {-4, -2, 0, 2, 4}, {}, {.contrast = contrast});
        for (cv::Mat& bracket : brackets)
            bracket.convertTo(bracket, -1, (255 - black) / 255.0, black);
        const cv::Mat1b differs = stopsApart(merged(brackets, true).radiance, merged(brackets).radiance, 5) > 0.3;
        EXPECT_LT(cv::countNonZero(differs), kSize.area() / 100);
    }
}

TEST(GhostRemoval, ShowsWhatTheLeadingBracketCannotSee)
{
    // A lit hoop swings before a dark wall.
    const cv::Rect inside(300, 280, 12, 12);
    const auto scene = [&](int moment) {
        cv::Mat3f seen = test::wideScene(kSize.width, kSize.height);
        const cv::Rect wall(200, 200, 200, 180);
        textured(wall.size(), 4e-4, 3).copyTo(seen(wall));
        cv::rectangle(seen, inside + cv::Point(4 * moment - 14, -10) + cv::Size(20, 20), cv::Scalar::all(3), 2);
        return seen;
    };
    const cv::Mat1f stops = stopsApart(merged(bracketsOf(scene), true).radiance, frozenAt(scene, 0), 1);
    // The wall is too dark for the bracket at -2 stops, so its detail has to come from a brighter
    // one even this close to the motion.
    EXPECT_LT(cv::mean(stops(inside))[0], 0.08);
}

TEST(GhostRemoval, SeesABlueCoatPassABrownWallInTheDark)
{
    // The three places do not overlap: they start at 60, 250 and 440 and are 70 wide.
    const auto coatAt = [](int moment) { return cv::Rect(60 + 190 * moment, 170, 70, 160); };
    std::vector<cv::Mat> brackets;
    for (int moment = 0; moment < 3; ++moment) {
        cv::Mat3f scene = test::wideScene(kSize.width, kSize.height);
        scene(cv::Rect(30, 120, 540, 240)) = cv::Vec3f(0.002F, 0.004F, 0.008F);
        scene(coatAt(moment)) = cv::Vec3f(0.008F, 0.003F, 0.002F);
        brackets.push_back(test::cameraPicture(scene, moment - 1, {.contrast = 0}));
    }
    const cv::Mat3f radiance = merged(brackets, true).radiance;
    int coats = 0;
    for (int moment = 0; moment < 3; ++moment) {
        const cv::Scalar light = cv::mean(radiance(coatAt(moment)));
        coats += light[0] > light[2];
        // Blue over red is 4 on the coat and a quarter on the wall, two stops either way. A blend
        // of both would come closer to 0 than 1.5, so each place has to show one or the other.
        EXPECT_GT(std::abs(std::log2(light[0] / light[2])), 1.5) << moment;
    }
    EXPECT_EQ(coats, 1);
}

TEST(GhostRemoval, LeavesNoEdgeWhereTheBracketsChange)
{
    // A smooth wall shows any step, and runs through the tones in which a camera's curve sets brackets apart.
    const auto scene = [](int moment) {
        cv::Mat3f wall(kSize);
        for (int x = 0; x < wall.cols; ++x)
            wall.col(x) = cv::Vec3f::all(0.01F * std::exp2(8.0F * float(x) / float(wall.cols)));
        // The bar starts at row 100, 160 or 220, so the later two leave the wall free at moment 0.
        wall(cv::Rect(150, 100 + 60 * moment, 440, 30)) *= 0.2;
        return wall;
    };
    const cv::Mat1f stops = stopsApart(merged(bracketsOf(scene), true).radiance, frozenAt(scene, 0), 15);
    // From row 150 down the result should be bare wall. The bar of moment 0 ends at row 130,
    // beyond the reach of the blur.
    EXPECT_LT(cv::norm(stops.rowRange(150, 400), cv::NORM_INF), 0.15);
}

// The stripes shift by 20 pixels a moment, which makes nearly the whole picture move. The faint
// patch must then come from the same bracket as the stripes.
TEST(GhostRemoval, TakesOneBracketWholeWhenTheCameraMoved)
{
    const auto scene = [](int moment) {
        cv::Mat3f seen(kSize);
        for (int x = 0; x < seen.cols; ++x)
            seen.col(x) = cv::Vec3f::all(1.1F + std::sin(float(x + 20 * moment) / 10));
        // Too faint to count as motion by itself.
        seen(cv::Rect(0, 0, 600, 100)) = cv::Vec3f::all(0.16F);
        seen(cv::Rect(100 + 150 * moment, 15, 100, 30)) *= 1.2;
        return seen;
    };
    const cv::Mat3f band = merged(bracketsOf(scene), true).radiance(cv::Rect(0, 20, 600, 20));
    // The patch of moment 0 is 1.2 times as bright as the band and must show at column 100. At
    // column 250, where moment 1 has it, the band must be plain.
    EXPECT_GT(median(band.colRange(100, 200)), 1.15 * median(band.colRange(0, 90)));
    EXPECT_LT(median(band.colRange(250, 350)), 1.05 * median(band.colRange(0, 90)));
}

TEST(GhostRemoval, KeepsStillShadowsClean)
{
    const cv::Rect hull(200, 260, 180, 40);
    const auto boatOn = [&](bool isRippled) {
        return [=](int moment) {
            cv::Mat3f scene = test::wideScene(kSize.width, kSize.height);
            // With ripples the water moves around a hull that stands still. Its shadow must stay
            // as close to the reference as it does in calm water.
            for (int y = 200; y < scene.rows; ++y)
                scene.row(y) = cv::Vec3f::all(1.1F + std::sin(float(y) / 6 + float(isRippled ? 2 * moment : 0)));
            textured(hull.size(), 0.006, 3).copyTo(scene(hull));
            return scene;
        };
    };
    for (const bool isRippled : {false, true}) {
        const cv::Mat1f stops =
            stopsApart(merged(bracketsOf(boatOn(isRippled)), true).radiance, frozenAt(boatOn(isRippled), 0), 1);
        EXPECT_LT(cv::mean(stops(hull))[0], 0.05) << isRippled;
    }
}

TEST(GhostRemoval, GivesTheSameBytesOnOneCoreAndTakesAnySize)
{
    const auto brackets = bracketsOf(figureInRoom({200, 100, 110, 280}, {20, 0}, 0.03));
#ifndef __SANITIZE_THREAD__ // There the pool is off, and must stay so.
    const cv::Mat3f onAll = merged(brackets, true).radiance;
    const int threads = cv::getNumThreads();
    cv::setNumThreads(0);
    EXPECT_EQ(test::largestDifference(merged(brackets, true).radiance, onAll), 0);
    cv::setNumThreads(threads);
#endif

    // A single pixel, one row, three columns and an odd size leave little or no room for
    // neighbourhoods or smaller copies of the picture.
    for (const cv::Rect part : {cv::Rect(205, 150, 1, 1), {0, 150, 600, 1}, {205, 0, 3, 400}, {190, 150, 31, 17}}) {
        std::vector<cv::Mat> deep(3);
        for (int index = 0; index < 3; ++index)
            brackets[index](part).convertTo(deep[index], CV_16U, 257);
        // checkRange refuses NaN and infinity, which is what a division or logarithm without data
        // would leave behind.
        EXPECT_TRUE(cv::checkRange(merged(deep, true).radiance)) << part;
    }
}

} // namespace
