#include "nodes/io/WidgetNotifier.h"

#include "support/nodes/NodeScene.h"

#include <gtest/gtest.h>

namespace ZOR {
namespace {

struct SListeningShell : CDummyShellSystem
{
    using CDummyShellSystem::CDummyShellSystem;
    void updateWidget(const QString& name, int flag) override { calls << name + '=' + QString::number(flag); }
    QStringList calls;
};

TEST(WidgetNotifier, TellsTheHostBeforeTheObjectsAfterItRun)
{
    const test::CSilentOutput silence;
    SListeningShell shell(nullptr);
    CBase engine({}, {}, builtInTypes());
    engine.initialise(&shell);
    const test::CTemporaryFolder folder;
    engine.m_pObjectMgr->loadScene(folder.write("project.zor", R"(<ZOR_PROJECT>
        <Object name="First" typename="WidgetNotifier"><Property id="entity_name" type="7" value="A"/></Object>
        <Object name="Second" typename="WidgetNotifier" parentnode="First"/></ZOR_PROJECT>)"));
    auto* node = engine.m_pObjectMgr->find<CWidgetNotifier>("First");

    node->m_piUpdateFlag->set(3);
    node->m_piUpdateFlag->set(3);
    node->enableWork(false);
    node->m_piUpdateFlag->set(4);
    EXPECT_EQ(shell.calls, (QStringList{"A=3", "=0"}));
}

} // namespace
} // namespace ZOR
