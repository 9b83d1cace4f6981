/*
 * Passes commands between two threads under one mutex. A push goes to the list, or to a one-place
 * slot if it is droppable and the queue is busy; take serves the list before the slot and
 * remembers the running command until finish.
 */
#include "client/pages/OperationQueue.h"

#include <utility>

namespace ZOR {

bool COperationQueue::push(const SOperation& operation)
{
    const std::scoped_lock lock(m_mutex);
    const bool toSlot = operation.bDropIfBusy && isBusy();
    // A waiting preview is discarded for a newer droppable preview. Before anything else it moves
    // to the list first, which keeps the order of the pushes.
    if (m_LastSetOperate && !(toSlot && m_LastSetOperate->algorithm == operation.algorithm))
        m_OperateList.push_back(*m_LastSetOperate);
    m_LastSetOperate.reset();

    if (!toSlot) {
        m_OperateList.push_back(operation);
    } else if (operation != (m_OperateList.empty() ? m_running : m_OperateList.back())) {
        // A repeat of the command directly before it needs no run: that one's answer is still to come.
        m_LastSetOperate = operation;
    }
    m_WaitCondition.notify_one();
    return !toSlot;
}

std::optional<SOperation> COperationQueue::take()
{
    std::unique_lock lock(m_mutex);
    // The condition is checked under the lock, so a push or stop made before the wait is not
    // missed.
    m_WaitCondition.wait(lock, [this] { return m_bStop || !m_OperateList.empty() || m_LastSetOperate; });
    if (m_bStop)
        return {};

    if (m_OperateList.empty()) {
        m_running = std::exchange(m_LastSetOperate, std::nullopt);
    } else {
        m_running = std::move(m_OperateList.front());
        m_OperateList.pop_front();
    }
    return m_running;
}

void COperationQueue::finish()
{
    const std::scoped_lock lock(m_mutex);
    m_running.reset();
}

void COperationQueue::stop()
{
    const std::scoped_lock lock(m_mutex);
    m_bStop = true;
    m_WaitCondition.notify_one();
}

bool COperationQueue::isWorking() const
{
    const std::scoped_lock lock(m_mutex);
    return isBusy();
}

} // namespace ZOR
