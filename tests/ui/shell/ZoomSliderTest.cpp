/*
 * Checks that a click moves the zoom slider straight to its place, and that a scale shown by the
 * view emits no valueChanged.
 */
#include "ui/shell/commands/ZoomSlider.h"

#include <QLabel>
#include <QSignalSpy>
#include <QTest>
#include <gtest/gtest.h>

TEST(ZoomSlider, JumpsToAFarClickAndShowsAViewsOwnScaleSilently)
{
    CZoomSlider slider;
    slider.setEnabled(true);
    QTest::mouseClick(&slider, Qt::LeftButton, {}, {144, 14});
    EXPECT_EQ(slider.value(), 180);
    EXPECT_FALSE(slider.isSliderDown());

    const QSignalSpy zoomed(&slider, &QSlider::valueChanged);
    // Percentages are cut, not rounded: 63.7 gives 63. The slider stops at 200, while the label
    // still tells the true 350%.
    slider.showScale(0.637);
    EXPECT_EQ(slider.value(), 63);
    slider.showScale(3.5);
    EXPECT_EQ(slider.value(), 200);
    EXPECT_EQ(slider.findChild<QLabel*>()->text(), " 350%");
    EXPECT_TRUE(zoomed.isEmpty());
}
