#include "IoScene.h"
#include "nodes/io/ROIMaker.h"
#include "nodes/io/Rotate.h"

#include <opencv2/imgproc.hpp>

#include <cmath>

namespace ZOR {
namespace {

class Region : public test::CIoScene
{
protected:
    Region() { source.storeImage(pixel::copyToImage(photo)); }

    const cv::Mat photo = test::photoLike(40, 30);
    CROIMaker& node = add<CROIMaker>("ROIMaker", "Region", {{"source_name", "Source"}, {"target_name", "Target"}});
};

TEST_F(Region, StretchesThePartInsideTheSourceOverTheTarget)
{
    const struct
    {
        QVector4D roi;
        cv::Rect part;
        cv::Size size;
    } cases[]{
        {{10, 5, 20, 10}, {10, 5, 20, 10}, {20, 10}},   {{10.9F, 5.9F, 20.9F, 10.9F}, {10, 5, 20, 10}, {40, 20}},
        {{0, 0, -1, 0}, {0, 0, 40, 30}, {20, 15}},      {{-5, 0, 20, 30}, {0, 0, 15, 30}, {40, 30}},
        {{30, 20, 50, 50}, {30, 20, 10, 10}, {10, 10}},
    };
    for (const auto& [roi, part, size] : cases) {
        target.createImage(size.width, size.height, IPL_DEPTH_16U, 1, 0);
        node.m_pvROI->set(roi);
        cv::Mat expected;
        cv::resize(photo(part), expected, size, 0, 0, cv::INTER_AREA);
        EXPECT_EQ(test::largestDifference(pixelsOf(target), expected), 0) << part;
    }
    EXPECT_EQ(source.picture()->roi, nullptr);
}

TEST_F(Region, ARectangleOutsideTheSourceLeavesABlankTargetAndTheChainRunning)
{
    const QVector4D outside[]{{40, 0, 10, 10},   {0, 30, 10, 10},          {-7, 0, 7, 10},
                              {0, 0, 1e30F, 10}, {std::nanf(""), 0, 9, 9}, {-1e30F, 0, 9, 9}};
    for (const QVector4D& roi : outside) {
        node.m_pvROI->init(roi);
        EXPECT_TRUE(continuesAfter(node));
        EXPECT_EQ(test::largestDifference(pixelsOf(target), cv::Mat::zeros(128, 128, CV_8UC3)), 0) << roi.x();
    }
}

TEST_F(Region, EndsTheTargetsSharingUnlessItSharesTheSource)
{
    target.setShareImageEntity(&source);
    EXPECT_TRUE(continuesAfter(node));
    EXPECT_EQ(target.sharedEntity(), &source);
    EXPECT_EQ(pixelsOf(source).size(), photo.size());

    auto& bystander = add<CImageEntity>("ImageEntity", "Bystander");
    target.setShareImageEntity(&bystander);
    node.m_bUseROI = false;
    node.m_pvROI->set({1, 1, 5, 5});
    EXPECT_EQ(test::largestDifference(pixelsOf(target), photo), 0);
    EXPECT_EQ(bystander.getImageCount(), 0);

    source.clearImages();
    EXPECT_FALSE(continuesAfter(node));
    EXPECT_EQ(errorOf(node), "Can not execute make roi algorithm with none image source:Source");
}

class Rotation : public test::CIoScene
{
protected:
    CRotate& node = add<CRotate>("Rotate", "Turn", {{"source_name", "Source"}, {"target_name", "Target"}});
};

TEST_F(Rotation, TurnsCounterClockwise)
{
    const cv::Mat photo = test::photoLike(75, 50);
    cv::Mat withAlpha;
    cv::cvtColor(photo, withAlpha, cv::COLOR_BGR2BGRA);
    const std::pair<int, cv::RotateFlags> turns[]{
        {90, cv::ROTATE_90_COUNTERCLOCKWISE}, {180, cv::ROTATE_180}, {270, cv::ROTATE_90_CLOCKWISE}};
    for (const cv::Mat& picture : {withAlpha, photo}) {
        source.storeImage(pixel::copyToImage(picture));
        for (const auto& [angle, turn] : turns) {
            node.m_piValue->set(angle);
            cv::Mat expected;
            cv::rotate(photo, expected, turn);
            EXPECT_EQ(test::largestDifference(pixelsOf(target), expected), 0) << angle;
        }
    }

    node.m_piValue->init(45);
    EXPECT_TRUE(continuesAfter(node));
    EXPECT_EQ(pixelsOf(target).size(), cv::Size(50, 75));
    node.m_piValue->set(0);
    EXPECT_EQ(test::largestDifference(pixelsOf(target), photo), 0);
}

TEST_F(Rotation, StopsTheChainAtAPictureThatItCannotTurn)
{
    node.m_piValue->init(90);
    const std::pair<int, const char*> cases[]{
        {-1, "Can not execute totate algorithm with none image source:Source"},
        {CV_16UC3, "Can only execute rotate algorithm on 8bit image source:Source"},
        {CV_8UC1, "Can only execute rotate algorithm on colour image source:Source"}};
    for (const auto& [type, message] : cases) {
        if (type >= 0)
            source.storeImage(pixel::copyToImage(cv::Mat::zeros(2, 3, type)));
        EXPECT_FALSE(continuesAfter(node));
        EXPECT_EQ(errorOf(node), message);
    }
    EXPECT_EQ(target.getImageCount(), 0);
}

} // namespace
} // namespace ZOR
