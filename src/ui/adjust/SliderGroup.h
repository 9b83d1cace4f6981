#pragma once

#include "ui/adjust/AdjustContext.h"

#include <QObject>
#include <QPolygon>

#include <map>

class CSliderRow;
class QPushButton;

/// The rows under one reset button. It sends what they show, records finished gestures in the page's
/// history and plays them back. GUI thread only.
///
/// Every step holds the group's recorded state before and after it, so undo never has to search.
class CSliderGroup : public QObject
{
    Q_OBJECT

public:
    /// `context` must outlive the group. `number` becomes the "group" property of its controls.
    CSliderGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
                 QPushButton* resetButton, QObject* parent);

    /// Shows the defaults for a new picture, whose pipeline has them already. Nothing is sent or recorded.
    void resetInterface();
    /// The reset button's work: one step in the history, and one render of all the defaults.
    void reset();

protected:
    /// A group as the history knows it. A default-constructed state is the untouched group.
    struct SState
    {
        /// Rows that have never been recorded are missing, and stand at their defaults.
        std::map<const CSliderRow*, int> values;
        bool resetEnabled = false;
        /// The tone group's control points and their scale point; empty for the identity curve.
        QPolygon curve;
        bool curveResetEnabled = false;

        bool operator==(const SState&) const = default;
    };

    virtual void onMoved(CSliderRow& row);
    virtual void onReleased(CSliderRow& row);
    virtual void onTyped(CSliderRow& row);

    /// Sends a row's value for good, as undo and redo do.
    virtual void sendValue(CSliderRow& row);
    /// Sends everything the group shows as one batch that renders once.
    virtual void sendAll();
    /// Makes every control show the recorded state, without sending.
    virtual void showRecorded();
    virtual void showResetState();

    /// The pipeline's ids of the group, and their present values, for sendAll().
    virtual std::vector<int> algorithms() const;
    virtual void storeValues();

    /// Records a row's value as a step unless that is what it last recorded.
    bool insertOperateStatus(CSliderRow& row);
    /// Adds a step that leads to `after`. Undo and redo call `restore` once recorded() is the state to show.
    void addStep(const SState& after, const std::function<void()>& restore);
    void restoreAll();

    const SState& recorded() const { return m_recorded; }
    const SAdjustContext& context() const { return m_context; }
    const std::vector<CSliderRow*>& rows() const { return m_rows; }
    QPushButton* resetButton() const { return m_pResetButton; }
    bool rowsAtDefaults() const;
    int recordedValue(const CSliderRow& row) const;

private:
    const SAdjustContext& m_context;
    std::vector<CSliderRow*> m_rows;
    QPushButton* m_pResetButton;
    SState m_recorded;
};
