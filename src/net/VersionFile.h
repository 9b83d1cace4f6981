#pragma once

// FIRST CUT

#include <string>

namespace net {

/// The value of `key` in section "Main" of config/version.cfg.
std::string get_setting(const std::string& key, const std::string& fallback);

} // namespace net
