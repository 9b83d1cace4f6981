#pragma once

#include "Designs.h"

#include <QImage>

namespace artwork {

/// Scenery and mounts, on a transparent ground that lets the background colour through.
[[nodiscard]] QImage backdropOf(const SDesign& design);

/// What a cell shows until it has a photo. It is plain, because an empty cell is exported too.
[[nodiscard]] QImage placeholderOf(QSize size);

/// The rectangle that the fastener of a cell fills; it has the cell's centre and turns with it.
[[nodiscard]] QRect fastenerRect(const SCell& cell);
[[nodiscard]] QImage fastenerOf(const SDesign& design, int cell);

/// The thumbnail of the catalogue, at `density` pixels to the logical pixel.
[[nodiscard]] QImage iconOf(const SDesign& design, const QImage& backdrop, int density);

} // namespace artwork
