/*
 * Computes a relief from the brightness of a picture and lights it from the top left. The
 * luminance goes to a separate plane first, so the slopes are always taken from unchanged values
 * even when source and destination are one picture. Each inner pixel then gets either the shade
 * itself or a colour multiplied by it, and the outermost rows and columns are copied from their
 * neighbours. Both sample depths share the code and differ only in their scales.
 */
#include "effects/presets/Emboss.h"

#include "effects/presets/Channels.h"
#include "pixel/Bands.h"
#include "platform/Assert.h"

#include <algorithm>
#include <cmath>

namespace effects {

namespace {

/// Each scale takes the brightest shade, the root of 3, to the top of its range.
struct SScales
{
    // Brings either depth to 13 bits: 23 - 10 for bytes, 31 - 18 for words. One height therefore
    // gives the same relief for both, and the values fit a short.
    int luminanceShift;
    float grey;
    float factor;
    int factorShift;
};

constexpr SScales kByteScales{10, 147.20959f, 2355.3535f, 12};
constexpr SScales kWordScales{18, 37832.867f, 605325.875f, 20};

template <typename Sample>
cv::Mat luminanceOf(const cv::Mat& picture, int shift)
{
    cv::Mat plane(picture.size(), CV_16SC1);
    pixel::forEachRow(picture.rows, [&](int y) {
        const auto* in = picture.ptr<TArgb<Sample>>(y);
        std::transform(in, in + picture.cols, plane.ptr<short>(y),
                       [shift](const TArgb<Sample>& pixel) { return short(pixel.luminance() >> shift); });
    });
    return plane;
}

/// How much light from the top left the surface catches at the centre of three rows, times `scale`.
int shadeAt(const short* top, const short* middle, const short* bottom, int height, float scale)
{
    // The sums are positive where the left or the top is brighter. With 13-bit luminance each
    // stays below 24576, so the squares below, with a height of up to 16384, still fit an int; one
    // more bit would overflow.
    const int gx = top[-1] + middle[-1] + bottom[-1] - top[1] - middle[1] - bottom[1];
    const int gy = top[-1] + top[0] + top[1] - bottom[-1] - bottom[0] - bottom[1];
    const int facing = height + gx + gy;
    // Slopes that face away become black, and the test also keeps the root from being zero. A flat
    // area yields `scale` itself: 147 in the grey relief of a byte picture.
    return facing > 0 ? int(float(facing) * scale / std::sqrt(float(gx * gx + gy * gy + height * height))) : 0;
}

template <typename Sample>
void copyBorders(cv::Mat& picture)
{
    // The rows go first, so that the loop over the columns can fill the corners as well. With only
    // two rows or columns there is no lit pixel, and the borders copy from each other.
    picture.row(1).copyTo(picture.row(0));
    picture.row(picture.rows - 2).copyTo(picture.row(picture.rows - 1));
    const int last = picture.cols - 1;
    for (int y = 0; y < picture.rows; ++y) {
        auto* row = picture.ptr<TArgb<Sample>>(y);
        row[0] = {row[0].alpha, row[1].red, row[1].green, row[1].blue};
        row[last] = {row[last].alpha, row[last - 1].red, row[last - 1].green, row[last - 1].blue};
    }
}

template <typename Sample>
void embossSamples(const cv::Mat& src, cv::Mat& dst, int height, EEmboss mode, const SScales& scales)
{
    const cv::Mat luminance = luminanceOf<Sample>(src, scales.luminanceShift);
    const bool grey = mode == EEmboss::GreyRelief;
    // In place, the colour comes from one row up and one column left. Rows may already be
    // overwritten by then, hence the clone. Otherwise each pixel reads only its own place in
    // `dst`, and no copy is needed.
    const int shift = !grey && src.data == dst.data ? 1 : 0;
    const cv::Mat colours = shift ? src.clone() : dst;
    pixel::forEachRow(src.rows - 2, [&](int above) {
        const int y = above + 1;
        const auto* in = colours.ptr<TArgb<Sample>>(y - shift);
        auto* out = dst.ptr<TArgb<Sample>>(y);
        const short* top = luminance.ptr<short>(y - 1);
        const short* middle = luminance.ptr<short>(y);
        const short* bottom = luminance.ptr<short>(y + 1);
        for (int x = 1, last = src.cols - 1; x < last; ++x) {
            const int shade = shadeAt(top + x, middle + x, bottom + x, height, grey ? scales.grey : scales.factor);
            // The product needs 64 bits for word samples, where the factor has 20 bits. On a flat
            // area a byte of 200 becomes 200 * 2355 >> 12, which is 114.
            const auto lit = [&](int64_t value) { return Sample(grey ? shade : value * shade >> scales.factorShift); };
            const TArgb<Sample> colour = in[x - shift];
            out[x] = {out[x].alpha, lit(colour.red), lit(colour.green), lit(colour.blue)};
        }
    });
    copyBorders<Sample>(dst);
}

} // namespace

void emboss(const cv::Mat& src, cv::Mat& dst, float strength, EEmboss mode)
{
    SOLVANE_ASSERT((src.type() == CV_8UC4 || src.type() == CV_16UC4) && dst.type() == src.type() &&
                   dst.size() == src.size());
    if (src.cols < 2 || src.rows < 2)
        return src.copyTo(dst);
    // A greater strength lowers the height and so steepens the relief: 8 gives 2048. Strengths
    // below 1 count as 1.
    const int height = int(16384.0f / std::max(1.0f, strength));
    if (src.depth() == CV_8U)
        embossSamples<uchar>(src, dst, height, mode, kByteScales);
    else
        embossSamples<ushort>(src, dst, height, mode, kWordScales);
}

} // namespace effects
