#pragma once

namespace ZOR {

class CBase;

/// The root of the engine's classes: it knows the engine instance that it belongs to.
class CIPEElement
{
public:
    explicit CIPEElement(CBase* base) : m_pBase(base) {}
    virtual ~CIPEElement() = default;
    CIPEElement(const CIPEElement&) = delete;
    CIPEElement& operator=(const CIPEElement&) = delete;

    CBase* const m_pBase;
};

} // namespace ZOR
