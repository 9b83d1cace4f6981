/*
 * Manages properties whose definitions are made at run time. Each property points to a definition
 * in m_Definitions, and that definition points to the option list stored beside it. So a
 * definition has to exist before its property and stay until the property is gone or points
 * elsewhere, which sets the order of steps in adding, renaming and removing. Copying between sets
 * repeats the adding in the target, which thereby gets definitions and options of its own.
 */
#include "engine/property/CustomPropertySet.h"

#include <QColor>
#include <QPointF>
#include <QQuaternion>
#include <QVector2D>
#include <QVector3D>
#include <QVector4D>

namespace ZOR {
namespace {

using PropertyMaker = std::unique_ptr<IPropertyBase> (*)(CPropertyDef*);

template <typename T>
std::unique_ptr<IPropertyBase> makeBlank(CPropertyDef* definition)
{
    // A default QColor is invalid, so a colour starts as black. The other types start from T(),
    // which is 0 for numbers and false for bool.
    if constexpr (std::is_same_v<T, QColor>)
        return std::make_unique<TProperty<T>>(definition, QColor(0, 0, 0));
    else
        return std::make_unique<TProperty<T>>(definition, T());
}

// The one list of types that a custom property can have. canHold and makeProperty both ask it, so
// a case added here takes effect in both.
PropertyMaker makerOf(EPropertyType type)
{
    switch (type) {
    case EPropertyType::Int:
        return makeBlank<int>;
    case EPropertyType::Real:
        return makeBlank<float>;
    case EPropertyType::String:
        return makeBlank<QString>;
    case EPropertyType::Vector2D:
        return makeBlank<QVector2D>;
    case EPropertyType::Vector3D:
        return makeBlank<QVector3D>;
    case EPropertyType::Vector4D:
        return makeBlank<QVector4D>;
    case EPropertyType::Color:
        return makeBlank<QColor>;
    case EPropertyType::Bool:
        return makeBlank<bool>;
    case EPropertyType::Quaternion:
        return makeBlank<QQuaternion>;
    case EPropertyType::Point:
        return makeBlank<QPointF>;
    default:
        return nullptr;
    }
}

std::unique_ptr<IPropertyBase> makeProperty(CPropertyDef* definition)
{
    // A type without a maker is the caller's error. Types that come from a file must pass canHold
    // first.
    const PropertyMaker make = makerOf(definition->getType());
    SOLVANE_ASSERT(make != nullptr && "Invalid Custom Property Type");
    return make(definition);
}

} // namespace

CCustomPropertySet::~CCustomPropertySet()
{
    // The properties point into m_Definitions.
    clear();
}

bool CCustomPropertySet::canHold(EPropertyType type)
{
    return makerOf(type) != nullptr;
}

CPropertyDef* CCustomPropertySet::define(const QString& name, EPropertyType type)
{
    const SDefinition entry{CPropertyDef(name, name, name, type, true, true, true), {}};
    // For a name that exists, the entry is overwritten in place. Its address stays the same, so a
    // property that points to it now sees the new definition, and the old options are gone.
    return &m_Definitions.insert_or_assign(name, entry).first->second.definition;
}

void CCustomPropertySet::copyDetails(const QString& name, const CPropertyDef& source)
{
    // The list is passed by value, so the target's definition ends up pointing to a copy in its
    // own entry and does not depend on the source.
    if (source.getOptions())
        setOptions(name, *source.getOptions());
    for (int i = 0; i < CPropertyDef::kFieldCount; ++i)
        m_Definitions.at(name).definition.setFieldName(i, source.getFieldName(i));
}

CPropertyDef* CCustomPropertySet::addProperty(const QString& name, EPropertyType type)
{
    if (hasProperty(name))
        return nullptr;
    // The definition comes first because the property is built on its address.
    CPropertyDef* definition = define(name, type);
    CPropertySet::addProperty(makeProperty(definition));
    return definition;
}

CPropertyDef* CCustomPropertySet::addProperty(const QString& name, const SPropertyValue& value)
{
    CPropertyDef* definition = addProperty(name, value.eType);
    if (definition)
        getProperty(name)->initValue(value.value);
    return definition;
}

void CCustomPropertySet::removeProperty(const QString& name)
{
    const auto defi = m_Definitions.find(name);
    SOLVANE_ASSERT(defi != m_Definitions.end());
    // The property goes before its definition, so that it never points to an erased entry.
    CPropertySet::removeProperty(name);
    m_Definitions.erase(defi);
}

void CCustomPropertySet::setOptions(const QString& name, PropertyOptions options)
{
    const auto defi = m_Definitions.find(name);
    SOLVANE_ASSERT(defi != m_Definitions.end());
    defi->second.options = std::move(options);
    // The definition keeps only an address. It must be that of the list in the entry, because the
    // parameter ends with this call.
    defi->second.definition.setOptions(&defi->second.options);
}

// NOLINTNEXTLINE(performance-unnecessary-value-param): the name may be that of the definition which ends here.
void CCustomPropertySet::changePropertyName(QString oldName, const QString& newName)
{
    IPropertyBase* property = getProperty(oldName);
    // This also ends a rename to the same name. Beyond this point the old name must exist, because
    // an empty map node has no key to change.
    if (hasProperty(newName))
        return;

    // Moving the node leaves the property object where it is, so the pointer in m_PropertyVector
    // stays valid and the property keeps its position.
    auto entry = m_PropertyMap.extract(oldName);
    entry.key() = newName;
    m_PropertyMap.insert(std::move(entry));

    const CPropertyDef& oldDefinition = *property->getDefinition();
    // The old definition still supplies the type, the options and the field names, so it is erased
    // only after the copy, when the property already points to the new one.
    property->setDefinition(define(newName, oldDefinition.getType()));
    copyDetails(newName, oldDefinition);
    m_Definitions.erase(oldName);
    notify(&IPropertySetListener::onPropertyNameChanged, oldName, property);
}

// NOLINTNEXTLINE(performance-unnecessary-value-param): the name may be that of the definition which ends here.
void CCustomPropertySet::changePropertyType(QString name, EPropertyType type)
{
    // Looked up while the old property still exists, because the assignment below destroys it. The
    // replacement starts blank: the value, the options and the field names are not carried over.
    const qsizetype position = m_PropertyVector.indexOf(getProperty(name));
    std::unique_ptr<IPropertyBase>& property = m_PropertyMap.at(name);
    property = makeProperty(define(name, type));
    // Until this line the vector still holds the address of the destroyed property.
    m_PropertyVector[position] = property.get();
    track(*property);
    notify(&IPropertySetListener::onPropertyTypeChanged, property.get());
}

void CCustomPropertySet::cloneSet(CCustomPropertySet& target) const
{
    for (const IPropertyBase* property : m_PropertyVector) {
        const QString& name = property->getName();
        // A name that the target already has keeps its value and details. If the target is this
        // set, that holds for every name, so the vector does not change while it is walked.
        if (!target.addProperty(name, property->getType()))
            continue;
        target.getProperty(name)->setValue(property->getValue());
        target.copyDetails(name, *property->getDefinition());
    }
}

void CCustomPropertySet::addFromSet(const CCustomPropertySet& other)
{
    other.cloneSet(*this);
    notify(&IPropertySetListener::onPropertySetRebuilt);
}

void CCustomPropertySet::initFromSet(const CCustomPropertySet& other)
{
    // Clearing would empty the source when a set is initialized from itself. In that case nothing
    // is added either, and only the notification goes out.
    if (&other != this) {
        clear();
        m_Definitions.clear();
    }
    addFromSet(other);
}

} // namespace ZOR
