#include "net/PatchList.h"

#include <sstream>

namespace net {

std::vector<UpdatePacket> create_patch_list(VERSION installed, const std::string& text)
{
    std::vector<UpdatePacket> packets;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        std::string url;
        words >> url;
        if (const auto version = parseVersion(word); version && *version > installed)
            packets.push_back({*version, url});
    }
    return packets;
}

} // namespace net
