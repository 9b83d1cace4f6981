#pragma once

#include "client/pages/Operation.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>

namespace ZOR {

/// The commands that wait for one page thread. They run in the order in which they were pushed, except that a
/// droppable one gives way to a newer droppable one of the same algorithm that directly follows it.
/// One thread pushes and another takes; a push never waits for the running command.
class COperationQueue
{
public:
    /// True when the command was queued, false when it went to the latest-only slot.
    bool push(const SOperation& operation);

    /// Waits for the next command; nothing after stop(). The queue is busy from here until finish().
    std::optional<SOperation> take();

    /// Call it before answering: a command that is pushed in reply to the answer must not count as a repeat.
    void finish();

    /// Drops whatever waits.
    void stop();

    bool isWorking() const;

private:
    bool isBusy() const { return m_running || !m_OperateList.empty() || m_LastSetOperate; }

    mutable std::mutex m_mutex;
    std::condition_variable m_WaitCondition;
    std::deque<SOperation> m_OperateList;
    /// The latest-only slot: always newer than everything in the list.
    std::optional<SOperation> m_LastSetOperate;
    std::optional<SOperation> m_running;
    bool m_bStop = false;
};

} // namespace ZOR
