/*
 * Converts pictures between encoded bytes and 16-bit linear light through precomputed tables.
 * PRGamma works out where its straight toe meets the power curve, and its two table methods sample
 * the result in either direction. ColorGamma applies such a table to every channel alike; the
 * element type of the table selects the direction.
 */
#include "effects/pipeline/Gamma.h"

#include "pixel/Bands.h"
#include "pixel/Image.h"
#include "platform/Assert.h"

#include <algorithm>
#include <cmath>

namespace effects::pr {

namespace {

template <typename In, typename Out>
cv::Mat translated(const cv::Mat& source, const std::vector<Out>& table)
{
    // The table is read without a bounds check, so it needs an entry for every value of In: 256 or
    // 65536.
    SOLVANE_ASSERT(source.depth() == cv::DataType<In>::depth);
    cv::Mat target = pixel::createPixels(source.size(), CV_MAKETYPE(cv::DataType<Out>::depth, source.channels()));
    pixel::forEachRow(source.rows, [&](int y) {
        const In* in = source.ptr<In>(y);
        std::transform(in, in + source.cols * source.channels(), target.ptr<Out>(y),
                       [entries = table.data()](In sample) { return entries[sample]; });
    });
    return target;
}

} // namespace

PRGamma::PRGamma(float offset, float power) : m_offset(offset), m_power(power)
{
    if (power == 1.0f) {
        // Thresholds beyond every input leave only the straight part, whose slope is 1.
        m_encodedThreshold = m_linearThreshold = 10000000.0f;
    } else if (offset != 0.0f) {
        // The toe is the line through the origin that touches the power curve. For 0.055 and 2.4
        // its slope is about 12.92 and the encoded threshold about 0.0393. With an offset of 0
        // both thresholds stay 0, which leaves a pure power.
        m_slope = float(std::pow(double((offset + 1.0f) / power), double(power)) *
                        std::pow(double((power - 1.0f) / offset), double(power - 1.0f)));
        m_encodedThreshold = offset / (power - 1.0f);
        m_linearThreshold = m_encodedThreshold / m_slope;
    }
}

float PRGamma::encord(float linear) const
{
    if (linear <= m_linearThreshold)
        return linear * m_slope;
    return float((1.0f + m_offset) * std::pow(double(linear), double(1.0f / m_power)) - m_offset);
}

std::vector<uint16_t> PRGamma::decord_table() const
{
    std::vector<uint16_t> table(256);
    for (size_t i = 0; i < table.size(); ++i) {
        // Both tables divide by the number of entries, not by the largest index. With a power of
        // 1, byte 255 becomes 65280, which encord_table turns back into 255.
        const float encoded = float(i) / 256.0f;
        const float linear =
            encoded <= m_encodedThreshold
                ? encoded * (1.0f / m_slope)
                : float(std::pow(double((encoded + m_offset) * (1.0f / (1.0f + m_offset))), double(m_power)));
        table[i] = uint16_t(linear * 65536.0f);
    }
    return table;
}

std::vector<uchar> PRGamma::encord_table() const
{
    std::vector<uchar> table(65536);
    for (size_t i = 0; i < table.size(); ++i)
        table[i] = uchar(std::min(int(encord(float(i) / 65536.0f) * 256.0f), 255));
    return table;
}

cv::Mat ColorGamma(const cv::Mat& encoded, const std::vector<uint16_t>& decoding)
{
    return translated<uchar>(encoded, decoding);
}

cv::Mat ColorGamma(const cv::Mat& linear, const std::vector<uchar>& encoding)
{
    return translated<uint16_t>(linear, encoding);
}

} // namespace effects::pr
