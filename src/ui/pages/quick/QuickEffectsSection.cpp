/*
 * Shows the entries of kQuickEffects as thumbnails and applies the one picked. A pick goes to
 * onShowFX, which records a step and calls showRedoUndoFX; undo and redo call the latter directly
 * and so add no steps.
 */
#include "ui/pages/quick/QuickEffectsSection.h"

#include "ui/adjust/EffectStep.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/adjust/ThumbnailList.h"
#include "ui/common/Resources.h"
#include "ui/common/ShellHost.h"
#include "ui/common/Slider.h"
#include "ui/pages/quick/QuickEffects.h"

#include <QBoxLayout>
#include <QScrollArea>

namespace {

constexpr int kNoEffectEntry = 1;

} // namespace

CQuickEffectsSection::CQuickEffectsSection(const SAdjustContext& context, const SSection& section)
    : QObject(section.body), m_context(context), m_pList(new CThumbnailList("FX", section.body)),
      m_pSlider(panel::named<CSlider>("FXSlider", section.body))
{
    initQuickFXIcons();
    m_pList->mirrorOn(m_pSlider);
    m_pList->scrollArea()->installEventFilter(this);
    connect(m_pList, &CThumbnailList::picked, this, &CQuickEffectsSection::onShowFX);

    auto* line = new QHBoxLayout;
    line->setSpacing(0);
    line->addWidget(m_pList);
    line->addWidget(m_pSlider);
    section.layout->addLayout(line);
    resetInterface();
}

void CQuickEffectsSection::initQuickFXIcons()
{
    for (int entry = 1; entry <= std::ssize(kQuickEffects); ++entry) {
        m_pList->addEntry(entry, QCoreApplication::translate("CFastAdjustWidget", kQuickEffects[entry - 1].name),
                          resources::pixmap(QString(kQuickEffectPicture).arg(entry)).toImage());
    }
}

// Changes only the choice and the list; nothing is sent to the pipeline.
void CQuickEffectsSection::resetInterface()
{
    m_iCurrentFX = kNoEffectEntry;
    m_pList->highlight(m_iCurrentFX);
    m_pList->scrollToTop();
}

// Entries count from 1 and the array from 0, so entry 2 reads kQuickEffects[1], effect 83.
int CQuickEffectsSection::effectId() const
{
    return kQuickEffects[m_iCurrentFX - 1].effect;
}

int CQuickEffectsSection::frameId() const
{
    return kQuickEffects[m_iCurrentFX - 1].frame;
}

bool CQuickEffectsSection::eventFilter(QObject*, QEvent* event)
{
    // The list may start or stop overflowing when its height changes, and the slider is shown only
    // while it does.
    if (event->type() == QEvent::Resize)
        m_pSlider->setVisible(m_pList->overflows());
    return false;
}

// Picking the current entry again is ignored, or undo would gain a step without effect. The old
// entry is captured by value, since m_iCurrentFX has changed by the time of an undo.
void CQuickEffectsSection::onShowFX(int entry)
{
    if (entry == m_iCurrentFX)
        return;
    m_context.history.add(effectStep(
        m_context.host, [this, before = m_iCurrentFX] { showRedoUndoFX(before); },
        [this, entry] { showRedoUndoFX(entry); }));
    showRedoUndoFX(entry);
}

void CQuickEffectsSection::showRedoUndoFX(int entry)
{
    // Comes first because effectId() and frameId() below read it.
    m_iCurrentFX = entry;
    m_pList->highlight(entry);
    m_context.host.showWaitMsg(ZOR::kCmdEffect);
    m_context.pipeline.setValues(ZOR::kFastEffect, {effectId(), frameId(), 0}, ZOR::kCmdEffect, ZOR::kQueued);
    m_context.markChanged();
    m_context.host.resetFXBlendValue();
}
