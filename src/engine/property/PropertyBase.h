#pragma once

#include "engine/property/PropertyDef.h"
#include "engine/property/Signal.h"

namespace ZOR {

/// One named, typed value of a scene object, seen without its type. Used by its engine's thread only.
class IPropertyBase
{
public:
    virtual ~IPropertyBase() = default;
    Q_DISABLE_COPY_MOVE(IPropertyBase)

    CPropertyDef* getDefinition() const { return m_pDefinition; }
    void setDefinition(CPropertyDef* definition) { m_pDefinition = definition; }
    const QString& getName() const { return m_pDefinition->getName(); }
    EPropertyType getType() const { return m_pDefinition->getType(); }
    CSignal& getSignal() { return m_Signal; }

    virtual CAny getValue() const = 0;
    virtual CAny getOldValue() const = 0;
    /// The typed `set`: runs the owner's setter and fires the signal.
    virtual void setValue(const CAny& value) = 0;
    /// The typed `init`: only stores.
    virtual void initValue(const CAny& value) = 0;

    /// The name of the first option that equals the value; empty when none does.
    virtual QString getOptionName() = 0;
    virtual void setByOptionValue(const QString& name) = 0;
    /// Follows another property of the same type until this one is set. Null stops following.
    virtual void connectTo(IPropertyBase* property) = 0;

protected:
    explicit IPropertyBase(CPropertyDef* definition) : m_pDefinition(definition) {}

    CPropertyDef* m_pDefinition;
    CSignal m_Signal;
    CSignalScopedConnection m_FollowerLink;
};

/// Lets a property's owner react to a change, or refuse it by returning false, through a member of the form
/// `bool _setWidth(IPropertyBase*, const int&)`. A default-constructed one accepts everything.
template <typename T>
struct TPropertySetterFunction
{
    void* object = nullptr;
    bool (*stub)(void* object, IPropertyBase* property, const T& value) = nullptr;

    template <auto Member, typename Owner>
    static TPropertySetterFunction bind(Owner* owner)
    {
        return {owner, &method_stub<Owner, Member>};
    }

    template <typename Owner, auto Member>
    static bool method_stub(void* object, IPropertyBase* property, const T& value)
    {
        return (static_cast<Owner*>(object)->*Member)(property, value);
    }

    bool operator()(IPropertyBase* property, const T& value) const { return !stub || stub(object, property, value); }
};

} // namespace ZOR
