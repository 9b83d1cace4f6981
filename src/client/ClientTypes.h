#pragma once

// The vocabulary that the window and the processing client share: pages, algorithms, command ids.

#include <array>

namespace ZOR {

/// The tool page that a request is made for. Every answer echoes it.
enum E_TOOL_PAGE : int {
    kPageBrowse = 0,
    kPageQuickAdjust = 1,
    kPageFineAdjust = 2,
    kPageDevelop = 3, ///< One RAW, Radiance or OpenEXR file. Shares its threads with kPageHdr.
    kPageHdr = 4,
    kPageEffects = 5,
    kPageTiltShift = 6,
    kPageColorSplash = 7, ///< Has no pipeline threads.
    kPageCollage = 8,     ///< Has no pipeline threads.
};

enum E_BROWSE_ALGORIGHTM_TYPE : int {
    kBrowsePreview = 0,
    kBrowseApply = 2,
    kBrowseFullScreen = 3,
    kBrowseSave = 4,
};

/// The algorithms of the quick-adjust page. The payload is one int unless a comment says otherwise.
enum E_FAST_ALGORIGHTM_TYPE : int {
    kFastEnhance = 0, ///< Strength 0..100.
    kFastEffect = 1,  ///< Ints {effect id, frame id}.
    kFastBlend = 2,   ///< 0 shows the whole effect, 100 none of it.
    kFastFrame = 3,
    kFastBrightness = 4,
    kFastContrast = 5,
    kFastSaturation = 6,
    kFastExposure = 7,
    kFastShadows = 8,
    kFastHighlights = 9,
    kFastWhitePoint = 10,
    kFastBlackPoint = 11,
    kFastCurve = 12, ///< Control points, then the size of the curve editor.
    kFastTemperature = 13,
    kFastTint = 14,
    kFastTemperatureAndTint = 15, ///< Ints {temperature, tint}.
    kFastAutoWhiteBalance = 16,   ///< Answered by pipelineInfo with "temperature,tint".
    kFastSharpenAmount = 17,
    kFastSharpenRadius = 18,
    kFastSharpenThreshold = 19,
    kFastAberrationRed = 20,
    kFastAberrationBlue = 21,
    kFastLensAmount = 22,
    kFastLensMidpoint = 23,
    kFastRotate = 24,
    kFastCrop = 25, ///< Doubles {x, y, width, height, view width, view height}.
    kFastPreview = 26,
    kFastApply = 27,
    kFastFullScreen = 28,
    kFastSave = 29,
    kFastEnable = 30,
    kFastRun = 31, ///< Renders once, after values were stored in disabled nodes.
    kFastCut = 32, ///< Crops the source again, after it was enhanced.
    kFastAfterResize = 33,
};

/// The algorithms of the fine-adjustment page; payloads as on the quick-adjust page.
enum E_POST_ALGORIGHTM_TYPE : int {
    kPostBrightness = 0,
    kPostContrast = 1,
    kPostSaturation = 2,
    kPostExposure = 3,
    kPostShadows = 4,
    kPostHighlights = 5,
    kPostWhitePoint = 6,
    kPostBlackPoint = 7,
    kPostCurve = 8,
    kPostTemperature = 9,
    kPostTint = 10,
    kPostTemperatureAndTint = 11,
    kPostAutoWhiteBalance = 12,
    kPostSharpenAmount = 13,
    kPostSharpenRadius = 14,
    kPostSharpenThreshold = 15,
    kPostAberrationRed = 16,
    kPostAberrationBlue = 17,
    kPostLensAmount = 18,
    kPostLensMidpoint = 19,
    kPostRotate = 20,
    kPostRun = 21,
    kPostPreview = 22,
    kPostEnable = 23,
    kPostApply = 24,
    kPostFullScreen = 25,
    kPostSave = 26,
};

/// The algorithms of the develop and HDR pages. The first fourteen index the tone-mapping block.
enum E_HDR_ALGORIGHTM_TYPE : int {
    kHdrToneMethod = 0, ///< An EToneMethod.
    kHdrBalancerStrength = 1,
    kHdrBalancerLocalLighting = 2,
    kHdrEnhancerStrength = 3,
    kHdrEnhancerFillLight = 4,
    kHdrCompressorStrength = 5,
    kHdrGtmStrength = 6,
    kHdrGtmCompress = 7,
    kHdrGtmDetails = 8,
    kHdrGtmSmooth = 9,
    kHdrGtmBrightness = 10,
    kHdrGtmContrast = 11,
    kHdrGtmSaturation = 12,
    kHdrGtmThickness = 13,
    kHdrBrightness = 16,
    kHdrContrast = 17,
    kHdrSaturation = 18,
    kHdrExposure = 19,
    kHdrShadows = 20,
    kHdrHighlights = 21,
    kHdrWhitePoint = 22,
    kHdrBlackPoint = 23,
    kHdrCurve = 24,
    kHdrSharpenAmount = 25,
    kHdrSharpenRadius = 26,
    kHdrSharpenThreshold = 27,
    kHdrAberrationRed = 28,
    kHdrAberrationBlue = 29,
    kHdrLensAmount = 30,
    kHdrLensMidpoint = 31,
    kHdrTemperature = 32,
    kHdrTint = 33,
    kHdrTemperatureAndTint = 34,
    kHdrAutoWhiteBalance = 35,
    kHdrRotate = 36,
    kHdrPreview = 37,
    kHdrRun = 38,
    kHdrEnable = 39,
    kHdrApply = 40,
    kHdrFullScreen = 41,
    kHdrSave = 42,
    kHdrRegion = 43, ///< Renders the last view again, after the source was tone-mapped anew.
};

enum E_EFFECT_ALGORIGHTM_TYPE : int {
    kEffectChoice = 0,   ///< Ints {effect id, frame id}.
    kEffectBlend = 1,    ///< 0 shows the whole effect, 100 none of it.
    kEffectVignette = 2, ///< Strength 0..100.
    kEffectFrame = 3,
    kEffectRotate = 4,
    kEffectPreview = 5,
    kEffectEnable = 6,
    kEffectApply = 7,
    kEffectFullScreen = 8,
    kEffectSave = 9,
};

enum E_APERTURE_ALGORIGHTM_TYPE : int {
    /// Ints, in pixels of the working picture: {kFocusCircle, strength, x, y, inner, outer radius}
    /// or {kFocusLine, strength, x1, y1, x2, y2, band, feather}.
    kApertureFocus = 0,
    kApertureRotate = 1,
    kAperturePreview = 2,
    kApertureEnable = 3,
    kApertureApply = 4,
    kApertureFullScreen = 5,
    kApertureSave = 6,
};

constexpr int kFocusCircle = 0;
constexpr int kFocusLine = 1;

/// The page whose threads carry out a family of algorithms.
constexpr E_TOOL_PAGE pairOf(E_FAST_ALGORIGHTM_TYPE)
{
    return kPageQuickAdjust;
}

constexpr E_TOOL_PAGE pairOf(E_POST_ALGORIGHTM_TYPE)
{
    return kPageFineAdjust;
}

constexpr E_TOOL_PAGE pairOf(E_HDR_ALGORIGHTM_TYPE)
{
    return kPageHdr;
}

constexpr E_TOOL_PAGE pairOf(E_EFFECT_ALGORIGHTM_TYPE)
{
    return kPageEffects;
}

constexpr E_TOOL_PAGE pairOf(E_APERTURE_ALGORIGHTM_TYPE)
{
    return kPageTiltShift;
}

template <class Family>
concept AlgorithmFamily = requires(Family algorithm)
{
    pairOf(algorithm);
};

/// Chosen by the caller and echoed in the answer, so that the window knows what it has received.
enum ECommandId : int {
    kCmdNone = -1,
    kCmdImport = -1,
    kCmdPreview = 0,     ///< The view's own requests for its visible region.
    kCmdRender = 1,      ///< A change whose answer is simply shown: enhancement, blend, vignette, undo.
    kCmdEffect = 2,      ///< The choice of an effect or a frame.
    kCmdToneMapping = 3, ///< The working picture may come back at another size.
    kCmdAdjust = 4,      ///< An adjustment slider, or the automatic white balance.
    kCmdApply = 6,
    kCmdTiltShift = 7,
    kCmdColorSplashImport = 8, ///< An import made for the colour-splash page.
    kCmdCrop = 9,
    kCmdFullScreen = 10,
    kCmdSave = 11,
    kCmdResize = 12,
    kCmdShare = 13, ///< A save for sharing: the file gets no metadata.
    kCmdMerge = 20, ///< The import of a bracketed set.
    kCmdFirstCollage = 100,
    kCmdLastCollage = 999,
    kCmdFirstHdrIcon = 1000, ///< Plus the index of the photo on the merge page.
};

/// Values for the bDropIfBusy arguments. A droppable command that is still waiting gives way to a
/// newer one of the same algorithm, and to nothing else, so the last value always arrives.
constexpr bool kDroppable = true;
constexpr bool kQueued = false;

enum EToneMethod : int {
    kToneNone = 0,
    kToneBalancer = 1,
    kToneEnhancer = 2,
    kToneCompressor = 3,
    kToneGtm = 4,
};

/// The tone-mapping method and its parameters, indexed by kHdrToneMethod to kHdrGtmThickness.
using ToneValues = std::array<int, kHdrGtmThickness + 1>;
constexpr ToneValues kDefaultToneValues{kToneNone, 58, 45, 42, 0, 58, 50, 100, 50, 0, 0, 0, 50, 50};

} // namespace ZOR
