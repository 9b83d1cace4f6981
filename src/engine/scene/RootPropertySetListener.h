#pragma once

#include "engine/property/PropertySet.h"

#include <atomic>

namespace ZOR {

/// Raises a scene's modified flag whenever anything happens in a property set of one of its objects.
class CRootPropertySetListener final : public IPropertySetListener
{
public:
    explicit CRootPropertySetListener(std::atomic<bool>& modified) : m_bModified(modified) {}

    void onPropertyRemoved(CPropertySet*, IPropertyBase*) override { m_bModified = true; }
    void onPropertyAdded(CPropertySet*, IPropertyBase*) override { m_bModified = true; }
    void onPropertyNameChanged(CPropertySet*, const QString&, IPropertyBase*) override { m_bModified = true; }
    void onPropertyTypeChanged(CPropertySet*, IPropertyBase*) override { m_bModified = true; }
    void onPropertyChanged(CPropertySet*, IPropertyBase*) override { m_bModified = true; }
    void onPropertySetRebuilt(CPropertySet*) override { m_bModified = true; }

private:
    std::atomic<bool>& m_bModified;
};

} // namespace ZOR
