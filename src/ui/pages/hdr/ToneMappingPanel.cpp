/*
 * Builds the tone-mapping part of the panel from constant tables and hands the finished controls
 * to a CToneMappingGroup, which does the sending. The constructor adds the section, then calls
 * createOperatorButtons() and createSubPanels() in that order, because the second looks up the
 * buttons that the first has made. enterPage() brings the panel to its starting state, and
 * remembers the first operator so that later changes can be told from it.
 */
#include "ui/pages/hdr/ToneMappingPanel.h"

#include "ui/adjust/CurveWidget.h"
#include "ui/adjust/Histogram.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/adjust/SliderRow.h"
#include "ui/common/PictureButton.h"

#include <QButtonGroup>
#include <QGridLayout>

using namespace ZOR;

namespace {

using enum EControl;

// One picture serves all three states, because the constructor makes this title uncheckable and
// keeps the body open.
constexpr SPanelSection kToneMappingSection{.group = CToneMappingGroup::kGroupNumber,
                                            .titleButton = "tonemappingBtn",
                                            .body = "tonemappingWidget",
                                            .resetButton = "tomappingReset",
                                            .words = "Tone Mapping",
                                            .folded = "Algorightm/TM_checked",
                                            .hover = "Algorightm/TM_checked",
                                            .unfolded = "Algorightm/TM_checked"};

// The number that opens each entry is its group, and it does not follow the order of the list:
// Color stands third but has group 6. Group 0 belongs to the tone-mapping section above.
constexpr TSectionTable<SPanelSection> kSections{
    {ESection::Basic,
     {1, "basicAdjustBtn", "basicWidget", "basicAdjustReset", "Basic", "Algorightm/bascadjust32_unchecked",
      "Algorightm/bascadjust32_hover", "Algorightm/bascadjust32_checked"}},
    {ESection::Tone,
     {2, "levelBtn", "levelWidget", "levelReset", "Tone", "Algorightm/toneadjust32_unchecked",
      "Algorightm/toneadjust32_hover", "Algorightm/toneadjust32_checked"}},
    {ESection::Color,
     {6, "colorBtn", "colorWidget", "colorReset", "Color", "Algorightm/color_32bit_default",
      "Algorightm/color_32bit_hover", "Algorightm/color_32bit_checked"}},
    {ESection::Sharpness,
     {4, "sharpnessBtn", "sharpnessWidget", "sharpnessReset", "Smooth and Sharpen",
      "Algorightm/smoothnessSharpening32_unchecked", "Algorightm/smoothnessSharpening32_hover",
      "Algorightm/smoothnessSharpening32_checked"}},
    {ESection::Aberration,
     {5, "aberrationBtn", "aberrationWidget", "aberrationReset", "Chromatic Aberration",
      "Algorightm/chromaticAberration32_unchecked", "Algorightm/chromaticAberration32_hover",
      "Algorightm/chromaticAberration32_checked"}},
    {ESection::Vignette,
     {7, "lensBtn", "lensWidget", "lensReset", "Vignette", "Algorightm/lens_32bit_default",
      "Algorightm/lens_32bit_hover", "Algorightm/lens_32bit_checked"}},
};

// Entries with two plain values give the algorithm and the caption label. Those that also name a
// slider replace the default slider name of SPanelRow. Red, Green and Blue have no algorithm in
// this table.
constexpr TControlTable<SPanelRow> kRows{
    {Brightness, {kHdrBrightness, "middle4"}},
    {Contrast, {kHdrContrast, "middle5"}},
    {Saturation, {kHdrSaturation, "middle6"}},
    {Exposure, {.algorithm = kHdrExposure, .captionLabel = "middle7_2", .slider = "exposureLevelSlider"}},
    {Shadows, {.algorithm = kHdrShadows, .captionLabel = "label_10", .slider = "shadowsLevelSlider"}},
    {Highlights, {.algorithm = kHdrHighlights, .captionLabel = "label_13", .slider = "hightlightsLevelSlider"}},
    {White, {.algorithm = kHdrWhitePoint, .captionLabel = "label_15", .slider = "whiteLevelSlider"}},
    {Black, {.algorithm = kHdrBlackPoint, .captionLabel = "label_18", .slider = "blackLevelSlider"}},
    {Temperature, {kHdrTemperature, "label"}},
    {Tint, {kHdrTint, "label_5"}},
    {Red, {kNoAlgorithm, "label_6"}},
    {Green, {kNoAlgorithm, "label_9"}},
    {Blue, {kNoAlgorithm, "label_11"}},
    {SmoothAmount, {.algorithm = kHdrSharpenAmount, .captionLabel = "label_4", .slider = "amountSharpSlider"}},
    {Radius, {.algorithm = kHdrSharpenRadius, .captionLabel = "label_8", .slider = "radiusSharpSlider"}},
    {Threshold, {kHdrSharpenThreshold}},
    {RedCyan, {kHdrAberrationRed, "label_54"}},
    {BlueYellow, {kHdrAberrationBlue, "label_57"}},
    {LensAmount, {kHdrLensAmount, "label_7"}},
    {LensMidpoint, {kHdrLensMidpoint, "label_16"}},
};

// One operator button. `pictures` is the beginning of a picture name, which
// createOperatorButtons() completes with the button's state. A null `subPanel` marks an operator
// without sliders, and `row` and `column` are the button's cell in the grid.
struct SOperator
{
    EToneMethod method;
    const char* button;
    const char* words;
    const char* pictures;
    const char* subPanel;
    int row;
    int column;
};

// Tone Mapping stands alone in the third row of the grid, so hiding its button leaves the other
// four as a square of two by two.
constexpr std::array kOperators{
    SOperator{kToneBalancer, "BalancerRadioButton", "Balancer", "Algorightm/radiobutton2_", "widget_5", 0, 0},
    SOperator{kToneEnhancer, "EnhancerRadioButton", "Enhancer", "Algorightm/radiobutton3_", "widget_2", 0, 1},
    SOperator{kToneCompressor, "CompressorRadioButton", "Compressor", "Algorightm/radiobutton1_", "widget_3", 1, 0},
    SOperator{kToneGtm, "mappingRadioButton", "Tone Mapping", "Algorightm/radiobutton1_", "widget_4", 2, 0},
    SOperator{kToneNone, "NoneRadioButton", "None", "Algorightm/radiobutton4_", nullptr, 1, 1},
};

// One slider of an operator. `index` is the place of its default in kDefaultToneValues and, except
// for kToneGtm, also the algorithm that the row sends. An entry that stops after the caption label
// gets a plain percent scale and the strength pictures.
struct SOperatorValue
{
    EToneMethod method;
    E_HDR_ALGORIGHTM_TYPE index;
    const char* name;
    const char* caption;
    const char* captionLabel;
    SValueScale scale = kPercent;
    const char* lowPicture = "tm_strenthsub.png";
    const char* highPicture = "tm_strenthadd.png";
};

// Rows appear in a sub-panel in the order of this list. Each method used here needs a sub-panel
// name in kOperators, because createSubPanels() looks it up with at(), which throws when there is
// none.
constexpr std::array<SOperatorValue, 13> kOperatorValues{{
    {kToneBalancer, kHdrBalancerStrength, "ltbStrenth", "Strength", "middle11"},
    {kToneBalancer, kHdrBalancerLocalLighting, "ltbLight", "Local Lighting", "middle12_2", kPercent,
     "tm_brightnesssub.png", "tm_brightnessadd.png"},
    {kToneEnhancer, kHdrEnhancerStrength, "lteStrenth", "Strength", "middle13_2"},
    {kToneEnhancer, kHdrEnhancerFillLight, "lteLight", "Fill Light", "middle14_2", kPercent, "tm_brightnesssub.png",
     "tm_brightnessadd.png"},
    {kToneCompressor, kHdrCompressorStrength, "ltcStrenth", "Strength", "middle15_18"},
    {kToneGtm, kHdrGtmStrength, "gtmStrength", "Strength", "middle15_10"},
    {kToneGtm, kHdrGtmCompress, "gtmComp", "Compression", "middle15_11"},
    {kToneGtm, kHdrGtmDetails, "gtmDetails", "Details", "middle15_12"},
    {kToneGtm, kHdrGtmSmooth, "gtmSmooth", "Smooth", "middle15_13"},
    {kToneGtm, kHdrGtmBrightness, "gtmBright", "Bright", "middle15_14", kSignedPercent},
    {kToneGtm, kHdrGtmContrast, "gtmContrast", "Contrast", "middle15_15", kSignedPercent},
    {kToneGtm, kHdrGtmSaturation, "gtmSaturate", "Saturate", "middle15_16", kSignedPercent},
    {kToneGtm, kHdrGtmThickness, "gtmThickness", "Thickness", "middle15_17"},
}};

/// The fourth operator is never offered, so its rows send nothing.
CSliderRow* createRow(const SOperatorValue& value, const SPanelTable& table, QWidget* parent)
{
    SControlSpec spec{value.name, value.caption, value.scale, value.lowPicture, value.highPicture};
    // Entries share the scales kPercent and kSignedPercent, so each row's own default is written
    // into its copy of the scale.
    spec.scale.defaultValue = kDefaultToneValues[value.index];
    const int algorithm = value.method == kToneGtm ? kNoAlgorithm : value.index;
    return new CSliderRow(spec, {algorithm, value.captionLabel}, table, parent);
}

} // namespace

SPanelTable CToneMappingPanel::tableFor(const char* name, E_TOOL_PAGE page, const char* scrollArea)
{
    // Only the object name, the page and the scroll area vary. The rest is common to the panels
    // built on this class.
    return {.name = name,
            .page = page,
            .scrollArea = scrollArea,
            .content = "widget",
            .curveLabel = "middle10_2",
            .curveReset = "curveReset",
            .sections = kSections,
            .rows = kRows,
            .curveAlgorithm = kHdrCurve,
            .colorPairAlgorithm = kHdrTemperatureAndTint,
            .autoWhiteBalanceAlgorithm = kHdrAutoWhiteBalance,
            .runAlgorithm = kHdrRun};
}

CToneMappingPanel::CToneMappingPanel(QWidget* parent, IShellHost* host, CRenderViewWidget* view,
                                     const SPanelTable& table, CToneMappingGroup::EResetEnabling resetEnabling)
    : CAdjustPanel(parent, host, view, table)
{
    const SSection operators = addSection(kToneMappingSection, EPlace::AboveSliders);
    // This section cannot be folded. Its title therefore takes no checked state, and the body is
    // shown below without waiting for a toggle.
    operators.title->setCheckable(false);
    // Index 0 puts the buttons above whatever the section's layout already holds, while
    // createSubPanels() appends its sliders at the end.
    operators.layout->insertWidget(0, createOperatorButtons(operators.body));
    createSubPanels(operators);
    operators.body->show();
    m_controls.reset = operators.reset;
    // The group keeps its own copy of m_controls, so the buttons, sub-panels, rows and reset
    // button must all be filled in by now. A control added to m_controls later would not reach it.
    m_pToneMapping = new CToneMappingGroup(context(), m_controls, resetEnabling, this);

    curve().setCurveEnabled(true);
    foldFreely();
    // The title's new state is handed straight on: true when a section opens, false when it folds.
    for (const SSection& each : sliderSections())
        connect(each.title, &QPushButton::toggled, this, &CAdjustPanel::setMousePickerEnabled);
}

QWidget* CToneMappingPanel::createOperatorButtons(QWidget* parent)
{
    auto* box = panel::named<QWidget>("widget_11", parent);
    auto* grid = new QGridLayout(box);
    grid->setContentsMargins(panel::kSideMargin, 6, panel::kSideMargin, 0);
    grid->setSpacing(5);

    // A QButtonGroup is exclusive by default, so checking one operator unchecks the one before.
    // The methods serve as ids, which lets a button be found by its operator.
    m_controls.buttons = new QButtonGroup(this);
    for (const SOperator& each : kOperators) {
        auto* button = new CPictureButton(box, each.button, panel::translated(each.words),
                                          SButtonPictures::of(each.pictures, {"unchecked", "hover", "checked"}));
        button->setCheckable(true);
        button->setProperty("type", static_cast<int>(each.method));
        grid->addWidget(button, each.row, each.column);
        m_controls.buttons->addButton(button, each.method);
    }
    // The button is hidden but stays in the group, because createSubPanels() looks up the button
    // of each operator that has sliders, this one included.
    m_controls.buttons->button(kToneGtm)->hide();
    return box;
}

void CToneMappingPanel::createSubPanels(const SSection& section)
{
    for (const SOperator& each : kOperators) {
        // None has no sub-panel. When it is chosen, no owner in showMethod() matches, and the
        // sub-panels of the other operators are all hidden.
        if (!each.subPanel)
            continue;
        auto* subPanel = panel::named<QWidget>(each.subPanel, section.body);
        auto* column = new QVBoxLayout(subPanel);
        // Without margins of its own and with the section's spacing, a sub-panel sets its rows as
        // if they stood directly in the section.
        column->setContentsMargins({});
        column->setSpacing(section.layout->spacing());
        section.layout->addWidget(subPanel);
        panel::setWidgetProperty(m_controls.buttons->button(each.method), "widget", subPanel);
        m_controls.subPanels[each.method] = subPanel;
    }
    // This needs a loop of its own after the sub-panels exist, since each row is created as a
    // child of its operator's sub-panel.
    for (const SOperatorValue& value : kOperatorValues) {
        QWidget* subPanel = m_controls.subPanels.at(value.method);
        CSliderRow* row = createRow(value, context().table, subPanel);
        subPanel->layout()->addWidget(row);
        // A row without an algorithm stays out of the group, so sendAll() never uses it as an
        // index into the tone values.
        if (row->algorithm() != kNoAlgorithm)
            m_controls.rows.push_back(row);
    }
}

void CToneMappingPanel::enterPage(EToneMethod first)
{
    // isToneMappingChanged() compares with this. A page entered on None counts as changed once
    // Balancer is chosen, even with each slider at its default.
    m_firstMethod = first;
    histogram().setHistogramData({});
    resetInterface();
    m_pToneMapping->resetInterface();
    m_controls.buttons->button(kToneNone)->setVisible(first == kToneNone);
    // This sets the controls without a click, so entering the page asks for no picture and the
    // caller decides when to send one.
    m_pToneMapping->showMethod(first);
    // An open title emits toggled() here, which also passes false to the mouse picker. A title
    // that is already folded emits nothing.
    for (const SSection& each : sliderSections())
        each.title->setChecked(false);
    // Comes last, so the page starts with an empty history whatever the steps above have done.
    forgetEdits();
}
