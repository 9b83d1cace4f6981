#pragma once

#include "client/ClientTypes.h"
#include "ui/adjust/Controls.h"

inline constexpr int kNoAlgorithm = -1;

/// One slider row on one panel: the pipeline's id for its value, and the object names of its parts.
struct SPanelRow
{
    int algorithm = kNoAlgorithm;
    const char* captionLabel = nullptr;
    const char* lowLabel = nullptr;
    const char* highLabel = nullptr;
    /// Where the slider does not have its usual name.
    const char* slider = nullptr;
};

/// One section on one panel: its "group" number, the object names of its parts and its title.
struct SPanelSection
{
    int group = 0;
    const char* titleButton = nullptr;
    const char* body = nullptr;
    /// Null for a section that has none.
    const char* resetButton = nullptr;
    /// What the title's pictures say, for screen readers.
    const char* words = nullptr;
    /// The title folded, under the pointer and unfolded; below the bundle's picture folder, without ".png".
    const char* folded = nullptr;
    const char* hover = nullptr;
    const char* unfolded = nullptr;
};

/// The small ways in which the panels behave differently. The defaults are the commonest choice.
struct SPanelRules
{
    /// The exposure box shows one decimal place instead of two.
    bool exposureInTenths = false;
    /// A box that loses the focus is mended only when empty, by its own undo. Otherwise any unfinished
    /// text gives way to the slider's value.
    bool mendsOnlyEmptyEdit = false;
    /// Only Return takes a typed number. Otherwise leaving the box does too.
    bool onlyReturnCommits = false;
    /// Releasing the mouse far from the handle moves the handle there, as pressing it does.
    bool releaseJumps = false;
    /// Moving the smoothing amount to 0 disables the radius. Otherwise only typing 0 or a reset does.
    bool radiusFollowsAmount = false;
    /// The midpoint is disabled while the vignette amount is 0.
    bool midpointFollowsAmount = false;
    /// The colour boxes keep a typed number, as the others do, instead of showing what it became.
    bool colorEditsKeepTypedText = false;
    /// A finished colour gesture is recorded only when it changed something.
    bool skipsUnchangedColor = false;
    /// Each row has a (hidden) number label.
    bool hasNumberLabels = false;
};

/// Everything that makes an adjustment panel this one and not another.
struct SPanelTable
{
    /// The panel's object name.
    const char* name = nullptr;
    ZOR::E_TOOL_PAGE page = ZOR::kPageBrowse;
    const char* scrollArea = "scrollArea";
    const char* content = "main";
    const char* curveLabel = "middle10";
    const char* curveReset = "reset5";
    /// Where the pictures at the ends of the sliders lie.
    const char* pictureFolder = "Algorightm/";

    TSectionTable<SPanelSection> sections{};
    TControlTable<SPanelRow> rows{};

    int curveAlgorithm = kNoAlgorithm;
    int colorPairAlgorithm = kNoAlgorithm;
    int autoWhiteBalanceAlgorithm = kNoAlgorithm;
    /// Renders the whole chain once.
    int runAlgorithm = kNoAlgorithm;
    int colorPairCmdId = ZOR::kCmdAdjust;

    SPanelRules rules{};
};

/// The sections as the quick and the fine panel name and number them.
inline constexpr TSectionTable<SPanelSection> kPhotoSections{
    {ESection::Basic,
     {2, "titleButton3", "widget_4", "reset3", "Basic", "Algorightm/bascadjust_unchecked",
      "Algorightm/bascadjust_hover", "Algorightm/bascadjust_checked"}},
    {ESection::Tone,
     {3, "titleButton4", "widget_7", "reset4", "Tone", "Algorightm/toneadjust_unchecked", "Algorightm/toneadjust_hover",
      "Algorightm/toneadjust_checked"}},
    {ESection::Color,
     {4, "titleButton5", "widget_8", "reset6", "Color", "Algorightm/color_unchecked", "Algorightm/color_hover",
      "Algorightm/color_checked"}},
    {ESection::Sharpness,
     {5, "titleButton6", "widget_9", "reset7", "Smooth and Sharpen", "Algorightm/smoothnessSharpening_unchecked",
      "Algorightm/smoothnessSharpening_hover", "Algorightm/smoothnessSharpening_checked"}},
    {ESection::Aberration,
     {6, "titleButton1", "widget_1", "reset1", "Chromatic Aberration", "Algorightm/chromaticAberration_unchecked",
      "Algorightm/chromaticAberration_hover", "Algorightm/chromaticAberration_checked"}},
    {ESection::Vignette,
     {7, "titleButton7", "widget_10", "reset8", "Vignette", "Algorightm/vignet_unchecked", "Algorightm/vignet_hover",
      "Algorightm/vignet_checked"}},
};
