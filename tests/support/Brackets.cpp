#include "support/Brackets.h"

#include "pixel/Bands.h"
#include "support/Pictures.h"

#include <opencv2/imgproc.hpp>

namespace test {

cv::Mat3f wideScene(int width, int height)
{
    cv::Mat3f scene;
    photoLike(width, height).convertTo(scene, CV_32F, 1.0 / 255, 0.1);
    pixel::forEachRow(height, [&](int y) {
        for (int x = 0; x < width; ++x)
            scene(y, x) = scene(y, x).mul(scene(y, x)) * std::exp2(6.0F * float(x) / float(width) - 4.5F);
    });
    return scene;
}

cv::Mat photograph(const cv::Mat3f& scene, double stops, int depth)
{
    cv::Mat picture(scene.size(), CV_MAKETYPE(depth, 3));
    const auto gain = float(std::exp2(stops));
    pixel::forEachRow(scene.rows, [&](int y) {
        cv::Mat1f row = scene.row(y).reshape(1) * gain;
        for (float& light : row)
            light = light < 0.0031308F ? 12.92F * light : 1.055F * std::pow(light, 1 / 2.4F) - 0.055F;
        row.reshape(3).convertTo(picture.row(y), depth, depth == CV_8U ? 255 : 65535);
    });
    return picture;
}

cv::Mat3f shaken(const cv::Mat3f& scene, double degrees, cv::Point2d shift)
{
    cv::Matx23d motion = cv::getRotationMatrix2D_(cv::Point(scene.size() / 2), degrees, 1);
    motion(0, 2) += shift.x;
    motion(1, 2) += shift.y;
    cv::Mat3f seen;
    cv::warpAffine(scene, seen, motion, scene.size(), cv::INTER_LINEAR, cv::BORDER_REFLECT);
    return seen;
}

} // namespace test
