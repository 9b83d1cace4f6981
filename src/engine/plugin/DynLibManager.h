#pragma once

#include "engine/plugin/DynLib.h"

#include <map>
#include <memory>

namespace ZOR {

/// Owns an engine instance's libraries, by the name that they were asked for.
class CDynLibManager : public CIPEElement
{
public:
    using CIPEElement::CIPEElement;

    /// The same name gives the same library. Null when it cannot be opened.
    CDynLib* load(const QString& name);
    void unload(const CDynLib* library);

private:
    std::map<QString, std::unique_ptr<CDynLib>> m_Libraries;
};

} // namespace ZOR
