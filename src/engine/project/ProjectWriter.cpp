/*
 * Builds a project file as one string, from the inside out: leaf and branch wrap attributes and
 * finished child text into indented elements. The options become one "Project" element, and the
 * objects follow it as a flat list in which nesting survives only as the name of the parent.
 * Parameters, object properties and custom properties go through valueAttributes, whose type
 * number and value text are what the reader needs to build the value again. Nothing here writes to
 * disk; the caller gets the text.
 */
#include "engine/project/ProjectWriter.h"

#include "engine/project/ProjectOptions.h"
#include "engine/scene/BaseObject.h"

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

using Attributes = QVector<std::pair<const char*, QString>>;

constexpr int kStep = 2;

QString escaped(QString text)
{
    // The ampersand has to go first. Replaced later, it would also hit the entities made here and
    // turn "&lt;" into "&amp;lt;".
    text.replace(u'&', "&amp;"_L1).replace(u'<', "&lt;"_L1).replace(u'"', "&quot;"_L1);
    // A parser would read these three as blanks.
    return text.replace(u'\n', "&#10;"_L1).replace(u'\r', "&#13;"_L1).replace(u'\t', "&#9;"_L1);
}

// Only the values are escaped. The name and the keys go in as they are and must be valid XML
// names, which matters for ObjectDirectories, where the map keys become tag names.
QString startTag(int indent, const QString& name, const Attributes& attributes)
{
    QString text = QString(indent, u' ') + u'<' + name;
    for (const auto& [key, value] : attributes)
        text += u' ' + QString::fromLatin1(key) + "=\""_L1 + escaped(value) + u'"';
    return text + u'>';
}

QString leaf(int indent, const QString& name, const Attributes& attributes)
{
    return startTag(indent, name, attributes) + "</"_L1 + name + ">\n"_L1;
}

QString branch(int indent, const QString& name, const Attributes& attributes, const QString& children)
{
    // The children must bring their own indent and end with a line break, because the indent of
    // the end tag follows them directly.
    return startTag(indent, name, attributes) + u'\n' + children + QString(indent, u' ') + "</"_L1 + name + ">\n"_L1;
}

QString typeNumber(EPropertyType type)
{
    return QString::number(static_cast<int>(type));
}

Attributes valueAttributes(const char* keyAttribute, const QString& key, const SPropertyValue& value)
{
    return {{keyAttribute, key}, {"type", typeNumber(value.eType)}, {"value", getValueString(value)}};
}

SPropertyValue valueOf(const IPropertyBase& property)
{
    return {property.getType(), property.getValue()};
}

/// The component names of a vector, or nothing when they are the usual ones.
QString fieldsText(const CPropertyDef& definition)
{
    const EPropertyType type = definition.getType();
    if (type < EPropertyType::Vector2D || type > EPropertyType::Vector4D)
        return {};
    // Relies on the three vector types having consecutive numbers: Vector3D gives 2 + 1 = 3
    // components.
    const int count = 2 + static_cast<int>(type) - static_cast<int>(EPropertyType::Vector2D);
    QStringList names;
    for (int i = 0; i < count; ++i)
        names.append(definition.getFieldName(i));
    const QStringList usual{u"X"_s, u"Y"_s, u"Z"_s, u"W"_s};
    // A Vector3D with the names R, G and B gives "R;G;B". With X, Y and Z the result is empty and
    // the caller leaves the attribute out.
    return names == usual.first(count) ? QString() : names.join(u';');
}

// The definition must have options, which the caller checks. Each option ends with a semicolon,
// even the last, and readOptions ignores the empty part that this leaves.
QString optionsText(const CPropertyDef& definition)
{
    QString text;
    for (const SPropertyOption& option : *definition.getOptions())
        text += option.name + u';' + getValueString({definition.getType(), option.value}) + u';';
    return text;
}

QString directoryType(const QString& entry)
{
    if (entry.startsWith(SProjectOptions::kFileSystemPrefix))
        return u"FileSystem"_s;
    return entry.startsWith(SProjectOptions::kZipPrefix) ? u"Zip"_s : u"Unknown"_s;
}

QString writeProjectOptions(const SProjectOptions& options)
{
    // With two spaces per level, sections are indented by 4 and their entries by 6, inside
    // "Project" at 2.
    constexpr int kSection = 2 * kStep;
    constexpr int kEntry = 3 * kStep;

    QString resources;
    for (const QString& entry : options.m_ResourceDirectories) {
        // The prefix moves into the type attribute: "FS:data" is written with the type
        // "FileSystem" and the value "data".
        resources += leaf(kEntry, u"Directory"_s,
                          {{"type", directoryType(entry)}, {"value", entry.mid(SProjectOptions::kPrefixLength)}});
    }
    QString folders;
    for (const auto& [key, folder] : options.m_ObjectDirectories.asKeyValueRange())
        folders += leaf(kEntry, key, {{"value", folder}});
    QString layers;
    // All 31 layers are written, whatever m_iLayerCount is, so the names and visibility of layers
    // beyond it are kept too.
    for (int i = 0; i < SProjectOptions::kLayerLimit; ++i) {
        layers += leaf(kEntry, u"Layer"_s,
                       {{"id", QString::number(i)},
                        {"name", options.m_sLayerNames[i]},
                        {"visible", options.m_bLayerVisible[i] ? u"1"_s : u"0"_s}});
    }

    QString text = branch(kSection, u"ResourceDirectories"_s, {}, resources);
    text += branch(kSection, u"ObjectDirectories"_s, {}, folders);
    text += branch(kSection, u"Layers"_s, {}, layers);
    text += leaf(kSection, u"LayerCount"_s, {{"value", QString::number(options.m_iLayerCount)}});
    for (const auto& [name, value] : options.m_Parameters.asKeyValueRange())
        text += leaf(kSection, u"Parameter"_s, valueAttributes("name", name, value));
    return branch(kStep, u"Project"_s, {}, text);
}

/// Everything below `parent`. Siblings keep their order, because that is the order in which they work once the file is
/// loaded again.
QString saveObject(const CBaseObject& parent, bool saveAs)
{
    QString children;
    // Kept apart so that a whole level comes before the levels below it. With A holding A1 and B
    // holding B1, the order is A, B, A1, B1. Objects are created in file order and name their
    // parent, so the parent has to come first.
    QString descendants;
    for (CBaseObject* child : parent.getChildren()) {
        // This leaves out the whole subtree, whereas a child that is merely not serializable is
        // still searched for children to save.
        if (child->getObjectType() >= kTypeLimit)
            continue;
        // Called before the object is asked whether it is serializable and before its properties
        // are read, so changes made in onSave reach the file.
        child->onSave(saveAs);
        if (child->isSerializable())
            children += getObjectSaveString(child, kStep, true, true) + u'\n';
        descendants += saveObject(*child, saveAs);
    }
    return children + descendants;
}

} // namespace

QString getProjectSaveString(const SProjectOptions& options, CBaseObject* root, bool saveAs)
{
    // Built before the options are turned into text, so every onSave has run by the time
    // writeProjectOptions reads them.
    const QString objects = root ? saveObject(*root, saveAs) : QString();
    return "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n"_L1 +
           branch(0, u"ZOR_PROJECT"_s, {{"version", u"1"_s}}, writeProjectOptions(options) + objects);
}

QString getObjectSaveString(CBaseObject* object, int indent, bool withId, bool withParent)
{
    Attributes attributes{{"name", object->getName()}, {"typename", object->getTypeName()}};
    if (withId)
        attributes.prepend({"object_id", QString::number(object->getObjectID())});
    // A parent without a name cannot be referred to, so the attribute is left out.
    if (withParent && object->getParent() && !object->getParent()->getName().isEmpty())
        attributes.append({"parentnode", object->getParent()->getName()});

    PropertyMap properties;
    object->getPropertyMap(properties);
    // These belong in the attributes, and as properties they would replace them on loading. The id
    // is dropped even when `withId` is false, so the text then holds none.
    for (const QString& key : {u"name"_s, u"typename"_s, u"object_id"_s})
        properties.remove(key);

    QString text;
    for (const auto& [key, value] : properties.asKeyValueRange())
        text += leaf(indent + kStep, u"Property"_s, valueAttributes("id", key, value));
    text += getCustomPropertySaveString(&object->getCustomPropertySet(), indent + kStep);
    return branch(indent, u"Object"_s, attributes, text);
}

// A set without properties still gives an empty "CustomProperties" block, unlike
// getUserDataSaveString.
QString getCustomPropertySaveString(const CCustomPropertySet* set, int indent)
{
    if (!set)
        return {};
    QString text;
    for (const IPropertyBase* property : set->getPropertyVector()) {
        const CPropertyDef& definition = *property->getDefinition();
        Attributes attributes = valueAttributes("id", property->getName(), valueOf(*property));
        if (const QString fields = fieldsText(definition); !fields.isEmpty())
            attributes.append({"fields", fields});
        if (definition.getOptions())
            attributes.append({"options", optionsText(definition)});
        text += leaf(indent + kStep, u"Property"_s, attributes);
    }
    return branch(indent, u"CustomProperties"_s, {}, text);
}

QString getUserDataSaveString(const CCustomPropertySet* set, int indent)
{
    if (!set || set->getPropertyVector().isEmpty())
        return {};
    QString text;
    for (const IPropertyBase* property : set->getPropertyVector()) {
        // The keys differ from those of custom properties: "name" and "data" stand in place of
        // "id" and "value", so readCustomPropertySet does not understand this block.
        text += leaf(indent + kStep, u"Property"_s,
                     {{"type", typeNumber(property->getType())},
                      {"name", property->getName()},
                      {"data", getValueString(valueOf(*property))}});
    }
    return branch(indent, u"UserData"_s, {}, text);
}

} // namespace ZOR
