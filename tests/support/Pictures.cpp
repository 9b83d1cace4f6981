/*
 * Draws test pictures from formulas and seeded random numbers, converts between cv::Mat and
 * QImage, and measures how far two pictures differ. A drawing depends on its arguments alone, so a
 * test can make the same one again. Both measures share one function, which puts unlike pictures
 * infinitely far apart.
 */
#include "support/Pictures.h"

#include "pixel/Bands.h"

#include <QImage>
#include <opencv2/imgproc.hpp>

#include <limits>

namespace test {
namespace {

double distance(const cv::Mat& first, const cv::Mat& second, cv::NormTypes norm)
{
    // cv::norm would throw for unlike pictures, whereas infinity fails a test's upper limit. Two
    // empty pictures count as unlike too.
    if (first.empty() || first.size() != second.size() || first.type() != second.type())
        return std::numeric_limits<double>::infinity();
    return cv::norm(first, second, norm);
}

} // namespace

cv::Mat gradient(int width, int height)
{
    cv::Mat3b picture(height, width);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The last pixel gets exactly 255, and a single one gets 0 without a division by zero.
            const int red = 255 * x / std::max(width - 1, 1);
            const int green = 255 * y / std::max(height - 1, 1);
            picture(y, x) = cv::Vec3b(255 - (red + green) / 2, green, red);
        }
    }
    return picture;
}

cv::Mat fourCorners(int width, int height)
{
    // Each fill covers part of those before it, so their order counts. Odd sizes give the extra
    // pixel to the right and the bottom: 5 columns split into 2 and 3.
    cv::Mat3b picture(height, width, cv::Vec3b(0, 255, 255));
    picture.colRange(0, width / 2) = cv::Vec3b(255, 0, 0);
    picture.rowRange(0, height / 2) = cv::Vec3b(0, 255, 0);
    picture(cv::Rect(0, 0, width / 2, height / 2)) = cv::Vec3b(0, 0, 255);
    return picture;
}

cv::Mat fineLines(int width, int height)
{
    cv::Mat picture(height, width, CV_8UC3, cv::Scalar::all(255));
    for (int x = 0; x < width; x += 2)
        picture.col(x).setTo(cv::Scalar());
    return picture;
}

cv::Mat photoLike(int width, int height, unsigned seed)
{
    cv::RNG random(seed);
    cv::Mat3b colours(5, 7);
    random.fill(colours, cv::RNG::UNIFORM, 40, 215);
    cv::Mat picture;
    cv::resize(colours, picture, {width, height}, 0, 0, cv::INTER_CUBIC);

    for (int shape = 0; shape < 80; ++shape) {
        cv::Vec<double, 7> draw;
        random.fill(draw, cv::RNG::UNIFORM, 0.0, 1.0);
        // Places and sizes are fractions of the picture, so one seed lays out the shapes alike at
        // other sizes. At a width of 800, a draw of 0.5 reaches 20 pixels.
        const cv::Point centre(int(draw[0] * width), int(draw[1] * height));
        const cv::Point reach(int(draw[2] * width / 20), int(draw[3] * height / 20));
        const cv::Scalar colour(15 + 225 * draw[4], 15 + 225 * draw[5], 15 + 225 * draw[6]);
        if (shape % 2)
            cv::circle(picture, centre, reach.x, colour, cv::FILLED, cv::LINE_AA);
        else
            cv::rectangle(picture, centre - reach, centre + reach, colour, cv::FILLED);
    }

    pixel::forEachRow(height, [&](int y) {
        // A generator for each row keeps the grain the same in whatever order threads take the
        // rows.
        cv::RNG grain((uint64_t(seed) << 32) + y * 2654435761U + 1);
        auto* row = picture.ptr<cv::Vec3b>(y);
        for (int x = 0; x < width; ++x) {
            const int offset = grain.uniform(-3, 4);
            row[x] = cv::Vec3i(row[x]) + cv::Vec3i::all(offset);
        }
    });
    return picture;
}

QImage toQImage(const cv::Mat& picture)
{
    return QImage(picture.data, picture.cols, picture.rows, qsizetype(picture.step), QImage::Format_RGB888)
        .rgbSwapped();
}

cv::Mat toMat(const QImage& picture)
{
    if (picture.isNull())
        return {};
    QImage bgr = picture.convertToFormat(QImage::Format_BGR888);
    // Qt pads rows to four bytes, hence the explicit row length. The clone is needed because `bgr`
    // frees its pixels on return.
    return cv::Mat(bgr.height(), bgr.width(), CV_8UC3, bgr.bits(), bgr.bytesPerLine()).clone();
}

double largestDifference(const cv::Mat& first, const cv::Mat& second)
{
    return distance(first, second, cv::NORM_INF);
}

double meanDifference(const cv::Mat& first, const cv::Mat& second)
{
    return distance(first, second, cv::NORM_L1) / double(std::max<size_t>(first.total() * first.channels(), 1));
}

} // namespace test
