#pragma once

#include "client/ClientTypes.h"

#include <QList>
#include <QPoint>

/// Sends a panel's commands through the processing client to the threads of its tool page. The pages
/// number their algorithms differently, so an id is a plain number from the panel's table.
class CAdjustPipeline
{
public:
    explicit CAdjustPipeline(ZOR::E_TOOL_PAGE page) : m_page(page) {}

    void setValue(int algorithm, int value, int cmdId, bool droppable) const;
    void setValues(int algorithm, const QList<int>& values, int cmdId, bool droppable) const;
    void setPoints(int algorithm, const QList<QPoint>& points, int cmdId, bool droppable) const;
    /// A disabled algorithm stores new values without rendering.
    void enable(int algorithm, bool enabled) const;

private:
    ZOR::E_TOOL_PAGE m_page;
};
