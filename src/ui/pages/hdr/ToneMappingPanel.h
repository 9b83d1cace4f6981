#pragma once

#include "ui/adjust/AdjustPanel.h"
#include "ui/pages/hdr/ToneMappingGroup.h"

/// What the HDR and the develop panel have in common: the tone-mapping operators, always open, above the six slider
/// sections. GUI thread only; see docs/hdr-pages.md.
class CToneMappingPanel : public CAdjustPanel
{
    Q_OBJECT

public:
    /// Whether the operator or one of the values is not the one that the page was entered with.
    bool isToneMappingChanged() const { return !m_pToneMapping->isAtDefaultsOf(m_firstMethod); }
    /// Has the picture mapped with what the panel shows. Nothing is recorded.
    void sendToneMapping() { m_pToneMapping->sendAll(); }

protected:
    /// `table` comes from tableFor(), and must outlive the panel.
    CToneMappingPanel(QWidget* parent, IShellHost* host, CRenderViewWidget* view, const SPanelTable& table,
                      CToneMappingGroup::EResetEnabling resetEnabling);

    static SPanelTable tableFor(const char* name, ZOR::E_TOOL_PAGE page, const char* scrollArea);

    /// Shows every control at its default, folds the sections and empties the history. Nothing is sent, and the main
    /// window is told nothing. Going without tone mapping is offered only when that is the `first` method.
    void enterPage(ZOR::EToneMethod first);
    CToneMappingGroup& toneMapping() const { return *m_pToneMapping; }

private:
    QWidget* createOperatorButtons(QWidget* parent);
    void createSubPanels(const SSection& section);

    SToneMappingControls m_controls;
    CToneMappingGroup* m_pToneMapping = nullptr;
    ZOR::EToneMethod m_firstMethod = ZOR::kToneNone;
};
