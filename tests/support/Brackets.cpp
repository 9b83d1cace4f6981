/*
 * Makes linear float scenes and photographs them at chosen exposures. A scene may first be moved,
 * then gets a gain of 2^stops and the sRGB curve; cameraPicture adds noise, contrast and JPEG loss
 * on the way. Rows are computed apart from each other, so neither their order nor the number of
 * threads changes a picture.
 */
#include "support/Brackets.h"

#include "pixel/Bands.h"
#include "pixel/Shaping.h"
#include "support/Pictures.h"

#include <QBuffer>
#include <QImage>
#include <opencv2/imgproc.hpp>

namespace test {
namespace {

cv::Mat throughJpeg(const cv::Mat& picture, int quality)
{
    QBuffer file;
    toQImage(picture).save(&file, "JPEG", quality);
    return toMat(QImage::fromData(file.data(), "JPEG"));
}

} // namespace

cv::Mat3f wideScene(int width, int height)
{
    cv::Mat3f scene;
    // The offset takes 0 to 255 to 0.1 to 1.1, so that no light is zero. The factor below climbs
    // from 2^-4.5 at the left edge to almost 2^1.5 at the right, which adds six stops to the
    // picture's own contrast.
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
        // Size and type match already, so this fills the picture's own row. Light above 1
        // saturates to white; light of 0.5 after the gain becomes 0.735 and, in 8 bits, 188.
        row.reshape(3).convertTo(picture.row(y), depth, depth == CV_8U ? 255 : 65535);
    });
    return picture;
}

cv::Mat cameraPicture(const cv::Mat3f& scene, double stops, const SCamera& camera)
{
    // Variances, with white at 1: of reading the sensor, and of the light itself.
    constexpr float kReadNoise = 4e-7F;
    constexpr float kShotNoise = 1e-4F;

    cv::Mat picture(scene.size(), CV_8UC3);
    const auto gain = float(std::exp2(stops));
    pixel::forEachRow(scene.rows, [&](int y) {
        // The seed depends on exposure and row alone. Exposures that round to the same thousandth
        // of a stop share their noise.
        cv::RNG random((uint64_t(std::lround(1000 * stops)) * 7919 + y + 1) * 0x9E3779B97F4A7C15U);
        const auto* in = scene.ptr<float>(y);
        for (int x = 0; x < 3 * scene.cols; ++x) {
            const float light = std::max(gain * in[x], 0.0F);
            // The variances add up, and the deviation is the root of their sum: with a noise of 1,
            // about 0.01 at white but 0.0006 in the dark.
            const double noise = random.gaussian(camera.noise * std::sqrt(kReadNoise + kShotNoise * light));
            const auto value = float(pixel::linearToSrgb(std::clamp(light + noise, 0.0, 1.0)));
            picture.ptr(y)[x] =
                cv::saturate_cast<uchar>(255 * std::lerp(value, pixel::smoothStep(0, 1, value), camera.contrast));
        }
    });
    return camera.jpegQuality > 0 ? throughJpeg(picture, camera.jpegQuality) : picture;
}

std::vector<cv::Mat> cameraBrackets(const cv::Mat3f& scene, const std::vector<double>& exposures,
                                    const std::vector<cv::Matx33d>& motions, const SCamera& camera)
{
    std::vector<cv::Mat> brackets(exposures.size());
    for (size_t index = 0; index < exposures.size(); ++index)
        brackets[index] =
            cameraPicture(index < motions.size() ? moved(scene, motions[index]) : scene, exposures[index], camera);
    return brackets;
}

cv::Matx33d shake(cv::Size size, double degrees, cv::Point2d shift)
{
    const cv::Matx23d turn = cv::getRotationMatrix2D_(cv::Point(size / 2), degrees, 1);
    // Adding the shift to the last column applies it after the turn. The third row completes the
    // matrix for warpPerspective.
    return {turn(0, 0), turn(0, 1), turn(0, 2) + shift.x, turn(1, 0), turn(1, 1), turn(1, 2) + shift.y, 0, 0, 1};
}

cv::Mat3f moved(const cv::Mat3f& scene, const cv::Matx33d& motion)
{
    cv::Mat3f seen;
    // Without WARP_INVERSE_MAP, OpenCV takes the motion as leading from the scene to the result,
    // and inverts it itself.
    cv::warpPerspective(scene, seen, motion, scene.size(), cv::INTER_LINEAR, cv::BORDER_REFLECT);
    return seen;
}

cv::Mat3f shaken(const cv::Mat3f& scene, double degrees, cv::Point2d shift)
{
    return moved(scene, shake(scene.size(), degrees, shift));
}

} // namespace test
