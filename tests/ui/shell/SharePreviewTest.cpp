/*
 * Runs a table of picture sizes and rotations through sharePreviewOf() and compares the resulting
 * image size and fitting mode with the expected ones.
 */
#include "ui/shell/flows/PictureSharer.h"

#include <gtest/gtest.h>

TEST(SharePreview, FitsTheDialogsFrameAsThePictureIsTurned)
{
    // The scaling comes before the turn: 3000x2000 fits as 480x319, and a quarter turn makes that
    // 319x480. At 480 wide, a 3000x2 picture would be under a pixel high, so it is kept at 1.
    const struct
    {
        QSize picture;
        int rotation;
        QSize preview;
        SSharePreview::EMode mode;
    } cases[] = {
        {{3000, 2000}, 0, {480, 319}, SSharePreview::kFitWidth},
        {{3000, 2000}, 90, {319, 480}, SSharePreview::kFitHeight},
        {{2000, 3000}, 180, {266, 400}, SSharePreview::kFitHeight},
        {{2000, 3000}, 270, {400, 266}, SSharePreview::kFitWidth},
        {{300, 200}, 0, {300, 200}, SSharePreview::kAsItIs},
        {{3000, 2}, 0, {480, 1}, SSharePreview::kFitWidth},
    };
    QImage small(510, 340, QImage::Format_RGB888);
    small.fill(Qt::gray);
    for (const auto& row : cases) {
        const SSharePreview preview = sharePreviewOf(small, row.picture, row.rotation);
        EXPECT_EQ(preview.image.size(), row.preview) << &row - cases;
        EXPECT_EQ(preview.mode, row.mode) << &row - cases;
    }
}
