/*
 * Checks the histogram in two stages: histogramBars turns a picture into bar heights by level and
 * channel, and CHistogram paints them. Pictures of one flat colour put the whole count in one
 * level per channel, so whatever shows up elsewhere comes from the smoothing or the painting.
 */
#include "ui/adjust/Histogram.h"

#include "ui/adjust/HistogramChart.h"

#include <gtest/gtest.h>

namespace {

QImage filled(QColor color)
{
    QImage picture(100, 100, QImage::Format_RGB888);
    picture.fill(color);
    return picture;
}

} // namespace

TEST(Histogram, SmoothsAndScalesItsBars)
{
    // All 10,000 pixels sit at level 128, so the bars from 124 to 127 and from 129 to 132 are
    // smoothing alone.
    const HistogramBars bars = histogramBars(filled({128, 128, 128}), 83);
    std::vector<int> red;
    for (int bin = 123; bin <= 133; ++bin)
        red.push_back(bars[bin][0]);
    EXPECT_EQ(red, (std::vector{0, 9, 21, 37, 51, 185, 51, 37, 21, 9, 0}));
}

TEST(Histogram, LowersBarsThatWouldFillTheBox)
{
    // 100 pixels of every level: the cap of about 103 is all but reached everywhere, so it nearly doubles.
    QImage ramp(256, 100, QImage::Format_RGB888);
    for (int y = 0; y < ramp.height(); ++y) {
        for (int x = 0; x < ramp.width(); ++x)
            ramp.setPixel(x, y, qRgb(x, x, x));
    }
    EXPECT_EQ(histogramBars(ramp, 83)[128][1], 41);
}

// The black picture would leave its peak at the left edge, so background at column 1 shows that
// the second picture replaced it. The dark pixel is cut to a whole number after each scaling: 47,
// 34, 24, 17.
TEST(Histogram, PaintsEachChannelTheirOverlapAndTheShadeOfTheLatestPicture)
{
    constexpr QRgb kBackground = qRgb(47, 47, 47);
    CHistogram histogram;
    histogram.setHistogramData(filled({0, 0, 0}));
    histogram.setHistogramData(filled({200, 50, 50}));
    QImage chart = histogram.grab().toImage();
    EXPECT_EQ(chart.pixel(120, 40), qRgb(205, 39, 39));
    EXPECT_EQ(chart.pixel(30, 40), qRgb(48, 228, 228));
    EXPECT_EQ(chart.pixel(1, 40), kBackground);
    // One level above three empty bars: 47 is scaled by 49/67 three times.
    EXPECT_EQ(chart.pixel(75, 82), qRgb(17, 17, 17));
    EXPECT_EQ(chart.pixel(0, 40), qRgb(109, 109, 109));

    // An empty picture clears the bars and the darkening too.
    histogram.setHistogramData({});
    chart = histogram.grab().toImage();
    EXPECT_EQ(chart.pixel(120, 40), kBackground);
    EXPECT_EQ(chart.pixel(75, 82), kBackground);
}
