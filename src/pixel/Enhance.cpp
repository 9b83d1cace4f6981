#include "pixel/Enhance.h"

#include "pixel/Bands.h"
#include "pixel/Vectorised.h"
#include "pixel/enhance/Levels.h"
#include "pixel/enhance/LocalCurves.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <cstdint>
#include <new>
#include <vector>

namespace pixel {
namespace {

constexpr std::int64_t kFewestPixels = 256;

/// Every decision is taken on a copy of this size, so a picture gets the same look whatever its own size.
constexpr int kOverviewSide = 384;

/// How much the dullest colours gain at full strength.
constexpr float kVibrance = 0.36F;
/// How far colour follows a change of brightness. All the way makes lifted shadows garish.
constexpr float kColorFollowing = 0.7F;

cv::Mat overviewOf(const cv::Mat& picture, int channelOffset)
{
    const double scale = static_cast<double>(kOverviewSide) / std::max(picture.cols, picture.rows);
    const cv::Size size(std::max(1, cvRound(picture.cols * scale)), std::max(1, cvRound(picture.rows * scale)));
    cv::Mat reduced;
    cv::resize(picture, reduced, size, 0, 0, cv::INTER_AREA);

    cv::Mat overview(size, CV_8UC3);
    cv::mixChannels(reduced, overview, {channelOffset, 0, channelOffset + 1, 1, channelOffset + 2, 2});
    return overview;
}

/// A colour uses some share of the room between its luminance and white, or black. This limits a gain so that the
/// share nears the whole room without reaching it: no channel clips that did not before.
float limitedGain(float gain, float reach, float roomBefore, float roomAfter)
{
    constexpr float kTiny = 1e-3F;
    const float before = std::min(reach / (roomBefore + kTiny), 1.0F);
    const float wanted = gain * reach / (roomAfter + kTiny);
    const float growth = std::max(wanted - before, 0.0F);
    const float allowed = before + growth * (1 - before) / (1 - before + growth + kTiny);
    return gain * std::min(1.0F, (allowed + kTiny) / (wanted + kTiny));
}

/// One row as planes of floats, 0 to 255.
class CRow
{
public:
    explicit CRow(int width) : m_blue(width), m_green(width), m_red(width), m_luminance(width), m_toned(width) {}

    void load(const uchar* pixel, int channels)
    {
        for (std::size_t x = 0; x < m_blue.size(); ++x, pixel += channels) {
            m_blue[x] = pixel[0];
            m_green[x] = pixel[1];
            m_red[x] = pixel[2];
            m_luminance[x] = 0.114F * m_blue[x] + 0.587F * m_green[x] + 0.299F * m_red[x];
        }
    }

    void tone(const enhance::CLocalCurves& curves, int y) { curves.apply(y, m_luminance, m_toned); }

    /// Gives every pixel its new luminance. All channels move from grey by one factor, so no hue changes.
    SOLVANE_VECTORISED void relight(float vibrance, float stretch)
    {
        const std::size_t width = m_blue.size();
        float* __restrict blue = m_blue.data();
        float* __restrict green = m_green.data();
        float* __restrict red = m_red.data();
        const float* __restrict luminance = m_luminance.data();
        const float* __restrict toned = m_toned.data();
        for (std::size_t x = 0; x < width; ++x) {
            const float before = luminance[x];
            const float after = toned[x];
            const float max = std::max(std::max(blue[x], green[x]), red[x]);
            const float min = std::min(std::min(blue[x], green[x]), red[x]);

            // The offsets keep the noise of the darkest pixels from counting as colour.
            const float following = 1 + kColorFollowing * ((after + 12) / (before + 12) - 1);
            const float dullness = 1 - (max - min) / (max + 12);
            float gain = std::max(following, stretch) * (1 + vibrance * dullness);
            gain = limitedGain(gain, max - before, 255 - before, 255 - after);
            gain = limitedGain(gain, before - min, before, after);

            blue[x] = after + (blue[x] - before) * gain;
            green[x] = after + (green[x] - before) * gain;
            red[x] = after + (red[x] - before) * gain;
        }
    }

    void store(uchar* pixel, int channels) const
    {
        const auto rounded = [](float value) { return static_cast<uchar>(std::clamp(value + 0.5F, 0.0F, 255.0F)); };
        for (std::size_t x = 0; x < m_blue.size(); ++x, pixel += channels) {
            pixel[0] = rounded(m_blue[x]);
            pixel[1] = rounded(m_green[x]);
            pixel[2] = rounded(m_red[x]);
        }
    }

private:
    std::vector<float> m_blue;
    std::vector<float> m_green;
    std::vector<float> m_red;
    std::vector<float> m_luminance;
    std::vector<float> m_toned;
};

void enhancePicture(const cv::Mat& source, cv::Mat& target, int channelOffset, float amount)
{
    const cv::Mat overview = overviewOf(source, channelOffset);
    const enhance::CLevels levels(overview, amount);
    const enhance::CLocalCurves curves(overview, levels, amount, source.size());

    const int channels = source.channels();
    forEachBand(source.rows, [&](int first, int end) {
        CRow row(source.cols);
        for (int y = first; y < end; ++y) {
            if (channels == 4 && source.data != target.data)
                source.row(y).copyTo(target.row(y));
            row.load(source.ptr(y) + channelOffset, channels);
            row.tone(curves, y);
            row.relight(kVibrance * amount, 1 + kColorFollowing * (levels.stretch() - 1));
            row.store(target.ptr(y) + channelOffset, channels);
        }
    });
}

} // namespace

int enhance_ldr_engine(unsigned char* target, const unsigned char* source, int rowGap, int width, int height,
                       double strength, int channels, int channelOffset, int)
{
    const std::int64_t pixels = std::int64_t{width} * height;
    if (width <= 0 || rowGap < 0 || pixels < kFewestPixels)
        return kEnhanceDeclined;
    if ((channels != 3 && channels != 4) || (channelOffset != 0 && channelOffset != 1))
        return kEnhanceDeclined;

    const std::size_t step = static_cast<std::size_t>(width) * channels + rowGap;
    const cv::Mat in(height, width, CV_8UC(channels), const_cast<unsigned char*>(source), step);
    cv::Mat out(height, width, CV_8UC(channels), target, step);
    try {
        if (strength > 0)
            enhancePicture(in, out, channels == 4 ? channelOffset : 0,
                           static_cast<float>(std::min(strength, 100.0) / 100));
        else
            in.copyTo(out);
    } catch (const std::bad_alloc&) {
        return kEnhanceOutOfMemory;
    } catch (const cv::Exception& error) {
        if (error.code != cv::Error::StsNoMem)
            throw;
        return kEnhanceOutOfMemory;
    }
    return kEnhanceDone;
}

} // namespace pixel
