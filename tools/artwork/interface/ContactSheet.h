#pragma once

#include "Table.h"

#include <QImage>

namespace artwork {

/// The pictures in rows on the canvas colour, each above its name: for judging a table by eye.
[[nodiscard]] QImage contactSheet(const QList<SPicture>& pictures);

} // namespace artwork
