/*
 * Turns typed values into the text of project files and back. Reading goes by the type number
 * given, writing by the type that the value really holds. The components of vectors and points are
 * separated by commas. Colors, quaternions and matrices are written as empty text and read as
 * default values. An unreadable number becomes 0 and raises no error.
 */
#include "engine/property/PropertyValue.h"

#include <QColor>
#include <QGenericMatrix>
#include <QMatrix4x4>
#include <QPointF>
#include <QQuaternion>
#include <QStringList>
#include <QVector2D>
#include <QVector3D>
#include <QVector4D>

#include <array>

namespace ZOR {
namespace {

/// Missing and unreadable components are 0.
std::array<float, 4> readComponents(const QString& text)
{
    // "1,x,3" gives 1, 0, 3, 0. Parts after the fourth are dropped.
    std::array<float, 4> components{};
    const QStringList parts = text.split(u',');
    for (qsizetype i = 0; i < std::min<qsizetype>(parts.size(), components.size()); ++i)
        components[i] = parts[i].toFloat();
    return components;
}

QString writeComponents(std::initializer_list<double> components)
{
    // Six significant digits hide the noise of widening a float, so 0.1f is written as 0.1. Longer
    // numbers are rounded: 1234567 becomes 1.23457e+06.
    QStringList parts;
    for (const double component : components)
        parts.append(QString::number(component, 'g', 6));
    return parts.join(u',');
}

CAny readCompound(EPropertyType type, const QString& text)
{
    const auto [x, y, z, w] = readComponents(text);
    switch (type) {
    case EPropertyType::Vector2D:
        return QVector2D(x, y);
    case EPropertyType::Vector3D:
        return QVector3D(x, y, z);
    case EPropertyType::Vector4D:
        return QVector4D(x, y, z, w);
    // This is Point, the one other type that readValue sends here. Its coordinates pass through
    // float on the way.
    default:
        return QPointF(x, y);
    }
}

CAny readValue(EPropertyType type, const QString& text)
{
    switch (type) {
    case EPropertyType::Short:
        // A number out of the type's range counts as unreadable: "70000" gives 0 here.
        return text.toShort();
    case EPropertyType::UnsignedShort:
        return text.toUShort();
    case EPropertyType::Int:
        return text.toInt();
    case EPropertyType::UnsignedInt:
        return text.toUInt();
    case EPropertyType::Long:
        return text.toLong();
    case EPropertyType::UnsignedLong:
        return text.toULong();
    case EPropertyType::Real:
        return text.toFloat();
    case EPropertyType::String:
        return text;
    case EPropertyType::Bool:
        // Only a nonzero number is true, so the word "true" reads as false.
        return text.toInt() != 0;
    case EPropertyType::Vector2D:
    case EPropertyType::Vector3D:
    case EPropertyType::Vector4D:
    case EPropertyType::Point:
        return readCompound(type, text);
    case EPropertyType::Color:
        // The text is ignored for this and the next three types. They give an invalid color, the
        // identity rotation and identity matrices.
        return QColor();
    case EPropertyType::Quaternion:
        return QQuaternion();
    case EPropertyType::Matrix3x3:
        return QGenericMatrix<3, 3, double>();
    case EPropertyType::Matrix4x4:
        return QMatrix4x4();
    }
    // Reached only by a number that is no enumerator, since each enumerator returns above.
    return {};
}

template <typename... Integers>
QString writeInteger(const CAny& value)
{
    QString text;
    // The pointer is null for the types that the value does not hold, so at most one call writes,
    // and with no match the text stays empty. A bool comes out as 1 or 0, which readValue can read
    // back.
    const auto write = [&text](const auto* number) {
        if (number)
            text = QString::number(*number);
    };
    (write(any_cast<Integers>(&value)), ...);
    return text;
}

} // namespace

SPropertyValue SPropertyValue::createFromString(EPropertyType type, const QString& text)
{
    return {type, readValue(type, text)};
}

QString getValueString(const SPropertyValue& typed)
{
    const CAny& value = typed.value;
    if (const auto* text = any_cast<QString>(&value))
        return *text;
    if (const auto* real = any_cast<float>(&value))
        return writeComponents({*real});
    if (const auto* v = any_cast<QVector2D>(&value))
        return writeComponents({v->x(), v->y()});
    if (const auto* v = any_cast<QVector3D>(&value))
        return writeComponents({v->x(), v->y(), v->z()});
    if (const auto* v = any_cast<QVector4D>(&value))
        return writeComponents({v->x(), v->y(), v->z(), v->w()});
    if (const auto* point = any_cast<QPointF>(&value))
        return writeComponents({point->x(), point->y()});
    return writeInteger<bool, short, unsigned short, int, unsigned int, long, unsigned long>(value);
}

} // namespace ZOR
