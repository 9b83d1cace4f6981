/*
 * Keeps properties in a map that owns them and a vector that holds their order, so the two must
 * change together. The signal of a tracked property leads to `propertyChangeTracker`, which passes
 * the change on to the listeners as an event of the set. Whole value maps go out in the declared
 * types and come in either silently or through the setters, with the type of each known entry
 * checked first.
 */
#include "engine/property/PropertySet.h"

#include <cstdio>

namespace ZOR {
namespace {

/// "layer" is declared int and held unsigned. Value maps, and so project files, carry the declared type.
bool holdsIntAsUnsigned(const IPropertyBase& property)
{
    // Both tests are needed: a plain int property declares the same type, and only the cast tells
    // how the value is held.
    return property.getType() == EPropertyType::Int && dynamic_cast<const TProperty<unsigned int>*>(&property);
}

CAny declaredValue(const IPropertyBase& property)
{
    // The conversion can be undone: a held 4294967295 goes out as -1, and heldValue turns it back.
    if (holdsIntAsUnsigned(property))
        return static_cast<int>(any_cast<unsigned int>(property.getValue()));
    return property.getValue();
}

CAny heldValue(const IPropertyBase& property, const CAny& declared)
{
    if (holdsIntAsUnsigned(property))
        return static_cast<unsigned int>(any_cast<int>(declared));
    return declared;
}

bool fits(const IPropertyBase& property, const SPropertyValue& value)
{
    // The tag and the value inside can disagree, so both are compared. An int held unsigned must
    // come in as an int, because heldValue converts from that.
    return value.eType == property.getType() && value.value.getType() == declaredValue(property).getType();
}

} // namespace

void CPropertySet::addProperty(std::unique_ptr<IPropertyBase> property)
{
    // Taken before the move, which leaves `property` empty.
    IPropertyBase* added = property.get();
    const bool isNewName = m_PropertyMap.try_emplace(added->getName(), std::move(property)).second;
    SOLVANE_ASSERT(isNewName);
    m_PropertyVector.append(added);
    track(*added);
    // Comes last, so that a listener finds the property already in the map and the vector.
    notify(&IPropertySetListener::onPropertyAdded, added);
}

void CPropertySet::track(IPropertyBase& property)
{
    if (property.getDefinition()->isTracked())
        m_TrackerConnections.emplace_back() = property.getSignal().connect<&CPropertySet::propertyChangeTracker>(this);
}

void CPropertySet::propertyChangeTracker(const IPropertyBase* property, const CAny&)
{
    // Only this set's own properties are tracked, and none of them is const.
    notify(&IPropertySetListener::onPropertyChanged, const_cast<IPropertyBase*>(property));
}

void CPropertySet::removeProperty(const QString& name)
{
    const auto entry = m_PropertyMap.find(name);
    if (entry == m_PropertyMap.end())
        return;
    // The listeners are told between the two removals: the vector no longer lists the property,
    // but the map keeps it alive until they are done.
    m_PropertyVector.removeOne(entry->second.get());
    notify(&IPropertySetListener::onPropertyRemoved, entry->second.get());
    m_PropertyMap.erase(entry);
}

void CPropertySet::removeProperty(IPropertyBase* property)
{
    // The copy keeps the name valid when an override deletes the definition that holds it.
    removeProperty(QString(property->getName()));
}

void CPropertySet::clear()
{
    // The connections go first, while the signals they belong to still exist.
    m_TrackerConnections.clear();
    m_PropertyVector.clear();
    m_PropertyMap.clear();
}

IPropertyBase* CPropertySet::getProperty(const QString& name) const
{
    const auto i = m_PropertyMap.find(name);
    SOLVANE_ASSERT(i != m_PropertyMap.end());
    return i->second.get();
}

PropertyMap CPropertySet::getValueMap() const
{
    PropertyMap values;
    for (const auto& [name, property] : m_PropertyMap)
        values.insert(name, {property->getType(), declaredValue(*property)});
    return values;
}

QStringList CPropertySet::initValueMap(const PropertyMap& values)
{
    QStringList mismatched;
    for (const auto& [name, value] : values.asKeyValueRange()) {
        if (!hasProperty(name))
            continue;
        IPropertyBase& property = *getProperty(name);
        if (fits(property, value))
            property.initValue(heldValue(property, value.value));
        else
            mismatched.append(name);
    }
    return mismatched;
}

void CPropertySet::setValueMap(const PropertyMap& values)
{
    // Entries are applied in key order, each with its setter and signal before the next, so a
    // setter can still see old values under later keys.
    for (const auto& [name, value] : values.asKeyValueRange()) {
        if (!hasProperty(name))
            continue;
        IPropertyBase& property = *getProperty(name);
        if (!fits(property, value)) {
            std::fprintf(stderr,
                         "PropertySet::setValueMap: Property %s mismatched type; incoming type: '%s', "
                         "property type: '%s'\n",
                         qUtf8Printable(name), qUtf8Printable(CPropertyDef::getTypeName(value.eType)),
                         qUtf8Printable(CPropertyDef::getTypeName(property.getType())));
            SOLVANE_ASSERT(0);
        }
        property.setValue(heldValue(property, value.value));
    }
}

void CPropertySet::addListener(IPropertySetListener* listener)
{
    // A listener is kept once, so one removeListener is enough. `notify` walks a copy of the list,
    // so a change made during an event takes effect from the next event.
    if (!m_Listeners.contains(listener))
        m_Listeners.append(listener);
}

void CPropertySet::removeListener(IPropertySetListener* listener)
{
    m_Listeners.removeOne(listener);
}

} // namespace ZOR
