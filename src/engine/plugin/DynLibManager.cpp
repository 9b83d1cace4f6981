#include "engine/plugin/DynLibManager.h"

namespace ZOR {

CDynLib* CDynLibManager::load(const QString& name)
{
    if (const auto known = m_Libraries.find(name); known != m_Libraries.end())
        return known->second.get();
    auto library = std::make_unique<CDynLib>(name, m_pBase);
    if (!library->load())
        return nullptr;
    return m_Libraries.emplace(name, std::move(library)).first->second.get();
}

void CDynLibManager::unload(const CDynLib* library)
{
    m_Libraries.erase(QString(library->getName()));
}

} // namespace ZOR
