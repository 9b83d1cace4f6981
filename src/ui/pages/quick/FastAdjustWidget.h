#pragma once

#include "ui/adjust/AdjustPanel.h"

#include <QMap>

class CCropSection;
class CEnhanceSection;
class CQuickEffectsSection;
class CResizeSection;
class QButtonGroup;

/// The quick-adjust page: crop, automatic enhancement, the slider sections and resize, under a histogram.
/// At most one section besides the histogram is open. GUI thread only.
class CFastAdjustWidget : public CAdjustPanel
{
    Q_OBJECT

public:
    CFastAdjustWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    /// Starts afresh for a new picture or a new visit: defaults, no history, every section closed.
    void initFastAdjustWidget();

    /// Closes the crop section, if it is open, and hides the frame. A crop that was applied stays.
    void setCutFrameBack();
    void displayCutBox(bool show);
    void setDoCutButtonEnabled(bool enabled);
    void setOriginalSize(int width, int height);

    /// The ids of the chosen quick effect; the vignette is always 0.
    void getEffectParam(int& effect, int& vignette, int& frame) const;
    /// Whether the quick-effects section is open.
    bool getShowBlendWidget() const;
    void setIEEnabled(bool enabled, bool = false) { m_bIEEnabled = enabled; }

protected:
    void resetInterface() override;

private:
    /// Joins the page's own `sections`, by their ids, and the common ones into the accordion.
    void creatTitleGroup(QMap<int, SSection> sections);
    void onFastAdjustPushButton(int id);
    void reveal(const QWidget& body);
    void hideExplandWidget();

    QButtonGroup* m_pTitleGroup;
    QMap<int, QWidget*> m_bodies;
    CCropSection* m_pCrop = nullptr;
    CEnhanceSection* m_pEnhance = nullptr;
    CResizeSection* m_pResize = nullptr;
    CQuickEffectsSection* m_pEffects = nullptr;
    bool m_bIEEnabled = true;
};
