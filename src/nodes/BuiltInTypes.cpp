#include "nodes/BuiltInTypes.h"

#include "engine/image/ImageEntity.h"

// Pictures in and out
#include "nodes/io/AlgorithmSave.h"
#include "nodes/io/ImageImporter.h"
#include "nodes/io/PreviewImporter.h"
#include "nodes/io/ROIMaker.h"
#include "nodes/io/Rotate.h"
#include "nodes/io/WidgetNotifier.h"

// Adjustments
#include "nodes/adjust/AlgorithmAutoWhiteBalance.h"
#include "nodes/adjust/AlgorithmCurve.h"
#include "nodes/adjust/AlgorithmGlobalBegin.h"
#include "nodes/adjust/AlgorithmGlobalConvertGray.h"
#include "nodes/adjust/AlgorithmGlobalEnd.h"
#include "nodes/adjust/AlgorithmImageBlend.h"
#include "nodes/adjust/AlgorithmImageEnhance.h"
#include "nodes/adjust/AlgorithmNoise.h"
#include "nodes/adjust/AlgorithmResize.h"
#include "nodes/adjust/AlgorithmSmoothAndSharp.h"
#include "nodes/adjust/MapAdjustments.h"

// HDR
#include "nodes/hdr/AlgorithmMerge.h"
#include "nodes/hdr/AlgorithmToneMapping.h"

// Creative
#include "nodes/creative/AlgorithmColorSplesh.h"
#include "nodes/creative/AlgorithmGlobalEffect.h"
#include "nodes/creative/AlgorithmGlobalFrame.h"
#include "nodes/creative/AlgorithmGlobalShift.h"
#include "nodes/creative/AlgorithmGlobalSplice.h"
#include "nodes/creative/AlgorithmGlobalVignet.h"

namespace ZOR {
namespace {

/// A row's place is its type id, so new kinds go at the end. Each row is `makeFactory<CRotateFactory>`.
constexpr FactoryMaker kBuiltInTypes[] = {
    // 4 ImageEntity
    makeFactory<CImageEntityFactory>,
    // 5 ImageImporter
    makeFactory<CImageImporterFactory>,
    // 6 WidgetNotifier
    makeFactory<CWidgetNotifierFactory>,
    // 7 AlgorithmGlobalConvertGray
    makeFactory<CAlgorithmGlobalConvertGrayFactory>,
    // 8 AlgorithmGlobalBrightness
    makeFactory<CAlgorithmGlobalBrightnessFactory>,
    // 9 ROIMaker
    makeFactory<CROIMakerFactory>,
    // 10 AlgorithmImageEnhance
    makeFactory<CAlgorithmImageEnhanceFactory>,
    // 11 AlgorithmToneMapping
    makeFactory<CAlgorithmToneMappingFactory>,
    // 12 AlgorithmMerge
    makeFactory<CAlgorithmMergeFactory>,
    // 13 AlgorithmGlobalContrast
    makeFactory<CAlgorithmGlobalContrastFactory>,
    // 14 AlgorithmGlobalSaturation
    makeFactory<CAlgorithmGlobalSaturationFactory>,
    // 15 AlgorithmColor
    makeFactory<CAlgorithmColorFactory>,
    // 16 AlgorithmAutoWhiteBalance
    makeFactory<CAlgorithmAutoWhiteBalanceFactory>,
    // 17 AlgorithmLensCorrection
    makeFactory<CAlgorithmLensCorrectionFactory>,
    // 18 AlgorithmImageBlend
    makeFactory<CAlgorithmImageBlendFactory>,
    // 19 AlgorithmAberration
    makeFactory<CAlgorithmAberrationFactory>,
    // 20 AlgorithmExposure
    makeFactory<CAlgorithmExposureFactory>,
    // 21 AlgorithmSmoothAndSharp
    makeFactory<CAlgorithmSmoothAndSharpFactory>,
    // 22 AlgorithmLightDark
    makeFactory<CAlgorithmLightDarkFactory>,
    // 23 AlgorithmWhiteBlackPoint
    makeFactory<CAlgorithmWhiteBlackPointFactory>,
    // 24 Rotate
    makeFactory<CRotateFactory>,
    // 25 AlgorithmCurve
    makeFactory<CAlgorithmCurveFactory>,
    // 26 AlgorithmGlobalBegin
    makeFactory<CAlgorithmGlobalBeginFactory>,
    // 27 AlgorithmGlobalEnd
    makeFactory<CAlgorithmGlobalEndFactory>,
    // 28 AlgorithmNoise
    makeFactory<CAlgorithmNoiseFactory>,
    // 29 AlgorithmSaveImage
    makeFactory<CAlgorithmSaveFactory>,
    // 30 AlgorithmResize
    makeFactory<CAlgorithmResizeFactory>,
    // 31 AlgorithmGlobalEffect
    makeFactory<CAlgorithmGlobalEffectFactory>,
    // 32 AlgorithmGlobalVignet
    makeFactory<CAlgorithmGlobalVignetFactory>,
    // 33 AlgorithmGlobalFrame
    makeFactory<CAlgorithmGlobalFrameFactory>,
    // 34 AlgorithmGlobalShift
    makeFactory<CAlgorithmGlobalShiftFactory>,
    // 35 AlgorithmSplice
    makeFactory<CAlgorithmGlobalSpliceFactory>,
    // 36 AlgorithmColorSplesh
    makeFactory<CAlgorithmColorSpleshFactory>,
    // 37 PreviewImporter
    makeFactory<CPreviewImporterFactory>,
};

} // namespace

std::span<const FactoryMaker> builtInTypes()
{
    return kBuiltInTypes;
}

} // namespace ZOR

ZOR::CBase* ZOR_CreateBase(const QString& configFile, const QMap<QString, QString>& options, const QString&)
{
    return new ZOR::CBase(configFile, options, ZOR::builtInTypes());
}

void ZOR_ReleaseBase(ZOR::CBase* base)
{
    delete base;
}
