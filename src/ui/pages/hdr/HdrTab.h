#pragma once

#include "ui/pages/hdr/ToneMappingPanel.h"

/// The panel of the HDR page: tone mapping and adjustments of a merged picture. GUI thread only.
class CHdrTab : public CToneMappingPanel
{
    Q_OBJECT

public:
    CHdrTab(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    /// Starts afresh, on Balancer.
    void initHdrTabWidget();
    /// Shows Balancer, with which every merge is first mapped, as the chosen operator. Nothing is sent.
    void setToneMappingEnabled(bool = true);

private:
    static const SPanelTable& table();
};
