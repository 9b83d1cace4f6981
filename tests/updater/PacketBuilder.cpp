/*
 * Builds signed update packets byte by byte for the updater's tests. Records and chunks are put
 * together from little-endian counts followed by their bytes, then packet() adds an end mark,
 * compresses the whole and prefixes a tag, the version and the uncompressed size. CSigner signs
 * the finished bytes, so a change made after signing no longer matches the signature.
 */
#include "PacketBuilder.h"

#include <QtEndian>
#include <bzlib.h>
#include <lzo/lzo1x.h>
#include <openssl/evp.h>
#include <openssl/x509.h>

#include <vector>

namespace test {
namespace {

unsigned char* bytesOf(QByteArray& bytes)
{
    return reinterpret_cast<unsigned char*>(bytes.data());
}

QByteArray counted(const QByteArray& bytes)
{
    return littleEndian(bytes.size()) + bytes;
}

QByteArray record(const char* tag, const QByteArray& name, const QByteArray& data)
{
    // The count of the name includes the zero byte and the filler, so "x" is stored as 8 bytes and
    // a reader has to stop at the zero.
    return tag + littleEndian(0) + counted(name + '\0' + "filler") + counted(data);
}

} // namespace

QByteArray littleEndian(uint32_t number)
{
    QByteArray bytes(4, '\0');
    qToLittleEndian(number, bytes.data());
    return bytes;
}

QByteArray addRecord(const QByteArray& name, const QByteArray& contents)
{
    return record("FDDA", name, contents);
}

QByteArray modifyRecord(const QByteArray& name, const QByteArray& chunks)
{
    return record("IDOM", name, chunks);
}

QByteArray chunk(uint32_t skip, const QByteArray& bytes)
{
    return littleEndian(skip) + counted(bytes);
}

QByteArray packet(uint32_t version, const QByteArray& records, ECompression compression)
{
    QByteArray plain = records + littleEndian(0);
    // Leaves room for data that grows when compressed: bzip2 may need 1 percent and 600 bytes
    // more, LZO a sixteenth and 67.
    QByteArray payload(2 * plain.size() + 600, '\0');
    const QByteArray numbers = littleEndian(version) + littleEndian(plain.size());
    if (compression == ECompression::Bzip2) {
        // Goes in as the capacity and comes back as the compressed length.
        unsigned size = payload.size();
        BZ2_bzBuffToBuffCompress(payload.data(), &size, plain.data(), plain.size(), 9, 0, 0);
        return "ZBBB" + numbers + payload.left(size);
    }
    lzo_uint size = 0;
    std::vector<char> work(LZO1X_1_MEM_COMPRESS);
    lzo1x_1_compress(bytesOf(plain), plain.size(), bytesOf(payload), &size, work.data());
    return "DUBB" + numbers + payload.left(qsizetype(size));
}

CSigner::CSigner() : m_key(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"), EVP_PKEY_free) {}

QByteArray CSigner::publicKey() const
{
    QByteArray encoded(i2d_PUBKEY(m_key.get(), nullptr), '\0');
    // The call moves the pointer past what it wrote, so it gets a copy. The call before only
    // measures the length.
    unsigned char* end = bytesOf(encoded);
    i2d_PUBKEY(m_key.get(), &end);
    return encoded.toBase64();
}

QByteArray CSigner::sign(const QByteArray& bytes) const
{
    // An Ed25519 signature has 64 bytes. The scheme hashes the message itself, so no digest is
    // named below.
    QByteArray signature(64, '\0');
    size_t size = signature.size();
    const std::shared_ptr<EVP_MD_CTX> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, m_key.get());
    EVP_DigestSign(context.get(), bytesOf(signature), &size, reinterpret_cast<const unsigned char*>(bytes.data()),
                   bytes.size());
    return signature;
}

} // namespace test
