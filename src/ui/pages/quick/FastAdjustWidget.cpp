/*
 * Builds the quick-adjust page from a table-driven slider panel and four sections of its own, and
 * runs them as an accordion. A click on a title arrives in onFastAdjustPushButton as an id, which
 * closes the open section and then opens the body stored under that id in m_bodies, if it was
 * hidden. Crop and resize are joined by signals, since each changes the size the other works from.
 * initFastAdjustWidget sets the view, the controls and the history back for a new picture, and can
 * run only once the constructor has made the sections.
 */
#include "ui/pages/quick/FastAdjustWidget.h"

#include "ui/adjust/Histogram.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/quick/CropSection.h"
#include "ui/pages/quick/EnhanceSection.h"
#include "ui/pages/quick/QuickEffectsSection.h"
#include "ui/pages/quick/ResizeSection.h"
#include "ui/view/RenderViewWidget.h"

#include <QButtonGroup>
#include <QCoreApplication>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>

namespace {

using namespace ZOR;
using enum EControl;

// Red, Green and Blue hold kNoAlgorithm where the other rows hold an algorithm id, so code that
// reads the first field has to check for it.
constexpr TControlTable<SPanelRow> kRows{
    {Brightness, {kFastBrightness, "middle4", "label_14", "label_15"}},
    {Contrast, {kFastContrast, "middle5", "label_19", "label_17"}},
    {Saturation, {kFastSaturation, "middle6", "label_22", "label_21"}},
    {Exposure, {kFastExposure, "middle7", "label_23", "label_24"}},
    {Shadows, {kFastShadows, "label_16", "label_29", "label_30"}},
    {Highlights, {kFastHighlights, "label_18", "label_31", "label_32"}},
    {White, {kFastWhitePoint, "label_20", "label_26", "label_25"}},
    {Black, {kFastBlackPoint, "label_27", "label_28", "label_33"}},
    {Temperature, {kFastTemperature, "label_34"}},
    {Tint, {kFastTint, "label_35"}},
    {Red, {kNoAlgorithm, "label_36"}},
    {Green, {kNoAlgorithm, "label_37"}},
    {Blue, {kNoAlgorithm, "label_38"}},
    {SmoothAmount, {kFastSharpenAmount, "label_39", "label_40", "label_41"}},
    {Radius, {kFastSharpenRadius, "label_42", "label_43", "label_44"}},
    {Threshold, {kFastSharpenThreshold, "label_45"}},
    {RedCyan, {kFastAberrationRed, "label_46", "label_47", "label_48"}},
    {BlueYellow, {kFastAberrationBlue, "label_49", "label_50", "label_51"}},
    {LensAmount, {kFastLensAmount, "label_52", "label_53", "label_54"}},
    {LensMidpoint, {kFastLensMidpoint, "label_55", "label_56", "label_57"}},
};

// The constructor hands this to CAdjustPanel. Like kRows it is a constant at namespace scope, so
// it lasts for the whole run and may be referred to at any time.
constexpr SPanelTable kQuickPanel{
    .name = "FastAdjustWidget",
    .page = kPageQuickAdjust,
    .sections = kPhotoSections,
    .rows = kRows,
    .curveAlgorithm = kFastCurve,
    .colorPairAlgorithm = kFastTemperatureAndTint,
    .autoWhiteBalanceAlgorithm = kFastAutoWhiteBalance,
    .runAlgorithm = kFastRun,
    .rules = {.radiusFollowsAmount = true, .midpointFollowsAmount = true, .hasNumberLabels = true},
};

constexpr SPanelSection kCropSection{.titleButton = "cutPushButton",
                                     .body = "cutWidget",
                                     .resetButton = "cutResetPushButton",
                                     .words = "Crop",
                                     .folded = "FastAdjustTab/cuttitlebtn",
                                     .hover = "FastAdjustTab/cuttitlebtn_hover",
                                     .unfolded = "FastAdjustTab/cuttitlebtn_checked"};
// The group number is passed on to CEnhanceSection in the constructor, so it is set in this one
// place.
constexpr SPanelSection kEnhanceSection{.group = 1,
                                        .titleButton = "photoEnhancePushButton",
                                        .body = "enhanceWidget",
                                        .resetButton = "imageEnhanceReset",
                                        .words = "Auto Enhance",
                                        .folded = "FastAdjustTab/IEbtn",
                                        .hover = "FastAdjustTab/IEbtn_hover",
                                        .unfolded = "FastAdjustTab/IEbtn_checked"};
constexpr SPanelSection kResizeSection{.titleButton = "resizeButton",
                                       .body = "resizeWidget",
                                       .resetButton = "resizeResetPushButton",
                                       .words = "Resize",
                                       .folded = "FastAdjustTab/resize/border",
                                       .hover = "FastAdjustTab/resize/border_hover",
                                       .unfolded = "FastAdjustTab/resize/border_press"};
// Names no reset button, and CQuickEffectsSection accordingly does not touch the reset member of
// its section.
constexpr SPanelSection kEffectsSection{.titleButton = "FXPushButton",
                                        .body = "FXScrollWidget",
                                        .words = "Quick Effects",
                                        .folded = "FastAdjustTab/fasticon_default",
                                        .hover = "FastAdjustTab/fasticon_hover",
                                        .unfolded = "FastAdjustTab/fasticon_select"};

/// The ids of the title buttons in their group.
enum ETitle {
    // The histogram's title has an id but no entry in m_bodies, so looking it up gives a null body
    // and a click on it only closes the open section.
    kTitleHistogram,
    kTitleCrop,
    kTitleResize,
    kTitleEnhance,
    kTitleFirstSliders,
    // The common slider sections take kSectionCount ids in a row from kTitleFirstSliders, which is
    // 4. With five of them they would hold 4 to 8 and this would be 9. A new title of the page
    // belongs before kTitleFirstSliders.
    kTitleEffects = kTitleFirstSliders + kSectionCount,
};

} // namespace

CFastAdjustWidget::CFastAdjustWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view)
    : CAdjustPanel(parent, host, view, kQuickPanel), m_pTitleGroup(new QButtonGroup(this))
{
    const SSection crop = addSection(kCropSection, EPlace::AboveSliders);
    const SSection enhance = addSection(kEnhanceSection, EPlace::AboveSliders);
    const SSection resize = addSection(kResizeSection, EPlace::BelowSliders);
    const SSection effects = addSection(kEffectsSection, EPlace::BelowSliders);
    // The sections keep a reference to the context, not a copy, so the object behind context() has
    // to live as long as they do.
    m_pCrop = new CCropSection(context(), crop);
    m_pEnhance = new CEnhanceSection(context(), enhance, kEnhanceSection.group);
    m_pResize = new CResizeSection(context(), resize);
    m_pEffects = new CQuickEffectsSection(context(), effects);
    // Hides the title only. The section still takes part in the title group and in resetInterface,
    // and getEffectParam still reads its choice.
    effects.title->hide();

    // After a crop the resize section takes the new working size as its start, so its Reset does
    // not lead back to a size from before the crop.
    connect(m_pCrop, &CCropSection::cropChanged, m_pResize, &CResizeSection::startFromWorkingSize);
    // Both objects live in the GUI thread, so makePermanent runs inside the emit, before the
    // resize step is added to the history.
    connect(m_pResize, &CResizeSection::resized, m_pCrop, &CCropSection::makePermanent);

    // Has to come before hideExplandWidget, which needs m_bodies filled and the histogram's title
    // checkable and in the group.
    creatTitleGroup({{kTitleCrop, crop}, {kTitleResize, resize}, {kTitleEnhance, enhance}, {kTitleEffects, effects}});
    hideExplandWidget();
}

// The map is taken by value, so the slider sections can be added to it without touching the
// caller's.
void CFastAdjustWidget::creatTitleGroup(QMap<int, SSection> sections)
{
    for (int index = 0; index < kSectionCount; ++index)
        sections[kTitleFirstSliders + index] = sliderSections()[index];
    // Button and body are stored under the same id; that is what lets a click find its body.
    for (const auto& [id, section] : sections.asKeyValueRange()) {
        m_pTitleGroup->addButton(section.title, id);
        m_bodies[id] = section.body;
    }
    histogramSection().title->setCheckable(true);
    m_pTitleGroup->addButton(histogramSection().title, kTitleHistogram);
    // idClicked is sent for clicks and not for setChecked, so hideExplandWidget can move the check
    // mark without coming back here.
    connect(m_pTitleGroup, &QButtonGroup::idClicked, this, &CFastAdjustWidget::onFastAdjustPushButton);
}

// Opens the section of the clicked title, or closes it if it was open. Clicking Crop while its
// body is shown gives opens == false, so everything is closed, the crop frame goes and the
// histogram's title is left checked.
void CFastAdjustWidget::onFastAdjustPushButton(int id)
{
    QWidget* body = m_bodies.value(id);
    // Has to be read before hideExplandWidget, after which every body is hidden. isHidden tells
    // whether the body itself was hidden, even while the page as a whole is not on screen.
    const bool opens = body && body->isHidden();
    hideExplandWidget();
    displayCutBox(opens && id == kTitleCrop);
    if (!opens)
        return;
    setMousePickerEnabled();
    // Refilled at each opening, so numbers typed earlier but not applied give way to the current
    // size.
    if (id == kTitleResize)
        m_pResize->initResizeEditValue();
    body->show();
    // hideExplandWidget has just moved the check mark to the histogram's title, so it is set again
    // for the section that opens.
    m_pTitleGroup->button(id)->setChecked(true);
    reveal(*body);
}

// On a low screen. The histogram stays in sight, since the sliders are set by it.
void CFastAdjustWidget::reveal(const QWidget& body)
{
    // Once for the column and once for the scroll area, whose bar has no range until the column has grown.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    QScrollBar& bar = *scrollArea()->verticalScrollBar();
    // The scroll position that puts the body's lower edge at the bottom of the viewport. With the
    // edge at 900 and a viewport 600 high that is 300, but a histogram body at y 120 limits it to
    // 120. For a body that fits, the result is negative and the bar holds it at its minimum.
    const int wanted = body.geometry().bottom() - scrollArea()->viewport()->height();
    bar.setValue(std::min(wanted, histogramSection().body->y()));
}

// The group is exclusive, so "no section is open" is the histogram's title being the checked one.
void CFastAdjustWidget::hideExplandWidget()
{
    histogramSection().title->setChecked(true);
    for (QWidget* body : std::as_const(m_bodies))
        body->hide();
}

void CFastAdjustWidget::initFastAdjustWidget()
{
    context().view.initCutParam();
    resetInterface();
    forgetEdits();
    histogram().setHistogramData(smallPreview());
    context().host.enabledUndo(false);
    context().host.enabledRedo(false);
    hideExplandWidget();
}

// The sections are null until the constructor's body has made them, so this must not be called
// earlier.
void CFastAdjustWidget::resetInterface()
{
    m_pEffects->resetInterface();
    m_pEnhance->resetInterface();
    m_pCrop->resetInterface();
    m_pResize->resetInterface();
    CAdjustPanel::resetInterface();
}

// followRotation is queued because the view still has the old angle during this call; run at once,
// it would find no turn and leave the boxes as they are.
void CFastAdjustWidget::setCutFrameBack()
{
    // hideExplandWidget closes whichever section is open, so it is called only for crop and
    // another open section stays open.
    if (!m_bodies[kTitleCrop]->isHidden())
        hideExplandWidget();
    // Closing the bodies does not remove the frame from the view, and displayCutBox may have shown
    // it without the section being open.
    displayCutBox(false);
    // The window calls this just before it turns the picture.
    QMetaObject::invokeMethod(m_pResize, &CResizeSection::followRotation, Qt::QueuedConnection);
}

void CFastAdjustWidget::displayCutBox(bool show)
{
    context().view.displayCutFrame(show);
}

void CFastAdjustWidget::setDoCutButtonEnabled(bool enabled)
{
    m_pCrop->setDoCutButtonEnabled(enabled);
}

// A picture of 1200 by 800 gives "1200x800 (Original)".
void CFastAdjustWidget::setOriginalSize(int width, int height)
{
    m_pCrop->setOriginalText(tr("%1x%2 (Original)").arg(width).arg(height));
}

// With the second entry chosen this yields effect 83, vignette 0 and frame 11.
void CFastAdjustWidget::getEffectParam(int& effect, int& vignette, int& frame) const
{
    effect = m_pEffects->effectId();
    vignette = 0;
    frame = m_pEffects->frameId();
}

// Relies on the checked title being that of the open section, which hideExplandWidget and
// onFastAdjustPushButton maintain together.
bool CFastAdjustWidget::getShowBlendWidget() const
{
    return m_pTitleGroup->checkedId() == kTitleEffects;
}
