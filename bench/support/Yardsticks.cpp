/*
 * Times four kinds of picture work: a JPEG round trip, a colour conversion to HSV and back, a
 * merge of three exposures, and tone mapping. The pictures are made before the loop over `state`,
 * because only the loop is timed. In the codec case, decode fills the picture from a buffer and
 * encode fills the same buffer from the picture.
 */
#include "bench/support/Budget.h"

#include "support/Pictures.h"

#include <opencv2/core/utils/logger.hpp>
#include <opencv2/imgproc.hpp>
#include <opencv2/photo.hpp>

#include <cstdio>
#include <jpeglib.h>
#include <span>
#include <vector>

namespace bench {
namespace {

void decode(std::span<const uint8_t> file, cv::Mat& picture)
{
    jpeg_decompress_struct decoder = {};
    jpeg_error_mgr errors = {};
    // Must be set before the decoder is created, which can already report an error. The standard
    // handler ends the process on a fatal error, so no failure is returned.
    decoder.err = jpeg_std_error(&errors);
    jpeg_create_decompress(&decoder);
    jpeg_mem_src(&decoder, file.data(), file.size());
    jpeg_read_header(&decoder, TRUE);
    // Reading the header sets a default colour space, so this has to follow it. Blue comes first,
    // as OpenCV expects.
    decoder.out_color_space = JCS_EXT_BGR;
    jpeg_start_decompress(&decoder);
    while (decoder.output_scanline < decoder.output_height) {
        // Rows go straight into the picture, which must already have the file's size and three
        // bytes a pixel.
        JSAMPROW row = picture.ptr(int(decoder.output_scanline));
        jpeg_read_scanlines(&decoder, &row, 1);
    }
    jpeg_finish_decompress(&decoder);
    jpeg_destroy_decompress(&decoder);
}

/// Into `memory`, which must be large enough. Gives the part that the file takes.
std::span<const uint8_t> encode(cv::Mat& picture, std::span<uint8_t> memory)
{
    jpeg_compress_struct encoder = {};
    jpeg_error_mgr errors = {};
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    uint8_t* bytes = memory.data();
    unsigned long length = memory.size();
    jpeg_mem_dest(&encoder, &bytes, &length);
    encoder.image_width = picture.cols;
    encoder.image_height = picture.rows;
    encoder.input_components = 3;
    encoder.in_color_space = JCS_EXT_BGR;
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, 100, TRUE);
    jpeg_start_compress(&encoder, TRUE);
    while (encoder.next_scanline < encoder.image_height) {
        JSAMPROW row = picture.ptr(int(encoder.next_scanline));
        jpeg_write_scanlines(&encoder, &row, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    return memory.first(length);
}

/// In memory that is there already, so that only the codec counts.
const CCase kCodecCase(kCodec, {}, [](benchmark::State& state) {
    cv::Mat picture = test::photoLike(6000, 4000);
    std::vector<uint8_t> memory(picture.total() * picture.elemSize());
    std::span<const uint8_t> file = encode(picture, memory);
    for (auto _ : state) {
        // `file` lies in `memory`, so it must be fully decoded before encode writes over it.
        decode(file, picture);
        file = encode(picture, memory);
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
    // The factors are 0.5, 1 and 2. The depth stays the same (-1), so large values are clipped: in
    // 8 bits, 200 doubled is stored as 255.
    for (int index = 0; index < 3; ++index)
        picture.convertTo(brackets[index], -1, 0.5 * (1 << index));
    const std::vector<float> times{0.25F, 1, 4};
    cv::Mat radiance;
    for (auto _ : state)
        cv::createMergeDebevec()->process(brackets, radiance, times);
});

const CCase kToneCase(kTone, {}, [](benchmark::State& state) {
    cv::Mat radiance;
    // An 8-bit 255 becomes 255 / 16 + 0.01 = 15.9475, and 0 becomes 0.01, so black stays above
    // zero, where a logarithm exists.
    test::photoLike(3000, 2000).convertTo(radiance, CV_32F, 1.0 / 16, 0.01);
    // The operator warns of its own use of OpenCV, in the middle of the table.
    cv::utils::logging::setLogLevel(cv::utils::logging::LOG_LEVEL_ERROR);
    cv::Mat mapped;
    for (auto _ : state)
        cv::createTonemapReinhard()->process(radiance, mapped);
});

} // namespace
} // namespace bench
