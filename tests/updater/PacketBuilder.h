#pragma once

#include <QByteArray>

#include <memory>

struct evp_pkey_st;

namespace test {

enum class ECompression { Bzip2, Lzo };

QByteArray littleEndian(uint32_t number);
QByteArray addRecord(const QByteArray& name, const QByteArray& contents);
QByteArray modifyRecord(const QByteArray& name, const QByteArray& chunks);
QByteArray chunk(uint32_t skip, const QByteArray& bytes);

/// Ends the records, compresses them and puts the header in front.
QByteArray packet(uint32_t version, const QByteArray& records, ECompression compression = ECompression::Bzip2);

/// A fresh Ed25519 key pair.
class CSigner
{
public:
    CSigner();

    /// The value for "UpdateKey".
    QByteArray publicKey() const;
    QByteArray sign(const QByteArray& bytes) const;

private:
    std::shared_ptr<evp_pkey_st> m_key;
};

} // namespace test
