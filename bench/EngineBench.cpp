/*
 * Times the whole life of an engine: create it, load a project of 25 objects, release it. The
 * project and the configuration that points to it are written once, before the loop, and each pass
 * reads the path back from the configuration.
 */
#include "bench/support/Budget.h"
#include "nodes/BuiltInTypes.h"
#include "support/engine/TestEngine.h"

namespace {

constexpr int kEntities = 5;
constexpr int kNodes = 20;

/// Shaped like a tool page's pipeline: a few entities, and a bracket of adjustments between two of them.
QByteArray pipelineProject()
{
    QString text = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<ZOR_PROJECT version=\"1\">\n";
    for (int i = 0; i < kEntities; ++i) {
        text += QString(R"(<Object name="Entity%1" typename="ImageEntity">
            <Property id="width" type="2" value="512"/><Property id="height" type="2" value="340"/></Object>)")
                    .arg(i);
    }
    for (int i = 0; i < kNodes; ++i) {
        text += QString(R"(<Object name="Node%1" typename="%2" parentnode="Node0">
            <Property id="source_name" type="7" value="Entity0"/><Property id="target_name" type="7" value="Entity1"/>
            <Property id="enable_work" type="12" value="1"/></Object>)")
                    .arg(i)
                    .arg(i == 0 ? "AlgorithmGlobalBegin" : "AlgorithmExposure");
    }
    return (text + "</ZOR_PROJECT>\n").toUtf8();
}

void createLoadAndRelease(benchmark::State& state)
{
    const test::CTemporaryFolder folder;
    const QString project = folder.write("pipeline.zor", pipelineProject());
    const QString config = folder.write("main.cfg", "[Project]\nPipelineFile=" + project.toUtf8());
    const test::CSilentOutput silence;

    for (auto _ : state) {
        ZOR::CBase* engine = ZOR_CreateBase(config);
        // Leaves scope at the end of the pass, after the engine that was given its address has
        // been released.
        ZOR::CDummyShellSystem shell(engine);
        engine->initialise(&shell);
        engine->m_pObjectMgr->loadScene(engine->getConfigValue("Project", "PipelineFile").toString());
        // The viewport is the one more.
        const bool isWhole = engine->m_pObjectMgr->getAllObjects().size() == kEntities + kNodes + 1;
        ZOR_ReleaseBase(engine);
        if (!isWhole) {
            state.SkipWithError("The project did not load whole");
            break;
        }
    }
}

const bench::CCase kLifeOfAnEngine("engine/create, load 25 objects, release", {{0.25, bench::kPass}},
                                   createLoadAndRelease);

} // namespace
