#pragma once

#include "nodes/creative/SpliceParam.h"

#include <QList>

/// The collage templates in the resource folder; docs/collage.md describes their files.
namespace collage {

/// The templates are numbered from 1 to this.
[[nodiscard]] int countTemplates();

/// The folder name of the template at a position counted from 0.
[[nodiscard]] QString templateName(int position);

/// The canvas and then the cells of a template, or nothing when its description cannot be read.
/// Counts as a use of the template.
[[nodiscard]] QList<ZOR::spliceParam> readXML(const QString& name);

} // namespace collage
