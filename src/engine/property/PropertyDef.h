#pragma once

#include "engine/property/Any.h"

#include <QString>
#include <QVector>

#include <array>

namespace ZOR {

/// One named choice for a property's value.
struct SPropertyOption
{
    QString name;
    CAny value;

    bool operator<(const SPropertyOption& other) const { return name < other.name; }
};

using PropertyOptions = QVector<SPropertyOption>;

/// Describes a property. Every property made from a definition points to it, so it must outlive them.
class CPropertyDef
{
public:
    static constexpr int kFieldCount = 4;

    /// `readable` and `writable` are hints for a host's property view. Changes of a `tracked` property reach
    /// the listeners of its set.
    CPropertyDef(QString name, QString displayName, QString description, EPropertyType type, bool readable,
                 bool writable, bool tracked);

    /// Empty for a number that is no type.
    static const QString& getTypeName(EPropertyType type);

    const QString& getName() const { return m_sName; }
    const QString& getDisplayName() const { return m_sDisplayName; }
    const QString& getDescription() const { return m_sDescription; }
    EPropertyType getType() const { return m_eType; }
    bool isReadable() const { return m_bReadable; }
    bool isWritable() const { return m_bWritable; }
    bool isTracked() const { return m_bTracked; }
    void setAccess(bool readable, bool writable);

    /// Null when the property is free. The list is not owned, and copies of the definition share it.
    const PropertyOptions* getOptions() const { return m_pOptions; }
    void setOptions(const PropertyOptions* options) { m_pOptions = options; }

    /// The names of a vector's components: "X", "Y", "Z", "W" unless changed.
    const QString& getFieldName(int index) const;
    void setFieldName(int index, const QString& name);
    void setFieldNames(const QString& x, const QString& y, const QString& z, const QString& w);

private:
    QString m_sName;
    QString m_sDisplayName;
    QString m_sDescription;
    EPropertyType m_eType;
    bool m_bReadable;
    bool m_bWritable;
    bool m_bTracked;
    const PropertyOptions* m_pOptions = nullptr;
    std::array<QString, kFieldCount> m_FieldNames;
};

} // namespace ZOR
