/*
 * Sets up the shared tone mapping panel with a table of its own and opens it on Balancer.
 */
#include "ui/pages/hdr/HdrTab.h"

const SPanelTable& CHdrTab::table()
{
    // Built at the first call, while the base class is still waiting for its arguments; table() is
    // static because no object exists yet.
    static const SPanelTable table = tableFor("HdrTab", ZOR::kPageHdr, "hdrScrollArea");
    return table;
}

CHdrTab::CHdrTab(QWidget* parent, IShellHost* host, CRenderViewWidget* view)
    : CToneMappingPanel(parent, host, view, table(), CToneMappingGroup::EResetEnabling::WhenSent)
{
    initHdrTabWidget();
}

void CHdrTab::initHdrTabWidget()
{
    enterPage(ZOR::kToneBalancer);
}

void CHdrTab::setToneMappingEnabled(bool)
{
    toneMapping().showMethod(ZOR::kToneBalancer);
}
