#include "net/VersionFile.h"

#include "platform/Folders.h"

#include <QFile>

#include <fstream>
#include <sstream>

namespace net {
namespace {

std::optional<std::string> sectionNamedBy(const std::string& line)
{
    const size_t open = line.find('[');
    const size_t close = line.find(']');
    if (close == std::string::npos || open > close)
        return {};
    return line.substr(open + 1, close - open - 1);
}

} // namespace

std::optional<VERSION> parseVersion(const std::string& text)
{
    std::istringstream words(text);
    int64_t major = 0;
    int64_t minor = 0;
    int64_t patch = 0;
    if (!(words >> major && words.get() == '.' && words >> minor && words.get() == '.' && words >> patch))
        return {};
    return VERSION((major & 0xFF) << 24 | (minor & 0xFF) << 16 | (patch & 0xFFFF));
}

std::optional<std::string> GetPrivateProfileString(const std::string& section, const std::string& key,
                                                   const std::string& path)
{
    std::ifstream file(path);
    bool inSection = false;
    for (std::string line; std::getline(file, line);) {
        if (line.ends_with('\r'))
            line.pop_back();
        if (const auto name = sectionNamedBy(line)) {
            if (inSection)
                break;
            inSection = name == section;
        } else if (inSection && line.starts_with(key + '=')) {
            return line.substr(key.size() + 1);
        }
    }
    return {};
}

std::string get_setting(const std::string& key, const std::string& fallback)
{
    const std::string path = QFile::encodeName(platform::configPath("version.cfg")).toStdString();
    return GetPrivateProfileString("Main", key, path).value_or(fallback);
}

VERSION get_current_version()
{
    return parseVersion(get_setting("Version")).value_or(0);
}

} // namespace net
