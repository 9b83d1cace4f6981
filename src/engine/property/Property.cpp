/*
 * Gives a typed property its ways to change: one that asks the owner's setter, and one that only
 * stores and signals. The untyped calls unwrap the value and go on to the typed ones, and choosing
 * an option ends in `set` too. A property can also follow another through a signal connection,
 * which lasts until a `set` is accepted or `connectTo` gets null.
 */
#include "engine/property/Property.h"

#include "platform/Assert.h"

#include <QColor>
#include <QPointF>
#include <QQuaternion>
#include <QVector2D>
#include <QVector3D>
#include <QVector4D>

#include <algorithm>
#include <cmath>

namespace ZOR {
namespace {

template <typename T>
bool isSame(const T& a, const T& b)
{
    // A float NaN is unequal to itself, so setting it again counts as a change.
    return a == b;
}

// QPointF's own comparison is relative, and would overlook small moves of a distant point.
bool isSame(const QPointF& a, const QPointF& b)
{
    // The limit is absolute and per axis: 0 and 1e-13 are the same, 1000 and 1000.000001 are not.
    constexpr double kTolerance = 1e-12;
    return std::abs(a.x() - b.x()) <= kTolerance && std::abs(a.y() - b.y()) <= kTolerance;
}

} // namespace

template <HeldType T>
TProperty<T>::TProperty(CPropertyDef* definition, T value, TPropertySetterFunction<T> setter)
    : IPropertyBase(definition), m_Value(value), m_OldValue(value), m_Setter(setter)
{}

template <HeldType T>
void TProperty<T>::set(T value)
{
    if (isSame(value, m_Value))
        return;
    // Stored before the setter runs, so that the owner reads the new value from the property. A
    // refusal puts the old one back and touches neither the signal nor the link.
    m_OldValue = std::exchange(m_Value, value);
    if (!m_Setter(this, value)) {
        m_Value = m_OldValue;
        return;
    }
    // Only an accepted change ends the following; equal and refused values have returned above.
    m_FollowerLink.disconnect();
    m_Signal.invoke(this, m_Value);
}

template <HeldType T>
void TProperty<T>::initAndSignal(T value)
{
    m_OldValue = std::exchange(m_Value, std::move(value));
    m_Signal.invoke(this, m_Value);
}

template <HeldType T>
CAny TProperty<T>::getValue() const
{
    return m_Value;
}

template <HeldType T>
CAny TProperty<T>::getOldValue() const
{
    return m_OldValue;
}

template <HeldType T>
void TProperty<T>::setValue(const CAny& value)
{
    set(any_cast<T>(value));
}

template <HeldType T>
void TProperty<T>::initValue(const CAny& value)
{
    init(any_cast<T>(value));
}

template <HeldType T>
QString TProperty<T>::getOptionName()
{
    const PropertyOptions* options = m_pDefinition->getOptions();
    SOLVANE_ASSERT(options != nullptr);
    for (const SPropertyOption& option : *options) {
        if (isSame(any_cast<T>(option.value), m_Value))
            return option.name;
    }
    return {};
}

template <HeldType T>
void TProperty<T>::setByOptionValue(const QString& name)
{
    const PropertyOptions* options = m_pDefinition->getOptions();
    SOLVANE_ASSERT(options != nullptr);
    const auto option = std::ranges::find(*options, name, &SPropertyOption::name);
    SOLVANE_ASSERT(option != options->end() && "Could not find the option in the options vector");
    set(any_cast<T>(option->value));
}

template <HeldType T>
void TProperty<T>::connectTo(IPropertyBase* property)
{
    if (!property) {
        m_FollowerLink.disconnect();
        return;
    }
    SOLVANE_ASSERT(getType() == property->getType());
    m_FollowerLink = property->getSignal().connect<&TProperty::slotTargetChange>(this);
    // Takes the target's present value at once, without the setter. Later changes arrive in
    // slotTargetChange, which does ask it.
    initAndSignal(any_cast<T>(property->getValue()));
}

template <HeldType T>
void TProperty<T>::slotTargetChange(const IPropertyBase*, const CAny& value)
{
    const T followed = any_cast<T>(value);
    // Unlike in `set`, the setter runs before the value is stored, so the property still reads as
    // the old one meanwhile. A refusal leaves the link in place.
    if (m_Setter(this, followed))
        initAndSignal(followed);
}

// The member functions are defined here and not in the header, so a type needs a line in this list
// to link. Meeting HeldType, as short does, is not enough.
template class TProperty<int>;
template class TProperty<unsigned int>;
template class TProperty<float>;
template class TProperty<QString>;
template class TProperty<QVector2D>;
template class TProperty<QVector3D>;
template class TProperty<QVector4D>;
template class TProperty<QColor>;
template class TProperty<bool>;
template class TProperty<QQuaternion>;
template class TProperty<QPointF>;

} // namespace ZOR
