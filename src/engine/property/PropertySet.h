#pragma once

#include "engine/property/Property.h"
#include "engine/property/PropertyValue.h"
#include "platform/Assert.h"

#include <QStringList>

#include <deque>
#include <map>

namespace ZOR {

class CBaseObject;
class CPropertySet;

/// Hears of everything that happens in a property set. It must outlive the set or remove itself.
class IPropertySetListener
{
public:
    virtual ~IPropertySetListener() = default;
    /// The property is about to be deleted.
    virtual void onPropertyRemoved(CPropertySet* set, IPropertyBase* property) = 0;
    virtual void onPropertyAdded(CPropertySet* set, IPropertyBase* property) = 0;
    virtual void onPropertyNameChanged(CPropertySet* set, const QString& oldName, IPropertyBase* property) = 0;
    /// The property is the new one that replaced the old.
    virtual void onPropertyTypeChanged(CPropertySet* set, IPropertyBase* property) = 0;
    /// A tracked property's value changed.
    virtual void onPropertyChanged(CPropertySet* set, IPropertyBase* property) = 0;
    virtual void onPropertySetRebuilt(CPropertySet* set) = 0;
};

/// Owns an object's properties, by name and in the order of their addition. Used by its engine's thread only.
class CPropertySet
{
public:
    explicit CPropertySet(CBaseObject* owner = nullptr) : m_pOwner(owner) {}
    virtual ~CPropertySet() = default;
    Q_DISABLE_COPY_MOVE(CPropertySet)

    CBaseObject* getOwner() const { return m_pOwner; }

    /// The set must not hold a property of that name yet.
    void addProperty(std::unique_ptr<IPropertyBase> property);
    /// Makes a property in the set and returns it.
    template <HeldType T>
    TProperty<T>* createProperty(CPropertyDef* definition, const T& value, TPropertySetterFunction<T> setter = {})
    {
        auto property = std::make_unique<TProperty<T>>(definition, value, setter);
        TProperty<T>* created = property.get();
        addProperty(std::move(property));
        return created;
    }
    /// An unknown name is ignored.
    virtual void removeProperty(const QString& name);
    void removeProperty(IPropertyBase* property);

    bool hasProperty(const QString& name) const { return m_PropertyMap.contains(name); }
    /// The name must be in the set.
    IPropertyBase* getProperty(const QString& name) const;
    /// Null when the set has no property of that name and type.
    template <HeldType T>
    TProperty<T>* findProperty(const QString& name) const
    {
        return hasProperty(name) ? dynamic_cast<TProperty<T>*>(getProperty(name)) : nullptr;
    }
    const QVector<IPropertyBase*>& getPropertyVector() const { return m_PropertyVector; }

    /// `set` on a property that must exist with that type.
    template <HeldType T>
    void setPropertyImpl(const QString& name, const T& value, EPropertyType typeCheck)
    {
        IPropertyBase* baseProp = getProperty(name);
        SOLVANE_ASSERT(baseProp->getType() == typeCheck);
        baseProp->setValue(value);
    }

    /// Every value, in the type that its definition declares.
    PropertyMap getValueMap() const;
    /// Stores the values without setters or signals. Unknown keys are ignored; keys whose value has the wrong
    /// type are skipped and returned.
    QStringList initValueMap(const PropertyMap& values);
    /// Changes the values through `set`. Unknown keys are ignored; a wrong type is the caller's error.
    void setValueMap(const PropertyMap& values);

    void addListener(IPropertySetListener* listener);
    void removeListener(IPropertySetListener* listener);

protected:
    template <typename Event, typename... Arguments>
    void notify(Event event, const Arguments&... arguments)
    {
        for (IPropertySetListener* listener : QList(m_Listeners))
            (listener->*event)(this, arguments...);
    }
    void track(IPropertyBase& property);
    /// Deletes every property without telling the listeners.
    void clear();

    std::map<QString, std::unique_ptr<IPropertyBase>> m_PropertyMap;
    QVector<IPropertyBase*> m_PropertyVector;

private:
    void propertyChangeTracker(const IPropertyBase* property, const CAny& value);

    std::deque<CSignalScopedConnection> m_TrackerConnections;
    CBaseObject* m_pOwner;
    QVector<IPropertySetListener*> m_Listeners;
};

} // namespace ZOR
