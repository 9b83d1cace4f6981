#include "hdr/tone/ToneMapping.h"

#include "support/Brackets.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/imgproc.hpp>

namespace {

enum EOperator { Balancer, Enhancer, Compressor };

/// `second` is the operator's second slider; both run from 0 to 1.
cv::Mat3b mapped(const cv::Mat3f& scene, EOperator kind, float strength = 0.5F, float second = 0.45F)
{
    hdr::SToneJob job;
    for (int channel = 0; channel < 3; ++channel)
        cv::extractChannel(scene, job.planes[channel], channel);
    job.lum.create(scene.size());
    job.extremes = hdr::splitLuminance(job.planes, job.lum);
    job.strengthF = 1 - strength;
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
    return cv::mean(picture.clone().reshape(1))[0];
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
        EXPECT_GT(distance, before + 0.5) << strength;
        before = distance;
    }
}

TEST_P(EveryOperator, KeepsGreyGreyAndLeavesNoHaloAtAWindow)
{
    cv::Mat3f room(200, 300, cv::Vec3f::all(0.02F));
    room.colRange(150, 300) = cv::Vec3f::all(8);
    room.rowRange(0, 4) = cv::Vec3f::all(0.001F);
    room.rowRange(196, 200) = cv::Vec3f::all(30);
    const cv::Mat3b picture = mapped(room, GetParam());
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
        EXPECT_GT(brightness(most.colRange(0, 80)), brightness(least.colRange(0, 80)) + 15);
        EXPECT_NEAR(brightness(most.colRange(440, 480)), brightness(least.colRange(440, 480)), 8);
    }
}

TEST(ToneMapping, WithoutTablesOnlyColoursTheWorkPlane)
{
    hdr::SToneJob job;
    job.planes = {cv::Mat1f(1, 1, 0.25F), cv::Mat1f(1, 1, 1.0F), cv::Mat1f(1, 1, 9.0F)};
    job.work = cv::Mat1f(1, 1, 100.0F);
    job.out8 = cv::Mat3b(1, 1, cv::Vec3b::all(7));

    hdr::XDll(job, {.powTab = hdr::SToneTables::forBalancer().powTab});
    EXPECT_EQ(job.out8(0, 0), cv::Vec3b::all(7));
    hdr::XDll(job, {});
    EXPECT_EQ(job.out8(0, 0), cv::Vec3b(50, 100, 255));
}

} // namespace
