#include "Target.h"
#include "engine/ShellSystem.h"
#include "engine/console/Console.h"
#include "engine/project/BaseSerializer.h"
#include "engine/scene/BaseObjectFactory.h"
#include "engine/scene/ObjectManager.h"
#include "nodes/BuiltInTypes.h"
#include "nodes/io/AlgorithmSave.h"
#include "platform/Assert.h"
#include "support/Files.h"

#include <QFile>
#include <QSettings>

using namespace ZOR;

namespace {

/// Without the save node, so that no project can have a file written.
std::span<const FactoryMaker> harmlessTypes()
{
    static const std::vector<FactoryMaker> types = [] {
        std::vector<FactoryMaker> all(builtInTypes().begin(), builtInTypes().end());
        SOLVANE_ASSERT(std::erase(all, makeFactory<CAlgorithmSaveFactory>) == 1);
        return all;
    }();
    return types;
}

struct SEngine
{
    SEngine() : base(std::make_unique<CBase>("none.cfg", QMap<QString, QString>{{kSilentOption, {}}}, harmlessTypes()))
    {
        shell = std::make_unique<CDummyShellSystem>(base.get());
        base->initialise(shell.get());
    }

    CObjectManager& scene() const { return *base->m_pObjectMgr; }

    std::unique_ptr<CShellSystem> shell;
    std::unique_ptr<CBase> base;
};

void loadProject(const QByteArray& input)
{
    // One engine for all inputs: making one takes far longer than reading a project.
    static const SEngine engine;
    CObjectManager& scene = engine.scene();
    const QString path = fuzz::write("project.zor", input);
    if (scene.loadScene(path) == kSerializerDone && scene.saveScene(false))
        SOLVANE_ASSERT(scene.loadScene(path) == kSerializerDone);
    scene.terminateScene();
    scene.getProjectOptions() = {};
}

constexpr auto kProject = R"(<ZOR_PROJECT version="1"><Project><LayerCount value="2"/>
<ResourceDirectories><Directory type="Zip" value="..\a"/></ResourceDirectories>
<ObjectDirectories><Node value="n"/></ObjectDirectories><Layers><Layer id="1" name="l" visible="0"/></Layers>
<Parameter name="object_count" type="2" value="3"/></Project>
<Object name="A" typename="ImageEntity" object_id="7"><Property id="width" type="2" value="4"/></Object>
<Object name="B" typename="Node" parentnode="A"><CustomProperties>
<Property id="size" type="8" value="4,3" fields="W;H" options="square;1,1;"/></CustomProperties></Object>
</ZOR_PROJECT>)";

/// The seed above, and for each type a project that names all its properties.
QByteArrayList projectSeeds()
{
    QByteArrayList seeds{kProject};
    for (const FactoryMaker makeType : harmlessTypes()) {
        const SEngine engine;
        const QString path = fuzz::write("project.zor", "<ZOR_PROJECT/>");
        engine.scene().loadScene(path);
        for (const QString& type : {QString("ImageEntity"), makeType(engine.base.get())->getTypeName()}) {
            PropertyMap properties{{"name", type}, {"source_name", "ImageEntity"}};
            engine.scene().createObject(nullptr, type, properties);
        }
        SOLVANE_ASSERT(engine.scene().saveScene(false));
        seeds << test::contentsOf(path).simplified();
    }
    return seeds;
}

/// Plug-ins are looked for from the current folder, which is empty: only a path could lead to a library.
bool namesAPluginByPath(const QString& config)
{
    const QSettings settings(config, QSettings::IniFormat);
    return std::ranges::any_of(settings.allKeys(), [&](const QString& key) {
        return key.startsWith("Plugins") && settings.value(key).toString().contains('/');
    });
}

void readConfiguration(const QByteArray& input)
{
    // Qt remembers the contents of a settings file by its name.
    static int count = 0;
    const QString path = fuzz::write(QString("engine%1.cfg").arg(++count), input);
    if (!namesAPluginByPath(path)) {
        const CBase engine(path, {{kSilentOption, {}}});
        engine.getConfigValue("Project", "PipelineFile").toString();
        engine.getConfigValue("ZOR", "Console").toBool();
    }
    QFile::remove(path);
}

/// The console knows only its own two commands, which do nothing but log.
void runConsoleLine(const QByteArray& input)
{
    CBase engine("none.cfg", {{kSilentOption, {}}});
    const QString line = QString::fromUtf8(input);
    QStringList completions;
    engine.m_pConsole->exec(line);
    engine.m_pConsole->intelligentCommand(line, &completions);
}

QByteArrayList configurationSeeds()
{
    return {"[Project]\nPipelineFile=a.zor\n[ZOR]\nConsole=true\n[Plugins]\nSlot1=none\nSlot2=\"b.so\", c\n"};
}

QByteArrayList consoleSeeds()
{
    return {"help", R"(loglevel dropped -x 1 -2 "a b" - -y "" "open)"};
}

const fuzz::CRegistration kProjects("project", {loadProject, projectSeeds});
const fuzz::CRegistration kConfigurations("engine-config", {readConfiguration, configurationSeeds});
const fuzz::CRegistration kConsoleLines("console", {runConsoleLine, consoleSeeds});

} // namespace
