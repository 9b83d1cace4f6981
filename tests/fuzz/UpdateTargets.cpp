/*
 * Feeds arbitrary bytes to the updater's three readers: the patch list, the records of a packet
 * and the packed packet around them. A packet that unpacks is handed on to the reader of records,
 * so its names and chunks meet the same checks.
 */
#include "Target.h"
#include "net/PatchList.h"
#include "net/Url.h"
#include "platform/Assert.h"
#include "updater/Packet.h"
#include "updater/PacketBuilder.h"

#include <QDir>
#include <QtEndian>

namespace {

constexpr net::VERSION kVersion = 0x01020003;
/// A packet may rightly ask for a gigabyte, which would only slow the search down.
constexpr qint64 kLargestTried = 1 << 20;

void readPatchList(const QByteArray& input)
{
    for (const net::UpdatePacket& packet : net::create_patch_list(kVersion, input.toStdString())) {
        SOLVANE_ASSERT(packet.version > kVersion);
        SOLVANE_ASSERT(net::get_filename_from_url(packet.url).find('/') == std::string::npos);
        // The host and the path go into the lines of a request.
        if (const auto url = net::get_url_info(packet.url))
            SOLVANE_ASSERT((url->host + url->path).find_first_of(" \r\n") == std::string::npos);
    }
}

QByteArrayList patchListSeeds()
{
    return {"1.2.3 http://a/old\r\n1.2.4 http://a.example:8080/b/p.bin?q=1\n2.0.0"};
}

/// Nothing is installed: records are applied in memory.
void readRecords(const QByteArray& input)
{
    // A refused input becomes an empty list, and the loop does nothing.
    for (const updater::SRecord& record : updater::readRecords(input).value_or(std::vector<updater::SRecord>())) {
        // The name is cleaned under a made-up root. "bin/./a..b" becomes "/root/bin/a..b" and
        // passes, while "../x" becomes "/x" and fails. The added slash lets the root itself pass
        // but not a neighbour such as "/rooted".
        SOLVANE_ASSERT(QDir::isRelativePath(record.name) &&
                       (QDir::cleanPath("/root/" + record.name) + '/').startsWith("/root/"));
        QByteArray contents("an installed file");
        if (!record.chunks.empty() && record.chunks.back().offset < kLargestTried)
            updater::ExecPatch(contents, record.chunks);
    }
}

QByteArray someRecords()
{
    // The installed contents are 17 bytes long, so one chunk starts inside them and the other, at
    // 30, past their end.
    return test::addRecord("bin/./a..b", "new") + test::modifyRecord("b", test::chunk(2, "xy") + test::chunk(30, "z"));
}

QByteArrayList recordSeeds()
{
    return {someRecords() + test::littleEndian(0)};
}

void readPacket(const QByteArray& input)
{
    constexpr int kSizeOffset = 8;
    // The size is read from the raw bytes, which relies on the header check before it to refuse an
    // input too short to hold it.
    if (!updater::hasValidHeader(input, kVersion) ||
        qFromLittleEndian<quint32>(input.constData() + kSizeOffset) > kLargestTried)
        return;
    if (const auto unpacked = updater::unpack(input))
        readRecords(*unpacked);
}

QByteArrayList packetSeeds()
{
    return {test::packet(kVersion, someRecords(), test::ECompression::Bzip2),
            test::packet(kVersion, someRecords(), test::ECompression::Lzo)};
}

const fuzz::CRegistration kPatchLists("patch-list", {readPatchList, patchListSeeds});
const fuzz::CRegistration kRecords("packet-records", {readRecords, recordSeeds});
const fuzz::CRegistration kPackets("packet", {readPacket, packetSeeds});

} // namespace
