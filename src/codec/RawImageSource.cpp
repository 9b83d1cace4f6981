/*
 * Holds one demosaiced sensor and renders parts of it on request. `load` keeps the pixels as they
 * lie in the camera; `getImage` turns them upright while reading, averages blocks and applies a
 * single matrix, so it needs a successful `load` first. `setColorParam` affects only later
 * renderings. `cancelled` is polled for each row and each gamma level, but not by `load`.
 */
#include "codec/RawImageSource.h"

#include "codec/Orientation.h"
#include "codec/RawFile.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"
#include "platform/Assert.h"
#include "reader/Protocol.h"

#include <QFileInfo>
#include <opencv2/core.hpp>

#include <cmath>

namespace codec {
namespace {

reader::EDemosaic demosaicFor(const QString& method)
{
    if (method == "vng4")
        return reader::EDemosaic::Vng;
    return method == "eahd" ? reader::EDemosaic::ModifiedAhd : reader::EDemosaic::Ahd;
}

// Each row sums to 1 but for rounding, so equal red, green and blue stay equal and greys remain
// neutral.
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

/// The demosaiced sensor, addressed by the coordinates of the upright picture.
class CUprightView
{
public:
    // Steps count pixels, not bytes, so the rows must follow each other without gaps. Mirroring
    // works on stored axes and has to come before the swap. Take 3 columns by 2 rows with
    // MirrorColumns and Transpose: the origin is index 2, a step right adds 3 and a step down
    // subtracts 1, so the stored top right corner becomes the upright top left.
    explicit CUprightView(const SSensor& sensor)
        : m_origin(sensor.pixels.ptr<cv::Vec4w>()), m_columnStep(1), m_rowStep(sensor.pixels.cols)
    {
        if (sensor.flip & MirrorColumns) {
            m_origin += sensor.pixels.cols - 1;
            m_columnStep = -m_columnStep;
        }
        if (sensor.flip & MirrorRows) {
            m_origin += (sensor.pixels.rows - 1) * m_rowStep;
            m_rowStep = -m_rowStep;
        }
        if (sensor.flip & Transpose)
            std::swap(m_columnStep, m_rowStep);
    }

    // Nothing is checked here; the caller keeps the block inside the picture.
    cv::Vec4f blockMean(int left, int top, int side) const
    {
        cv::Vec4f sum;
        for (int y = top; y < top + side; ++y) {
            for (int x = left; x < left + side; ++x) {
                const cv::Vec4w& colors = m_origin[y * m_rowStep + x * m_columnStep];
                sum += cv::Vec4f(colors[0], colors[1], colors[2], colors[3]);
            }
        }
        return sum / float(side * side);
    }

private:
    const cv::Vec4w* m_origin;
    ptrdiff_t m_columnStep;
    ptrdiff_t m_rowStep;
};

} // namespace

RawImageSource::RawImageSource() = default;
RawImageSource::~RawImageSource() = default;

RawImageSource::EResult RawImageSource::load(const QString& path, const std::function<void(int)>& progress)
try {
    // Dropped first, so that every failing return below leaves nothing held.
    m_pSensor.reset();
    progress(10);
    if (const QFileInfo file(path); !file.isFile() || !file.isReadable())
        return CannotOpen;
    std::optional<SSensor> sensor = CRawFile(path).demosaic(demosaicFor(demosaicMethod), [&] {
        progress(35);
        progress(40);
    });
    if (!sensor)
        return NotRaw;
    if (sensor->pixels.empty())
        return DecodeFailed;
    for (const int percent : {60, 70, 80})
        progress(percent);
    // Copies only the matrix header; the pixels are shared.
    m_pSensor = std::make_unique<SSensor>(*sensor);
    return Loaded;
} catch (const SReaderLost&) {
    return DecodeFailed;
}

cv::Size RawImageSource::getFullSize() const
{
    if (!m_pSensor)
        return {};
    const cv::Size stored = m_pSensor->pixels.size();
    return m_pSensor->flip & Transpose ? cv::Size(stored.height, stored.width) : stored;
}

void RawImageSource::setColorParam(const QString& colorSpace, int /*intent*/)
{
    m_colorSpace = colorSpace;
}

void RawImageSource::getImage(Image16& image, PreviewProps region) const
{
    SOLVANE_ASSERT(m_pSensor && region.skip >= 1);
    // The cut to the full picture and the divisions below keep each block inside: an area 1001
    // wide with a skip of 4 gives 250 columns, and the last pixel is left out.
    const cv::Rect area = cv::Rect(region.x, region.y, region.w, region.h) & cv::Rect({}, getFullSize());
    const int width = std::min(image.width, area.width / region.skip);
    const int height = std::min(image.height, area.height / region.skip);
    const CUprightView sensor(*m_pSensor);
    const cv::Matx34f matrix = fromLinearSrgb(m_colorSpace) * m_pSensor->toLinearSrgb;

    pixel::forEachRow(height, [&](int y) {
        if (cancelled)
            return;
        for (int x = 0; x < width; ++x) {
            const cv::Vec3f rgb =
                matrix * sensor.blockMean(area.x + x * region.skip, area.y + y * region.skip, region.skip);
            // Rounds and clamps: -12 becomes 0 and 70000 becomes 65535.
            image.r[y][x] = cv::saturate_cast<uint16_t>(rgb[0]);
            image.g[y][x] = cv::saturate_cast<uint16_t>(rgb[1]);
            image.b[y][x] = cv::saturate_cast<uint16_t>(rgb[2]);
        }
    });
}

void RawImageSource::getGamma()
{
    constexpr int kLevels = 65536;
    // Resized before the loop, so the table has its full length even when cancelled.
    gammaTable.resize(kLevels);
    for (int level = 0; level < kLevels && !cancelled; ++level)
        gammaTable[level] = float(pixel::linearToSrgb(double(level) / kLevels));
}

} // namespace codec
