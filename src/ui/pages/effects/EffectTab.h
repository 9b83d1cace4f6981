#pragma once

#include "ui/adjust/UndoHistory.h"
#include "ui/pages/effects/EffectCatalogue.h"

#include <QWidget>

#include <optional>

class CPagedList;
class CSliderRow;
class IShellHost;
class QMouseEvent;
class QPushButton;
class QVBoxLayout;

/// The panel of the effects page: a list of effects, a list of frames and the strength of the vignette, of which at
/// most one is unfolded. GUI thread only.
class CEffectTab : public QWidget
{
    Q_OBJECT

public:
    CEffectTab(QWidget* parent, IShellHost* host);

    /// Nothing chosen, everything folded, no history. Sends nothing.
    void initEffctParams();
    /// Called when the page is entered. It starts folded, so there is nothing to bring into view.
    void showCurrentEffect() {}
    /// Whether the list of effects is unfolded.
    bool getShowBlendWidget() const;
    void getEffectParam(int& effect, int& vignette, int& frame) const;
    /// Chooses an effect and a frame together, as one step of the history. No vignette is chosen by its id.
    void setEffectParam(int effect, int vignette, int frame);
    /// Each is true when no further step is left in its direction.
    bool undo() { return m_history.undo(); }
    bool redo() { return m_history.redo(); }

protected:
    void mousePressEvent(QMouseEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    struct SChoice
    {
        int effect = catalogue::kNone;
        int vignette = catalogue::kNone;
        int frame = catalogue::kNone;

        bool operator==(const SChoice&) const = default;
    };

    struct SSection
    {
        QPushButton* title;
        QWidget* body;
        CPagedList* list;
        /// What a click in the list chooses.
        int SChoice::*id;
    };

    QWidget* createStrengthRow();
    void addSection(const SSection& section);
    void onSwitchEffect(const SSection& section, bool unfolded);

    void onDoEffect(int SChoice::*part, int id);
    void choose(const SChoice& choice);
    void showRedoUndoFX(const SChoice& choice);
    void highlight(const SChoice& choice);
    void sendChoice(const SChoice& choice);

    void onValueChange();
    void finishStrengthDrag(QMouseEvent& release);
    void recordStrength();
    void markChanged();

    IShellHost* m_pHost;
    QVBoxLayout* m_pColumn;
    CSliderRow* m_pStrength = nullptr;
    /// From the top: effects, frames, vignette.
    std::vector<SSection> m_sections;
    SChoice m_choice;
    CUndoHistory m_history;
    /// The strength as the history knows it; none before its first step.
    std::optional<int> m_recordedStrength;
    int m_strengthAtPress = 0;
};
