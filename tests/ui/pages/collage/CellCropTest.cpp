/*
 * Checks how a crop frame in a small window maps to a rectangle of the full photo and back,
 * through zoom, turns, mirroring and drags. Expected values are whole pixels, so rounding is
 * pinned along with the geometry. A drag is a press followed by moves, and the crop is read from
 * the frame it leaves behind.
 */
#include "ui/pages/collage/CellCrop.h"

#include <gtest/gtest.h>

#include <random>

namespace {

constexpr QSize kPhoto(4000, 3000);
constexpr QRect kSquare(500, 0, 3000, 3000);

/// A photo of exactly the window's size, so that frame and crop are the same.
CCellCrop framed(const QRect& frame)
{
    return {{148, 133}, frame, 1};
}

TEST(CellCrop, MapsTheFrameToThePhotoAtAnyZoom)
{
    // Fitted into 148 by 133, the photo becomes 148 by 111, so one window pixel covers about 27
    // photo pixels. The left edge 500 falls on 18.5, is rounded to 19 and reads back as 514.
    CCellCrop crop(kPhoto, kSquare, 1);
    EXPECT_EQ(crop.bounds(), QSize(148, 111));
    EXPECT_EQ(crop.frame(), QRect(19, 0, 111, 111));
    EXPECT_EQ(crop.crop(), QRect(514, 0, 3000, 3000));

    crop.setZoom(1.5);
    EXPECT_EQ(crop.crop(), QRect(991, 486, 2000, 2000));

    const CCellCrop reloaded(kPhoto, {1009, 486, 2000, 2000}, 1.5);
    EXPECT_EQ(reloaded.frame(), QRect(19, 0, 111, 111));
    EXPECT_EQ(reloaded.crop(), QRect(1009, 486, 2000, 2000));
}

TEST(CellCrop, CentresTheFrameOnATurnAndMirrorsItWithThePhoto)
{
    CCellCrop turned(kPhoto, kSquare, 1);
    turned.turn();
    EXPECT_EQ(turned.bounds(), QSize(99, 133));
    EXPECT_EQ(turned.frame(), QRect(0, 17, 99, 99));

    CCellCrop mirrored = framed({10, 3, 40, 30});
    mirrored.mirror(true);
    mirrored.mirror(false);
    // Mirrored both ways in 148 by 133: x is 148 - 10 - 40 = 98 and y is 133 - 3 - 30 = 100.
    EXPECT_EQ(mirrored.frame(), QRect(98, 100, 40, 30));
}

TEST(CellCrop, KeepsItsShapeWhicheverHandleIsDragged)
{
    struct SCase
    {
        const char* name;
        QPoint press;
        QPoint by;
        QRect expected;
    };
    // The start is 60 by 30, so width stays twice the height while the opposite edge or corner
    // holds still. Pulling the left edge by -10 gives 70 by 35 with the right at 100 and the
    // bottom at 80.
    const SCase cases[]{
        {"right", {100, 65}, {30, 0}, {40, 50, 90, 45}},
        {"right, to the bounds", {100, 65}, {300, 0}, {40, 50, 108, 54}},
        {"left", {40, 65}, {-10, 7}, {30, 45, 70, 35}},
        {"top", {70, 50}, {3, -10}, {20, 40, 80, 40}},
        {"bottom", {70, 80}, {0, 10}, {40, 50, 80, 40}},
        {"top left, to the smallest", {40, 50}, {50, 20}, {60, 60, 40, 20}},
        {"top right", {100, 50}, {20, 0}, {40, 40, 80, 40}},
        {"bottom left, to the bounds", {40, 80}, {-90, 0}, {0, 50, 100, 50}},
        {"bottom right, steeply", {100, 80}, {2, 10}, {40, 50, 80, 40}},
        {"move, to a corner", {70, 65}, {500, -500}, {88, 0, 60, 30}},
        {"nothing", {20, 20}, {30, 30}, {40, 50, 60, 30}},
    };
    for (const auto& [name, press, by, expected] : cases) {
        CCellCrop crop = framed({40, 50, 60, 30});
        crop.press(press);
        // Overshooting first shows that a move is measured from the press: adding up the moves
        // would end at three times the distance.
        crop.dragTo(press + by * 2);
        crop.dragTo(press + by);
        EXPECT_EQ(crop.frame(), expected) << name;
    }
}

TEST(CellCrop, NeverLeavesThePhotoHoweverThinEitherIs)
{
    const std::pair<QSize, QRect> cases[]{{{1000, 667}, {0, 0, 1000, 667}},
                                          {kPhoto, {0, 1500, 4000, 2}},
                                          {kPhoto, {7, 0, 1, 3000}},
                                          {{1, 1000}, {0, 500, 1, 1}},
                                          {{1000, 2}, {0, 0, 3, 2}}};
    // The default seed repeats the same sequence in each run, so a failing step can be reproduced.
    std::minstd_rand random;
    const auto anywhere = [&] { return QPoint{int(random() % 200) - 20, int(random() % 200) - 20}; };
    for (const auto& [size, start] : cases) {
        QSize photo = size;
        CCellCrop crop(photo, start, 1);
        for (int step = 0; step < 40; ++step) {
            ASSERT_TRUE(crop.crop().isValid() && QRect({}, photo).contains(crop.crop())) << size.width() << ' ' << step;
            crop.press(step % 2 ? crop.frame().topLeft() : crop.frame().bottomRight());
            crop.dragTo(anywhere());
            crop.release();
            crop.setZoom(1 + step % 3 * 0.5);
            crop.turn();
            // Each turn swaps the photo's sides, so the size used for the containment check must
            // swap with it.
            photo.transpose();
        }
    }
}

} // namespace
