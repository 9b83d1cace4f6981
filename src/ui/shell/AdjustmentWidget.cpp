#include "ui/shell/AdjustmentWidget.h"

#include "ui/pages/collage/SpliceAdjustWidget.h"
#include "ui/pages/effects/EffectTab.h"
#include "ui/pages/fine/AlgorithmWidget.h"
#include "ui/pages/hdr/HdrTab.h"
#include "ui/pages/hdr/RawTab.h"
#include "ui/pages/quick/FastAdjustWidget.h"
#include "ui/pages/splash/ColorSplesh.h"
#include "ui/pages/tiltshift/BasicWidget.h"
#include "ui/shell/dialogs/FileInfoPage.h"

#include <QScrollArea>
#include <QStackedWidget>
#include <QVBoxLayout>

namespace {

constexpr int kColumnWidth = 200;

void fillWith(QWidget* holder, QWidget* content)
{
    auto* layout = new QVBoxLayout(holder);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(content);
}

QWidget* pageOf(const char* name, QWidget* panel)
{
    auto* page = new QWidget;
    page->setObjectName(name);
    fillWith(page, panel);
    return page;
}

/// For a page that does not scroll by itself, on a low screen.
QWidget* scrolling(QWidget* page)
{
    auto* area = new QScrollArea;
    area->setFocusPolicy(Qt::NoFocus);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setWidgetResizable(true);
    // The bar lies over the panel's right margin, so there is nothing to scroll to.
    page->setMinimumWidth(1);
    area->setWidget(page);
    return area;
}

template <class Panel>
bool hasBlendableEffect(Panel& panel)
{
    int effect = 0;
    int vignette = 0;
    int frame = 0;
    panel.getEffectParam(effect, vignette, frame);
    return panel.getShowBlendWidget() && effect != 0;
}

} // namespace

CAdjustmentWidget::CAdjustmentWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view, CSpliceView* collage)
    : QWidget(parent), m_pFileInfoPage(new CFileInfoPage(this)), m_pHdrTab(new CHdrTab(this, host, view)),
      m_pRawTab(new CRawTab(this, host, view)), m_pEffectTab(new CEffectTab(this, host)),
      m_pFastAdjustWidget(new CFastAdjustWidget(this, host, view)),
      m_pAlgorithmWidget(new CAlgorithmWidget(this, host, view)), m_pColorSplesh(new CColorSplesh(this)),
      m_pSpliceAdjustWidget(new CSpliceAdjustWidget(this, collage)), m_pBasicWidget(new CBasicWidget(this, host, view)),
      m_pPages(new QStackedWidget(this))
{
    setObjectName("m_pAdjustmentWidget");
    setFixedWidth(kColumnWidth);
    // A tall panel that is not shown must not stretch the window.
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Ignored);
    m_pPages->setObjectName("tabWidget");
    fillWith(this, m_pPages);

    // In the order of EToolTab.
    m_pPages->addWidget(scrolling(pageOf("browseTab", m_pFileInfoPage)));
    m_pPages->addWidget(pageOf("HDRMergeTab", m_pHdrTab));
    m_pPages->addWidget(pageOf("specialAdjustTab", m_pAlgorithmWidget));
    m_pPages->addWidget(pageOf("fastAdjustTab", m_pFastAdjustWidget));
    m_pPages->addWidget(pageOf("FXeffectTab", m_pEffectTab));
    m_pPages->addWidget(pageOf("RAWTab", m_pRawTab));
    m_pPages->addWidget(scrolling(pageOf("colorSpleshTab", m_pColorSplesh)));
    m_pPages->addWidget(pageOf("spliceTab", m_pSpliceAdjustWidget));
    m_pPages->addWidget(scrolling(pageOf("VignetteTab", m_pBasicWidget)));
    m_pBasicWidget->parentWidget()->layout()->setAlignment(m_pBasicWidget, Qt::AlignHCenter);

    m_pPages->setCurrentIndex(kFirstTab);
    connect(m_pPages, &QStackedWidget::currentChanged, this, &CAdjustmentWidget::currentChanged);
}

EToolTab CAdjustmentWidget::getCurrentTabPosition() const
{
    return static_cast<EToolTab>(m_pPages->currentIndex());
}

void CAdjustmentWidget::setCurrentTabPosition(EToolTab tab)
{
    m_pPages->setCurrentIndex(tab);
}

CToneMappingPanel* CAdjustmentWidget::currentToneMappingPanel() const
{
    return m_pPages->currentWidget()->findChild<CToneMappingPanel*>();
}

bool CAdjustmentWidget::stepHistory(const auto& step)
{
    switch (getCurrentTabPosition()) {
    case kTabQuickAdjust:
        return step(*m_pFastAdjustWidget);
    case kTabFineAdjust:
        return step(*m_pAlgorithmWidget);
    case kTabDevelop:
        return step(*m_pRawTab);
    case kTabHdr:
        return step(*m_pHdrTab);
    case kTabEffects:
        return step(*m_pEffectTab);
    default:
        return false;
    }
}

bool CAdjustmentWidget::undo()
{
    return stepHistory([](auto& panel) { return panel.undo(); });
}

bool CAdjustmentWidget::redo()
{
    return stepHistory([](auto& panel) { return panel.redo(); });
}

bool CAdjustmentWidget::showFXBlendWidget() const
{
    const EToolTab tab = getCurrentTabPosition();
    return (tab == kTabEffects && hasBlendableEffect(*m_pEffectTab)) ||
           (tab == kTabQuickAdjust && hasBlendableEffect(*m_pFastAdjustWidget));
}

void CAdjustmentWidget::setAdjustmentEnabled(bool enabled)
{
    for (QWidget* panel : std::initializer_list<QWidget*>{m_pBasicWidget, m_pSpliceAdjustWidget, m_pFastAdjustWidget,
                                                          m_pEffectTab, m_pAlgorithmWidget, m_pRawTab})
        panel->setEnabled(enabled);
}

void CAdjustmentWidget::initAdjustTabParam()
{
    m_pBasicWidget->initBasicWidget();
    m_pSpliceAdjustWidget->initSpliceParam();
    m_pEffectTab->initEffctParams();
    m_pFastAdjustWidget->initFastAdjustWidget();
    m_pRawTab->initRawTabWidget();
    m_pHdrTab->initHdrTabWidget();
    m_pAlgorithmWidget->openLDRWorkflow();
}

void CAdjustmentWidget::initAdjustment()
{
    initAdjustTabParam();
    setAdjustmentEnabled(true);
}

void CAdjustmentWidget::feedHistograms(const QImage& picture)
{
    m_pAlgorithmWidget->onUpdateBackgroundImg(0, picture);
    m_pRawTab->onUpdateBackgroundImg(0, picture);
    m_pHdrTab->onUpdateBackgroundImg(0, picture);
    m_pFastAdjustWidget->onUpdateBackgroundImg(0, picture);
}

void CAdjustmentWidget::resizeEvent(QResizeEvent*)
{
    emit geometryChanged();
}

void CAdjustmentWidget::moveEvent(QMoveEvent*)
{
    emit geometryChanged();
}
