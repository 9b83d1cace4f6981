/*
 * Forwards a panel's commands to the global processing client, with the plain algorithm id turned
 * into the enum type of the panel's page. The public methods go through inFamilyOf(), which picks
 * the type at run time and calls a generic lambda with it. The object holds nothing but the page,
 * so its methods are const.
 */
#include "ui/adjust/AdjustPipeline.h"

#include "client/IPClient.h"

namespace {

/// Calls `send` with the id as a member of the page's own family of algorithms.
template <class Send>
void inFamilyOf(ZOR::E_TOOL_PAGE page, int algorithm, Send send)
{
    // The lambda is compiled for the three enum types, so the client must accept each of them. Any
    // page other than quick and fine is treated as HDR.
    if (page == ZOR::kPageQuickAdjust)
        send(static_cast<ZOR::E_FAST_ALGORIGHTM_TYPE>(algorithm));
    else if (page == ZOR::kPageFineAdjust)
        send(static_cast<ZOR::E_POST_ALGORIGHTM_TYPE>(algorithm));
    else
        send(static_cast<ZOR::E_HDR_ALGORIGHTM_TYPE>(algorithm));
}

} // namespace

void CAdjustPipeline::setValue(int algorithm, int value, int cmdId, bool droppable) const
{
    inFamilyOf(m_page, algorithm, [&](auto id) { g_pClient->setPipeline(m_page, id, value, cmdId, droppable); });
}

void CAdjustPipeline::setValues(int algorithm, const QList<int>& values, int cmdId, bool droppable) const
{
    inFamilyOf(m_page, algorithm, [&](auto id) { g_pClient->setPipeline(m_page, id, values, cmdId, droppable); });
}

void CAdjustPipeline::setPoints(int algorithm, const QList<QPoint>& points, int cmdId, bool droppable) const
{
    inFamilyOf(m_page, algorithm, [&](auto id) { g_pClient->setPipeline(m_page, id, points, cmdId, droppable); });
}

void CAdjustPipeline::enable(int algorithm, bool enabled) const
{
    inFamilyOf(m_page, algorithm, [&](auto id) { g_pClient->enablePipeline(m_page, id, enabled); });
}
