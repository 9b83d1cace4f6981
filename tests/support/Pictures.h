#pragma once

#include <opencv2/core/mat.hpp>

class QImage;

/// Made-up pictures, all 8-bit BGR and the same on every run.
namespace test {

/// Red grows to the right, green downwards, and blue falls along the diagonal.
cv::Mat gradient(int width, int height);

/// Quarters of red and green above blue and yellow.
cv::Mat fourCorners(int width, int height);

/// Upright lines of black and white, each one pixel wide. Skipping pixels keeps some of them, and only the mean of many
/// is grey.
cv::Mat fineLines(int width, int height);

/// Smooth colour, hard edges and grain, so that it filters and compresses like a photograph.
cv::Mat photoLike(int width, int height, unsigned seed = 1);

QImage toQImage(const cv::Mat& picture);
cv::Mat toMat(const QImage& picture);

/// Over all samples; infinite when sizes or types differ.
double largestDifference(const cv::Mat& first, const cv::Mat& second);
double meanDifference(const cv::Mat& first, const cv::Mat& second);

} // namespace test
