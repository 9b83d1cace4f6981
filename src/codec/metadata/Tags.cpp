/*
 * Reads and writes the metadata tags of a FreeImage bitmap. `tagBytes` and `tagNumber` look a tag
 * up through `findTag`, which treats one without a value as absent. `setTagBytes` builds a text
 * tag whose bytes `tagBytes` can return unchanged.
 */
#include "codec/metadata/Tags.h"

#include <QtEndian>

#include <memory>

namespace codec {

FITAG* findTag(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    FITAG* tag = nullptr;
    return FreeImage_GetMetadata(model, bitmap, key, &tag) && FreeImage_GetTagValue(tag) ? tag : nullptr;
}

QByteArray tagBytes(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    FITAG* tag = findTag(bitmap, model, key);
    if (!tag)
        return {};
    // The bytes are copied, so the result does not depend on the bitmap's lifetime.
    return {static_cast<const char*>(FreeImage_GetTagValue(tag)), qsizetype(FreeImage_GetTagLength(tag))};
}

std::optional<quint32> tagNumber(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    const QByteArray bytes = tagBytes(bitmap, model, key);
    const FREE_IMAGE_MDTYPE type = FreeImage_GetTagType(findTag(bitmap, model, key));
    // Signed values come back as unsigned: a short of -1 gives 65535.
    if ((type == FIDT_SHORT || type == FIDT_SSHORT) && bytes.size() >= 2)
        return qFromUnaligned<quint16>(bytes.constData());
    if ((type == FIDT_LONG || type == FIDT_SLONG) && bytes.size() >= 4)
        return qFromUnaligned<quint32>(bytes.constData());
    return {};
}

void setTagBytes(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key, const QByteArray& bytes)
{
    // FreeImage puts a copy into the bitmap, so this tag is deleted here in any case.
    const std::unique_ptr<FITAG, decltype(&FreeImage_DeleteTag)> tag(FreeImage_CreateTag(), FreeImage_DeleteTag);
    if (!tag || bytes.isEmpty())
        return;
    FreeImage_SetTagKey(tag.get(), key);
    // Type, count and length have to precede the value, because FreeImage copies it by them.
    FreeImage_SetTagType(tag.get(), FIDT_ASCII);
    FreeImage_SetTagCount(tag.get(), DWORD(bytes.size()));
    FreeImage_SetTagLength(tag.get(), DWORD(bytes.size()));
    if (FreeImage_SetTagValue(tag.get(), bytes.constData()))
        FreeImage_SetMetadata(model, bitmap, key, tag.get());
}

} // namespace codec
