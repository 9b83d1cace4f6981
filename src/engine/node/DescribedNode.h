#pragma once

#include "engine/node/Node.h"
#include "engine/node/NodeDescription.h"

namespace ZOR {

/// A node whose properties come from its kind's `static const SNodeDescription& description()`.
/// Its factory is TNodeFactory. Kinds that have a step of their own derive from CPipelineNode.
class CDescribedNode : public CNode
{
public:
    using CNode::CNode;

    void createProperties(PropertyMap& map) override;
    /// The output and then the input entities, as far as they exist.
    bool getContextObjectList(QVector<SContextObject>& list) override;

    /// A property kept in a member: `row(&CRotate::m_piAngle, "angle_value", "Angle", "angle value", 0)`.
    /// `row<&CRotate::_setAngle>(...)` gives it a setter of its own in place of the row's EOnChange.
    template <auto Setter = nullptr, typename Node, typename T>
    static SPropertyRow row(TProperty<T>* Node::*member, const QString& key, const QString& displayName,
                            const QString& description, const std::type_identity_t<T>& initial = T())
    {
        const auto create = [member, initial](CDescribedNode& base, CPropertyDef* definition, EOnChange onChange) {
            auto& node = static_cast<Node&>(base);
            TPropertySetterFunction<T> setter;
            if constexpr (std::is_null_pointer_v<decltype(Setter)>)
                setter = base.standardSetter<T>(onChange);
            else
                setter = TPropertySetterFunction<T>::template bind<Setter>(&node);
            node.*member = base.m_PropertySet.createProperty(definition, initial, setter);
        };
        return {key, displayName, description, kPropertyTypeOf<T>, create};
    }

private:
    const SNodeDescription& kind() const;

    template <typename T>
    TPropertySetterFunction<T> standardSetter(EOnChange onChange)
    {
        if (onChange == EOnChange::Nothing)
            return {};
        if (onChange == EOnChange::Run)
            return TPropertySetterFunction<T>::template bind<&CDescribedNode::run<T>>(this);
        return TPropertySetterFunction<T>::template bind<&CDescribedNode::announceAndRun<T>>(this);
    }

    template <typename T>
    bool run(IPropertyBase*, const T&)
    {
        work(true);
        return true;
    }

    template <typename T>
    bool announceAndRun(IPropertyBase* property, const T& value)
    {
        static_cast<TProperty<T>*>(property)->initAndSignal(value);
        return run(property, value);
    }
};

} // namespace ZOR
