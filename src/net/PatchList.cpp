#include "net/PatchList.h"

#include <algorithm>
#include <sstream>

namespace net {

bool isPatchList(const std::string& text)
{
    std::string firstWord;
    std::istringstream(text) >> firstWord;
    return !firstWord.starts_with('<') && text.find('\0') == std::string::npos;
}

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

bool risesStrictly(const std::vector<UpdatePacket>& packets)
{
    return std::ranges::adjacent_find(packets, std::greater_equal(), &UpdatePacket::version) == packets.end();
}

} // namespace net
