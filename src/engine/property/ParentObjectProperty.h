/*
 * Keeps the current and the previous parent as plain pointers that it does not own. `set` goes
 * through the setter and the signal, `initAndSignal` through the signal alone, and `init` through
 * neither.
 */
#pragma once

#include "engine/property/PropertyBase.h"

namespace ZOR {

class CBaseObject;

/// An object's parent. Untyped access sees the pointer as an unsigned long. A change cannot be refused.
class CParentObjectProperty final : public IPropertyBase
{
public:
    CParentObjectProperty(CPropertyDef* definition, CBaseObject* parent, TPropertySetterFunction<CBaseObject*> setter);

    void set(CBaseObject* parent);
    // The old parent stays as it was; `set` and `initAndSignal` replace it.
    void init(CBaseObject* parent) { m_pValue = parent; }
    void initAndSignal(CBaseObject* parent);
    CBaseObject* get() const { return m_pValue; }
    CBaseObject* getOld() const { return m_pOldValue; }

    CAny getValue() const override;
    CAny getOldValue() const override;
    void setValue(const CAny& value) override;
    void initValue(const CAny& value) override;
    // A parent has no option list and follows no other property, so these three do nothing.
    QString getOptionName() override { return {}; }
    void setByOptionValue(const QString&) override {}
    void connectTo(IPropertyBase*) override {}

private:
    CBaseObject* m_pValue;
    CBaseObject* m_pOldValue;
    TPropertySetterFunction<CBaseObject*> m_Setter;
};

} // namespace ZOR
