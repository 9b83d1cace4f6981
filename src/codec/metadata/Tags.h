#pragma once

#include <FreeImage.h>
#include <QByteArray>

#include <optional>

/// The tags of a bitmap as plain values.
namespace codec {

/// Under `FIMD_CUSTOM`: the IPTC datasets of a JPEG that was loaded for its metadata.
inline constexpr const char* kIptcKey = "IptcDatasets";

/// Null when there is no such tag, or it has no value.
FITAG* findTag(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key);

QByteArray tagBytes(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key);

/// The first value of a tag of shorts or longs.
std::optional<quint32> tagNumber(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key);

/// Adds a text tag, unless `bytes` is empty.
void setTagBytes(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key, const QByteArray& bytes);

} // namespace codec
