#pragma once

#include "Sheet.h"

#include <QString>

#include <functional>
#include <vector>

/// The tables of everything that this program draws.
namespace textures {

struct SPicture
{
    /// The file, and after blanks any further names for it.
    QString names;
    std::function<QImage()> draw;
};

/// A picture that is one shader and nothing more.
inline SPicture shaded(const char* names, QSize pixels, const Shader& shader)
{
    return {names, [=] { return CSheet(pixels, shader).image(); }};
}

using Pictures = std::vector<SPicture>;

/// The surfaces: paper, walls, metal and cloth.
Pictures materials();
/// Lights on black.
Pictures lights();
/// Grain, leaks and masks of the film looks.
Pictures filmLayers();
/// The frames of eight pieces.
Pictures mouldings();
/// The frames of one picture.
Pictures overlays();
/// The edges of a collage's photos.
Pictures collageEdges();

} // namespace textures
