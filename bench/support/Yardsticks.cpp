#include "bench/support/Budget.h"

#include "support/Pictures.h"

#include <FreeImage.h>
#include <opencv2/core/utils/logger.hpp>
#include <opencv2/imgproc.hpp>
#include <opencv2/photo.hpp>

#include <memory>

namespace bench {
namespace {

using Bitmap = std::unique_ptr<FIBITMAP, decltype(&FreeImage_Unload)>;
using Memory = std::unique_ptr<FIMEMORY, decltype(&FreeImage_CloseMemory)>;

Memory encoded(const Bitmap& bitmap)
{
    Memory memory(FreeImage_OpenMemory(), FreeImage_CloseMemory);
    FreeImage_SaveToMemory(FIF_JPEG, bitmap.get(), memory.get(), JPEG_QUALITYSUPERB);
    return memory;
}

const CCase kCodecCase(kCodec, {}, [](benchmark::State& state) {
    cv::Mat picture = test::photoLike(6000, 4000);
    const Memory file = encoded(
        {FreeImage_ConvertFromRawBits(picture.data, picture.cols, picture.rows, int(picture.step), 24, 0, 0, 0, TRUE),
         FreeImage_Unload});
    for (auto _ : state) {
        FreeImage_SeekMemory(file.get(), 0, SEEK_SET);
        encoded({FreeImage_LoadFromMemory(FIF_JPEG, file.get(), JPEG_ACCURATE), FreeImage_Unload});
    }
});

const CCase kPassCase(kPass, {}, [](benchmark::State& state) {
    const cv::Mat picture = test::photoLike(6000, 4000);
    cv::Mat hsv = picture.clone();
    cv::Mat back = picture.clone();
    for (auto _ : state) {
        cv::cvtColor(picture, hsv, cv::COLOR_BGR2HSV);
        cv::cvtColor(hsv, back, cv::COLOR_HSV2BGR);
    }
});

const CCase kMergeCase(kMerge, {}, [](benchmark::State& state) {
    const cv::Mat picture = test::photoLike(3000, 2000);
    std::vector<cv::Mat> brackets(3);
    for (int index = 0; index < 3; ++index)
        picture.convertTo(brackets[index], -1, 0.5 * (1 << index));
    const std::vector<float> times{0.25F, 1, 4};
    cv::Mat radiance;
    for (auto _ : state)
        cv::createMergeDebevec()->process(brackets, radiance, times);
});

const CCase kToneCase(kTone, {}, [](benchmark::State& state) {
    cv::Mat radiance;
    test::photoLike(3000, 2000).convertTo(radiance, CV_32F, 1.0 / 16, 0.01);
    // The operator warns of its own use of OpenCV, in the middle of the table.
    cv::utils::logging::setLogLevel(cv::utils::logging::LOG_LEVEL_ERROR);
    cv::Mat mapped;
    for (auto _ : state)
        cv::createTonemapReinhard()->process(radiance, mapped);
});

} // namespace
} // namespace bench
