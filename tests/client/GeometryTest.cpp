#include "client/FileKinds.h"
#include "client/pages/TwinGeometry.h"
#include "client/pages/Viewport.h"

#include <gtest/gtest.h>

namespace ZOR {
namespace {

TEST(Viewport, IsPlacedInTheTurnedAndScaledPicture)
{
    // Twice enlarged; 100 pixels lie to the left of the region, 50 above, 500 to the right and 250 below.
    const std::pair<int, QRect> cases[] = {{0, {200, 100, 2000, 1200}},
                                           {90, {100, 1000, 1200, 2000}},
                                           {180, {1000, 500, 2000, 1200}},
                                           {270, {500, 200, 1200, 2000}}};
    for (const auto& [angle, expected] : cases)
        EXPECT_EQ(placementOf({{800, 600}, {100, 50, 400, 300}, angle}, {1000, 600}), expected) << angle;
}

TEST(Viewport, LiesInsideTheWholeAtEveryZoom)
{
    // A band across the whole width, whose scale is rarely exact in single precision.
    for (int width = 400; width < 1400; ++width) {
        const SViewport view{{width, 300}, {0, 0, 3000, 300.0 * 3000 / width}};
        ASSERT_EQ(placementOf(view, {3000, 4000}).width(), width);
    }
}

TEST(TwinGeometry, ScalesCoordinatesByTheirAxisAndLengthsByTheMean)
{
    // Just under a half across and just under a quarter down.
    const QSize full(1000, 1000);
    const QSize twin(500, 250);
    EXPECT_EQ(focusForTwin({kFocusCircle, 50, 400, 400, 80, 160}, full, twin),
              QVector<int>({kFocusCircle, 50, 199, 99, 29, 59}));
    EXPECT_EQ(focusForTwin({kFocusLine, 50, 400, 400, 800, 800, 80, 160}, full, twin),
              QVector<int>({kFocusLine, 50, 199, 99, 399, 199, 29, 59}));

    const QVector<double> crop = cropForTwin({100, 100, 400, 400, 800, 800, 7}, full, twin);
    const QVector<double> expected{50, 25, 200, 100, 400, 200, 7};
    for (qsizetype index = 0; index < expected.size(); ++index)
        EXPECT_NEAR(crop[index], expected[index], 0.25);
    EXPECT_EQ(cropForTwin({998, 0, 2, 0, 800, 800}, full, twin).first(4), QVector<double>({498, 0, 2, 0}))
        << "one column would not be rendered";
}

TEST(FileKinds, TellASetFromASingleFile)
{
    EXPECT_TRUE(isRAW("a.NEF"));
    EXPECT_FALSE(isRAW("a.nef;b.nef"));
    EXPECT_TRUE(isHDR("a.jpg;b.jpg"));
    EXPECT_TRUE(isHDR("a.EXR"));
    EXPECT_TRUE(isIE("a.tif;b.tif"));
    EXPECT_FALSE(isIE("a.jpg;b.jpg"));
}

} // namespace
} // namespace ZOR
