#pragma once

#include "client/EngineHost.h"

namespace ZOR {

/// An entity of the client's scene, and its small twin.
struct SSharedPicture
{
    CImageEntity& full;
    CImageEntity& twin;
    /// What the twin is fitted into.
    QSize twinBox;

    pixel::SharedImage picture() const { return full.picture(); }
    /// Replaces the picture, or empties the entity when it is null. The twin follows.
    void store(const pixel::SharedImage& image) const;
    void refreshTwin() const;
};

/// The client's own engine, and the pictures in its scene that the workers read. The import and the merge fill
/// `source`, `merged` and the thumbnails from their threads; everything else changes on the GUI thread only.
struct SSharedPictures
{
    SSharedPictures();

    /// Makes `image` the working picture, unenhanced, and the result.
    void adopt(const pixel::SharedImage& image) const;
    void clear() const;

    CEngineHost engine;
    /// What the import read: one picture, or a bracketed set. A merge leaves 1 x 1 placeholders.
    const SSharedPicture source;
    const SSharedPicture working;
    /// The working picture with the automatic enhancement: the source of the quick-adjust page.
    const SSharedPicture enhanced;
    /// The last picture that an import, an apply or a collage has given.
    const SSharedPicture result;
    const SSharedPicture merged;
    /// The picture as the import gave it: the unedited picture of the develop and HDR pages.
    CImageEntity& compare;
};

} // namespace ZOR
