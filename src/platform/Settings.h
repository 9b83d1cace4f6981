#pragma once

#include <QSettings>

namespace platform {

/// The user's settings, already inside the programs' one group. Make one for each access and let it go: it writes
/// when it is destroyed, merging with what others have written. Any thread, each with an object of its own.
class CSettings : public QSettings
{
public:
    CSettings();
    /// Another file of the same format.
    explicit CSettings(const QString& filePath);

    /// Where a file dialog starts: the folder stored under `key` or that of the file stored there. Failing that, the
    /// user's documents folder, and without one their home.
    QString folder(const char* key) const;
};

QString settingsFilePath();

/// The keys. docs/settings.md gives their types and defaults.
namespace setting {
inline constexpr const char* kColorSpace = "colorspce";
inline constexpr const char* kIntent = "intent";
inline constexpr const char* kQuality = "quality";
inline constexpr const char* kPrecision = "precision";
inline constexpr const char* kShowStartup = "showstartup";
inline constexpr const char* kShowStartGuide = "showstartguide";
inline constexpr const char* kLastSavePath = "LastSavePath";
inline constexpr const char* kLastOpenPath = "lastopenpath";
inline constexpr const char* kLastOpenDir = "lastopendir";
inline constexpr const char* kRecentlyFileFlag = "recentlyfileflag";
inline constexpr const char* kLastLoadImages = "lastloadimages";
inline constexpr const char* kWindowGeometry = "mainWindowGeometry";
inline constexpr const char* kWindowLayout = "layout";
inline constexpr const char* kWindowMaximized = "mainWindowMaximized";
inline constexpr const char* kNeedUpdate = "bNeedUpdate";
inline constexpr const char* kOfferedVersion = "offeredVersion";
} // namespace setting

/// The values of `setting::kPrecision`: how large a picture may be while it is edited.
enum EPrecision : int {
    kPrecisionFullSize = 0,
    kPrecisionHigh = 1,
    kPrecisionNormal = 2,
};

inline constexpr int kDefaultPrecision = kPrecisionHigh;

/// The longest side, in pixels, that an import is given as its limit.
constexpr int importLimitOf(int precision)
{
    return precision == kPrecisionNormal ? 2000 : 3000;
}

} // namespace platform
