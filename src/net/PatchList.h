#pragma once

#include "net/VersionFile.h"

#include <vector>

namespace net {

struct UpdatePacket
{
    VERSION version = 0;
    std::string url;

    bool operator==(const UpdatePacket&) const = default;
};

/// False for what may come in a list's place: a web page, such as a guest network's, or a binary file.
bool isPatchList(const std::string& text);

/// The entries of a patch list that are newer than `installed`, in the list's order.
/// The list is words in pairs: a version, and the address of the packet that leads to it.
std::vector<UpdatePacket> create_patch_list(VERSION installed, const std::string& text);

/// Whether each packet leads to a newer version than the one before it.
bool risesStrictly(const std::vector<UpdatePacket>& packets);

} // namespace net
