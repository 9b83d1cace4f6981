#pragma once

#include "ui/pages/hdr/ToneMappingPanel.h"

/// The panel of the develop page, for one camera RAW, Radiance or OpenEXR file. Only a RAW file can go without tone
/// mapping, and it starts so. GUI thread only.
class CRawTab : public CToneMappingPanel
{
    Q_OBJECT

public:
    CRawTab(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    /// Whether the next initRawTabWidget() is for a Radiance or OpenEXR file.
    void formatFilter(bool isHdrFile) { m_bHdrFormat = isHdrFile; }
    /// Starts afresh: on Balancer for such a file, and on None for a RAW file.
    void initRawTabWidget();

private:
    static const SPanelTable& table();

    bool m_bHdrFormat = false;
};
