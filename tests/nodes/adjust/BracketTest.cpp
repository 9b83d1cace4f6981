/*
 * Tests the adjustments of a picture, which are nodes placed as children under one
 * "AlgorithmGlobalBegin". Working on that node takes the settings of its children into the scene's
 * colour map and renders "In" through it into "Out". The tests look at either end of this path:
 * some measure pixels in the rendered picture, others compare the colour map with one built by
 * direct calls. The region set with createTransformParam() is shared by all brackets, so it has to
 * be put back after use.
 */
#include "AdjustScene.h"

#include "nodes/adjust/AlgorithmAutoWhiteBalance.h"
#include "nodes/adjust/AlgorithmCurve.h"
#include "nodes/adjust/AlgorithmGlobalEnd.h"
#include "pixel/ColorMap.h"

#include <gmock/gmock.h>
#include <opencv2/core.hpp>

namespace ZOR {
namespace {

using test::flatPicture;
using test::largestDifference;

/// The whole bracket, with every adjustment at its default.
class CBracket : public test::CAdjustScene
{
public:
    // `begin` is a member and thus exists before this body runs, so it can be the parent of every
    // node made here. "AlgorithmGlobalEnd" is added last.
    explicit CBracket(const cv::Mat& picture) : CAdjustScene(picture)
    {
        for (const char* type :
             {"AlgorithmColor", "AlgorithmExposure", "AlgorithmGlobalBrightness", "AlgorithmGlobalContrast",
              "AlgorithmGlobalSaturation", "AlgorithmLightDark", "AlgorithmWhiteBlackPoint", "AlgorithmLensCorrection",
              "AlgorithmAberration", "AlgorithmCurve", "AlgorithmGlobalEnd"})
            node(type, {}, &begin);
    }

    // The region outlives the bracket. Four zeros stand for the whole picture, so one test's
    // region cannot reach the next.
    ~CBracket() override { CAlgorithmGlobalEnd::createTransformParam(0, 0, 0, 0); }

    // Returns the property of the first child that has the key. The key must belong to one of the
    // children, as the search result is dereferenced at once.
    TProperty<int>& value(const QString& key)
    {
        const auto owner =
            std::ranges::find_if(begin.getChildren(), [&](auto* node) { return node->hasProperty(key); });
        return *(*owner)->findProperty<int>(key);
    }

    // Hands out the node's own points, so a test changes the curve by assigning to the result.
    QVector<QPoint>& curve() { return scene().find<CAlgorithmCurve>("AlgorithmCurve")->m_CurveValue; }
    cv::Mat render() { return resultOf(begin); }

    CBaseObject& begin = node("AlgorithmGlobalBegin");
};

TEST(Bracket, EachSliderMovesThePictureAsItsNameSaysAndBackToTheSameBytes)
{
    cv::Mat photo = test::photoLike(1000, 400);
    // Three flat patches in the top left corner: dark in columns 0 to 19, light in 20 to 39 and a
    // warm tone in 40 to 59. The measures below read row 5, as p(row, column), in blue, green, red
    // order.
    photo(cv::Rect(0, 0, 20, 20)).setTo(cv::Scalar::all(60));
    photo(cv::Rect(20, 0, 20, 20)).setTo(cv::Scalar::all(190));
    photo(cv::Rect(40, 0, 20, 20)).setTo(cv::Scalar(90, 120, 160));

    using Measure = int (*)(const cv::Mat3b&);
    const Measure shadow = [](const cv::Mat3b& p) { return int{p(5, 5)[1]}; };
    const Measure highlight = [](const cv::Mat3b& p) { return int{p(5, 30)[1]}; };
    const Measure contrast = [](const cv::Mat3b& p) { return p(5, 30)[1] - p(5, 5)[1]; };
    const Measure warmth = [](const cv::Mat3b& p) { return p(5, 50)[2] - p(5, 50)[0]; };
    const Measure green = [](const cv::Mat3b& p) { return p(5, 30)[1] - p(5, 30)[2]; };
    // Column 19 is the last of the dark patch. Shifting one colour channel brings the light
    // neighbour's value into it, so that channel rises there.
    const Measure redAtEdge = [](const cv::Mat3b& p) { return int{p(5, 19)[2]}; };
    const Measure blueAtEdge = [](const cv::Mat3b& p) { return int{p(5, 19)[0]}; };
    const struct
    {
        const char* key;
        int value;
        Measure measure;
        // 1 if the measure must grow, -1 if it must fall.
        int direction;
    } cases[]{
        {"exposure_value", 40, shadow, 1},
        {"exposure_value", -40, highlight, -1},
        {"brightness_value", 40, shadow, 1},
        {"brightness_value", -40, shadow, -1},
        {"contrast_value", 40, contrast, 1},
        {"contrast_value", -40, contrast, -1},
        {"saturation_value", 40, warmth, 1},
        {"saturation_value", -40, warmth, -1},
        {"light_value", 60, highlight, 1},
        {"light_value", -60, highlight, -1},
        {"dark_value", 60, shadow, 1},
        {"dark_value", -60, shadow, -1},
        {"white_value", 40, highlight, 1},
        {"black_value", 40, shadow, -1},
        {"temp_value", 6000, warmth, 1},
        {"temp_value", 3000, warmth, -1},
        {"tint_value", 700, green, 1},
        {"tint_value", 400, green, -1},
        {"amount_value", 60, shadow, 1},
        {"amount_value", -60, shadow, -1},
        {"aberration_red_value", -80, redAtEdge, 1},
        {"aberration_blue_value", -80, blueAtEdge, 1},
    };

    CBracket bracket(photo);
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.key << " " << c.value);
        TProperty<int>& slider = bracket.value(c.key);
        const int neutral = slider.get();
        slider.init(c.value);
        // The direction turns a wanted fall into a positive number: a drop of 12 levels with -1
        // counts as 12. Five levels are the least that passes.
        EXPECT_GE((c.measure(bracket.render()) - c.measure(photo)) * c.direction, 5);
        slider.init(neutral);
        // Back at its neutral value the slider must leave no trace, not even a rounding error,
        // which also keeps one row from affecting the next.
        EXPECT_EQ(largestDifference(bracket.render(), photo), 0);
    }
    // All the rendering must have left the source picture as it was.
    EXPECT_EQ(largestDifference(pixel::viewOf(bracket.in.picture().get()), photo), 0);
    EXPECT_THAT(bracket.log.messages(), testing::IsEmpty());
}

TEST(Bracket, ValuesAreScaledAndClampedOnTheirWayToTheMap)
{
    using namespace pixel;
    // The contrast rows agree with a factor of 1.67 above zero and about a third below, cut
    // towards zero: 250 is first limited to 100 and gives 167, 50 gives 83, -50 gives -16, and -1
    // gives 0. An empty function expects a map that no adjustment has touched. White and black
    // meet their limit at 127 levels from their end, whereas the aberration value passes
    // unchanged.
    const struct
    {
        const char* key;
        int value;
        void (*expected)(ColorMap*);
    } cases[]{
        {"exposure_value", 250, [](ColorMap* m) { ptExposureSP(m, 100); }},
        {"brightness_value", -250, [](ColorMap* m) { ptBrightnessSP(m, -100); }},
        {"contrast_value", 250, [](ColorMap* m) { ptContrastSP(m, 167); }},
        {"contrast_value", 50, [](ColorMap* m) { ptContrastSP(m, 83); }},
        {"contrast_value", -50, [](ColorMap* m) { ptContrastSP(m, -16); }},
        {"contrast_value", -1, [](ColorMap*) {}},
        {"saturation_value", -250, [](ColorMap* m) { ptAdjustColorGlobalSP(m, 0, -100); }},
        {"dark_value", 250, [](ColorMap* m) { ptLightDarkSP(m, 0, 100); }},
        {"midpoint_value", 400, [](ColorMap* m) { ptLensCorrection(m, 0, 150); }},
        {"black_value", 200, [](ColorMap* m) { ptWhiteBlackPoint(m, 255, 127); }},
        {"white_value", 200, [](ColorMap* m) { ptWhiteBlackPoint(m, 128, 0); }},
        {"white_value", -20, [](ColorMap*) {}},
        {"aberration_red_value", 500, [](ColorMap* m) { ptAberration(m, 500, 0); }},
        {"temp_value", -4500, [](ColorMap* m) { ptWhiteBalanceSP(m, 1200, 1.001); }},
    };
    for (const auto& c : cases) {
        // A fresh bracket for each row, so the map holds this one setting; the picture can be tiny
        // because only the map is compared.
        CBracket bracket(test::gradient(4, 4));
        bracket.value(c.key).init(c.value);
        bracket.render();
        ColorMap expected;
        c.expected(&expected);
        EXPECT_TRUE(bracket.scene().colorMap() == expected) << c.key << " " << c.value;
    }
}

TEST(Bracket, PlacesARegionInTheWholeHoweverSmallItIs)
{
    CBracket bracket(flatPicture(300, 200, cv::Scalar::all(100)));
    bracket.value("amount_value").init(100);
    // Renders anew at each call and so sees the region set just before.
    const auto corner = [&] { return int{bracket.render().at<cv::Vec3b>(0, 0)[0]}; };

    // The region starts at the centre of the whole picture, where the lens takes no light.
    CAlgorithmGlobalEnd::createTransformParam(1024, 1024, 2048, 2048);
    EXPECT_NEAR(corner(), 100, 1);
    CAlgorithmGlobalEnd::createTransformParam(0, 0, 0, 0);
    // Without a region the same pixel is the corner of the whole picture, where the lens
    // correction is strongest, and 100 rises to 185.
    EXPECT_NEAR(corner(), 185, 1);
}

TEST(Bracket, ReplacesTheTargetsPictureAndLeavesTheOldOneToItsReaders)
{
    // 100 * 257 is the 16-bit level that becomes exactly 100 in 8 bits.
    CBracket bracket(flatPicture(8, 8, cv::Scalar::all(100 * 257), CV_16UC3));
    EXPECT_EQ(largestDifference(bracket.render(), flatPicture(8, 8, cv::Scalar::all(100))), 0);

    // Holds on to the first result. The second render must put a new image into "Out", since
    // writing into the old one would change what a reader still shows.
    const pixel::SharedImage shown = bracket.out.picture();
    bracket.value("exposure_value").init(50);
    EXPECT_GT(bracket.render().at<cv::Vec3b>(0, 0)[0], 130);
    EXPECT_EQ(shown->imageData[0], 100);
}

TEST(Bracket, StopsAtAPictureOnePixelThin)
{
    // A single row is treated like a missing source: no result, and one message in the log.
    CBracket bracket(test::gradient(40, 4).row(0));
    EXPECT_TRUE(bracket.render().empty());
    EXPECT_EQ(bracket.log.messages(), QStringList{"Can not execute algorithm with none image source:In"});
}

TEST(CurveNode, AppliesTheEditorsCurveAndIgnoresOneThatIsStraightOrBroken)
{
    const cv::Mat grey = flatPicture(4, 4, cv::Scalar::all(64));
    CBracket bracket(grey);
    // The last point is no part of the curve but the size of the editor, here 100x200, and y
    // counts downwards. So (25, 100) means a quarter in and half out, and grey 64 becomes 128.
    bracket.curve() = {{0, 200}, {25, 100}, {100, 0}, {100, 200}};
    EXPECT_NEAR(bracket.render().at<cv::Vec3b>(0, 0)[0], 128, 1);
    // Runs from top left to bottom right and so inverts: 255 - 64 is 191. The new curve replaces
    // the former one.
    bracket.curve() = {{0, 0}, {166, 166}, {166, 166}};
    EXPECT_NEAR(bracket.render().at<cv::Vec3b>(0, 0)[0], 191, 1);

    // A straight rising line, an editor without size and no points at all. Each must leave the map
    // as a new one, with nothing left of the curve before it.
    for (const QVector<QPoint>& points : {QVector<QPoint>{{0, 166}, {83, 83}, {166, 0}, {166, 166}},
                                          QVector<QPoint>{{0, 9}, {5, 0}, {0, 0}}, QVector<QPoint>{}}) {
        bracket.curve() = points;
        bracket.render();
        EXPECT_TRUE(bracket.scene().colorMap() == pixel::ColorMap());
    }
}

TEST(CurveNode, TableTruncatesAndClamps)
{
    std::array<unsigned, 1024> table{};
    // The table must have room for 1024 entries.
    ptDrawCurve(QPolygonF({{0, 0}, {1, 1}}), table.data());
    std::vector<unsigned> low;
    for (unsigned level = 0; level < table.size(); ++level) {
        if (table[level] != level)
            low.push_back(level);
    }
    // Even a straight line misses these levels, because the computed value falls just short of
    // them and is cut, not rounded. They are 9 and 13 and their doublings, as doubling a floating
    // point number keeps its rounding error in proportion.
    EXPECT_THAT(low, testing::ElementsAre(9, 13, 18, 26, 36, 52, 72, 104, 144, 208, 288, 416, 576, 832));

    ptDrawCurve(QPolygonF({{0.1, 0.25}, {0.3, 0.97}, {0.9, 0.97}}), table.data());
    // Before the first point its height is held: 0.25 * 1023 is 255.75, cut to 255.
    EXPECT_EQ(table[0], 255U);
    // Between two points of equal height the smooth curve bulges above 1 and is clamped. Beyond
    // the last point 0.97 * 1023 gives 992.
    EXPECT_EQ(table[512], 1023U);
    EXPECT_EQ(table[1023], 992U);
}

TEST(AutoWhiteBalanceNode, GivesTheSliderValuesThatCancelACast)
{
    // One cast towards blue and one towards red, in blue, green, red order.
    for (const cv::Scalar& cast : {cv::Scalar(160, 130, 110), cv::Scalar(80, 125, 170)}) {
        CBracket bracket(flatPicture(8, 8, cast));
        auto& estimate =
            bracket.add<CAlgorithmAutoWhiteBalance>("AlgorithmAutoWhiteBalance", "Auto", {{"source_name", "In"}});
        estimate.work(true);
        // The estimate changes no picture; it has to be carried over to the sliders, in the same
        // units they use.
        bracket.value("temp_value").init(estimate.m_iTempValue);
        bracket.value("tint_value").init(estimate.m_iTintValue);
        const auto grey = bracket.render().at<cv::Vec3b>(0, 0);
        EXPECT_NEAR(grey[0], grey[1], 1);
        EXPECT_NEAR(grey[2], grey[1], 1);

        const int temperature = estimate.m_iTempValue;
        // Without a picture the node must keep its last estimate.
        bracket.in.clearImages();
        estimate.work(true);
        EXPECT_EQ(estimate.m_iTempValue, temperature);
    }
}

} // namespace
} // namespace ZOR
