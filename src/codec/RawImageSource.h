#pragma once

#include <QString>
#include <opencv2/core/types.hpp>

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace codec {

struct SSensor;

/// Three planes of 16-bit samples, each given as one pointer to a row.
struct Image16
{
    int width = 0;
    int height = 0;
    std::vector<uint16_t*> r;
    std::vector<uint16_t*> g;
    std::vector<uint16_t*> b;
};

/// A region of the full-size picture, and by how much it is reduced.
struct PreviewProps
{
    int x = 0;
    int y = 0;
    int w = 0;
    int h = 0;
    int skip = 1;
};

/// Develops one camera file with the camera's white balance and orientation. One thread uses it; any other may
/// raise `cancelled`.
class RawImageSource
{
public:
    enum EResult { Loaded = 1, NotRaw = 2, CannotOpen = 3, DecodeFailed = 100 };

    RawImageSource();
    ~RawImageSource();

    /// Decodes and demosaics, reporting 10 to 80 percent. After a failure nothing is held.
    EResult load(const QString& path, const std::function<void(int percent)>& progress);

    /// Upright.
    cv::Size getFullSize() const;

    /// "sRGB", "AdobeRGB", "Prophoto" or "WideGamut"; any other name means sRGB. A matrix conversion is the same
    /// for every rendering intent.
    void setColorParam(const QString& colorSpace, int intent);

    /// Renders linear samples, as many as `image` has room for. Stops early when cancelled.
    void getImage(Image16& image, PreviewProps region) const;

    /// Fills `gammaTable`. Stops early when cancelled.
    void getGamma();

    std::atomic<bool> cancelled = false;
    /// "hphd", "vng4" or "eahd"; set it before `load`.
    QString demosaicMethod;
    /// The sRGB curve: 65536 values from 0 to 1.
    std::vector<float> gammaTable;

private:
    std::unique_ptr<SSensor> m_pSensor;
    QString m_colorSpace;
};

} // namespace codec
