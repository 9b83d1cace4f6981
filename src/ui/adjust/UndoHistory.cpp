#include "ui/adjust/UndoHistory.h"

#include <utility>

CUndoHistory::CUndoHistory(std::function<void()> stepAdded) : m_stepAdded(std::move(stepAdded)) {}

void CUndoHistory::add(SUndoStep step)
{
    m_steps.resize(m_applied);
    m_steps.push_back(std::move(step));
    m_applied = size();
    if (m_stepAdded)
        m_stepAdded();
}

// Both directions run a copy of the action: it may move the keyboard focus, which commits a typed
// value and so changes the list.
bool CUndoHistory::undo()
{
    if (m_applied > 0) {
        const auto action = m_steps[--m_applied].undo;
        action();
    }
    return m_applied == 0;
}

bool CUndoHistory::redo()
{
    if (m_applied < size()) {
        const auto action = m_steps[m_applied++].redo;
        action();
    }
    return m_applied == size();
}

void CUndoHistory::compact(int kind)
{
    m_steps.resize(m_applied);
    std::erase_if(m_steps, [kind](const SUndoStep& step) { return step.kind == kind; });
    m_applied = size();
}

void CUndoHistory::clear()
{
    m_steps.clear();
    m_applied = 0;
}
