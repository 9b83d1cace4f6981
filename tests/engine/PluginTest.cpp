/*
 * Runs the engine's plugin handling from two sides: real shared libraries named in a configuration
 * file, and plugin objects handed over in memory. The Plugins fixture writes the configuration
 * into a temporary folder, and the library tests judge an engine by its printed lines or its log.
 * The later tests install a recording plugin directly, compare the calls it receives, and register
 * serializers on its behalf.
 */
#include "Probe.h"

#include "engine/plugin/Plugin.h"
#include "engine/project/BaseSerializer.h"

#include <QDir>

namespace ZOR {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// The path is relative to the current directory, so it differs from the full name by which the
// engine finds a loaded library.
QString library(const QString& name)
{
    return QDir::current().relativeFilePath(PLUGIN_FOLDER "/" + name);
}

QString fullName(const QString& name)
{
    return QDir::currentPath() + '/' + library(name);
}

class Plugins : public testing::Test
{
protected:
    // QMap hands out its entries sorted by key, so the file follows the slot names and not the
    // order written in a test.
    QString configuration(const QMap<QString, QString>& libraries) const
    {
        QString text = "[Plugins]\n";
        for (const auto& [key, name] : libraries.asKeyValueRange())
            text += key + '=' + library(name) + '\n';
        return folder.write("main.cfg", text.toUtf8());
    }

    /// What an engine prints from its creation to its end, without the lines that every engine prints.
    std::vector<std::string> lifeWith(const QMap<QString, QString>& libraries) const
    {
        testing::internal::CaptureStdout();
        {
            // The inner block ends the engine before the captured text is fetched; otherwise the
            // shutdown lines would be missing.
            const CBase engine(configuration(libraries), {});
        }
        std::vector<std::string> lines;
        for (const QString& line : QString::fromStdString(testing::internal::GetCapturedStdout()).split('\n')) {
            if (!line.isEmpty() && !line.startsWith("*-*-*"))
                lines.push_back(line.toStdString());
        }
        return lines;
    }

    static std::string loading(const QString& name) { return "Loading library " + fullName(name).toStdString(); }

    test::CTemporaryFolder folder;
};

TEST_F(Plugins, ALibraryAddsANodeKindThatAProjectCanUse)
{
    test::CProbeScene engine(configuration({{"Slot1", "sample_plugin"}}));

    ASSERT_EQ(
        engine.load(R"(<Object name="Host" typename="Greeter"><Property id="whom" type="7" value="you"/></Object>)"),
        1);
    EXPECT_THAT(engine.run("Host"), ElementsAre("Hello, you"));

    engine.log.clear();
    engine.base().unloadPlugin(library("sample_plugin"));
    EXPECT_THAT(engine.log.messages(), ElementsAre()) << "only the full name finds it";
    engine.base().unloadPlugin(fullName("sample_plugin"));
    EXPECT_THAT(engine.log.messages(), ElementsAre("stop"));
}

TEST_F(Plugins, ALibraryStartsOnceAndEndsWithTheEngine)
{
    // Slot2 names a library that is already loaded and adds no line. MySlot leaves no line either,
    // not even a refusal of the outdated library, so that key is not read as a slot.
    EXPECT_THAT(lifeWith({{"Slot1", "sample_plugin.so"}, {"Slot2", "sample_plugin.so"}, {"MySlot", "outdated_plugin"}}),
                ElementsAre(loading("sample_plugin.so"), "Installing plugin: Sample", "Plugin successfully installed",
                            "shutdown", "stop", "uninstall"));
}

TEST_F(Plugins, UnfitLibrariesAreRefusedOneByOne)
{
    // The three fail at different stages: no file, wrong version, no start function. The loading
    // line after a failure shows that one refusal does not stop the rest.
    EXPECT_THAT(lifeWith({{"Slot1", "missing"}, {"Slot2", "outdated_plugin"}, {"Slot3", "startless_plugin"}}),
                ElementsAre(loading("missing"), StartsWith("Could not load dynamic library "),
                            loading("outdated_plugin"),
                            "Not a plugin or incompatible version: expected v0.8.0 unstable (winter)",
                            loading("startless_plugin"),
                            "Cannot find symbol ZORStartPlugin in library " +
                                library("startless_plugin").toStdString() + "CBase::loadPlugin"));
}

struct SRecordingPlugin : IPlugin
{
    const QString& getName() const override { return name; }
    // The comma operator notes the call first and then returns the preset outcome.
    bool install() override { return calls << "install", installs; }
    bool initialise() override { return calls << "initialise", true; }
    void shutdown() override { calls << "shutdown"; }
    void uninstall() override { calls << "uninstall"; }

    QString name = "Late";
    bool installs = true;
    QStringList calls;
};

TEST_F(Plugins, ALatePluginIsInitialisedAtOnceUnlessItFailsToInstall)
{
    // The plugins are declared before the engine, so they are still alive while it is destroyed.
    SRecordingPlugin good;
    SRecordingPlugin bad;
    bad.installs = false;
    test::CTestEngine engine;

    for (IPlugin* plugin : {&good, &bad}) {
        engine.base().installPlugin(plugin);
        engine.base().uninstallPlugin(plugin);
    }

    EXPECT_THAT(good.calls, ElementsAre("install", "initialise", "shutdown", "uninstall"));
    // A failed install skips initialise, yet uninstallPlugin still makes both closing calls.
    EXPECT_THAT(bad.calls, ElementsAre("install", "shutdown", "uninstall"));
    EXPECT_THAT(engine.log.messages(ELogMessageLevel::Error), ElementsAre("Plugin installation failed"));
    EXPECT_FALSE(engine.scene().registerObjectFactory(&good, test::kProbeTypes[0](&engine.base())));
}

// Returns a preset result without doing any work, so a test decides how an import or export ends.
struct SSerializer : CBaseSerializer
{
    using CBaseSerializer::CBaseSerializer;
    int exportData(bool) override { return result; }
    int importData(const QString&, bool) override { return result; }

    int result = kSerializerDone;
};

TEST_F(Plugins, OnlyAnInstalledPluginRegistersSerializers)
{
    SRecordingPlugin plugin;
    test::CTestEngine engine;
    CObjectManager& scene = engine.scene();
    // stray is registered before its plugin is installed and twin reuses the name Reader; both are
    // turned away, which is why Reader is missing among the exporters.
    SSerializer stray(&engine.base(), "Stray", SERIALIZER_CAN_EXPORT);
    SSerializer reader(&engine.base(), "Reader", SERIALIZER_CAN_IMPORT);
    SSerializer both(&engine.base(), "Both", SERIALIZER_CAN_IMPORT | SERIALIZER_CAN_EXPORT);
    SSerializer twin(&engine.base(), "Reader", SERIALIZER_CAN_EXPORT);

    scene.registerSerializer(&plugin, &stray);
    engine.base().installPlugin(&plugin);
    for (SSerializer* serializer : {&reader, &both, &twin})
        scene.registerSerializer(&plugin, serializer);

    QStringList names;
    scene.getImportSerializerList(names);
    EXPECT_THAT(names, ElementsAre("Both", "Reader"));
    scene.getExportSerializerList(names);
    EXPECT_THAT(names, ElementsAre("Both"));
    // The refused stray used up no number: the second serializer accepted has id 1.
    EXPECT_EQ(both.getID(), 1);
    EXPECT_TRUE(scene.triggerExportSerializer("Both"));
    EXPECT_FALSE(scene.triggerExportSerializer("Reader"));
    EXPECT_TRUE(scene.triggerImportSerializer("Reader"));
    // A successful import leaves the scene in the loading state, while a failed one resets it to
    // no scene.
    EXPECT_EQ(scene.getLoadState(), kSceneLoading);
    reader.result = kSerializerFileError;
    EXPECT_FALSE(scene.triggerImportSerializer("Reader"));
    EXPECT_EQ(scene.getLoadState(), kNoScene);
}

} // namespace
} // namespace ZOR
