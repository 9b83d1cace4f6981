/*
 * Stores the parent pointer together with the one before it, and passes a change first to the
 * setter and then to the signal. The untyped calls convert between pointer and number and then use
 * the typed ones.
 */
#include "engine/property/ParentObjectProperty.h"

#include <bit>
#include <utility>

namespace ZOR {

CParentObjectProperty::CParentObjectProperty(CPropertyDef* definition, CBaseObject* parent,
                                             TPropertySetterFunction<CBaseObject*> setter)
    : IPropertyBase(definition), m_pValue(parent), m_pOldValue(parent), m_Setter(setter)
{}

void CParentObjectProperty::set(CBaseObject* parent)
{
    if (parent == m_pValue)
        return;
    m_pOldValue = std::exchange(m_pValue, parent);
    // The result is ignored. The setter can already read both the new and the old parent here.
    m_Setter(this, parent);
    m_Signal.invoke(this, getValue());
}

void CParentObjectProperty::initAndSignal(CBaseObject* parent)
{
    m_pOldValue = std::exchange(m_pValue, parent);
    m_Signal.invoke(this, getValue());
}

CAny CParentObjectProperty::getValue() const
{
    // bit_cast compiles only where a pointer and an unsigned long have the same size.
    return std::bit_cast<unsigned long>(m_pValue);
}

CAny CParentObjectProperty::getOldValue() const
{
    return std::bit_cast<unsigned long>(m_pOldValue);
}

void CParentObjectProperty::setValue(const CAny& value)
{
    set(std::bit_cast<CBaseObject*>(any_cast<unsigned long>(value)));
}

void CParentObjectProperty::initValue(const CAny& value)
{
    init(std::bit_cast<CBaseObject*>(any_cast<unsigned long>(value)));
}

} // namespace ZOR
