/*
 * Runs the three tone-mapping operators on synthetic radiance and checks what a viewer would
 * notice: halos, lost hues, crushed shadows, grey lamps. Most tests go through mapped(), which
 * splits a scene into planes, derives the luminance, fills the job and runs XDll with the tables
 * of one operator. The EveryOperator tests hold for all three, while the Balancer tests mostly
 * build on clutter() with lights added. Where a test needs the losses of real brackets,
 * throughACamera() sends the scene through the merge first. Samples are in OpenCV's order of blue,
 * green, red.
 */
#include "hdr/tone/ToneMapping.h"

#include "hdr/merge/Merge.h"
#include "support/Brackets.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/imgproc.hpp>

namespace {

// The values index the table array in mapped(), so both must keep the same order.
enum EOperator { Balancer, Enhancer, Compressor };

/// `second` is the operator's second slider; both run from 0 to 1.
cv::Mat3b mapped(const cv::Mat3f& scene, EOperator kind, float strength = 0.5F, float second = 0.45F)
{
    hdr::SToneJob job;
    for (int channel = 0; channel < 3; ++channel)
        cv::extractChannel(scene, job.planes[channel], channel);
    job.lum.create(scene.size());
    job.extremes = hdr::splitLuminance(job.planes, job.lum);
    // The job's strength runs the other way from the slider: 0.58 is passed on as 0.42, and full
    // strength as 0.
    job.strengthF = 1 - strength;
    // The luminance has to be split off before this line, since bestGuessOffset() takes both the
    // extremes and the luminance plane. Only the Balancer's value follows `second` here; the
    // Enhancer feels that slider through `fill` alone.
    job.d = kind == Balancer ? 1 - second : hdr::bestGuessOffset(hdr::kToneRange, job.extremes, job.lum).offset;
    job.fill = second;
    job.out8.create(scene.size());
    const std::array tables{hdr::SToneTables::forBalancer(), hdr::SToneTables::forEnhancer(),
                            hdr::SToneTables::forCompressor()};
    hdr::XDll(job, tables[kind]);
    return job.out8;
}

double brightness(const cv::Mat& picture)
{
    // Read as one channel, the picture's three colours count equally: white gives 255 and pure red
    // 85.
    return cv::mean(picture.clone().reshape(1))[0];
}

/// The Balancer as the page starts it.
cv::Mat3b balanced(const cv::Mat3f& scene)
{
    return mapped(scene, Balancer, 0.58F);
}

/// What the merge makes of a camera's brackets of the scene.
cv::Mat3f throughACamera(const cv::Mat3f& scene, const std::vector<double>& exposures)
{
    const std::vector<cv::Mat> brackets = test::cameraBrackets(scene, exposures);
    const hdr::Merger merger = hdr::hmCreateMerger(brackets);
    hdr::hmSetCurve(merger.get(), hdr::kSrgbResponse);
    hdr::Planes planes{cv::Mat1f(scene.size()), cv::Mat1f(scene.size()), cv::Mat1f(scene.size())};
    float range = 0;
    hdr::hmMergeN(merger.get(), planes, &range, {});
    cv::Mat3f merged;
    cv::merge(std::vector<cv::Mat>(planes.begin(), planes.end()), merged);
    return merged;
}

/// Grey things of many sizes, evenly lit, that lie up to `stops` either side of `light`.
cv::Mat3f clutter(float light, float stops)
{
    cv::Mat3f scene(320, 480, cv::Vec3f::all(light));
    // The fixed seed lays out the same things on each call, so pictures of two separate clutter(1,
    // 2) scenes differ only by what a test adds to them.
    cv::RNG random(3);
    for (int thing = 0; thing < 2000; ++thing) {
        const int x = random.uniform(-10, scene.cols);
        const int y = random.uniform(-10, scene.rows);
        const int side = random.uniform(4, 24);
        // Tones are spread evenly in stops: with a light of 1 and 2 stops they run from 1/4 to 4.
        const cv::Scalar tone = cv::Scalar::all(light * std::exp2(random.uniform(-stops, stops)));
        cv::rectangle(scene, cv::Rect(x, y, side, side), tone, cv::FILLED);
    }
    return scene;
}

/// An orange flame in a paler glare, which is `glare` at the flame's rim.
void addLamp(cv::Mat3f& scene, cv::Point place, double radius, float flame, float glare)
{
    scene.forEach([&](cv::Vec3f& light, const int* at) {
        // The distance is counted in radii. forEach hands over the row before the column, so the
        // two are swapped to make a Point.
        const double distance = cv::norm(cv::Point(at[1], at[0]) - place) / radius;
        // The light is added to what the scene already holds. The glare is at full strength just
        // outside the rim and has fallen to 2^-2.5, about 0.18 of it, at two radii.
        light += distance <= 1 ? flame * cv::Vec3f(0.1F, 0.7F, 1.9F)
                               : glare * float(std::pow(distance, -2.5)) * cv::Vec3f(0.6F, 0.9F, 1.3F);
    });
}

class EveryOperator : public testing::TestWithParam<EOperator>
{
protected:
    const cv::Mat3f scene = test::wideScene(480, 320);
};

INSTANTIATE_TEST_SUITE_P(ToneMapping, EveryOperator, testing::Values(Balancer, Enhancer, Compressor));

TEST_P(EveryOperator, LooksTheSameAtAnySizeAndInAnyUnit)
{
    const cv::Mat3b picture = mapped(scene, GetParam());
    cv::Mat other;
    for (const double unit : {1e-9, 1e9}) {
        scene.convertTo(other, -1, unit);
        EXPECT_LE(test::largestDifference(mapped(other, GetParam()), picture), 1);
    }
    // The tripled scene is mapped at its own size and then averaged back down. An effect with a
    // fixed reach in pixels would cover a third as much of the scene there and show up as a
    // difference.
    cv::resize(scene, other, {}, 3, 3);
    cv::resize(mapped(other, GetParam()), other, scene.size(), 0, 0, cv::INTER_AREA);
    EXPECT_LE(test::meanDifference(other, picture), 2);
}

TEST_P(EveryOperator, MovesSteadilyWithItsStrength)
{
    const cv::Mat3b weakest = mapped(scene, GetParam(), 0);
    double before = 0;
    for (const float strength : {0.25F, 0.5F, 0.75F, 1.0F}) {
        const double distance = test::meanDifference(mapped(scene, GetParam(), strength), weakest);
        // Each quarter of the slider must lead further away from the weakest picture, which rules
        // out a dead stretch as well as a reversal.
        EXPECT_GT(distance, before + 0.5) << strength;
        before = distance;
    }
}

TEST_P(EveryOperator, KeepsGreyGreyAndLeavesNoHaloAtAWindow)
{
    cv::Mat3f room(200, 300, cv::Vec3f::all(0.02F));
    room.colRange(150, 300) = cv::Vec3f::all(8);
    // Two thin strips, four rows each, stretch the scene to 30 / 0.001 = 30000 : 1, while the step
    // under test at column 150 is only 8 / 0.02 = 400 : 1. Row 100, where the samples are taken,
    // lies far from both strips.
    room.rowRange(0, 4) = cv::Vec3f::all(0.001F);
    room.rowRange(196, 200) = cv::Vec3f::all(30);
    const cv::Mat3b picture = mapped(room, GetParam());
    // Each pair compares a column beside the edge with one deep in the same flat half. A halo
    // would make the near one differ from the far one.
    for (const auto& [far, near] : {std::pair(10, 148), {290, 151}}) {
        EXPECT_EQ(picture(100, near), cv::Vec3b::all(picture(100, near)[0]));
        EXPECT_NEAR(picture(100, near)[0], picture(100, far)[0], 10);
    }
    EXPECT_GT(picture(100, 151)[0], picture(100, 148)[0] + 60);
}

TEST_P(EveryOperator, CopesWithBlackFlatAndBrokenInput)
{
    EXPECT_EQ(mapped(cv::Mat3f(3, 5, cv::Vec3f::all(0)), GetParam())(1, 1), cv::Vec3b::all(0));
    EXPECT_NEAR(mapped(cv::Mat3f(1, 1, cv::Vec3f::all(7)), GetParam())(0, 0)[0], 128, 80);

    cv::Mat3f broken = scene.clone();
    broken(0, 0) = cv::Vec3f::all(NAN);
    broken(0, 1) = cv::Vec3f::all(-3);
    broken(0, 2) = cv::Vec3f(1, INFINITY, -INFINITY);
    // Three broken pixels must not sway the extremes for the rest of the picture. They also need
    // sensible results of their own: the NaN pixel comes out dark, and the one with infinite green
    // comes out bright in green.
    const cv::Mat3b picture = mapped(broken, GetParam());
    EXPECT_LE(test::meanDifference(picture, mapped(scene, GetParam())), 1);
    EXPECT_LT(picture(0, 0)[1], 60);
    EXPECT_GT(picture(0, 2)[1], 200);
}

TEST(ToneMapping, LocalLightingAndFillLightLiftTheShadows)
{
    const cv::Mat3f scene = test::wideScene(480, 320);
    for (const EOperator kind : {Balancer, Enhancer}) {
        const cv::Mat3b least = mapped(scene, kind, 0.5F, 0);
        const cv::Mat3b most = mapped(scene, kind, 0.5F, 1);
        // The lift has to be local: the first 80 columns gain more than 15 levels between the
        // slider's ends, while the last 40 may move by 8 at most.
        EXPECT_GT(brightness(most.colRange(0, 80)), brightness(least.colRange(0, 80)) + 15);
        EXPECT_NEAR(brightness(most.colRange(440, 480)), brightness(least.colRange(440, 480)), 8);
    }
}

TEST(Balancer, ShowsALampWhiteAndBrighterThanItsGlare)
{
    const cv::Point place(240, 160);
    for (const int radius : {2, 8}) {
        for (const float strength : {0.3F, 0.58F, 1.0F}) {
            SCOPED_TRACE(testing::Message() << radius << " pixels, strength " << strength);
            cv::Mat3f scene = clutter(1, 2);
            addLamp(scene, place, radius, 2000, 100);
            const cv::Mat3b picture = mapped(scene, Balancer, strength);
            // Blue is the flame's weakest channel, 2000 * 0.1 = 200 against 3800 in red, so a blue
            // above 250 means that the lamp is shown white and not orange.
            EXPECT_GT(picture(place)[0], 250);
            // This is the first pixel clear of the rim. For a radius of 2 it lies at 1.5 radii,
            // where the glare still has 0.36 of its strength; for 8 it lies at 1.125 radii with
            // 0.75 of it.
            EXPECT_LT(brightness(picture({place.x + radius + 1, place.y, 1, 1})), 240);
        }
    }
}

TEST(Balancer, KeepsTheHueOfABrightSky)
{
    cv::Mat3f scene = clutter(1, 2);
    for (int y = 0; y < 100; ++y)
        scene.row(y) = cv::Vec3f(9, 4, 2) * std::exp2(float(y) / 33);
    const cv::Mat3b picture = balanced(scene);
    for (const int y : {5, 50, 95}) {
        // Green lies (2 - 1.41) / (3 - 1.41) of the way from red to blue, as the roots of the scene's colour do.
        const cv::Vec3d sky = picture(y, 240);
        EXPECT_NEAR((sky[1] - sky[2]) / (sky[0] - sky[2]), 0.37, 0.04) << y;
        EXPECT_GT(sky[0], sky[2] + 30) << y;
    }
}

TEST(Balancer, ShowsARedWithANegativeSampleNoBrighterThanAPureOne)
{
    cv::Mat3f scene = clutter(1, 2);
    scene(10, 10) = {0, -4, 8.2F};
    // Both pixels have the same luminance with weights of 0.299 for red and 0.587 for green: 8.2 *
    // 0.299 - 4 * 0.587 is about 0.104, and so is 0.347 * 0.299. An operator that dropped the
    // negative green before weighing would show the first one far brighter.
    scene(10, 11) = {0, 0, 8.2F - 4 * 0.587F / 0.299F};
    const cv::Mat3b picture = balanced(scene);
    EXPECT_NEAR(picture(10, 10)[2], picture(10, 11)[2], 3);
}

TEST(Balancer, LeavesTheNightDarkButNotADayWithTheSunOrAWindow)
{
    // The lamps stand at row 250, so even row 79 is 57 radii away. A glare of 3 has dropped there
    // to about 0.0001, far below the clutter's 0.003 to 0.012, and the brightness measured is that
    // of the surroundings.
    const cv::Rect farFromTheLights(0, 0, 480, 80);
    cv::Mat3f night = clutter(0.006F, 1);
    for (const int x : {60, 200, 310, 420})
        addLamp(night, {x, 250}, 3, 100, 3);
    EXPECT_LT(brightness(balanced(night)(farFromTheLights)), 40);
    EXPECT_LT(brightness(balanced(throughACamera(night, {-2, 0, 2}))(farFromTheLights)), 40);
    EXPECT_GT(brightness(mapped(night, Balancer, 0.58F, 1)(farFromTheLights)), 55) << "local lighting lifts it";

    cv::Mat3f day = clutter(1, 2.5F);
    addLamp(day, {400, 250}, 3, 1e5F, 300);
    cv::Mat3f room = clutter(1, 2);
    room({300, 200, 70, 70}) *= 60;
    cv::Mat3f shade = clutter(1, 1);
    shade.rowRange(265, 320) *= 40;
    // These rows are multiplied twice and end up 40 * 6 = 240 times as bright as the shade.
    shade.rowRange(305, 320) *= 6;
    for (const cv::Mat3f& scene : {day, room, shade})
        EXPECT_GT(brightness(balanced(scene)(farFromTheLights)), 85);
}

TEST(Balancer, DoesNotJumpBetweenDayAndNightAsALightGrows)
{
    double previous = 0;
    // The light grows by about an eighth at a time, 100, 112, 126 and so on, so a threshold
    // between day and night would show as a jump between two neighbours.
    for (int pixels = 100; pixels < 400; pixels += pixels / 8) {
        cv::Mat3f scene = clutter(1, 2);
        // Laid out as a single row, the scene takes the light as one run of pixels from the start
        // of row 300. Fewer than 400 fit into that row of 480, well away from the 80 rows
        // measured.
        scene.reshape(3, 1).colRange(300 * 480, 300 * 480 + pixels) = cv::Scalar::all(3000);
        const double now = brightness(balanced(scene).rowRange(0, 80));
        if (previous > 0) {
            EXPECT_NEAR(now, previous, 18) << pixels;
        }
        previous = now;
    }
}

TEST(Balancer, LeavesNoRimAtAModestStepInAWideScene)
{
    cv::Mat3f scene(200, 300, cv::Vec3f::all(1));
    scene.colRange(0, 12) = cv::Vec3f::all(1.0F / 64);
    scene.colRange(288, 300) = cv::Vec3f::all(256);
    // The strips at the sides span 1/64 to 256, or 14 stops, while this square lies only 3 stops
    // below its surroundings. It starts at column 110, so the check compares a place 2 pixels from
    // its edge with one 12 pixels away.
    scene({110, 60, 80, 80}) = cv::Vec3f::all(1.0F / 8);
    const cv::Mat3b picture = balanced(scene);
    EXPECT_NEAR(picture(100, 108)[0], picture(100, 98)[0], 6);
}

TEST(Balancer, ShowsADimRoomBrightAndCrispBesideItsWindow)
{
    cv::Mat3f scene = clutter(0.004F, 2.5F);
    scene.colRange(160, 480) *= 8;
    // The last third is multiplied twice, so the clutter is centred on 0.004, 0.032 and 1.024 from
    // left to right. The columns measured below stop 20 short of either step.
    scene.colRange(320, 480) *= 32;
    const cv::Mat3b picture = balanced(throughACamera(scene, {-4, -1, 2, 5}));

    cv::Scalar mean, deviation;
    cv::meanStdDev(picture.colRange(0, 140), mean, deviation);
    EXPECT_GT(mean[1], 75);
    // The deviation guards the contrast: a room lifted to an even grey would pass the check of the
    // mean alone.
    EXPECT_GT(deviation[1], 33);
    cv::meanStdDev(picture.colRange(340, 480), mean, deviation);
    EXPECT_LT(mean[1], 190);
    EXPECT_GT(deviation[1], 30);
}

TEST(Balancer, TakesNoAccountOfABlackBackground)
{
    cv::Mat3f scene = clutter(1, 2);
    const double alone = brightness(balanced(scene).colRange(0, 200));
    scene.colRange(280, 480) = cv::Vec3f::all(0);
    const cv::Mat3b picture = balanced(scene);
    EXPECT_NEAR(brightness(picture.colRange(0, 200)), alone, 10);
    EXPECT_LT(brightness(picture.colRange(280, 480)), 3);
}

TEST(ToneMapping, WithoutTablesOnlyColoursTheWorkPlane)
{
    hdr::SToneJob job;
    job.planes = {cv::Mat1f(1, 1, 0.25F), cv::Mat1f(1, 1, 1.0F), cv::Mat1f(1, 1, 9.0F)};
    job.work = cv::Mat1f(1, 1, 100.0F);
    job.out8 = cv::Mat3b(1, 1, cv::Vec3b::all(7));

    // A set with one table filled but not the others leaves the output as it was, whereas the
    // empty set below does the colouring.
    hdr::XDll(job, {.powTab = hdr::SToneTables::forBalancer().powTab});
    EXPECT_EQ(job.out8(0, 0), cv::Vec3b::all(7));
    hdr::XDll(job, {});
    // Each channel is the work value times the root of its plane: 100 * 0.5 = 50, 100 * 1 = 100,
    // and 100 * 3 = 300, which is cut to 255.
    EXPECT_EQ(job.out8(0, 0), cv::Vec3b(50, 100, 255));
}

} // namespace
