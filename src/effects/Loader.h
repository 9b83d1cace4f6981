#pragma once

#include <opencv2/core/mat.hpp>

#include <functional>
#include <map>
#include <string>

class QString;

/// The library reads no file by itself: whoever renders says how a name becomes a picture.
namespace effects {

enum class _EffectType { Texture, VignetteMask, Frame };

/// Gives an 8-bit grey, BGR or BGRA picture, or an empty one.
using PictureLoader = std::function<cv::Mat(_EffectType kind, const std::string& name)>;

/// The loader of the pictures that ship with the program.
cv::Mat readEffectIplImage(_EffectType kind, const std::string& name);

/// Loads from any folder.
PictureLoader loaderOfFolder(const QString& folder);

/// Keeps the pictures of one effect or frame, and its failures, until another is asked for. For one thread at a time.
class CPictureCache
{
public:
    explicit CPictureCache(PictureLoader loader) : m_loader(std::move(loader)) {}

    /// A loader for the pictures of `id`, valid as long as this cache.
    PictureLoader loaderFor(int id);

private:
    PictureLoader m_loader;
    int m_id = -1;
    std::map<std::string, cv::Mat> m_pictures;
};

} // namespace effects
