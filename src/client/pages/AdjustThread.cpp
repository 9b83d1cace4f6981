/*
 * Connects the colour, light, lens and sharpening commands of three pages to one set of nodes. The
 * constructor picks each command's id by page family and registers a step for it; steps that
 * change a value render again from m_begin, so that the whole bracket is redone and not just the
 * changed node. Before a render, the transform methods pass the placement of the view to the end
 * node and a scale to the sharpening node, which lets a reduced picture be sharpened in
 * proportion. The white balance is estimated in init and only reported later.
 */
#include "client/pages/AdjustThread.h"

#include "nodes/adjust/AlgorithmAutoWhiteBalance.h"
#include "nodes/adjust/AlgorithmCurve.h"
#include "nodes/adjust/AlgorithmGlobalEnd.h"
#include "nodes/adjust/AlgorithmSmoothAndSharp.h"

namespace ZOR {
namespace {

constexpr const char* kColorNode = "AlgorithmColor";
constexpr const char* kCurveNode = "AlgorithmGlobal_Curve";
constexpr const char* kLevelsNode = "AlgorithmGlobal_WhiteBlackPoint";
constexpr const char* kLightNode = "AlgorithmGlobal_LightDark";
constexpr const char* kLensNode = "Algorithm_LensCorrection";
constexpr const char* kFringeNode = "Algorithm_Aberration";
constexpr const char* kSharpenNode = "Algorithm_SmoonthSharp";
constexpr const char* kWhiteBalanceNode = "AlgorithmAuto_WhiteBalance";
constexpr const char* kTemperatureKey = "temp_value";
constexpr const char* kTintKey = "tint_value";

/// An adjustment's id in each family, none of which may lack.
struct SIds
{
    constexpr SIds(E_FAST_ALGORIGHTM_TYPE fast, E_POST_ALGORIGHTM_TYPE post, E_HDR_ALGORIGHTM_TYPE hdr)
        : inOrderOfFamily{fast, post, hdr}
    {}

    constexpr int operator[](size_t family) const { return inOrderOfFamily[family]; }

    // The order has to match EFamily, because the constructor casts the family to this index:
    // EFamily::Fine is 1 and so selects the kPost ids.
    std::array<int, 3> inOrderOfFamily;
};

struct SValueRow
{
    SIds ids;
    const char* node;
    const char* key;
};

// Each row ties one integer property to its three ids. Rows may name the same node, as shadows and
// highlights do, and an enable command for either id then switches both values on or off together.
constexpr SValueRow kValueRows[] = {
    {{kFastBrightness, kPostBrightness, kHdrBrightness}, "AlgorithmGlobal_Brightness", "brightness_value"},
    {{kFastContrast, kPostContrast, kHdrContrast}, "AlgorithmGlobal_Contrast", "contrast_value"},
    {{kFastSaturation, kPostSaturation, kHdrSaturation}, "AlgorithmGlobal_Saturation", "saturation_value"},
    {{kFastExposure, kPostExposure, kHdrExposure}, "AlgorithmGlobal_Exposure", "exposure_value"},
    {{kFastShadows, kPostShadows, kHdrShadows}, kLightNode, "dark_value"},
    {{kFastHighlights, kPostHighlights, kHdrHighlights}, kLightNode, "light_value"},
    {{kFastWhitePoint, kPostWhitePoint, kHdrWhitePoint}, kLevelsNode, "white_value"},
    {{kFastBlackPoint, kPostBlackPoint, kHdrBlackPoint}, kLevelsNode, "black_value"},
    {{kFastTemperature, kPostTemperature, kHdrTemperature}, kColorNode, kTemperatureKey},
    {{kFastTint, kPostTint, kHdrTint}, kColorNode, kTintKey},
    {{kFastSharpenAmount, kPostSharpenAmount, kHdrSharpenAmount}, kSharpenNode, "smoomthsp_amont_value"},
    {{kFastSharpenRadius, kPostSharpenRadius, kHdrSharpenRadius}, kSharpenNode, "smoomthsp_radius_value"},
    {{kFastSharpenThreshold, kPostSharpenThreshold, kHdrSharpenThreshold}, kSharpenNode, "smoomthsp_threshold_value"},
    {{kFastAberrationRed, kPostAberrationRed, kHdrAberrationRed}, kFringeNode, "aberration_red_value"},
    {{kFastAberrationBlue, kPostAberrationBlue, kHdrAberrationBlue}, kFringeNode, "aberration_blue_value"},
    {{kFastLensAmount, kPostLensAmount, kHdrLensAmount}, kLensNode, "amount_value"},
    {{kFastLensMidpoint, kPostLensMidpoint, kHdrLensMidpoint}, kLensNode, "midpoint_value"},
};

constexpr SIds kCurveIds{kFastCurve, kPostCurve, kHdrCurve};
constexpr SIds kPairIds{kFastTemperatureAndTint, kPostTemperatureAndTint, kHdrTemperatureAndTint};
constexpr SIds kWhiteBalanceIds{kFastAutoWhiteBalance, kPostAutoWhiteBalance, kHdrAutoWhiteBalance};
constexpr SIds kRunIds{kFastRun, kPostRun, kHdrRun};
constexpr SIds kRotateIds{kFastRotate, kPostRotate, kHdrRotate};

} // namespace

CAdjustThread::CAdjustThread(SPipelineLayout layout, EFamily family, bool bSmall)
    : CPipelineThread(std::move(layout), bSmall), m_family(family), m_begin(engine().object("AlgorithmGlobalBegin")),
      m_sharpen(engine().object<CAlgorithmSmoothAndSharp>(kSharpenNode))
{
    const auto column = static_cast<size_t>(family);
    for (const SValueRow& row : kValueRows) {
        // The same node is given twice: for the enable command to switch, and for the step to
        // write. The render entry is m_begin.
        CBaseObject& node = engine().object(row.node);
        define(row.ids[column], &node, valueStepOn(node, row.key, m_begin));
    }
    define(kCurveIds[column], &engine().object(kCurveNode), std::bind_front(&CAdjustThread::curveStep, this));
    define(kPairIds[column], &engine().object(kColorNode), std::bind_front(&CAdjustThread::pairStep, this));
    define(kWhiteBalanceIds[column], &engine().object(kWhiteBalanceNode),
           std::bind_front(&CAdjustThread::whiteBalanceStep, this));
    // Renders with the values stored so far. It serves values that were set while their node was
    // off, since those are stored without a render.
    define(kRunIds[column], &m_begin, [this](const SOperateParam&) { return renderFrom(m_begin); });
    // The empty step means that this id can be enabled or disabled, but fails when it is sent as a
    // command of its own.
    define(kRotateIds[column], &rotation(), {});
}

void CAdjustThread::init(CImageEntity& source)
{
    CPipelineThread::init(source);
    // Comes after the base class has shared the source. The small twin skips it, as
    // whiteBalanceStep reports from the full-size thread alone.
    if (!isSmall())
        engine().object(kWhiteBalanceNode).work(true);
}

void CAdjustThread::setSmoothScale(const CImageEntity& full, QSize opened)
{
    // Only the address is kept, so the entity must outlive its use in this thread.
    m_pFull = isSmall() && m_family != EFamily::Hdr ? &full : nullptr;
    m_sharpen.m_openedSize = {opened.width(), opened.height()};
}

void CAdjustThread::setApplyTransParam(const SViewport& view)
{
    const QRect place = placementOf(view, inputSize());
    CAlgorithmGlobalEnd::createTransformParam(place.x(), place.y(), place.width(), place.height());
    // Both reductions count: a view scale of 0.5 on an HDR copy at a quarter of the opened size
    // gives 0.125.
    m_sharpen.m_dScale = view.scaleIn(inputSize()) * reductionOf(inputSize());
}

void CAdjustThread::resetApplyTransParam(QSize whole)
{
    // A whole picture has no placement within a view, so the one from the last preview is cleared.
    CAlgorithmGlobalEnd::createTransformParam(0, 0, 0, 0);
    const int fullWidth = m_pFull ? m_pFull->getWidth() : 0;
    // A small twin 1000 pixels wide of a 4000 pixel picture gets 0.25. The width is read at each
    // call, and a width of zero falls through to reductionOf instead of dividing by it.
    m_sharpen.m_dScale =
        fullWidth > 0 ? double(engine().entity(kSourceName).getWidth()) / fullWidth : reductionOf(whole);
}

double CAdjustThread::reductionOf(QSize whole) const
{
    const cv::Size opened = m_sharpen.m_openedSize;
    // Outside the HDR family the factor is 1, also while no opened size is known. For a picture
    // opened at 6000x4000 and now 2000x3000 after a turn, the longer sides give 3000 / 6000 = 0.5,
    // where the widths would give a third.
    if (m_family != EFamily::Hdr || opened.empty())
        return 1;
    // These pages never crop or resize a picture, but an apply may have turned it.
    return double(std::max(whole.width(), whole.height())) / std::max(opened.width, opened.height);
}

CAdjustThread::StepOutcome CAdjustThread::curveStep(const SOperateParam& param)
{
    auto& curve = engine().object<CAlgorithmCurve>(kCurveNode);
    const auto store = [&] { curve.m_CurveValue = param.vecPoint; };
    // The comparison is made before store runs, so an unchanged curve is neither written nor
    // rendered again.
    return valueStep(curve, curve.getCurveValue() != param.vecPoint, store, m_begin);
}

CAdjustThread::StepOutcome CAdjustThread::pairStep(const SOperateParam& param)
{
    if (param.vecInt.size() < 2)
        return malformed();

    CBaseObject& color = engine().object(kColorNode);
    TProperty<int>& temperature = propertyOf<int>(color, kTemperatureKey);
    TProperty<int>& tint = propertyOf<int>(color, kTintKey);
    // Both values are written in one store, so moving the two sliders together costs one render
    // and never shows a half-changed colour.
    const auto store = [&] {
        temperature.set(param.vecInt[0]);
        tint.set(param.vecInt[1]);
    };
    return valueStep(color, temperature.get() != param.vecInt[0] || tint.get() != param.vecInt[1], store, m_begin);
}

CAdjustThread::StepOutcome CAdjustThread::whiteBalanceStep(const SOperateParam&)
{
    // A second estimate from the small twin would move the sliders twice.
    if (!isSmall()) {
        // Reads the numbers that init has left in the node; nothing is estimated here. They leave
        // as "temperature,tint" on their own channel, and the empty return means that no finished
        // result is emitted.
        const auto& estimate = engine().object<CAlgorithmAutoWhiteBalance>(kWhiteBalanceNode);
        report(QStringLiteral("%1,%2").arg(estimate.m_iTempValue).arg(estimate.m_iTintValue),
               static_cast<int>(ELogMessageLevel::Information), kWhiteBalanceChannel);
    }
    return {};
}

} // namespace ZOR
