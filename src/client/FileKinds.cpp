/*
 * Sorts file names by plain text search, without opening anything. A ";" marks a bracketed set,
 * and the tests treat a set differently, so one name can be of two kinds or of none.
 */
#include "client/FileKinds.h"

#include "platform/CameraSuffixes.h"

#include <QString>

#include <algorithm>
#include <initializer_list>

namespace ZOR {
namespace {

bool containsAny(const QString& name, std::initializer_list<const char*> suffixes)
{
    return std::ranges::any_of(
        suffixes, [&](const char* suffix) { return name.contains(QLatin1String(suffix), Qt::CaseInsensitive); });
}

bool isSet(const QString& name)
{
    return name.contains(u';');
}

} // namespace

bool isRAW(const QString& name)
{
    // The dot is added here, so the table must hold bare suffixes.
    const auto isIn = [&](const char* suffix) {
        return name.contains('.' + QString::fromLatin1(suffix), Qt::CaseInsensitive);
    };
    return !isSet(name) && std::ranges::any_of(platform::kCameraSuffixes, isIn);
}

bool isHDR(const QString& name)
{
    return isSet(name) || containsAny(name, {".hdr", ".exr"});
}

bool isIE(const QString& name)
{
    // "a.jpg;b.jpg" is refused here, while "a.bmp;b.bmp" passes and is HDR as well.
    return containsAny(name, {".bmp", ".tif"}) || (!isSet(name) && containsAny(name, {".jpg", ".png"}));
}

bool hasRadianceSuffix(const QString& name)
{
    return name.endsWith(".hdr", Qt::CaseInsensitive) || name.endsWith(".exr", Qt::CaseInsensitive);
}

} // namespace ZOR
