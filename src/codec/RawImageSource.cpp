#include "codec/RawImageSource.h"

#include "codec/Orientation.h"
#include "codec/RawFile.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"
#include "platform/Assert.h"

#include <QFileInfo>
#include <libraw.h>
#include <opencv2/core.hpp>

#include <cmath>

namespace codec {
namespace {

/// LibRaw's numbers.
enum EDemosaic { Vng = 1, Ahd = 3, ModifiedAhd = 12 };

EDemosaic demosaicFor(const QString& method, int colors)
{
    if (colors > 3 || method == "vng4")
        return Vng;
    return method == "eahd" ? ModifiedAhd : Ahd;
}

cv::Matx33f fromLinearSrgb(const QString& colorSpace)
{
    if (colorSpace == "AdobeRGB")
        return {0.715146F, 0.284854F, 0, 0, 1, 0, 0, 0.041166F, 0.958834F};
    if (colorSpace == "Prophoto")
        return {0.529317F, 0.330092F, 0.140588F, 0.098368F, 0.873465F, 0.028169F, 0.016879F, 0.117663F, 0.865457F};
    if (colorSpace == "WideGamut")
        return {0.593087F, 0.404710F, 0.002206F, 0.095413F, 0.843149F, 0.061439F, 0.011621F, 0.069091F, 0.919288F};
    return cv::Matx33f::eye();
}

cv::Matx34f toLinearSrgb(const libraw_data_t& data)
{
    if (data.idata.colors == 1)
        return {1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0};
    cv::Matx34f matrix = cv::Matx34f::zeros();
    for (int row = 0; row < 3; ++row) {
        for (int color = 0; color < data.idata.colors; ++color)
            matrix(row, color) = data.color.rgb_cam[row][color];
    }
    return matrix;
}

/// The demosaiced sensor, addressed by the coordinates of the upright picture.
class CUprightView
{
public:
    explicit CUprightView(const libraw_data_t& data)
        : m_origin(data.image), m_columnStep(1), m_rowStep(data.sizes.width)
    {
        if (data.sizes.flip & MirrorColumns) {
            m_origin += data.sizes.width - 1;
            m_columnStep = -m_columnStep;
        }
        if (data.sizes.flip & MirrorRows) {
            m_origin += (data.sizes.height - 1) * m_rowStep;
            m_rowStep = -m_rowStep;
        }
        if (data.sizes.flip & Transpose)
            std::swap(m_columnStep, m_rowStep);
    }

    cv::Vec4f blockMean(int left, int top, int side) const
    {
        cv::Vec4f sum;
        for (int y = top; y < top + side; ++y) {
            for (int x = left; x < left + side; ++x) {
                const ushort* colors = m_origin[y * m_rowStep + x * m_columnStep];
                sum += cv::Vec4f(colors[0], colors[1], colors[2], colors[3]);
            }
        }
        return sum / float(side * side);
    }

private:
    const ushort (*m_origin)[4];
    ptrdiff_t m_columnStep;
    ptrdiff_t m_rowStep;
};

} // namespace

RawImageSource::RawImageSource() = default;
RawImageSource::~RawImageSource() = default;

RawImageSource::EResult RawImageSource::load(const QString& path, const std::function<void(int)>& progress)
{
    m_decoder.reset();
    progress(10);
    if (const QFileInfo file(path); !file.isFile() || !file.isReadable())
        return CannotOpen;
    std::unique_ptr<LibRaw> decoder = openRawFile(path);
    if (!decoder)
        return NotRaw;
    if (decoder->unpack() != LIBRAW_SUCCESS)
        return DecodeFailed;
    progress(35);

    libraw_output_params_t& options = decoder->imgdata.params;
    options.use_camera_wb = 1;
    // The camera's own colours, since the colour space is chosen only later.
    options.output_color = 0;
    options.user_qual = demosaicFor(demosaicMethod, decoder->imgdata.idata.colors);
    progress(40);
    if (decoder->dcraw_process() != LIBRAW_SUCCESS || !decoder->imgdata.image)
        return DecodeFailed;
    for (const int percent : {60, 70, 80})
        progress(percent);
    m_decoder = std::move(decoder);
    return Loaded;
}

cv::Size RawImageSource::getFullSize() const
{
    if (!m_decoder)
        return {};
    const libraw_image_sizes_t& sizes = m_decoder->imgdata.sizes;
    return sizes.flip & Transpose ? cv::Size(sizes.height, sizes.width) : cv::Size(sizes.width, sizes.height);
}

void RawImageSource::setColorParam(const QString& colorSpace, int /*intent*/)
{
    m_colorSpace = colorSpace;
}

void RawImageSource::getImage(Image16& image, PreviewProps region) const
{
    SOLVANE_ASSERT(m_decoder && region.skip >= 1);
    const cv::Rect area = cv::Rect(region.x, region.y, region.w, region.h) & cv::Rect({}, getFullSize());
    const int width = std::min(image.width, area.width / region.skip);
    const int height = std::min(image.height, area.height / region.skip);
    const CUprightView sensor(m_decoder->imgdata);
    const cv::Matx34f matrix = fromLinearSrgb(m_colorSpace) * toLinearSrgb(m_decoder->imgdata);

    pixel::forEachRow(height, [&](int y) {
        if (cancelled)
            return;
        for (int x = 0; x < width; ++x) {
            const cv::Vec3f rgb =
                matrix * sensor.blockMean(area.x + x * region.skip, area.y + y * region.skip, region.skip);
            image.r[y][x] = cv::saturate_cast<uint16_t>(rgb[0]);
            image.g[y][x] = cv::saturate_cast<uint16_t>(rgb[1]);
            image.b[y][x] = cv::saturate_cast<uint16_t>(rgb[2]);
        }
    });
}

void RawImageSource::getGamma()
{
    constexpr int kLevels = 65536;
    gammaTable.resize(kLevels);
    for (int level = 0; level < kLevels && !cancelled; ++level)
        gammaTable[level] = float(pixel::linearToSrgb(double(level) / kLevels));
}

} // namespace codec
