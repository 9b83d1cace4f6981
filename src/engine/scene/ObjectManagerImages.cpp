/*
 * Finds image entities by name and replaces their pictures, either from a raw pixel buffer or by
 * rescaling another entity's picture. Both updates look up their target through one helper that
 * logs a miss. They return null for a missing target, bad arguments or a picture that the entity
 * did not take.
 */
#include "engine/scene/ObjectManager.h"

#include "engine/Base.h"
#include "engine/image/ImageEntity.h"
#include "pixel/ColorMap.h"

#include <cstring>

using namespace Qt::StringLiterals;

namespace ZOR {

void CObjectManager::SColorMapDeleter::operator()(pixel::ColorMap* map) const
{
    pixel::ptDeleteColorMap(map);
}

void CObjectManager::prepareAlgColorMap()
{
    m_pColorMap.reset(pixel::ptNewColorMap());
}

CImageEntity* CObjectManager::findEntity(const QString& name) const
{
    // The cast gives null for an object that is filed under this type number but is of another
    // class.
    return dynamic_cast<CImageEntity*>(findObject(name, kImageEntityType));
}

CImageEntity* CObjectManager::entityToUpdate(const QString& name) const
{
    CImageEntity* entity = findEntity(name);
    if (!entity)
        m_pBase->m_pLog->logMessage(u"Can not find image entity:%1"_s.arg(name), ELogMessageLevel::Warning);
    return entity;
}

CImageEntity* CObjectManager::updateEntity(int width, int height, int depth, const QString& name, const char* data)
{
    CImageEntity* entity = entityToUpdate(name);
    const bool isKnownDepth = depth == IPL_DEPTH_8U || depth == IPL_DEPTH_16U || depth == IPL_DEPTH_32F;
    if (!entity || !data || width <= 0 || height <= 0 || !isKnownDepth)
        return nullptr;

    // Always a new picture, as another thread may be reading the stored one.
    pixel::UniqueImage picture = pixel::createImage({width, height}, depth, 3);
    // imageSize includes row padding, so the caller's buffer must have the row stride of the new
    // picture, not merely width times three samples.
    std::memcpy(picture->imageData, data, picture->imageSize);
    return entity->storeImage(std::move(picture)) ? entity : nullptr;
}

CImageEntity* CObjectManager::updateEntity(int width, int height, const QString& name, CImageEntity* source)
{
    CImageEntity* entity = entityToUpdate(name);
    if (!entity || !source || width <= 0 || height <= 0)
        return nullptr;
    return entity->storeImage(source->resizeImage(width, height, 0)) ? entity : nullptr;
}

} // namespace ZOR
