#pragma once

#include <array>

class QImage;

/// Bar heights in pixels for each of the 256 levels: red, green and blue.
using HistogramBars = std::array<std::array<int, 3>, 256>;

/// Counts the levels of a picture, smooths them and scales them so that the tallest bar away from
/// the two ends is about `fullHeight`. Spikes are allowed to be taller.
HistogramBars histogramBars(const QImage& picture, int fullHeight);

/// Redraws `chart`, an RGB888 picture, as the histogram of `picture`; an empty picture clears it.
void drawHistogram(const QImage& picture, QImage& chart);
