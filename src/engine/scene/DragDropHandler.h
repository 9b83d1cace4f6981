#pragma once

#include <QPoint>

namespace ZOR {

/// Takes the drag events of one of a host's widgets, which the host passes to the scene manager.
class IDragDropHandler
{
public:
    virtual ~IDragDropHandler() = default;
    /// True accepts the drag.
    virtual bool dragEnter() = 0;
    virtual void dragLeave() = 0;
    virtual bool dragMove(unsigned int value, const QPoint& position) = 0;
    virtual void drop(const QPoint& position) = 0;
};

} // namespace ZOR
