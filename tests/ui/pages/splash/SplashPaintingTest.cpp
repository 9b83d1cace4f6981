/*
 * Tests the painting model behind the splash page without any widget. A painting starts out grey,
 * and strokes with a brush stamp uncover or cover its colours. stroke changes the pixels, and
 * recordStroke then closes the change as one undo step. result gives the picture at its source
 * size, although the work is done on a copy whose longer side is at most 1800, while render draws
 * any part at any display size.
 */
#include "ui/pages/splash/SplashPainting.h"

#include "support/Pictures.h"
#include "ui/pages/splash/SplashBrush.h"

#include <gtest/gtest.h>

namespace {

constexpr QRgb kColour = qRgb(200, 100, 50);
// 0.299 * 200 + 0.587 * 100 + 0.114 * 50 = 124.2
constexpr QRgb kGrey = qRgb(124, 124, 124);

QImage plain(int width, int height, QRgb colour = kColour)
{
    QImage picture(width, height, QImage::Format_RGB888);
    picture.fill(QColor(colour));
    return picture;
}

// A stroke from a point to itself leaves a single stamp, recorded as a step of its own.
void dab(CSplashPainting& painting, QPoint at, EPaintObject tool = kPaintColor, const SSplashBrush& brush = {})
{
    painting.stroke(brush.stamp(1), at, at, tool);
    painting.recordStroke();
}

TEST(SplashPainting, WorksOnAReducedCopyAndGivesBackTheWholeSize)
{
    // The second case shrinks 1800 to 1799 with the longer side. In the last, a height of 1 would
    // scale to 0.45 and has to stay 1.
    const std::pair<QSize, QSize> cases[]{
        {{3600, 2000}, {1800, 1000}}, {{1800, 1801}, {1799, 1800}}, {{1200, 900}, {1200, 900}}, {{4000, 1}, {1800, 1}}};
    for (const auto& [source, working] : cases) {
        const CSplashPainting painting(plain(source.width(), source.height()));
        EXPECT_EQ(painting.size(), working);
        const QImage result = painting.result();
        ASSERT_EQ(result.size(), source);
        // The far corner shows whether enlarging the working copy fills the picture to its very
        // edge.
        EXPECT_EQ(result.pixel(result.rect().bottomRight()), kGrey);
    }
}

TEST(SplashPainting, LeavesAGreyPictureAsItIs)
{
    QImage ramp = plain(256, 1);
    for (int level = 0; level < 256; ++level)
        ramp.setPixel(level, 0, qRgb(level, level, level));
    EXPECT_EQ(CSplashPainting(ramp).result().convertToFormat(ramp.format()), ramp);
}

TEST(SplashPainting, UncoversAsMuchAsTheBrushSays)
{
    struct SCase
    {
        SSplashBrush brush;
        int distance;
        int red;
    };
    // The red channel runs from 124, all grey, to 200.
    const SCase cases[]{{{100, 100, 255}, 20, 200}, {{100, 100, 255}, 37, 162}, {{100, 100, 255}, 50, 124},
                        {{100, 200, 255}, 44, 200}, {{100, 0, 255}, 25, 161},   {{100, 100, 128}, 0, 162},
                        {{100, 100, 0}, 0, 124}};
    // The brush values are diameter, softness and opacity. A larger softness number gives a harder
    // edge: at 100 the colour is half uncovered 37 pixels out, at 200 still fully at 44. Opacity
    // 128 gives 124 + 76 * 128 / 255, about 162.
    for (const auto& [brush, distance, red] : cases) {
        CSplashPainting painting(plain(200, 200));
        dab(painting, {100, 100}, kPaintColor, brush);
        EXPECT_NEAR(qRed(painting.result().pixel(100 + distance, 100)), red, 1)
            << brush.softness << ' ' << brush.opacity << ' ' << distance;
    }
}

TEST(SplashPainting, PaintsAnUnbrokenLineInAnyDirectionWithAnyStamp)
{
    // Given right to left, the line still comes back from the left, and it leaves out the end (10,
    // 3).
    const QList<QPoint> shallow = CSplashPainting::getLineFromPoints({10, 3}, {0, 0});
    ASSERT_EQ(shallow.size(), 10);
    EXPECT_EQ(shallow.front(), QPoint(0, 0));
    EXPECT_EQ(shallow.back(), QPoint(9, 2));

    for (const double zoom : {0.5, 7.0}) {
        for (const QPoint run : {QPoint(1, 0), QPoint(0, -1), QPoint(-1, 1), QPoint(1, 3)}) {
            CSplashPainting painting(plain(200, 200));
            const QPoint from(100, 100);
            // The stroke runs 150 steps and leaves the 200 pixel picture, so painting beyond the
            // edge must do no harm; the checked 30 steps stay inside.
            painting.stroke(SSplashBrush{.diameter = 20}.stamp(zoom), from, from + run * 150, kPaintColor);
            const QImage result = painting.result();
            for (int step = 0; step < 30; ++step)
                ASSERT_EQ(result.pixel(from + run * step), kColour) << zoom << ' ' << run.x() << ' ' << step;
            EXPECT_EQ(result.pixel(from - run * 30), kGrey);
        }
    }
}

TEST(SplashPainting, KeepsFiveStepsBackAndDropsThoseUndoneAtTheNextStroke)
{
    CSplashPainting painting(plain(700, 100));
    // Six dabs, at 50 to 550, are one more than the history keeps.
    for (int x = 50; x < 600; x += 100)
        dab(painting, {x, 50});
    int steps = 0;
    for (; painting.canUndo(); ++steps)
        painting.undo();
    EXPECT_EQ(steps, 5);
    // One undo too many must change nothing: the oldest dab has left the history and stays
    // painted.
    painting.undo();
    EXPECT_EQ(painting.result().pixel(50, 50), kColour);
    EXPECT_EQ(painting.result().pixel(150, 50), kGrey);

    // Redo brings back the dab at 150. The grey dab then replaces the four steps still waiting to
    // be redone.
    painting.redo();
    dab(painting, {50, 50}, kPaintGray);
    EXPECT_FALSE(painting.canRedo());
    EXPECT_EQ(painting.result().pixel(50, 50), kGrey);
    EXPECT_EQ(painting.result().pixel(150, 50), kColour);

    painting.clear();
    EXPECT_FALSE(painting.canUndo());
    EXPECT_EQ(painting.result().pixel(150, 50), kGrey);
}

TEST(SplashPainting, DoesNotChangeByBeingSaved)
{
    // 2001 pixels exceed the working limit, so each result has to be scaled up again, and doing so
    // must not alter the painting.
    CSplashPainting painting(test::toQImage(test::gradient(2001, 333)));
    dab(painting, {100, 100}, kPaintColor, {.softness = 200});
    const QImage first = painting.result();
    EXPECT_EQ(painting.result(), first);
}

TEST(SplashPainting, RendersAPartJustAsItLooksInTheWhole)
{
    CSplashPainting painting(test::toQImage(test::photoLike(600, 400)));
    dab(painting, {300, 200});
    // Smaller than the picture, equal to it and larger, so that reducing, copying and enlarging
    // are all compared.
    for (const QSize shown : {QSize(222, 148), QSize(600, 400), QSize(1110, 740)}) {
        const QRect part(shown.width() / 2 - 7, shown.height() / 2 - 11, 50, 40);
        const QImage whole = painting.render(shown, {{}, shown}, kRealColors);
        // Scaling a part separately may round a few pixels differently, so the mean difference is
        // limited instead of asking for equality.
        EXPECT_LT(
            test::meanDifference(test::toMat(painting.render(shown, part, kRealColors)), test::toMat(whole.copy(part))),
            0.2);
    }
}

} // namespace
