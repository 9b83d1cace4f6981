#include "engine/plugin/DynLib.h"

#include "engine/Base.h"

using namespace Qt::StringLiterals;

namespace ZOR {

bool CDynLib::load()
{
    constexpr auto kSuffix = ".so"_L1;
    m_pBase->m_pLog->logMessage(u"Loading library "_s + m_sName);
    m_Library.setLoadHints(QLibrary::ExportExternalSymbolsHint | QLibrary::PreventUnloadHint);
    m_Library.setFileName(m_sName.endsWith(kSuffix) ? m_sName : m_sName + kSuffix);
    if (m_Library.load())
        return true;
    m_pBase->m_pLog->logMessage(u"Could not load dynamic library %1.  System Error: %2"_s.arg(m_sName, dynlibError()));
    return false;
}

} // namespace ZOR
