#pragma once

#include "ui/adjust/PanelTable.h"

#include <QWidget>

class QKeyEvent;
class QLabel;
class QLineEdit;
class QMouseEvent;
class QSlider;

/// One adjustable value: a caption and an edit box above a slider. It keeps the two in step and tells
/// what the user did; sending and recording are its group's work. GUI thread only.
///
/// A press far from the handle moves the handle there, and the wheel scrolls the panel, never the value. The slider
/// keeps the keys that the user gives it; a drag leaves the focus in the box, ready for a number.
class CSliderRow : public QWidget
{
    Q_OBJECT

public:
    /// `table` gives the rules, and must outlive the row.
    CSliderRow(const SControlSpec& spec, const SPanelRow& placement, const SPanelTable& table, QWidget* parent);

    int value() const;
    int defaultValue() const { return m_scale.defaultValue; }
    int algorithm() const { return m_algorithm; }
    QSlider* slider() const { return m_pSlider; }
    QLineEdit* edit() const { return m_pEdit; }

    /// Shows a value that the program chose, in place of anything half typed. Emits nothing.
    void showValue(int value);
    /// Enables or disables slider and box; the caption stays as it is.
    void setControlsEnabled(bool enabled);
    /// Whether the box keeps a typed number (the default) or shows the value that it became.
    void setKeepsTypedText(bool keep) { m_keepsTypedText = keep; }
    /// Gives the row a hidden label that follows its value.
    void addNumberLabel(const QString& name);

signals:
    /// The user changed the value: by a step of a drag, a jump, a key or a typed number.
    void moved();
    /// The mouse is letting go of the slider, which has not seen that yet.
    void released();
    /// A typed number was taken, after moved() if it differed; or a key has moved the slider.
    void typed();

protected:
    void hideEvent(QHideEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    enum class ECause {
        User,
        Key,
        Typing,
        Program,
    };

    void createControls(const SControlSpec& spec, const SPanelRow& placement);
    void layOut(const SControlSpec& spec, const SPanelRow& placement);
    void describeControls();

    bool filterSliderEvent(QEvent* event);
    bool filterEditEvent(QEvent* event);
    bool leavesToWindow(const QKeyEvent& key) const;
    bool jumpTo(const QMouseEvent& event);
    void onSliderValueChanged();
    void setNumLabel();
    void onTextChanged() { m_bTextChanged = true; }
    void onEditingFinished();
    void mendUnfinishedText();
    void setEditingText();

    const SPanelTable& m_table;
    SValueScale m_scale;
    int m_algorithm;
    QSlider* m_pSlider = nullptr;
    QLineEdit* m_pEdit = nullptr;
    QLabel* m_pNumberLabel = nullptr;
    ECause m_cause = ECause::User;
    bool m_keepsTypedText = true;
    bool m_bTextChanged = false;
    /// The box has the focus from a drag of the slider, and the user has not turned to the box itself.
    bool m_bFocusedByDrag = false;
};
