/*
 * Checks a node that composes a collage from a list of elements and a node that keeps colour only
 * under a stroke. A collage list holds a background element, whose rectangle sets the size of the
 * result, and cells with a picture and a rectangle. The helpers build such elements, and collage
 * runs a fresh scene for each list, so no state passes from one composition to the next. Pixels
 * are addressed by row first, then column.
 */
#include "CreativeScene.h"

#include "nodes/creative/AlgorithmColorSplesh.h"
#include "nodes/creative/AlgorithmGlobalSplice.h"

#include <gtest/gtest.h>

using namespace ZOR;
using cv::Vec3b;

namespace {

using CSpliceScene = test::TCreativeScene<CAlgorithmGlobalSplice>;

const Vec3b kRed(0, 0, 255);
const Vec3b kGreen(0, 255, 0);
const Vec3b kBlue(255, 0, 0);
const Vec3b kWhite(255, 255, 255);

QImage plain(const Vec3b& bgr, int side = 8)
{
    return test::toQImage(test::flatPicture(side, side, bgr));
}

// The colour is an index: 0 and the unknown 7 both come out white, 3 as (116, 157, 157).
spliceParam canvas(int width, int height, int colour = 0)
{
    spliceParam element;
    element.m_rect = QRectF(0, 0, width, height);
    element.m_iBackColor = colour;
    element.m_bBackground = true;
    return element;
}

spliceParam cell(const QImage& picture, const QRectF& rect)
{
    spliceParam element;
    element.m_image = picture;
    element.m_rect = rect;
    return element;
}

cv::Mat_<Vec3b> collage(const QList<spliceParam>& elements)
{
    CSpliceScene scene;
    scene.subject.setParamList(elements);
    return scene.result();
}

TEST(SpliceNode, FillsTheCanvasToItsEdgesUnderTheBackdropAndTheCells)
{
    spliceParam backdrop = canvas(2100, 1600, 3);
    backdrop.m_texture = plain(kBlue, 30);
    // The cells overlap between 40 and 50, where the earlier one in the list, red, lies on top.
    // The last cell has no picture and must paint nothing, or it would hide the texture at (10,
    // 10).
    const auto result = collage({backdrop, cell(plain(kRed), {20, 20, 30, 30}), cell(plain(kGreen), {40, 40, 30, 30}),
                                 cell({}, {0, 0, 99, 99})});
    ASSERT_EQ(result.size(), cv::Size(2100, 1600));
    EXPECT_EQ(result(10, 10), kBlue);
    EXPECT_EQ(result(25, 25), kRed);
    EXPECT_EQ(result(45, 45), kRed);
    EXPECT_EQ(result(55, 55), kGreen);
    EXPECT_EQ(result(1599, 2099), Vec3b(116, 157, 157));
    EXPECT_EQ(collage({canvas(9, 9, 7), cell({}, {})})(4, 4), kWhite);
}

TEST(SpliceNode, CropsThenScalesThenTurnsACellAboutItsCentre)
{
    // The rectangle is centred on (60, 55), so a quarter turn makes it cover x from 35 to 85 and y
    // from 5 to 105. Column 30 therefore stays white.
    spliceParam turned = cell(test::toQImage(test::fourCorners(40, 40)), {10, 30, 100, 50});
    turned.m_cropRect = QRect(0, 0, 40, 20);
    turned.m_iRotation = 90;
    EXPECT_EQ(collage({canvas(120, 120), turned})(10, 40), kBlue);

    // The crop rectangle counts only with this flag. The clockwise turn brings the lower left
    // corner to the top left: blue from the whole picture, red from its upper half.
    turned.m_bCropped = true;
    const auto result = collage({canvas(120, 120), turned});
    EXPECT_EQ(result(10, 40), kRed);
    EXPECT_EQ(result(100, 80), kGreen);
    EXPECT_EQ(result(55, 30), kWhite);
}

TEST(SpliceNode, ShrinksFinePatternsWithoutSkippingPixels)
{
    const auto result = collage({canvas(20, 20), cell(test::toQImage(test::fineLines(100, 100)), {0, 0, 20, 20})});
    // Averaging the fine lines gives a middle grey near 128; picking single pixels would bring
    // back the levels of the lines themselves.
    EXPECT_LT(test::largestDifference(result, test::flatPicture(20, 20, cv::Scalar::all(128))), 30);
}

TEST(SpliceNode, FramesOnlyCellsThatTakePhotos)
{
    spliceParam photo = cell(plain(kRed), {0, 0, 100, 60});
    photo.m_iFrame = 2;
    EXPECT_EQ(collage({canvas(100, 60), photo})(5, 5), kRed);

    photo.m_bDrop = true;
    const auto framed = collage({canvas(100, 60), photo});
    // The sample points mirror each other, 5 with 94 and 17 with 82 across, 5 with 54 and 17 with
    // 42 down, so the border is tested on all four sides.
    for (const int x : {5, 17, 82, 94}) {
        for (const int y : {5, 17, 42, 54}) {
            const bool isInside = x >= 17 && x <= 82 && y >= 17 && y <= 42;
            EXPECT_EQ(framed(y, x), isInside ? kRed : Vec3b::all(0x16)) << x << ", " << y;
        }
    }
    for (const int frame : {0, 99}) {
        photo.m_iFrame = frame;
        EXPECT_EQ(collage({canvas(100, 60), photo})(5, 5), kRed);
    }
}

// Without a background element the chain stops silently, an empty canvas stops it with one message
// and leaves the old target, and a canvas without cells lets it run on with an empty target.
TEST(SpliceNode, ComposesNothingWithoutACanvasAndCells)
{
    CSpliceScene scene;
    scene.out.storeImage(pixel::copyToImage(test::gradient(5, 5)));
    const spliceParam photo = cell(plain(kRed), {0, 0, 9, 9});
    scene.subject.setParamList({photo, photo});
    EXPECT_FALSE(scene.chainRunsOn());
    EXPECT_EQ(scene.log.messages(), QStringList());

    scene.subject.setParamList({canvas(0, 0), photo});
    EXPECT_FALSE(scene.chainRunsOn());
    EXPECT_EQ(scene.log.messages().size(), 1);
    EXPECT_EQ(scene.out.getWidth(), 5);

    scene.subject.setParamList({canvas(9, 9)});
    EXPECT_TRUE(scene.chainRunsOn());
    EXPECT_TRUE(scene.out.getQImage(0).isNull());
}

TEST(ColorSplashNode, PassesItsSourceOnAndRevealsColourUnderAStroke)
{
    test::TCreativeScene<CAlgorithmColorSplesh> scene;
    EXPECT_TRUE(scene.chainRunsOn());
    EXPECT_TRUE(scene.result().empty());

    const cv::Mat picture = test::flatPicture(203, 150, {0, 100, 200});
    scene.in.storeImage(pixel::copyToImage(picture));
    scene.subject.setColorSpleshParam(100, 0, 100, {60, 60}, {}, false, false, false);
    EXPECT_EQ(test::largestDifference(scene.result(), picture), 0);

    scene.subject.m_bStrokeEnabled = true;
    const cv::Mat_<Vec3b> stroked = scene.result();
    // Away from the stroke the pixel turns to its largest channel, 200. Under it a fifth of the
    // distance returns: 200 - 200 / 5 = 160 and 200 - 100 / 5 = 180.
    EXPECT_EQ(stroked(149, 202), Vec3b::all(200));
    EXPECT_EQ(stroked(60, 60), Vec3b(160, 180, 200)) << "a fifth of the colour";
}

} // namespace
