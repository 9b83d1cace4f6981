#pragma once

#include "ui/adjust/AdjustPanel.h"

class CThumbnailList;
class QSlider;

/// Twelve ready-made pairs of an effect and a frame. The quick-adjust page builds the section and keeps it hidden.
class CQuickEffectsSection : public QObject
{
    Q_OBJECT

public:
    /// Fills the body of `section`, which becomes its parent.
    CQuickEffectsSection(const SAdjustContext& context, const SSection& section);

    void resetInterface();
    int effectId() const;
    int frameId() const;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void initQuickFXIcons();
    void onShowFX(int entry);
    void showRedoUndoFX(int entry);

    const SAdjustContext& m_context;
    CThumbnailList* m_pList;
    QSlider* m_pSlider;
    /// Entries count from 1, which is no effect.
    int m_iCurrentFX = 1;
};
