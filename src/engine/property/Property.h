#pragma once

#include "engine/property/PropertyBase.h"

namespace ZOR {

/// A property of type int, unsigned int, float, QString, QVector2D, QVector3D, QVector4D, QColor, bool,
/// QQuaternion or QPointF.
template <HeldType T>
class TProperty final : public IPropertyBase
{
public:
    TProperty(CPropertyDef* definition, T value, TPropertySetterFunction<T> setter = {});

    /// Changes the value: nothing when it is the same, else the owner's setter (which sees the new value and
    /// may refuse it) and then the signal. A node's setter runs the node.
    void set(T value);
    /// Only stores.
    void init(T value) { m_Value = std::move(value); }
    /// Stores and fires the signal, even for the same value, without the setter.
    void initAndSignal(T value);
    T get() const { return m_Value; }
    T getOld() const { return m_OldValue; }

    CAny getValue() const override;
    CAny getOldValue() const override;
    void setValue(const CAny& value) override;
    void initValue(const CAny& value) override;
    QString getOptionName() override;
    void setByOptionValue(const QString& name) override;
    void connectTo(IPropertyBase* property) override;

private:
    void slotTargetChange(const IPropertyBase* source, const CAny& value);

    T m_Value;
    T m_OldValue;
    TPropertySetterFunction<T> m_Setter;
};

} // namespace ZOR
