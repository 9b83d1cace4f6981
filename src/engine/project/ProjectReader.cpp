/*
 * Turns the element tree of a project file into options, creation maps and custom properties.
 * Typed values go through readValue, which pairs the "type" and "value" attributes of an element.
 * The sections of a project are picked by tag name and unknown tags are passed over, so they may
 * come in any order. An object takes two steps: readObjectProperties gives the map to create it
 * from, and readCustomPropertySet then fills the set of the object that was created.
 */
#include "engine/project/ProjectReader.h"

#include "engine/Log.h"
#include "engine/project/ProjectOptions.h"
#include "engine/property/CustomPropertySet.h"

#include <QDomElement>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

SPropertyValue readValue(const QDomElement& element)
{
    // A missing or non-numeric type becomes 0, and the cast lets through numbers that name no
    // enumerator, so a caller that needs certain types has to test eType.
    const auto type = static_cast<EPropertyType>(element.attribute(u"type"_s).toInt());
    return SPropertyValue::createFromString(type, element.attribute(u"value"_s));
}

void optionsReadDirectories(const QDomElement& section, SProjectOptions& options)
{
    for (const QDomElement& directory : childElements(section)) {
        const QString type = directory.attribute(u"type"_s);
        if (type != "FileSystem"_L1 && type != "Zip"_L1)
            return;
        // Type "Zip" with the value "data\a.zip" is stored as "ZP:data/a.zip". The writer turns
        // the prefix back into the type.
        const auto prefix = type == "Zip"_L1 ? SProjectOptions::kZipPrefix : SProjectOptions::kFileSystemPrefix;
        options.m_ResourceDirectories.append(prefix + directory.attribute(u"value"_s).replace(u'\\', u'/'));
    }
}

void optionsReadObjectDirectories(const QDomElement& section, SProjectOptions& options)
{
    for (const QDomElement& entry : childElements(section))
        options.m_ObjectDirectories.insert(entry.tagName(), entry.attribute(u"value"_s));
}

void optionsReadLayers(const QDomElement& section, SProjectOptions& options)
{
    for (const QDomElement& layer : childElements(section)) {
        const int id = layer.attribute(u"id"_s).toInt();
        // The id indexes two arrays of 31 entries, so 30 is the last one taken. An id that is
        // missing or no number reads as 0 and means layer 0.
        if (!SProjectOptions::isLayer(id))
            continue;
        options.m_sLayerNames[id] = layer.attribute(u"name"_s);
        options.m_bLayerVisible[id] = layer.attribute(u"visible"_s).toInt() != 0;
    }
}

void readFieldNames(const QString& text, CPropertyDef& definition)
{
    // Splitting an empty text gives one empty string, which would blank the name of the first
    // component.
    if (text.isEmpty())
        return;
    const QStringList names = text.split(u';');
    for (int i = 0; i < CPropertyDef::kFieldCount && i < names.size(); ++i)
        definition.setFieldName(i, names[i]);
}

PropertyOptions readOptions(const QString& text, EPropertyType type)
{
    const QStringList parts = text.split(u';');
    PropertyOptions options;
    // Names and values alternate. "Low;1;High;2;" splits into five parts, the last one empty: i
    // takes the values 0 and 2, and at 4 there is no value behind it, so the loop ends.
    for (qsizetype i = 0; i + 1 < parts.size(); i += 2)
        options.append({parts[i], SPropertyValue::createFromString(type, parts[i + 1]).value});
    return options;
}

} // namespace

QVector<QDomElement> childElements(const QDomElement& parent, const QString& name)
{
    QVector<QDomElement> children;
    // An empty name matches every element. A null parent gives an empty list, so the result of a
    // failed lookup can be passed in.
    for (QDomElement child = parent.firstChildElement(name); !child.isNull(); child = child.nextSiblingElement(name))
        children.append(child);
    return children;
}

void loadProjectOptions(const QDomElement& project, SProjectOptions& options)
{
    for (const QDomElement& section : childElements(project)) {
        const QString tag = section.tagName();
        if (tag == "ResourceDirectories"_L1)
            optionsReadDirectories(section, options);
        else if (tag == "ObjectDirectories"_L1)
            optionsReadObjectDirectories(section, options);
        else if (tag == "Layers"_L1)
            optionsReadLayers(section, options);
        else if (tag == "LayerCount"_L1)
            options.m_iLayerCount = section.attribute(u"value"_s, u"1"_s).toInt();
        else if (tag == "Parameter"_L1 && !section.attribute(u"name"_s).isEmpty())
            options.m_Parameters.insert(section.attribute(u"name"_s), readValue(section));
    }
}

PropertyMap readObjectProperties(const QDomElement& object)
{
    PropertyMap properties;
    for (const QString& key : {u"name"_s, u"typename"_s, u"parentnode"_s}) {
        if (const QString text = object.attribute(key); !text.isEmpty())
            properties.insert(key, text);
    }
    // Tested before the Property children are read, so a name that is given only as a property
    // does not count.
    if (!properties.contains(u"name"_s) || !properties.contains(u"typename"_s))
        return {};
    if (const QString id = object.attribute(u"object_id"_s); !id.isEmpty())
        properties.insert(u"object_id"_s, id.toUInt());

    // These replace an attribute of the same key. The writer avoids such a clash for the name, the
    // type name and the id by dropping them from the properties.
    for (const QDomElement& property : childElements(object, u"Property"_s))
        properties.insert(property.attribute(u"id"_s), readValue(property));
    // Its value is an address, which a file must never supply.
    properties.remove(u"parent"_s);
    return properties;
}

void readCustomPropertySet(const QDomElement& element, CCustomPropertySet& set, CLog& log)
{
    for (const QDomElement& property : childElements(element, u"Property"_s)) {
        const QString name = property.attribute(u"id"_s);
        const SPropertyValue value = readValue(property);
        // This must come before addProperty, which asserts that the type is one it can make.
        if (!CCustomPropertySet::canHold(value.eType)) {
            log.logMessage(u"Ignored custom property '%1': it can not have that type"_s.arg(name),
                           ELogMessageLevel::Warning);
            continue;
        }
        CPropertyDef* definition = set.addProperty(name, value);
        if (!definition)
            continue;
        readFieldNames(property.attribute(u"fields"_s), *definition);
        if (PropertyOptions options = readOptions(property.attribute(u"options"_s), value.eType); !options.isEmpty())
            set.setOptions(name, std::move(options));
    }
}

} // namespace ZOR
