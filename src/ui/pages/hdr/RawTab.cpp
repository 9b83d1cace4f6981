/*
 * Sets up the tone-mapping panel for the develop page from a table built once, and starts on None
 * while the file-format flag is false.
 */
#include "ui/pages/hdr/RawTab.h"

const SPanelTable& CRawTab::table()
{
    static const SPanelTable table = tableFor("RawTab", ZOR::kPageDevelop, "scrollArea");
    return table;
}

CRawTab::CRawTab(QWidget* parent, IShellHost* host, CRenderViewWidget* view)
    : CToneMappingPanel(parent, host, view, table(), CToneMappingGroup::EResetEnabling::WhenMoved)
{
    initRawTabWidget();
}

void CRawTab::initRawTabWidget()
{
    enterPage(m_bHdrFormat ? ZOR::kToneBalancer : ZOR::kToneNone);
}
