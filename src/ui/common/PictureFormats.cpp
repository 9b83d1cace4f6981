/*
 * Sorts picture files by suffix with one table, which also supplies the patterns for folder scans
 * and for the first entry of the file dialog. The named entries after that one are written out by
 * hand, so a new suffix in the table has to be added there too if it should appear under its own
 * name.
 */
#include "ui/common/PictureFormats.h"

#include "platform/CameraSuffixes.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QUrl>

#include <array>

namespace formats {
namespace {

// Gives the free functions here a `tr` that looks in the context `CMainWindow`.
struct STexts
{
    Q_DECLARE_TR_FUNCTIONS(CMainWindow)
};

struct SSuffixes
{
    EKind kind;
    QStringList suffixes;
};

// Built at the first call and kept, so the reference stays valid. The order of the rows is also
// the order of the patterns.
const std::array<SSuffixes, 3>& suffixTable()
{
    static const std::array<SSuffixes, 3> table{{
        {EKind::Ordinary, {"jpg", "jpeg", "jpe", "bmp", "gif", "tif", "tiff", "png"}},
        {EKind::CameraRaw, {platform::kCameraSuffixes.begin(), platform::kCameraSuffixes.end()}},
        {EKind::Hdr, {"hdr", "exr"}},
    }};
    return table;
}

} // namespace

EKind kindOf(const QString& path)
{
    // `suffixOf` gives upper case and the table is written in lower case, so "A.JPG" is looked up
    // as "jpg". Only the part after the last dot counts.
    const QString suffix = suffixOf(path).toLower();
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
        // A URL that is no local file gives an empty path, which has no suffix to match.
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
            patterns << "*." + suffix;
    }
    return patterns;
}

QString dialogFilter(bool withOrdinary)
{
    // The first entry joins all patterns with spaces, as in "Images (*.jpg *.jpeg ...)". Each of
    // the later texts holds several entries, already separated by ";;".
    QStringList entries{STexts::tr("Images (%1)").arg(namePatterns(withOrdinary).join(' '))};
    if (withOrdinary) {
        entries << STexts::tr("JPEG files (*.jpg *.jpeg *.jpe);; Windows Bitmap files (*.bmp);; "
                              "Compuserv GIFs (*.gif);; Tagged Image File Format (*.tif *.tiff);; "
                              "Portable Network Graphics files (*.png)");
    }
    entries << STexts::tr("Canon RAWs (*.crw *.cr2);; Nikon RAWs (*.nef);; Sony RAWs (*.arw *.srf *.sr2);; "
                          "Pentax RAWs (*.pef);; Olympus RAWs (*.orf);; Panasonic RAWs (*.rw2 *.raw);; "
                          "Fuji RAWs (*.raf);; Digital Negative (*.dng);; Mamiya RAWs (*.mef);; "
                          "Leica RAWs (*.rwl);; Kodak RAWs (*.kdc);; Hasselblad RAWs (*.fff);; "
                          "Imacon RAWs (*.fff);; HDR File (*.hdr *.exr)");
    return entries.join(";; ");
}

} // namespace formats
