/*
 * Decodes a packet in memory: a header of three numbers, then a compressed payload that unpacks to
 * a list of records. A bounds-checking reader takes the fields off in order and remembers a
 * failure, so callers can read several and ask once. `hasValidHeader` must have accepted a packet
 * before `unpack` sees it, and the chunks from `readRecords` are what `ExecPatch` expects.
 */
#include "updater/Packet.h"

#include <QDir>
#include <QtEndian>
#include <bzlib.h>
#include <lzo/lzo1x.h>
#include <openssl/evp.h>
#include <openssl/x509.h>

#include <memory>

namespace updater {
namespace {

// Magic, version and unpacked size, four bytes each.
constexpr qsizetype kHeaderSize = 12;
constexpr uint32_t kBzip2Magic = 0x4242425A;
constexpr uint32_t kLzoMagic = 0x42425544;
constexpr uint32_t kAddTag = 0x41444446;
constexpr uint32_t kModifyTag = 0x4D4F4449;

/// Takes fields off the front of some bytes. Once one is missing, it stays failed and gives only empty ones.
class CFieldReader
{
public:
    explicit CFieldReader(QByteArrayView bytes) : m_rest(bytes) {}

    // The count is 64 bits wide so that the largest 32-bit length stays positive and simply fails
    // the comparison.
    QByteArrayView bytes(qint64 count)
    {
        m_failed = m_failed || count > m_rest.size();
        if (m_failed)
            return {};
        const QByteArrayView field = m_rest.first(count);
        m_rest = m_rest.sliced(count);
        return field;
    }

    uint32_t number()
    {
        const QByteArrayView field = bytes(4);
        // The zero given on failure also ends the loop in `readRecords`, which then asks
        // `failed()` to tell the two apart.
        return m_failed ? 0 : qFromLittleEndian<uint32_t>(field.data());
    }

    QByteArrayView countedBytes() { return bytes(number()); }
    bool atEnd() const { return m_rest.isEmpty(); }
    bool failed() const { return m_failed; }

private:
    QByteArrayView m_rest;
    bool m_failed = false;
};

std::optional<QString> nameIn(QByteArrayView field)
{
    // The name ends at its first zero byte. A field without one (-1) or with an empty name (0) is
    // refused.
    const qsizetype end = field.indexOf('\0');
    if (end <= 0)
        return {};
    const QString name = QString::fromUtf8(field.first(end));
    // The test for ".." below looks at the uncleaned name, because cleaning would fold "a/../b"
    // into "b" and hide it.
    const QString cleaned = QDir::cleanPath(name);
    // To Qt a name that starts with a colon is absolute too.
    if (QDir::isAbsolutePath(cleaned) || name.split('/').contains(".."))
        return {};
    return cleaned;
}

std::optional<std::vector<SChunk>> readChunks(QByteArrayView data)
{
    std::vector<SChunk> chunks;
    qint64 position = 0;
    for (CFieldReader reader(data); !reader.atEnd();) {
        // The stored number is the gap since the end of the previous chunk. Gap 4 with 3 bytes
        // gives offset 4 and position 7; a following gap of 2 gives offset 9.
        position += reader.number();
        chunks.push_back({position, reader.countedBytes().toByteArray()});
        position += chunks.back().bytes.size();
        // Checked on every pass, which keeps the sum far from overflow and limits how far
        // `ExecPatch` can make a file grow.
        if (reader.failed() || position > kLargestSize)
            return {};
    }
    return chunks;
}

} // namespace

bool isSignedBy(const std::string& key, const std::string& bytes, const std::string& signature)
{
    const auto bytesOf = [](const auto& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    const QByteArray encoded = QByteArray::fromBase64(QByteArray::fromStdString(key));
    // `d2i_PUBKEY` moves the pointer it is given, hence a separate variable. Bytes that are no
    // public key yield null, and the result is false.
    const unsigned char* start = bytesOf(encoded);
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> publicKey(d2i_PUBKEY(nullptr, &start, encoded.size()),
                                                                        EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Ed25519 does its own hashing, so no digest is named and the message is verified in one call.
    // Only 1 means a match; OpenSSL reports errors with other values.
    return publicKey && context && EVP_PKEY_id(publicKey.get()) == EVP_PKEY_ED25519 &&
           EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, publicKey.get()) == 1 &&
           EVP_DigestVerify(context.get(), bytesOf(signature), signature.size(), bytesOf(bytes), bytes.size()) == 1;
}

bool hasValidHeader(QByteArrayView packet, net::VERSION version)
{
    CFieldReader header(packet);
    const uint32_t magic = header.number();
    // Evaluation from left to right reads the version and then the size. `failed()` has to follow,
    // since a missing size reads as 0 and would pass the limit.
    return (magic == kBzip2Magic || magic == kLzoMagic) && header.number() == version &&
           header.number() <= kLargestSize && !header.failed() && packet.size() <= kLargestSize;
}

std::optional<QByteArray> unpack(QByteArrayView packet)
{
    CFieldReader header(packet);
    const uint32_t magic = header.number();
    header.number();
    // Left uninitialised because it is returned only when the decompressor has filled all of it.
    QByteArray unpacked(header.number(), Qt::Uninitialized);
    const QByteArrayView payload = packet.sliced(kHeaderSize);

    bool isWhole = false;
    if (magic == kBzip2Magic) {
        // Goes in as the room available and comes back as the bytes written. Too much output makes
        // the call fail; too little shows in the comparison.
        auto size = unsigned(unpacked.size());
        isWhole = BZ2_bzBuffToBuffDecompress(unpacked.data(), &size, const_cast<char*>(payload.data()),
                                             unsigned(payload.size()), 0, 0) == BZ_OK &&
                  size == unpacked.size();
    } else {
        // The `_safe` variant respects the output size passed in, and decompression needs no work
        // memory, hence the null.
        lzo_uint size = unpacked.size();
        isWhole = lzo_init() == LZO_E_OK &&
                  lzo1x_decompress_safe(reinterpret_cast<const lzo_byte*>(payload.data()), payload.size(),
                                        reinterpret_cast<lzo_byte*>(unpacked.data()), &size, nullptr) == LZO_E_OK &&
                  size == lzo_uint(unpacked.size());
    }
    return isWhole ? std::optional(unpacked) : std::nullopt;
}

std::optional<std::vector<SRecord>> readRecords(QByteArrayView unpacked)
{
    std::vector<SRecord> records;
    CFieldReader reader(unpacked);
    // A zero tag ends the list and must be present: running out of bytes also gives 0, but leaves
    // the reader failed.
    while (const uint32_t tag = reader.number()) {
        reader.number(); // reserved
        const auto name = nameIn(reader.countedBytes());
        const QByteArrayView data = reader.countedBytes();
        if (!name)
            return {};
        if (tag == kAddTag)
            records.push_back({.name = *name, .contents = data.toByteArray()});
        else if (auto chunks = readChunks(data); chunks && tag == kModifyTag)
            records.push_back({.name = *name, .modifies = true, .chunks = std::move(*chunks)});
        else
            return {};
    }
    // Catches a last record that was cut short, which the loop may have stored with empty
    // contents.
    return reader.failed() ? std::nullopt : std::optional(std::move(records));
}

void ExecPatch(QByteArray& contents, const std::vector<SChunk>& chunks)
{
    for (const SChunk& chunk : chunks) {
        // With 5 bytes of contents and 2 bytes for offset 8, 8 + 2 - 5 = 5 zeros are added. Bytes
        // 5 to 7 stay zero, and the chunk fills 8 and 9. Contents never shrink.
        if (const qint64 lacking = chunk.offset + chunk.bytes.size() - contents.size(); lacking > 0)
            contents.append(lacking, '\0');
        // `begin()` is taken after the append, which may have moved the buffer.
        std::ranges::copy(chunk.bytes, contents.begin() + chunk.offset);
    }
}

} // namespace updater
