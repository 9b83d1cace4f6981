#include "online/ApiReply.h"

#include <QLocale>
#include <QRegularExpression>
#include <cJSON.h>

namespace online {
namespace {

/// Names are case-sensitive, and of two members with one name the last counts.
const cJSON* memberOf(const cJSON* object, const char* name)
{
    const cJSON* found = nullptr;
    for (const cJSON* member = cJSON_IsObject(object) ? object->child : nullptr; member; member = member->next) {
        if (qstrcmp(member->string, name) == 0)
            found = member;
    }
    return found;
}

QString textOf(const cJSON* value)
{
    if (cJSON_IsNumber(value))
        return QString::number(value->valuedouble, 'f', QLocale::FloatingPointShortest);
    return QString::fromUtf8(cJSON_GetStringValue(value));
}

/// The parser rounds numbers to 15 digits or so. Longer ones are ids, so they become strings; what stands in strings is
/// passed over, also in one that never ends, which would be searched again from each quote in it.
QByteArray withLongNumbersQuoted(const QByteArray& text)
{
    const QRegularExpression longNumber(R"("(?:[^"\\]++|\\.)*+"?+(*SKIP)(*FAIL)|(?<![\w.+-])(-?\d{16,}+)(?![\w.]))",
                                        QRegularExpression::DotMatchesEverythingOption);
    return QString::fromLatin1(text).replace(longNumber, R"("\1")").toLatin1();
}

} // namespace

CApiReply::CApiReply(const QByteArray& text)
    : m_root(text.size() <= kLargestReply ? cJSON_Parse(withLongNumbersQuoted(text).constData()) : nullptr,
             cJSON_Delete)
{}

bool CApiReply::has(const char* name) const
{
    return memberOf(m_root.get(), name) != nullptr;
}

QString CApiReply::text(const char* name) const
{
    return textOf(memberOf(m_root.get(), name));
}

bool CApiReply::isString(const char* name) const
{
    return cJSON_IsString(memberOf(m_root.get(), name));
}

QMap<QString, QString> CApiReply::albums() const
{
    QMap<QString, QString> albums;
    const cJSON* list = memberOf(m_root.get(), "album_list");
    for (const cJSON* album = cJSON_IsArray(list) ? list->child : nullptr; album; album = album->next) {
        const QString id = textOf(memberOf(album, "album_id"));
        const cJSON* name = memberOf(album, "album_name");
        if (!id.isEmpty() && name)
            albums.insert(id, textOf(name));
    }
    return albums;
}

} // namespace online
