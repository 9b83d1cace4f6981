/*
 * Fills in and hands out what a definition says of its property. Name, type and tracking are fixed
 * at construction, while the access hints and the component names can be changed later.
 */
#include "engine/property/PropertyDef.h"

#include "platform/Assert.h"

using namespace Qt::StringLiterals;

namespace ZOR {

CPropertyDef::CPropertyDef(QString name, QString displayName, QString description, EPropertyType type, bool readable,
                           bool writable, bool tracked)
    : m_sName(std::move(name)), m_sDisplayName(std::move(displayName)), m_sDescription(std::move(description)),
      m_eType(type), m_bReadable(readable), m_bWritable(writable),
      m_bTracked(tracked), m_FieldNames{u"X"_s, u"Y"_s, u"Z"_s, u"W"_s}
{}

const QString& CPropertyDef::getTypeName(EPropertyType type)
{
    // Indexed by the type's number, so the order must match EPropertyType: Real is 6 and gives the
    // seventh entry. The strings are static, so the returned references stay valid.
    static const std::array sPropNames{
        u"short"_s, u"unsigned short"_s, u"int"_s,        u"unsigned int"_s, u"long"_s,      u"unsigned long"_s,
        u"Real"_s,  u"String"_s,         u"QVector2D"_s,  u"QVector3D"_s,    u"QVector4D"_s, u"QColor"_s,
        u"bool"_s,  u"QQuaternion"_s,    u"QMatrix3x3"_s, u"QMatrix4x4"_s,   u"QPointF"_s,
    };
    static const QString unknown;
    // A negative number turns into a huge index, so the one comparison below catches it as well as
    // 17 and above.
    const auto index = static_cast<size_t>(type);
    return index < sPropNames.size() ? sPropNames[index] : unknown;
}

void CPropertyDef::setAccess(bool readable, bool writable)
{
    m_bReadable = readable;
    m_bWritable = writable;
}

const QString& CPropertyDef::getFieldName(int index) const
{
    // The index counts components, from 0 for X to 3 for W, whatever the property's type.
    SOLVANE_ASSERT((index > -1) && (index < 4));
    return m_FieldNames[index];
}

void CPropertyDef::setFieldName(int index, const QString& name)
{
    SOLVANE_ASSERT((index > -1) && (index < 4));
    m_FieldNames[index] = name;
}

void CPropertyDef::setFieldNames(const QString& x, const QString& y, const QString& z, const QString& w)
{
    m_FieldNames = {x, y, z, w};
}

} // namespace ZOR
