/*
 * Pins down what saved projects depend on: the names and numbers of the node kinds, and the exact
 * bytes of a project file. One table feeds both tests. The first looks up the factory of each
 * kind, the second puts the kinds into a scene, saves it, loads it into another scene and saves
 * again.
 */
#include "engine/scene/BaseObjectFactory.h"
#include "support/nodes/NodeScene.h"

#include <gmock/gmock.h>

namespace ZOR {
namespace {

struct SKind
{
    const char* typeName;
    const char* displayName;
    // Not unique: 18, for one, belongs to brightness, automatic white balance and resizing alike.
    unsigned int objectType;
};

/// In the order of their type ids.
constexpr SKind kKinds[] = {
    {"Base", "", 0},
    {"Multi Selection", "Multi Objects", 1},
    {"Viewport", "View port", 12},
    {"Node", "Node", 13},
    {"ImageEntity", "Image Entity", 14},
    {"ImageImporter", "Image Importer", 15},
    {"WidgetNotifier", "Widget Notifier", 16},
    {"AlgorithmGlobalConvertGray", "AGConvertGray", 17},
    {"AlgorithmGlobalBrightness", "AGBrightness", 18},
    {"ROIMaker", "ROIMaker", 22},
    {"AlgorithmImageEnhance", "ImageEnhance", 27},
    {"AlgorithmToneMapping", "AGTOM", 26},
    {"AlgorithmMerge", "Merge", 29},
    {"AlgorithmGlobalContrast", "AGContrast", 30},
    {"AlgorithmGlobalSaturation", "AGSaturation", 31},
    {"AlgorithmColor", "AColor", 23},
    {"AlgorithmAutoWhiteBalance", "AAWhiteBalance", 18},
    {"AlgorithmLensCorrection", "AGLensCorrection", 38},
    {"AlgorithmImageBlend", "AGBlend", 32},
    {"AlgorithmAberration", "Aberration", 19},
    {"AlgorithmExposure", "AExposure", 33},
    {"AlgorithmSmoothAndSharp", "Smooth and Sharp", 20},
    {"AlgorithmLightDark", "ALightDark", 34},
    {"AlgorithmWhiteBlackPoint", "AWhiteBlackPoint", 35},
    {"Rotate", "AGRotate", 36},
    {"AlgorithmCurve", "ACurve", 37},
    {"AlgorithmGlobalBegin", "AGBegin", 39},
    {"AlgorithmGlobalEnd", "AGEnd", 40},
    {"AlgorithmNoise", "Noise", 28},
    {"AlgorithmSaveImage", "AGSave", 41},
    {"AlgorithmResize", "AGResize", 18},
    {"AlgorithmGlobalEffect", "AGEffect", 30},
    {"AlgorithmGlobalVignet", "AGVignet", 30},
    {"AlgorithmGlobalFrame", "AGFrame", 30},
    {"AlgorithmGlobalShift", "AGShift", 30},
    {"AlgorithmSplice", "AGSplice", 33},
    {"AlgorithmColorSplesh", "ASplesh", 33},
    {"PreviewImporter", "Preview Importer", 15},
};

TEST(BuiltInTypes, KeepTheirNamesAndNumbers)
{
    const test::CNodeScene engine;
    unsigned int typeId = 0;
    for (const SKind& kind : kKinds) {
        SCOPED_TRACE(kind.typeName);
        const CBaseObjectFactory* factory = engine.scene().getObjectFactory(kind.typeName);
        ASSERT_NE(factory, nullptr);
        // The type id is the row's position, from 0 for "Base". A kind inserted in the middle of
        // the table shifts the ids of all that follow.
        EXPECT_EQ(factory->getTypeID(), typeId++);
        EXPECT_EQ(factory->getTypeDisplayName(), kind.displayName);
        EXPECT_EQ(factory->getObjectType(), kind.objectType);
    }
}

TEST(BuiltInTypes, EveryKindLoadsAgainAsItWasSaved)
{
    test::CNodeScene first;
    first.load();
    for (const SKind& kind : kKinds) {
        // The multi selection is left out of the saved scene.
        if (kind.objectType != kMultiSelType)
            first.add(kind.typeName, QString("My ") + kind.typeName);
    }
    ASSERT_TRUE(first.scene().saveScene(false));
    const QString file = first.scene().getProjectOptions().projectFile();
    // Read before the second scene saves, because the final comparison reads the same path again.
    const QByteArray saved = test::contentsOf(file);

    test::CNodeScene second;
    ASSERT_EQ(second.scene().loadScene(file), 1);
    ASSERT_TRUE(second.scene().saveScene(false));

    // The bytes could agree even if loading had complained, so the log must be empty as well.
    EXPECT_THAT(second.log.messages(), testing::IsEmpty());
    EXPECT_EQ(test::contentsOf(file), saved);
}

} // namespace
} // namespace ZOR
