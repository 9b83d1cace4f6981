#pragma once

#include <QtGlobal>

#include <type_traits>

class QColor;
class QMatrix4x4;
class QPointF;
class QQuaternion;
class QString;
class QVector2D;
class QVector3D;
class QVector4D;
template <int N, int M, typename T>
class QGenericMatrix;

namespace ZOR {

/// The types a property value can have. Project files store these numbers.
enum class EPropertyType : int {
    Short = 0,
    UnsignedShort = 1,
    Int = 2,
    UnsignedInt = 3,
    Long = 4,
    UnsignedLong = 5,
    Real = 6,
    String = 7,
    Vector2D = 8,
    Vector3D = 9,
    Vector4D = 10,
    Color = 11,
    Bool = 12,
    Quaternion = 13,
    Matrix3x3 = 14,
    Matrix4x4 = 15,
    Point = 16,
};

template <typename... Types>
struct TTypeList
{
    /// The position of T in the list, or -1.
    template <typename T>
    static constexpr int indexOf()
    {
        int index = 0;
        const bool found = ((std::is_same_v<T, Types> || (++index, false)) || ...);
        return found ? index : -1;
    }
};

/// The C++ type behind each EPropertyType, in the enumeration's order.
using HeldTypes =
    TTypeList<short, unsigned short, int, unsigned int, long, unsigned long, float, QString, QVector2D, QVector3D,
              QVector4D, QColor, bool, QQuaternion, QGenericMatrix<3, 3, double>, QMatrix4x4, QPointF>;

template <typename T>
concept HeldType = (HeldTypes::indexOf<T>() >= 0);

template <HeldType T>
constexpr auto kPropertyTypeOf = static_cast<EPropertyType>(HeldTypes::indexOf<T>());

} // namespace ZOR
