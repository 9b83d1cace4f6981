#include "ui/common/PictureFormats.h"

#include <QFileInfo>
#include <QUrl>

#include <array>

namespace formats {
namespace {

struct SSuffixes
{
    EKind kind;
    QStringList suffixes;
};

const std::array<SSuffixes, 3>& suffixTable()
{
    static const std::array<SSuffixes, 3> table{{
        {EKind::Ordinary, {"JPG", "JPEG", "JPE", "BMP", "GIF", "TIF", "TIFF", "PNG"}},
        {EKind::CameraRaw,
         {"CRW", "CR2", "NEF", "NRW", "ARW", "SRF", "SR2", "PEF", "ORF", "RW2", "RAW", "RAF", "DNG", "MEF", "RWL",
          "KDC", "FFF"}},
        {EKind::Hdr, {"HDR", "EXR"}},
    }};
    return table;
}

} // namespace

EKind kindOf(const QString& path)
{
    const QString suffix = suffixOf(path);
    for (const auto& [kind, suffixes] : suffixTable()) {
        if (suffixes.contains(suffix))
            return kind;
    }
    return EKind::Unknown;
}

QString suffixOf(const QString& path)
{
    return QFileInfo(path).suffix().toUpper();
}

QStringList picturesAmong(const QList<QUrl>& urls)
{
    QStringList paths;
    for (const QUrl& url : urls) {
        if (kindOf(url.toLocalFile()) != EKind::Unknown)
            paths << url.toLocalFile();
    }
    return paths;
}

QStringList namePatterns(bool withOrdinary)
{
    QStringList patterns;
    for (const auto& [kind, suffixes] : suffixTable()) {
        if (kind == EKind::Ordinary && !withOrdinary)
            continue;
        for (const QString& suffix : suffixes)
            patterns << "*." + suffix.toLower();
    }
    return patterns;
}

} // namespace formats
