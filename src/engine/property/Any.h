#pragma once

#include "engine/property/PropertyType.h"

#include <memory>
#include <typeinfo>

namespace ZOR {

/// One value of any property type, or none. Copies are independent, and no type converts to another.
class CAny
{
public:
    CAny() = default;
    template <HeldType T>
    CAny(const T& value) : m_pHolder(std::make_unique<CHolder<T>>(value))
    {}
    CAny(const CAny& other) : m_pHolder(other.m_pHolder ? other.m_pHolder->clone() : nullptr) {}
    CAny(CAny&&) noexcept = default;
    CAny& operator=(const CAny& other) { return *this = CAny(other); }
    CAny& operator=(CAny&&) noexcept = default;
    ~CAny() = default;

    /// The held value's type; `void` when empty.
    const std::type_info& getType() const { return m_pHolder ? m_pHolder->getType() : typeid(void); }
    /// The address of the held value, good until this is assigned or destroyed; null when empty.
    void* getValuePtr() const { return m_pHolder ? m_pHolder->getValuePtr() : nullptr; }

private:
    class CPlaceHolder
    {
    public:
        virtual ~CPlaceHolder() = default;
        virtual const std::type_info& getType() const = 0;
        virtual std::unique_ptr<CPlaceHolder> clone() const = 0;
        virtual void* getValuePtr() = 0;
    };

    template <typename T>
    class CHolder final : public CPlaceHolder
    {
    public:
        explicit CHolder(const T& value) : m_Value(value) {}
        const std::type_info& getType() const override { return typeid(T); }
        std::unique_ptr<CPlaceHolder> clone() const override { return std::make_unique<CHolder>(m_Value); }
        void* getValuePtr() override { return &m_Value; }

    private:
        T m_Value;
    };

    std::unique_ptr<CPlaceHolder> m_pHolder;
};

/// The value inside, or null when there is none of that type. This is the form for values from a file.
template <HeldType T>
T* any_cast(CAny* any)
{
    return any && any->getType() == typeid(T) ? static_cast<T*>(any->getValuePtr()) : nullptr;
}

template <HeldType T>
const T* any_cast(const CAny* any)
{
    return any && any->getType() == typeid(T) ? static_cast<const T*>(any->getValuePtr()) : nullptr;
}

[[noreturn]] void failBadCast(const std::type_info& from, const std::type_info& to);

/// A copy of the value inside. Asking for the wrong type is the caller's error and stops the program.
template <HeldType T>
T any_cast(const CAny& any)
{
    const T* value = any_cast<T>(&any);
    if (!value)
        failBadCast(any.getType(), typeid(T));
    return *value;
}

} // namespace ZOR
