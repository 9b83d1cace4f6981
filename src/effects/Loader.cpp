/*
 * Finds pictures by file name in a folder and keeps those of the current id, so that repeated
 * renders with it need not read them again.
 */
#include "effects/Loader.h"

#include "codec/PictureReader.h"
#include "platform/Folders.h"

#include <QString>

namespace effects {

cv::Mat readEffectIplImage(_EffectType kind, const std::string& name)
{
    return loaderOfFolder(platform::resourcePath())(kind, name);
}

PictureLoader loaderOfFolder(const QString& folder)
{
    return [folder](_EffectType, const std::string& name) {
        const pixel::UniqueImage picture = codec::readPlainPicture(folder + '/' + QString::fromStdString(name));
        // The view is no longer usable once `picture` is gone, so the caller gets a copy of the
        // pixels.
        return picture ? pixel::viewOf(picture.get()).clone() : cv::Mat();
    };
}

PictureLoader CPictureCache::loaderFor(int id)
{
    // Loaders handed out earlier share this map and the new id's pictures.
    if (std::exchange(m_id, id) != id)
        m_pictures.clear();
    return [this](_EffectType kind, const std::string& name) {
        auto found = m_pictures.find(name);
        if (found == m_pictures.end())
            found = m_pictures.emplace(name, m_loader(kind, name)).first;
        return found->second;
    };
}

} // namespace effects
