#pragma once

#include "ui/adjust/AdjustPanel.h"

class QButtonGroup;
class QComboBox;

/// The crop section of the quick-adjust page. The frame and the list of applied rectangles are the image
/// view's; this steers them, and records one step for each entry that the view adds to its list.
class CCropSection : public QObject
{
    Q_OBJECT

public:
    /// Fills the body of `section`, which becomes its parent.
    CCropSection(const SAdjustContext& context, const SSection& section);

    void resetInterface();
    void setDoCutButtonEnabled(bool enabled);
    void setOriginalText(const QString& text);
    /// After a resize the crop is part of the picture: it can be neither reset nor undone.
    void makePermanent();

signals:
    /// A crop was applied, removed, undone or redone, and the view has the new working size.
    void cropChanged();

private:
    struct SState
    {
        bool applied = false;
        /// The ratio button that was checked when the crop was applied.
        int ratio = 0;
    };

    void creatCutGroup(const SSection& section);
    void onCutSizeChanged(int id);
    void onDoCut();
    void onResetCut();
    void onInsertCutValue();
    void show(SState state);
    void finishChange(SState state);

    const SAdjustContext& m_context;
    QPushButton* m_pResetButton;
    QPushButton* m_pDoCutButton = nullptr;
    QButtonGroup* m_pCutGroup = nullptr;
    QComboBox* m_pCutSizeComboBox = nullptr;
    SState m_state;
    /// The view is being asked to crop, and has not reported the step yet.
    bool m_bApplying = false;
};
