/*
 * Binds pairs of scene entities, a full picture and its small twin, by name to the engine that
 * owns them. A non-null store puts the image into the full entity and then refreshes the twin from
 * it; a null store empties both. Adopting sends one image to the working, enhanced and result
 * pairs.
 */
#include "client/SharedPictures.h"

#include "pixel/Fit.h"

namespace ZOR {
namespace {

SSharedPicture withTwin(const CEngineHost& engine, const QString& name)
{
    CImageEntity& twin = engine.entity(name + "Small");
    // The twin's size is read once, before a refresh changes its width and height, so later
    // pictures are fitted into the same box.
    return {engine.entity(name), twin, sizeOf(twin)};
}

} // namespace

void SSharedPicture::store(const pixel::SharedImage& image) const
{
    if (image) {
        full.storeImage(image);
        refreshTwin();
    } else {
        full.clearImages();
        twin.clearImages();
    }
}

void SSharedPicture::refreshTwin() const
{
    const cv::Size size = pixel::fitInside({full.getWidth(), full.getHeight()}, {twinBox.width(), twinBox.height()});
    {
        // The setters would also stretch the old twin, which a thread may be about to read.
        const auto lock = twin.lock();
        propertyOf<int>(twin, "width").init(size.width);
        propertyOf<int>(twin, "height").init(size.height);
    }
    full.work(true);
}

// `engine` is declared before the pairs, and members are built in that order, so the scene exists
// when references into it are taken.
SSharedPictures::SSharedPictures()
    : engine("main.cfg", CEngineHost::ELogEcho::Printed), source(withTwin(engine, kSourceName)),
      working(withTwin(engine, "LDRCacheImageEntity")), enhanced(withTwin(engine, "IEResultImageEntity")),
      result(withTwin(engine, "ResultImageEntity")), merged(withTwin(engine, kMergeName)),
      compare(engine.entity("HDRCompareImageEntity"))
{}

void SSharedPictures::adopt(const pixel::SharedImage& image) const
{
    for (const SSharedPicture* shared : {&working, &enhanced, &result})
        shared->store(image);
}

void SSharedPictures::clear() const
{
    adopt(nullptr);
    source.store(nullptr);
    // Storing null empties images only, so the Exif info and the metadata are dropped separately.
    source.full.setExifInfo(nullptr);
    source.full.setMetadata(nullptr);
    merged.store(nullptr);
    compare.clearImages();
}

} // namespace ZOR
