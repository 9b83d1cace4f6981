// The importer's routes that develop camera files.

#include "nodes/io/ImageImporter.h"

#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/RawImageSource.h"
#include "pixel/Bands.h"

#include <QScopeGuard>

namespace ZOR {
namespace {

/// The largest whole factor that leaves the picture no smaller than the screen.
int reductionFor(cv::Size size, cv::Size screen)
{
    // A 6000 by 4000 picture on a 1920 by 1080 screen gives min(3, 3), so 3. A side shorter than
    // the screen divides to 0, which is raised to 1, and an empty screen size never reaches the
    // division.
    return screen.empty() ? 1 : std::max(1, std::min(size.width / screen.width, size.height / screen.height));
}

/// Lends each row of a 16-bit picture to the decoder as a blue, a green and a red third.
codec::Image16 planesOver(cv::Mat rows)
{
    // The pointers lead into the picture's own rows, so the planes must not outlive it.
    codec::Image16 planes{rows.cols, rows.rows, {}, {}, {}};
    for (int y = 0; y < rows.rows; ++y) {
        auto* row = rows.ptr<uint16_t>(y);
        planes.b.push_back(row);
        planes.g.push_back(row + rows.cols);
        planes.r.push_back(row + 2 * rows.cols);
    }
    return planes;
}

void encodeAndInterleave(cv::Mat rows, const codec::RawImageSource& source)
{
    const int width = rows.cols;
    const auto encoded = [&](uint16_t sample) { return uint16_t(source.gammaTable[sample] * 65536); };
    pixel::forEachRow(rows.rows, [&](int y) {
        if (source.cancelled)
            return;
        // The row is overwritten in place, so its planes are copied first: the pixel at x = 0
        // fills samples 0 to 2, where the blue values of x = 1 and 2 still lie.
        const std::vector<uint16_t> planes(rows.ptr<uint16_t>(y), rows.ptr<uint16_t>(y) + 3 * width);
        auto* out = rows.ptr<cv::Vec3w>(y);
        for (int x = 0; x < width; ++x)
            out[x] = {encoded(planes[x]), encoded(planes[width + x]), encoded(planes[2 * width + x])};
    });
}

} // namespace

void CImageImporter::cancelImporter()
{
    // The lock keeps the importing thread from releasing the source between the test and the
    // write. A call that finds no source leaves no trace for the next file.
    const std::scoped_lock lock(m_RawSourceMutex);
    if (m_pRawImageSource)
        m_pRawImageSource->cancelled = true;
}

void CImageImporter::setRawSource(std::shared_ptr<codec::RawImageSource> source)
{
    // The swap leaves the old source in the parameter, which is destroyed after the lock, so
    // freeing it does not hold up cancelImporter.
    const std::scoped_lock lock(m_RawSourceMutex);
    m_pRawImageSource.swap(source);
}

CImageImporter::SPicture CImageImporter::decodeSrf(const QString& path)
{
    reportImport(10);
    codec::SPicture linear = codec::g_loadFDib(path, false);
    if (!linear)
        return {};
    reportImport(30);
    SPicture picture(codec::toGammaEncodedImage(std::move(linear), [this](int percent) { reportImport(percent); }));
    reportImport(80);
    return picture;
}

CImageImporter::SPicture CImageImporter::develop(const QString& path)
try {
    const auto dropSource = qScopeGuard([this] { setRawSource(nullptr); });
    cv::Size size;
    if (!LoadRaw(path, "hphd", size)) {
        reportFailure(path);
        return {};
    }
    const int skip = m_bKeepFullSize ? 1 : reductionFor(size, {m_pScreenWidth->get(), m_pScreenHeight->get()});
    SPicture picture(ReadData({{}, size}, skip, "sRGB", m_piIntent->get()));
    picture.sourceSize = size;
    reportRaw(100);
    return picture;
} catch (const std::exception&) {
    reportFailure(path);
    return {};
}

bool CImageImporter::LoadRaw(const QString& path, const QString& method, cv::Size& size)
{
    reportRaw(10);
    // Published before the load begins, so that cancelImporter can reach it while the file is
    // read.
    setRawSource(std::make_shared<codec::RawImageSource>());
    codec::RawImageSource& source = *m_pRawImageSource;
    source.demosaicMethod = method;
    if (source.load(path, [this](int percent) { reportRaw(percent); }) != codec::RawImageSource::Loaded)
        return false;
    size = source.getFullSize();
    return true;
}

pixel::UniqueImage CImageImporter::ReadData(const cv::Rect& region, int skip, const QString& colorSpace, int intent)
{
    codec::RawImageSource& source = *m_pRawImageSource;
    source.setColorParam(colorSpace, intent);
    // Integer division cuts off the rest: 6000 by 4000 with a skip of 3 gives 2000 by 1333.
    pixel::UniqueImage image = pixel::createImage(region.size() / skip, IPL_DEPTH_16U, 3);
    codec::Image16 planes = planesOver(pixel::viewOf(image.get()));
    // Each of the three returns at once when the flag is up.
    source.getImage(planes, {region.x, region.y, region.width, region.height, skip});
    source.getGamma();
    encodeAndInterleave(pixel::viewOf(image.get()), source);
    return source.cancelled ? nullptr : std::move(image);
}

void CImageImporter::reportRaw(int percentOfFile)
{
    // Each file has an equal share of the progress. With four files and one done, 40 percent of
    // the second reports 25 + 10 = 35; at 100 the base moves on to 50.
    reportImport(m_iPercentDone + percentOfFile / m_iFileCount);
    if (percentOfFile == 100)
        m_iPercentDone += 100 / m_iFileCount;
}

} // namespace ZOR
