#include "nodes/BuiltInTypes.h"

#include "engine/image/ImageEntity.h"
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
#include "nodes/creative/AlgorithmColorSplesh.h"
#include "nodes/creative/AlgorithmGlobalEffect.h"
#include "nodes/creative/AlgorithmGlobalFrame.h"
#include "nodes/creative/AlgorithmGlobalShift.h"
#include "nodes/creative/AlgorithmGlobalSplice.h"
#include "nodes/creative/AlgorithmGlobalVignet.h"
#include "nodes/hdr/AlgorithmMerge.h"
#include "nodes/hdr/AlgorithmToneMapping.h"
#include "nodes/io/AlgorithmSave.h"
#include "nodes/io/ImageImporter.h"
#include "nodes/io/PreviewImporter.h"
#include "nodes/io/ROIMaker.h"
#include "nodes/io/Rotate.h"
#include "nodes/io/WidgetNotifier.h"

namespace ZOR {
namespace {

/// A row's place fixes its type id (the engine's own four types come first), so new kinds go at the end.
constexpr FactoryMaker kBuiltInTypes[] = {
    makeFactory<CImageEntityFactory>,
    makeFactory<CImageImporterFactory>,
    makeFactory<CWidgetNotifierFactory>,
    makeFactory<CAlgorithmGlobalConvertGrayFactory>,
    makeFactory<CAlgorithmGlobalBrightnessFactory>,
    makeFactory<CROIMakerFactory>,
    makeFactory<CAlgorithmImageEnhanceFactory>,
    makeFactory<CAlgorithmToneMappingFactory>,
    makeFactory<CAlgorithmMergeFactory>,
    makeFactory<CAlgorithmGlobalContrastFactory>,
    makeFactory<CAlgorithmGlobalSaturationFactory>,
    makeFactory<CAlgorithmColorFactory>,
    makeFactory<CAlgorithmAutoWhiteBalanceFactory>,
    makeFactory<CAlgorithmLensCorrectionFactory>,
    makeFactory<CAlgorithmImageBlendFactory>,
    makeFactory<CAlgorithmAberrationFactory>,
    makeFactory<CAlgorithmExposureFactory>,
    makeFactory<CAlgorithmSmoothAndSharpFactory>,
    makeFactory<CAlgorithmLightDarkFactory>,
    makeFactory<CAlgorithmWhiteBlackPointFactory>,
    makeFactory<CRotateFactory>,
    makeFactory<CAlgorithmCurveFactory>,
    makeFactory<CAlgorithmGlobalBeginFactory>,
    makeFactory<CAlgorithmGlobalEndFactory>,
    makeFactory<CAlgorithmNoiseFactory>,
    makeFactory<CAlgorithmSaveFactory>,
    makeFactory<CAlgorithmResizeFactory>,
    makeFactory<CAlgorithmGlobalEffectFactory>,
    makeFactory<CAlgorithmGlobalVignetFactory>,
    makeFactory<CAlgorithmGlobalFrameFactory>,
    makeFactory<CAlgorithmGlobalShiftFactory>,
    makeFactory<CAlgorithmGlobalSpliceFactory>,
    makeFactory<CAlgorithmColorSpleshFactory>,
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
