#pragma once

#include <QList>
#include <QSize>
#include <QString>

/// One exposure of a bracketed set.
struct SBracket
{
    QString path;
    /// Empty when the file could not be read.
    QSize size;
};

/// Whether the photos were all read, have one size and one suffix, and are no Radiance or OpenEXR files.
/// A single photo has nothing to disagree with, and passes.
[[nodiscard]] bool canBeMerged(const QList<SBracket>& set);
