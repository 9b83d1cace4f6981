#pragma once

#include <functional>
#include <vector>

/// One user action, with the means to take it back and to make it again.
struct SUndoStep
{
    std::function<void()> undo;
    std::function<void()> redo;
    /// Lets the owner drop a family of steps with CUndoHistory::compact(); 0 for all others.
    int kind = 0;
};

/// The linear, unbounded undo history of one tool page. GUI thread only.
class CUndoHistory
{
public:
    /// `stepAdded` runs after every add(); a page switches the window's Undo on and Redo off there.
    explicit CUndoHistory(std::function<void()> stepAdded = {});

    /// Appends an action that has just been made. Whatever could be redone is forgotten.
    void add(SUndoStep step);

    /// Takes the last applied step back. True when nothing is left to undo afterwards.
    bool undo();
    /// Makes the next step again. True when nothing is left to redo afterwards.
    bool redo();

    /// Forgets the steps of one kind, and whatever could be redone, without running any of them.
    void compact(int kind);
    void clear();

    int size() const { return static_cast<int>(m_steps.size()); }
    /// The position of the last applied step, -1 when there is none.
    int index() const { return m_applied - 1; }

private:
    std::function<void()> m_stepAdded;
    std::vector<SUndoStep> m_steps;
    int m_applied = 0;
};
