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

// HDR

// Creative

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
    nullptr,
    // 8 AlgorithmGlobalBrightness
    nullptr,
    // 9 ROIMaker
    makeFactory<CROIMakerFactory>,
    // 10 AlgorithmImageEnhance
    nullptr,
    // 11 AlgorithmToneMapping
    nullptr,
    // 12 AlgorithmMerge
    nullptr,
    // 13 AlgorithmGlobalContrast
    nullptr,
    // 14 AlgorithmGlobalSaturation
    nullptr,
    // 15 AlgorithmColor
    nullptr,
    // 16 AlgorithmAutoWhiteBalance
    nullptr,
    // 17 AlgorithmLensCorrection
    nullptr,
    // 18 AlgorithmImageBlend
    nullptr,
    // 19 AlgorithmAberration
    nullptr,
    // 20 AlgorithmExposure
    nullptr,
    // 21 AlgorithmSmoothAndSharp
    nullptr,
    // 22 AlgorithmLightDark
    nullptr,
    // 23 AlgorithmWhiteBlackPoint
    nullptr,
    // 24 Rotate
    makeFactory<CRotateFactory>,
    // 25 AlgorithmCurve
    nullptr,
    // 26 AlgorithmGlobalBegin
    nullptr,
    // 27 AlgorithmGlobalEnd
    nullptr,
    // 28 AlgorithmNoise
    nullptr,
    // 29 AlgorithmSaveImage
    makeFactory<CAlgorithmSaveFactory>,
    // 30 AlgorithmResize
    nullptr,
    // 31 AlgorithmGlobalEffect
    nullptr,
    // 32 AlgorithmGlobalVignet
    nullptr,
    // 33 AlgorithmGlobalFrame
    nullptr,
    // 34 AlgorithmGlobalShift
    nullptr,
    // 35 AlgorithmSplice
    nullptr,
    // 36 AlgorithmColorSplesh
    nullptr,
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
