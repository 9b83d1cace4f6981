#pragma once

#include "net/VersionFile.h"

#include <QByteArray>
#include <QString>

#include <optional>
#include <vector>

/// Reading patch packets; docs/updates.md gives the format. Nothing here touches a file.
namespace updater {

/// For a packet, for what it unpacks to, and for a file that it patches.
inline constexpr qint64 kLargestSize = qint64(1) << 30;

struct SChunk
{
    qint64 offset = 0;
    QByteArray bytes;
};

struct SRecord
{
    /// Below the installation's folder, without "." or "..".
    QString name;
    /// Whether `chunks` change an existing file, or `contents` make a whole one.
    bool modifies = false;
    QByteArray contents = {};
    std::vector<SChunk> chunks = {};
};

/// `key` is an Ed25519 public key in base64, as in its PEM file.
bool isSignedBy(const std::string& key, const std::string& bytes, const std::string& signature);

bool hasValidHeader(QByteArrayView packet, net::VERSION version);

/// The records' bytes of a packet whose header is valid; nothing unless they have exactly the announced size.
std::optional<QByteArray> unpack(QByteArrayView packet);

/// Nothing when any record is malformed, reaches past the end, or names a file outside the installation.
std::optional<std::vector<SRecord>> readRecords(QByteArrayView unpacked);

/// Writes the chunks into a file's contents, which grow with zeros where a chunk lies beyond their end.
void ExecPatch(QByteArray& contents, const std::vector<SChunk>& chunks);

} // namespace updater
