#pragma once

#include "engine/property/Any.h"

#include <QMap>
#include <QString>

namespace ZOR {

/// A value that carries its type along, as in creation maps and project files.
struct SPropertyValue
{
    SPropertyValue() = default;
    SPropertyValue(EPropertyType type, CAny held) : eType(type), value(std::move(held)) {}
    template <HeldType T>
    SPropertyValue(const T& held) : eType(kPropertyTypeOf<T>), value(held)
    {}
    SPropertyValue(const char* text) : SPropertyValue(QString::fromUtf8(text)) {}

    /// Reads the text form of project files. An unknown type number gives that type with no value.
    static SPropertyValue createFromString(EPropertyType type, const QString& text);

    EPropertyType eType = EPropertyType::String;
    CAny value;
};

/// The text form of project files; empty for the types that have none.
QString getValueString(const SPropertyValue& typed);

/// Values by property key: `PropertyMap{{"name", "Source"}, {"width", 640}}`.
using PropertyMap = QMap<QString, SPropertyValue>;

/// Keys that begin with this are left out of an object's property map, and so out of clones and files.
inline constexpr QLatin1StringView FLAG_PROPERTY_PREFIX("__flag_");
inline const SPropertyValue EMPTY_PROPERTY_VALUE{QString()};

/// The map's entry under the key when it holds a T, else the fallback.
template <HeldType T>
T valueIn(const PropertyMap& map, const QString& key, const T& fallback = T())
{
    const auto entry = map.constFind(key);
    const T* value = entry == map.cend() ? nullptr : any_cast<T>(&entry->value);
    return value ? *value : fallback;
}

} // namespace ZOR
