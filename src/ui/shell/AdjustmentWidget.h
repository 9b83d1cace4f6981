#pragma once

#include "ui/common/ToolTab.h"

#include <QWidget>

class CAlgorithmWidget;
class CBasicWidget;
class CColorSplesh;
class CEffectTab;
class CFastAdjustWidget;
class CFileInfoPage;
class CHdrTab;
class CRawTab;
class CRenderViewWidget;
class CSpliceAdjustWidget;
class CSpliceView;
class CToneMappingPanel;
class IShellHost;
class QStackedWidget;

/// The right-hand column: the panels of the nine tool pages, of which one shows. Only the program changes the page;
/// there is no tab bar and no key for it. `CPageHandOver` does what a change entails.
class CAdjustmentWidget : public QWidget
{
    Q_OBJECT

public:
    static constexpr EToolTab kFirstTab = kTabQuickAdjust;

    CAdjustmentWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view, CSpliceView* collage);

    EToolTab getCurrentTabPosition() const;
    void setCurrentTabPosition(EToolTab tab);
    /// Null except on the HDR and develop pages.
    CToneMappingPanel* currentToneMappingPanel() const;

    /// A step in the current page's history. True when it has no further step in that direction.
    bool undo();
    bool redo();

    /// Whether the current page shows an effect that the view's blend slider can act on.
    bool showFXBlendWidget() const;

    /// Every panel but those of the HDR and colour-splash pages, which follow their own pictures.
    void setAdjustmentEnabled(bool enabled);
    /// Resets the panels for a new picture.
    void initAdjustTabParam();
    /// Resets and enables them.
    void initAdjustment();
    /// Shows a picture in the histograms; a null one empties them.
    void feedHistograms(const QImage& picture);

    CFileInfoPage* const m_pFileInfoPage;
    CHdrTab* const m_pHdrTab;
    CRawTab* const m_pRawTab;
    CEffectTab* const m_pEffectTab;
    CFastAdjustWidget* const m_pFastAdjustWidget;
    CAlgorithmWidget* const m_pAlgorithmWidget;
    CColorSplesh* const m_pColorSplesh;
    CSpliceAdjustWidget* const m_pSpliceAdjustWidget;
    CBasicWidget* const m_pBasicWidget;

signals:
    void currentChanged(int tab);
    void geometryChanged();

protected:
    void resizeEvent(QResizeEvent* event) override;
    void moveEvent(QMoveEvent* event) override;

private:
    bool stepHistory(const auto& step);

    QStackedWidget* m_pPages;
};
