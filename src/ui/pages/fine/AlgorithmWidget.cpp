/*
 * Describes the page to the shared adjustment panel in two constant tables, then adds what this
 * page alone needs. Opening a picture enables the controls, folds the sections to their starting
 * state, resets the values and only then clears the edit history. Edits reach markChanged, whose
 * flag tells resetAllDeal whether there is anything to put back. The two parameter getters walk
 * the rows in EControl order, so a caller reads the values by position.
 */
#include "ui/pages/fine/AlgorithmWidget.h"

#include "ui/adjust/CurveWidget.h"
#include "ui/adjust/Histogram.h"
#include "ui/adjust/SliderRow.h"
#include "ui/adjust/ToneGroup.h"
#include "ui/common/ShellHost.h"

#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>
#include <QSlider>

namespace {

using namespace ZOR;
using enum EControl;

// Gives each control its algorithm and the names for its row. Rows with a single name leave the
// rest of SPanelRow at its defaults. Red, Green and Blue carry kNoAlgorithm, so no algorithm of
// their own is tied to those sliders.
constexpr TControlTable<SPanelRow> kRows{
    {Brightness, {kPostBrightness, "middle4", "label_12", "label_2"}},
    {Contrast, {kPostContrast, "middle5", "label_19", "label_17"}},
    {Saturation, {kPostSaturation, "middle6", "label_22", "label_21"}},
    {Exposure, {kPostExposure, "middle7", "label_23", "label_24"}},
    {Shadows, {kPostShadows, "label_9", "label_29", "label_30"}},
    {Highlights, {kPostHighlights, "label_11", "label_31", "label_32"}},
    {White, {kPostWhitePoint, "label_14", "label_26", "label_25"}},
    {Black, {kPostBlackPoint, "label_16", "label_28", "label_27"}},
    {Temperature, {kPostTemperature, "label"}},
    {Tint, {kPostTint, "label_4"}},
    {Red, {kNoAlgorithm, "label_6"}},
    {Green, {kNoAlgorithm, "label_8"}},
    {Blue, {kNoAlgorithm, "label_10"}},
    {SmoothAmount, {kPostSharpenAmount, "label_3", "label_33", "label_34"}},
    {Radius, {kPostSharpenRadius, "label_7", "label_36", "label_35"}},
    {Threshold, {kPostSharpenThreshold, "label_13"}},
    {RedCyan, {kPostAberrationRed, "label_18", "label_38", "label_37"}},
    {BlueYellow, {kPostAberrationBlue, "label_20", "label_39", "label_40"}},
    {LensAmount, {kPostLensAmount, "label_5", "label_42", "label_43"}},
    {LensMidpoint, {kPostLensMidpoint, "label_15", "label_44", "label_45"}},
};

// Temperature and Tint have algorithms of their own in kRows and share a further one here as a
// pair. Rules that are not named keep the default of their type.
constexpr SPanelTable kFinePanel{
    .name = "AlgorithmWidget",
    .page = kPageFineAdjust,
    .sections = kPhotoSections,
    .rows = kRows,
    .curveAlgorithm = kPostCurve,
    .colorPairAlgorithm = kPostTemperatureAndTint,
    .autoWhiteBalanceAlgorithm = kPostAutoWhiteBalance,
    .runAlgorithm = kPostRun,
    .colorPairCmdId = kCmdRender,
    .rules = {.exposureInTenths = true,
              .mendsOnlyEmptyEdit = true,
              .releaseJumps = true,
              .midpointFollowsAmount = true,
              .colorEditsKeepTypedText = true,
              .skipsUnchangedColor = true,
              .hasNumberLabels = true},
};

} // namespace

CAlgorithmWidget::CAlgorithmWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view)
    : CAdjustPanel(parent, host, view, kFinePanel)
{
    foldFreely();
    setAlgorithmWidgetEnable(false);
}

void CAlgorithmWidget::openLDRWorkflow()
{
    setAlgorithmWidgetEnable(true);
    // Exactly one section ends up checked: the addresses are compared, so the test is true for
    // Basic alone. The others have to be unchecked one by one, because the sections fold
    // independently.
    for (const SSection& each : sliderSections())
        each.title->setChecked(&each == &section(ESection::Basic));
    scrollArea()->verticalScrollBar()->setValue(0);
    resetInterface();
    // Comes after resetInterface, so that the history and the changed mark are cleared once the
    // controls are back at their defaults.
    resetOtherParams();
    originalComparison();
}

void CAlgorithmWidget::setAlgorithmWidgetEnable(bool enable)
{
    content()->setEnabled(enable);
    // The curve has its own switch, which has to follow that of the content.
    curve().setCurveEnabled(enable);
}

void CAlgorithmWidget::resetAllDeal()
{
    // Reads and clears the flag in one step. Without a change since the last reset the sliders are
    // left alone and no wait message appears, but the history is still emptied below.
    if (std::exchange(m_bChangedSinceReset, false)) {
        resetInterface();
        context().host.showWaitMsg(kCmdRender);
    }
    resetOtherParams();
}

void CAlgorithmWidget::resetOtherParams()
{
    forgetEdits();
    clearImageParamChanged();
    context().host.enabledUndo(false);
    context().host.enabledRedo(false);
}

void CAlgorithmWidget::markChanged()
{
    // Kept apart from the mark that clearImageParamChanged clears, since resetOtherParams also
    // runs without a full reset.
    m_bChangedSinceReset = true;
    CAdjustPanel::markChanged();
}

void CAlgorithmWidget::onUpdateBackgroundImg(int cmdId, const QImage& image)
{
    // Works once for each request: the first image to arrive is kept, whatever its cmdId, and
    // later ones pass through to the base class only.
    if (std::exchange(m_bRecordFirstSmallImage, false))
        m_firstSmallImage = image;
    CAdjustPanel::onUpdateBackgroundImg(cmdId, image);
}

void CAlgorithmWidget::originalComparison(bool)
{
    histogram().setHistogramData(smallPreview());
}

void CAlgorithmWidget::insertPrecisionModeSwitch()
{
    context().history.add({.undo = [] {}, .redo = [] {}});
}

void CAlgorithmWidget::getPostProcessAlgorithmParams(QList<int>& values, QPolygon& curvePoints,
                                                     QList<bool>& enabled) const
{
    values.clear();
    enabled.clear();
    // Relies on EControl running from 0 to kControlCount - 1 without gaps.
    for (int index = 0; index < kControlCount; ++index) {
        const CSliderRow& each = row(static_cast<EControl>(index));
        values << each.value();
        // Asks whether the slider would be enabled if the content were. Disabling the whole page
        // therefore does not turn every entry false; only a slider switched off below the content
        // does.
        enabled << each.slider()->isEnabledTo(content());
    }
    curvePoints = toneGroup().curveMessage();
}

void CAlgorithmWidget::getMainAlgorithmParams(int group, QList<int>& values) const
{
    values.clear();
    for (int index = 0; index < kControlCount; ++index) {
        const CSliderRow& each = row(static_cast<EControl>(index));
        // A slider without this property reads as 0, and so counts as a member of group 0.
        if (each.slider()->property("group").toInt() == group)
            values << each.value();
    }
}
