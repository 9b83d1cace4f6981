#pragma once

#include "engine/property/PropertySet.h"

namespace ZOR {

/// The properties that a user adds to an object at run time. It owns their definitions and option lists.
class CCustomPropertySet : public CPropertySet
{
public:
    using CPropertySet::CPropertySet;
    ~CCustomPropertySet() override;

    /// True for int, float, QString, the three vectors, QColor, bool, QQuaternion and QPointF.
    static bool canHold(EPropertyType type);

    /// Null, with nothing changed, when the name is taken. The set must be able to hold the type.
    CPropertyDef* addProperty(const QString& name, EPropertyType type);
    CPropertyDef* addProperty(const QString& name, const SPropertyValue& value);
    using CPropertySet::removeProperty;
    void removeProperty(const QString& name) override;

    void setOptions(const QString& name, PropertyOptions options);
    /// Does nothing when the new name is taken.
    void changePropertyName(QString oldName, const QString& newName);
    /// Replaces the property by a fresh one of the type, in the same place. The value is not converted.
    void changePropertyType(QString name, EPropertyType type);

    /// Copies in the other's properties whose names are free here.
    void addFromSet(const CCustomPropertySet& other);
    /// Becomes a copy of the other.
    void initFromSet(const CCustomPropertySet& other);
    /// Like `target.addFromSet(*this)`, but the target's listeners hear of no rebuild.
    void cloneSet(CCustomPropertySet& target) const;

private:
    struct SDefinition
    {
        CPropertyDef definition;
        PropertyOptions options;
    };

    CPropertyDef* define(const QString& name, EPropertyType type);
    /// Takes over the option list and the component names.
    void copyDetails(const QString& name, const CPropertyDef& source);

    std::map<QString, SDefinition> m_Definitions;
};

} // namespace ZOR
