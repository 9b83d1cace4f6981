// FIRST CUT
#include "net/VersionFile.h"

#include "platform/Folders.h"

#include <QSettings>

namespace net {

std::string get_setting(const std::string& key, const std::string& fallback)
{
    const QSettings file(platform::configPath("version.cfg"), QSettings::IniFormat);
    return file.value("Main/" + QString::fromStdString(key), QString::fromStdString(fallback)).toString().toStdString();
}

} // namespace net
