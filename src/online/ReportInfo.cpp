#include "online/ReportInfo.h"

#include "online/ActionCodes.h"
#include "online/UsageRecorder.h"

#include <QStringList>

#include <algorithm>
#include <array>

namespace online {
namespace {

void report(int code)
{
    act_rpt(static_cast<unsigned short>(code));
}

/// In the order of the codes that servers know, so none can be added between. The last two cannot be merged.
constexpr std::array kSuffixes{"jpg", "bmp", "png", "tif", "gif", "crw", "cr2", "nef", "nrw", "arw", "srf", "sr2",
                               "pef", "orf", "rw2", "raw", "raf", "dng", "mef", "rwl", "kdc", "hdr", "exr"};
constexpr int kFormatCount = kSuffixes.size();
constexpr int kMergeFormatCount = kFormatCount - 2;

/// Asks no disk, for this is the window's thread. A name may hold a ";" too, but each of the window's paths begins with
/// a "/".
QStringList filesOf(const QString& paths)
{
    return paths.split(paths.startsWith(u'/') ? QStringLiteral(";/") : QStringLiteral(";"));
}

int formatCode(const QString& suffix, int firstCode, int formatCount)
{
    for (int index = 0; index < formatCount; ++index) {
        if (suffix == QLatin1String(kSuffixes[index]))
            return firstCode + index;
    }
    return kActionUnknown;
}

/// 0 below 10 megapixels, then one band for every 5, up to band 5 from 30 megapixels on.
int sizeBand(int width, int height)
{
    return static_cast<int>(std::clamp<qint64>(qint64{width} * height / 5'000'000 - 1, 0, 5));
}

int operatorIndex(int type)
{
    return type == 2 || type == 3 ? type - 1 : 0;
}

} // namespace

void CReportInfo::reportImageFormat(const QString& paths)
{
    const QStringList files = filesOf(paths);
    if (!files.first().contains(u'.'))
        return;
    const QString suffix = files.first().section(u'.', -1).toLower().replace("tiff", "tif").replace("jpeg", "jpg");
    if (files.size() < 2) {
        report(formatCode(suffix, kActionFirstFormat, kFormatCount));
        return;
    }
    reportMergeImageCount(static_cast<int>(files.size()));
    report(formatCode(suffix, kActionFirstMergeFormat, kMergeFormatCount));
}

void CReportInfo::reportImageSize(int width, int height)
{
    report(kActionFirstImageSize + sizeBand(width, height));
}

void CReportInfo::reportMergeImageCount(int count)
{
    if (count >= 10)
        report(kActionMergeOfTenOrMore);
    else if (count >= 6)
        report(kActionMergeOfSixToNine);
    else
        report(count == 2 ? kActionMergeOfTwo : kActionMergeOfFew);
}

void CReportInfo::reportMergeImageSize(int width, int height)
{
    report(kActionFirstMergeSize + sizeBand(width, height));
}

void CReportInfo::reportHDRAntighost()
{
    report(kActionAntiGhost);
}

void CReportInfo::reportHDRTomType(int type)
{
    report(kActionFirstHdrOperator + operatorIndex(type));
}

void CReportInfo::reportRAWTomType(int type)
{
    report(kActionFirstRawOperator + operatorIndex(type));
}

void CReportInfo::reportEffectID(int id)
{
    report(kActionFirstEffect + id);
}

void CReportInfo::reportFrameID(int id)
{
    report(kActionFirstFrame + id);
}

void CReportInfo::reportShiftType(int code)
{
    report(code);
}

void CReportInfo::reportSpliceID(int id)
{
    report(id);
}

void CReportInfo::reportSpliceColor(int index)
{
    report(kActionFirstCollageColor + index);
}

} // namespace online
