#pragma once

#include <QStringList>

class QUrl;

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

/// The paths of those dropped files that are pictures of any kind.
QStringList picturesAmong(const QList<QUrl>& urls);

/// In upper case.
QString suffixOf(const QString& path);

/// Patterns such as "*.nef" for a folder scan: RAW and HDR files, and ordinary pictures too if asked for.
QStringList namePatterns(bool withOrdinary);

/// What a dialog that opens such files offers: all of them, then each kind and each maker's.
QString dialogFilter(bool withOrdinary);

} // namespace formats
