#pragma once

#include <cstdint>
#include <optional>
#include <string>

/// config/version.cfg, which both programs read. Any thread may.
namespace net {

/// a.b.c with a in the top byte, b in the next and c in the low 16 bits, so that newer is greater. 0 is no version.
using VERSION = uint32_t;

/// Text after the third number is ignored.
std::optional<VERSION> parseVersion(const std::string& text);

/// The value of a key in the first section of that name of an INI file. Names must match exactly; nothing is trimmed.
std::optional<std::string> GetPrivateProfileString(const std::string& section, const std::string& key,
                                                   const std::string& path);

/// The value of `key` in section "Main" of config/version.cfg.
std::string get_setting(const std::string& key, const std::string& fallback = {});

VERSION get_current_version();

} // namespace net
