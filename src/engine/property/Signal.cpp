/*
 * Delivers a property change to its listeners through shared records whose active flag either side
 * can clear. Disconnecting only clears that flag; the next outermost firing drops the dead
 * records, so a listener may end any connection in mid-call.
 */
#include "engine/property/Signal.h"

#include <QScopedValueRollback>

namespace ZOR {

CSignal::~CSignal()
{
    for (const ConnectionRecord& record : m_Records)
        record->active = false;
}

ConnectionRecord CSignal::append(CSignalFunction function)
{
    return m_Records.emplace_back(std::make_shared<SSignalConnectionData>(SSignalConnectionData{function}));
}

void CSignal::invoke(const IPropertyBase* sender, const CAny& value)
{
    // A nested firing must not move the records under the one that called it.
    if (m_iFiringDepth == 0)
        std::erase_if(m_Records, [](const ConnectionRecord& record) { return !record->active; });

    const QScopedValueRollback firing(m_iFiringDepth, m_iFiringDepth + 1);
    // By index, since a listener that connects grows the vector, which may move its storage and
    // invalidate iterators.
    for (size_t i = 0; i < m_Records.size(); ++i) {
        if (m_Records[i]->active)
            m_Records[i]->function(sender, value);
    }
}

CSignalConnection& CSignalConnection::operator=(ConnectionRecord record)
{
    if (record != m_pRecord) {
        disconnect();
        m_pRecord = std::move(record);
    }
    return *this;
}

void CSignalConnection::disconnect()
{
    if (m_pRecord)
        m_pRecord->active = false;
    m_pRecord.reset();
}

} // namespace ZOR
