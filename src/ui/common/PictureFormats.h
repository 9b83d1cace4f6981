#pragma once

#include <QStringList>

/// The kinds of picture file that the editor opens, told by suffix in any letter case.
namespace formats {

enum class EKind {
    Unknown,
    Ordinary,
    CameraRaw,
    /// Radiance and OpenEXR.
    Hdr,
};

EKind kindOf(const QString& path);

/// In upper case.
QString suffixOf(const QString& path);

/// Patterns such as "*.nef" for a folder scan: RAW and HDR files, and ordinary pictures too if asked for.
QStringList namePatterns(bool withOrdinary);

} // namespace formats
