/*
 * Checks how nodes of a scene run one another. Probes write their name to the log, so the order of
 * messages is the order of work: a node, its children in depth, its script, then the follower
 * named in post_work_object. Around that order the cases test disabled nodes, failures, circles,
 * overlong chains, naming and locking. The fixture gives each case a fresh engine and scene, so
 * names and failures do not carry over.
 */
#include "Probe.h"

namespace ZOR {
namespace {

using test::CProbe;
using testing::ElementsAre;
using testing::HasSubstr;

// One object is both the test and its engine, which lets the cases call probe, add, run and log
// directly.
class Chain : public testing::Test, public test::CProbeScene
{};

TEST(Pipeline, LoadsFromAHandWrittenConfigurationAndRunsInOrder)
{
    const test::CTemporaryFolder folder;
    // Zulu stands before Alpha, so running in file order can be told from sorting by name. Inner
    // is written after Alpha but must run first, since it belongs to Group; the plain Group node
    // itself logs nothing. The blanks around the script have to be trimmed before it is executed.
    const QString project = folder.write("pipeline.zor", R"(<?xml version="1.0" encoding="UTF-8"?>
        <ZOR_PROJECT version="1">
          <Object name="Begin" typename="Probe">
            <Property id="post_work_object" type="7" value="End"/>
            <Property id="post_script" type="7" value="  loglevel "/>
          </Object>
          <Object name="Zulu" typename="Probe" parentnode="Begin"><Property id="amount" type="2" value="7"/></Object>
          <Object name="Group" typename="Node" parentnode="Begin"/>
          <Object name="Alpha" typename="Probe" parentnode="Begin"/>
          <Object name="Inner" typename="Probe" parentnode="Group"/>
          <Object name="End" typename="Probe"/>
        </ZOR_PROJECT>)");
    test::CProbeScene engine(folder.write("main.cfg", "[Project]\nPipelineFile=" + project.toUtf8()));

    // The configuration merely names the pipeline file; nothing is loaded until loadScene is
    // called with it.
    EXPECT_FALSE(engine.scene().isSceneLoaded());
    ASSERT_EQ(engine.scene().loadScene(engine.base().getConfigValue("Project", "PipelineFile").toString()), 1);
    EXPECT_TRUE(engine.scene().isSceneLoaded());
    EXPECT_THAT(engine.log.messages(), ElementsAre()) << "loading runs no node";
    EXPECT_THAT(engine.run("Begin"), ElementsAre("Begin", "Zulu=7", "Inner", "Alpha", "Executing(0) 'loglevel'...",
                                                 " loglevel has not implemented!", "End"));
}

TEST_F(Chain, ANewValueRunsTheNodeOnceUnlessWorkIsDisabled)
{
    CProbe& node = probe("Node");
    probe("Child", &node);

    // Setting 0 leaves no message because the amount does not change. Setting 3 runs the node and
    // its child, and the 4 set while work is disabled is stored without a run.
    node.m_piAmount->set(0);
    node.m_piAmount->set(3);
    node.enableWork(false);
    node.m_piAmount->set(4);

    EXPECT_THAT(log.messages(), ElementsAre("Node=3", "Child"));
    EXPECT_EQ(node.m_piAmount->get(), 4);
}

TEST_F(Chain, ADisabledNodeStopsEverythingButADisabledGroupOnlyItsChildren)
{
    const PropertyMap values{{"enable_work", false}, {"post_work_object", "Next"}};
    probe("Next");
    probe("InNode", &probe("Node", nullptr, values));
    // Here the type comes first: this is a plain node called Group, whereas the line above makes a
    // probe called Node. Both get the same values, so the different outcome is due to their type
    // alone.
    probe("InGroup", &add("Node", "Group", values));

    EXPECT_THAT(run("Node"), ElementsAre());
    EXPECT_THAT(run("Group"), ElementsAre("Next"));
}

TEST_F(Chain, AFailureStopsWhatFollowsTheNodeAndIsReportedOnce)
{
    const std::pair<int, const char*> cases[] = {{CProbe::kFails, "No picture in:Photo"},
                                                 {CProbe::kThrows, "Can not execute Broken: out of film"}};
    CProbe& top = probe("Top");
    // The follower is Top, which is still running at that point. Were it followed in spite of the
    // failure, a message about a circle would turn up in the log.
    CProbe& broken = probe("Broken", &top, {{"source_name", "Photo"}, {"post_work_object", "Top"}});
    probe("Child", &broken);
    probe("Sibling", &top);

    for (const auto& [amount, message] : cases) {
        // Uses init because set would run Broken at once, outside the chain under test.
        broken.m_piAmount->init(amount);
        EXPECT_THAT(run("Top"), ElementsAre("Top", message, "Sibling"));
        QString kept;
        EXPECT_EQ(broken.getLastError(&kept), 0);
        EXPECT_EQ(kept, message);
        EXPECT_EQ(scene().takeFailure(), message);
        // Taking the failure also clears it, so one failure cannot be reported twice.
        EXPECT_EQ(scene().takeFailure(), std::nullopt);
    }
}

TEST_F(Chain, RefusesALinkBackIntoTheRunningChainButNotASecondVisit)
{
    probe("Self", nullptr, {{"post_work_object", "Self"}});
    // The link leads from a child back to its parent, which counts as still running until its
    // children are done.
    probe("Inner", &probe("Outer"), {{"post_work_object", "Outer"}});
    CProbe& fork = probe("Fork", nullptr, {{"post_work_object", "Join"}});
    probe("Branch", &fork, {{"post_work_object", "Join"}});
    probe("Join");

    // Join runs twice, after Branch and after Fork. That is allowed since its first run is over
    // before the second begins.
    EXPECT_THAT(run("Fork"), ElementsAre("Fork", "Branch", "Join", "Join"));
    // Has to be asked before the two circles below, as each of them leaves a failure behind.
    EXPECT_FALSE(scene().takeFailure());
    EXPECT_THAT(run("Self"), ElementsAre("Self", "The chain from 'Self' to 'Self' runs in a circle"));
    EXPECT_THAT(run("Outer"), ElementsAre("Outer", "Inner", "The chain from 'Inner' to 'Outer' runs in a circle"));
    EXPECT_TRUE(scene().takeFailure());
}

TEST_F(Chain, CutsOffALineOfLinksThatWouldExhaustTheStack)
{
    for (int i = 0; i < 2 * kMaxNesting; ++i)
        probe(QString::number(i), nullptr, {{"post_work_object", QString::number(i + 1)}});

    const QStringList messages = run("0");

    // Each node that ran leaves one message, kMaxNesting in total, and the refusal adds the last.
    // The row is twice as long as the limit, so its missing end is never reached.
    EXPECT_EQ(messages.size(), kMaxNesting + 1);
    EXPECT_THAT(messages.last().toStdString(), HasSubstr("is too long"));
}

TEST_F(Chain, NamingAFollowerRunsItAtOnce)
{
    probe("Next");
    // Setting the name runs the follower alone; First itself does not appear in the log.
    probe("First").m_psPostWorkObjectName->set("Next");

    EXPECT_THAT(log.messages(), ElementsAre("Next"));
}

TEST_F(Chain, AFreshNodeGetsTheNextFreeNameAndTheFirstEntity)
{
    // Cache is added second yet expected as the default below: the first entity goes by name, not
    // by age.
    add("ImageEntity", "Photo");
    add("ImageEntity", "Cache");
    probe("Probe#1");

    for (const char* expected : {"Probe#0", "Probe#2"}) {
        // An empty name asks for a generated one. Probe#1 is taken, so the numbers handed out are
        // 0 and then 2.
        const auto& fresh = add<CProbe>("Probe", "", {{"init", EMPTY_PROPERTY_VALUE}});
        EXPECT_EQ(fresh.getName(), expected);
        EXPECT_EQ(fresh.m_psSourceEntityName->get(), "Cache");
        EXPECT_EQ(fresh.m_psTargetEntityName->getOptionName(), "Cache");
    }
}

TEST_F(Chain, LockingANodeLocksItsDescendantsAndItsEntities)
{
    CBaseObject& source = add("ImageEntity", "Source");
    CBaseObject& other = add("ImageEntity", "Other");
    // The target names an entity that does not exist, which must not disturb the locking of the
    // others.
    CProbe& node = probe("Node", nullptr, {{"source_name", "Source"}, {"target_name", "Missing"}});
    CProbe& child = probe("Child", &node);
    QVector<QString> menu;

    node.onObjectContextMenu(0);
    // Late is created under a parent that is already locked and must take the lock over from it.
    EXPECT_TRUE(source.isLocked() && child.isLocked() && probe("Late", &child).isLocked());
    EXPECT_FALSE(other.isLocked());
    EXPECT_FALSE(child.getObjectContextMenu(menu));
    EXPECT_TRUE(node.getObjectContextMenu(menu));
    // The position in this list is the number passed to onObjectContextMenu. While the node is
    // locked, entry 0 is blank and entry 1 unlocks, hence the call with 1 below.
    EXPECT_THAT(menu, ElementsAre("", "Unlock;:/images/unlock.svg"));

    node.onObjectContextMenu(1);
    EXPECT_FALSE(source.isLocked() || child.isLocked());
}

} // namespace
} // namespace ZOR
