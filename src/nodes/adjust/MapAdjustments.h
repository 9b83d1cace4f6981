#pragma once

#include "engine/node/PipelineNode.h"

namespace ZOR {

enum class EAdjustment {
    Aberration,
    Color,
    Exposure,
    Brightness,
    Contrast,
    Saturation,
    LensCorrection,
    LightDark,
    WhiteBlackPoint,
};

/// A node of the colour-map bracket that writes one or two slider values into the scene's map and touches no
/// pixel. What differs between the kinds is a row of the table in MapAdjustments.cpp.
class CMapAdjustment : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;

protected:
    static const SNodeDescription& descriptionOf(EAdjustment kind);
    EChain adjust(EAdjustment kind);

private:
    TProperty<int>* m_piFirstValue = nullptr;
    TProperty<int>* m_piSecondValue = nullptr; ///< null in the kinds with one value
};

template <EAdjustment Kind>
class TMapAdjustment : public CMapAdjustment
{
public:
    using CMapAdjustment::CMapAdjustment;

    static const SNodeDescription& description() { return descriptionOf(Kind); }

private:
    EChain step() override { return adjust(Kind); }
};

using CAlgorithmAberration = TMapAdjustment<EAdjustment::Aberration>;
using CAlgorithmColor = TMapAdjustment<EAdjustment::Color>;
using CAlgorithmExposure = TMapAdjustment<EAdjustment::Exposure>;
using CAlgorithmGlobalBrightness = TMapAdjustment<EAdjustment::Brightness>;
using CAlgorithmGlobalContrast = TMapAdjustment<EAdjustment::Contrast>;
using CAlgorithmGlobalSaturation = TMapAdjustment<EAdjustment::Saturation>;
using CAlgorithmLensCorrection = TMapAdjustment<EAdjustment::LensCorrection>;
using CAlgorithmLightDark = TMapAdjustment<EAdjustment::LightDark>;
using CAlgorithmWhiteBlackPoint = TMapAdjustment<EAdjustment::WhiteBlackPoint>;

using CAlgorithmAberrationFactory = TNodeFactory<CAlgorithmAberration>;
using CAlgorithmColorFactory = TNodeFactory<CAlgorithmColor>;
using CAlgorithmExposureFactory = TNodeFactory<CAlgorithmExposure>;
using CAlgorithmGlobalBrightnessFactory = TNodeFactory<CAlgorithmGlobalBrightness>;
using CAlgorithmGlobalContrastFactory = TNodeFactory<CAlgorithmGlobalContrast>;
using CAlgorithmGlobalSaturationFactory = TNodeFactory<CAlgorithmGlobalSaturation>;
using CAlgorithmLensCorrectionFactory = TNodeFactory<CAlgorithmLensCorrection>;
using CAlgorithmLightDarkFactory = TNodeFactory<CAlgorithmLightDark>;
using CAlgorithmWhiteBlackPointFactory = TNodeFactory<CAlgorithmWhiteBlackPoint>;

} // namespace ZOR
