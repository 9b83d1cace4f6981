/*
 * Checks how a scene moves between memory and its project file. The Project fixture is itself a
 * probe scene with a scripted shell, which supplies answers and chosen paths and records progress
 * and tree entries. Most tests load a short project text, act on the scene, then compare the log,
 * the object list, the options or the written file. The cases cover a full round trip, the exact
 * text, unreadable and partly unfit input, very deep nesting, and saves that fail or move the
 * project.
 */
#include "Probe.h"
#include "ScriptedShell.h"

#include "engine/project/BaseSerializer.h"
#include "engine/project/ProjectWriter.h"

#include <QDir>
#include <QVector3D>

namespace ZOR {
namespace {

using test::CProbe;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class Project : public testing::Test, public test::CProbeScene
{
protected:
    SProjectOptions& options() const { return scene().getProjectOptions(); }

    const QString file = folder.path("project.zor");
    test::CScriptedShell shell{scene()};
};

TEST_F(Project, ANewEngineLoadsWhatWasSaved)
{
    const QString awkward = "a&b <\"c\">\n\té 图";
    load();
    options().m_ResourceDirectories = {"FS:./art", "ZP:pack.zip"};
    options().m_sLayerNames[30] = awkward;
    scene().toggleLayerVisibility(30);
    scene().getObjectFactory("Probe")->setObjectDirectory("probes");
    CProbe& top = probe("Top", nullptr, {{"pre_script", awkward}, {"layer", 30}});
    CProbe& inner = probe(awkward, &top, {{"amount", 7}});
    probe("Leaf", &add("Base", "Plain", {}, &inner));
    probe("Last", &add("Node", "Group", {}, &top));
    top.getCustomPropertySet().addProperty("light", QVector3D(1, 2.5, -3))->setFieldNames("R", "G", "B", "W");
    // The option named odd equals the current value, so odd is the option name expected after
    // loading.
    top.getCustomPropertySet().setOptions("light", {{"dark", QVector3D()}, {"odd", QVector3D(1, 2.5, -3)}});
    // Called only to bring the selection object into being, which must not come back from the
    // file.
    scene().getSelection();

    ASSERT_TRUE(scene().saveScene(false));
    EXPECT_FALSE(scene().m_bModified);

    test::CProbeScene other;
    ASSERT_EQ(other.scene().loadScene(file), kSerializerDone);
    EXPECT_THAT(other.log.messages(), ElementsAre());
    EXPECT_THAT(other.run("Top"), ElementsAre("Top", awkward + "=7", "Leaf", "Last"));
    CBaseObject& loaded = *other.scene().findObject("Top");
    EXPECT_EQ(loaded.getObjectID(), top.getObjectID());
    EXPECT_EQ(loaded.m_psPreScript->get(), awkward);
    EXPECT_EQ(loaded.m_piLayer->getOptionName(), awkward);
    IPropertyBase& light = *loaded.getCustomPropertySet().getProperty("light");
    EXPECT_EQ(light.getOptionName(), "odd");
    EXPECT_EQ(light.getDefinition()->getFieldName(2), "B");
    const SProjectOptions& read = other.scene().getProjectOptions();
    EXPECT_EQ(read.m_ResourceDirectories, options().m_ResourceDirectories);
    EXPECT_EQ(read.m_bLayerVisible, options().m_bLayerVisible);
    // The stored count of 8 covers the selection as well, while 7 objects exist after loading: the
    // six made above and the viewport.
    EXPECT_EQ(read.objectCount(), 8);
    EXPECT_EQ(loaded.getFactory()->getObjectDirectory(), "probes");
    EXPECT_EQ(other.scene().getAllObjects().size(), 7) << "no selection, and no second viewport";
}

TEST_F(Project, WritesOneElementToALine)
{
    CBaseObject& node = add("Node", "N", {{"object_id", 5U}}, &add("Node", "P"));
    node.getCustomPropertySet().addProperty("size", QVector2D(1, 2));

    // Identity and parent are written as attributes, the other properties as child elements in
    // alphabetical order. The 2 is the indentation of the outer element in spaces.
    EXPECT_EQ(getObjectSaveString(&node, 2, true, true),
              R"(  <Object object_id="5" name="N" typename="Node" parentnode="P">
    <Property id="enable_work" type="12" value="1"></Property>
    <Property id="last_error_code" type="2" value="0"></Property>
    <Property id="last_error_msg" type="7" value=""></Property>
    <Property id="layer" type="2" value="0"></Property>
    <Property id="locked" type="12" value="0"></Property>
    <Property id="pipelinepos" type="16" value="0,0"></Property>
    <Property id="post_script" type="7" value=""></Property>
    <Property id="post_work_object" type="7" value="NONE"></Property>
    <Property id="pre_script" type="7" value=""></Property>
    <CustomProperties>
      <Property id="size" type="8" value="1,2"></Property>
    </CustomProperties>
  </Object>
)");
    EXPECT_EQ(getUserDataSaveString(&node.getCustomPropertySet(), 0),
              "<UserData>\n  <Property type=\"8\" name=\"size\" data=\"1,2\"></Property>\n</UserData>\n");
}

TEST_F(Project, ANewSceneIsWrittenEmptyAndLoaded)
{
    load(R"(<Object name="Old" typename="Node"/>)");
    SProjectOptions fresh;
    fresh.setProjectFile(folder.path("fresh.v2.zor"));

    scene().newScene(&fresh);

    EXPECT_TRUE(scene().isSceneLoaded());
    EXPECT_THAT(scene().getAllObjects().keys(), ElementsAre("Viewport"));
    const QByteArray text = test::contentsOf(folder.path("fresh.v2.zor"));
    EXPECT_TRUE(
        text.startsWith("<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<ZOR_PROJECT version=\"1\">\n  <Project>\n"));
    EXPECT_EQ(text.count("<Layer "), 31);
    EXPECT_TRUE(text.endsWith("value=\"0\"></Parameter>\n  </Project>\n</ZOR_PROJECT>\n"));

    // Opening a file again moves it to the front of the recent list instead of listing it twice.
    scene().loadScene(file);
    QVector<QString> recent;
    scene().getRecentFiles(recent);
    EXPECT_THAT(recent, ElementsAre(file, folder.path("fresh.v2.zor")));

    // The folder does not exist, so the file can not be written and no scene stays open, not even
    // the previous one.
    fresh.setProjectFile(folder.path("missing/fresh.zor"));
    scene().newScene(&fresh);
    EXPECT_FALSE(scene().isSceneLoaded());
}

TEST_F(Project, ALoadReportsItsProgressAndFillsTheTree)
{
    load(R"(<Project><Parameter name="object_count" type="2" value="2"/></Project>
            <Object name="A" typename="Node"/><Object name="B" typename="Probe" parentnode="A"/>)");

    // With object_count 2, the two objects carry the progress from 10 to 40 and then 70, 30 for
    // each.
    EXPECT_THAT(shell.progress, ElementsAre(-1, 5, 10, 40, 70, 70, 80, 100));
    // Entries read parent/name, with an empty parent at the top level. The viewport comes last
    // although the file does not mention it.
    EXPECT_THAT(shell.tree, ElementsAre("/A", "A/B", "/Viewport"));
    EXPECT_TRUE(scene().findObject("B")->isLoaded());
    EXPECT_EQ(scene().findObject("B")->m_psPostWorkObjectName->getDefinition()->getOptions()->size(), 4);
    EXPECT_FALSE(scene().m_bModified);
}

TEST_F(Project, AFileThatIsNoProjectGivesItsCodeAndMakesNothing)
{
    const QByteArray object = R"(<Object name="A" typename="Node"/>)";
    const QByteArray good = "<ZOR_PROJECT>" + object + "</ZOR_PROJECT>";
    // Each entity repeats the one before it ten times, so from the ten characters of e0, e9 would
    // expand to 10 to the power of 10.
    QByteArray bomb = R"(<!DOCTYPE z [<!ENTITY e0 "aaaaaaaaaa">)";
    for (int i = 1; i < 10; ++i)
        bomb += "<!ENTITY e" + QByteArray::number(i) + " \"" + ("&e" + QByteArray::number(i - 1) + ";").repeated(10) +
                "\">";
    // -2 stands for a file that can not be read or parsed, -3 for a wrong root element, -5 for an
    // unfit version. The file name counts too: the same good text is refused under an extension in
    // capitals.
    const struct
    {
        const char* name;
        QByteArray text;
        int result;
    } cases[] = {
        {"empty.zor", "", -2},
        {"cut.zor", good.chopped(3), -2},
        {"binary.zor", QByteArray("\0\xff\xfe<", 4), -2},
        {"capitals.ZOR", good, -2},
        {"deep.zor",
         "<ZOR_PROJECT>" + QByteArray("<a>").repeated(200000) + QByteArray("</a>").repeated(200000) + "</ZOR_PROJECT>",
         -2},
        {"bomb.zor", bomb + "]><ZOR_PROJECT>&e9;</ZOR_PROJECT>", -2},
        {"other.zor", "<Other>" + object + "</Other>", -3},
        {"old.zor", "<ZOR_PROJECT version=\"0\">" + object + "</ZOR_PROJECT>", -5},
        {"odd.zor", "<ZOR_PROJECT version=\"new\">" + object + "</ZOR_PROJECT>", -5},
    };
    for (const auto& [name, text, result] : cases) {
        EXPECT_EQ(scene().loadScene(folder.write(name, text)), result) << name;
        EXPECT_EQ(scene().getLoadState(), kNoScene);
        EXPECT_TRUE(scene().getAllObjects().isEmpty());
    }
    EXPECT_THAT(log.messages().first().toStdString(), StartsWith("Error: Parse project file error at line 1 column "));
    EXPECT_EQ(scene().loadScene(folder.path("missing.zor")), -2);
    EXPECT_EQ(scene().loadScene({}), 0);
}

TEST_F(Project, WhatDoesNotFitIsSkippedAndTheRestLoads)
{
    // Unknown kinds, missing names and missing types drop an object, and so does the int property
    // given for the typename of Retyped. Layers 31 and -1 lie just outside the valid 0 to 30. Hen
    // and Egg name each other as parent, and Self names itself.
    ASSERT_EQ(load(R"(
        <Project>
          <ResourceDirectories>
            <Directory type="Zip" value="a\b"/><Directory type="Tape"/><Directory type="Zip" value="c"/>
          </ResourceDirectories>
          <Layers><Layer id="31" name="x"/><Layer id="-1" name="x"/></Layers>
          <Parameter name="object_count" type="99" value="1"/>
        </Project>
        <Object name="Unknown" typename="NoSuchKind"/><Object name="Typeless"/><Object typename="Node"/>
        <Object name="Retyped" typename="Node"><Property id="typename" type="2" value="1"/></Object>
        <Object name="Hen" typename="Probe" parentnode="Egg" object_id="2222222222">
          <Property id="amount" type="7" value="text"/>
          <Property id="parent" type="5" value="4096"/>
          <Property id="parentnode" type="99"/>
          <CustomProperties>
            <Property id="long" type="4" value="1"/>
            <Property id="size" type="8" value="1" fields="a;b;c;d;e;f" options="lonely"/>
            <Property id="size" type="2" value="1"/>
          </CustomProperties>
        </Object>
        <Object name="Egg" typename="Probe" parentnode="Hen"/>
        <Object name="Self" typename="Multi Selection" parentnode="Self"/>)"),
              kSerializerDone);

    // Just these two raise a warning; the other misfits, such as the second size, are passed over
    // without one.
    EXPECT_THAT(log.messages(ELogMessageLevel::Warning),
                ElementsAre("Ignored property 'amount' of 'Hen': its type must be int",
                            "Ignored custom property 'long': it can not have that type"));
    EXPECT_THAT(scene().getAllObjects().keys(), testing::UnorderedElementsAre("Hen", "Egg", "Self", "Viewport"));
    // Hen keeps the default amount 0 and so logs its bare name. The circle is cut by placing Hen
    // under the root, with Egg left as its child.
    EXPECT_THAT(run("Hen"), ElementsAre("Hen", "Egg"));
    EXPECT_EQ(scene().findObject("Hen")->getParent(), scene().getRootObject());
    // The backslash becomes a slash, and the unknown type Tape ends the list, so c is not taken.
    EXPECT_THAT(options().m_ResourceDirectories, ElementsAre("ZP:a/b"));
    EXPECT_TRUE(scene().saveScene(false));
}

TEST_F(Project, NeitherNestingNorASpreadingLockCanExhaustTheStack)
{
    constexpr int kCount = 20000;
    QString objects;
    // The n nodes form one long chain of parents. Each p is a child of its e and has the e before
    // it as source, which links the entities to one another.
    for (int i = 0; i < kCount; ++i) {
        objects +=
            QString(R"(<Object name="n%1" typename="Node" parentnode="n%2"/><Object name="e%1" typename="ImageEntity"/>
            <Object name="p%1" typename="Probe" parentnode="e%1"><Property id="source_name" type="7" value="e%2"/></Object>)")
                .arg(i)
                .arg(i - 1);
    }
    ASSERT_EQ(load(objects.toUtf8()), kSerializerDone);
    EXPECT_THAT(log.messages().first().toStdString(), HasSubstr("nested too deeply"));

    // The lock travels from e19999 to its child p19999, on to that probe's source e19998, and so
    // down to e0.
    scene().findObject(QString("e%1").arg(kCount - 1))->m_pbLocked->set(true);
    EXPECT_TRUE(scene().findObject("e0")->isLocked());
}

TEST_F(Project, EndingAModifiedSceneAsksWhetherToSave)
{
    const struct
    {
        int answer;
        bool ends;
        bool saves;
    } cases[] = {{kAnswerCancel, false, false}, {kAnswerNo, true, false}, {kAnswerYes, true, true}};
    for (const auto& [answer, ends, saves] : cases) {
        load();
        probe("Unsaved");
        shell.answer = answer;

        EXPECT_EQ(scene().terminateScene(), ends);
        EXPECT_EQ(scene().findObject("Unsaved") == nullptr, ends);
        EXPECT_EQ(test::contentsOf(file).contains("Unsaved"), saves);
    }
}

TEST_F(Project, AFailedSaveKeepsTheSceneAndTheOldFile)
{
    load();
    const QByteArray before = test::contentsOf(file);
    CProbe& node = probe("Unsaved");
    // Must hold after each failure: the scene is still loaded and modified, its path is unchanged
    // and the file has its old bytes.
    const auto expectNothingLost = [&] {
        EXPECT_TRUE(scene().m_bModified && scene().findObject("Unsaved"));
        EXPECT_EQ(options().projectFile(), file);
        EXPECT_EQ(test::contentsOf(file), before);
    };

    EXPECT_FALSE(scene().saveScene(true)) << "cancelled";
    expectNothingLost();

    QDir(folder.path()).mkdir("blocked.zor");
    shell.chosenPath = folder.path("blocked.zor");
    EXPECT_FALSE(scene().saveScene(true));
    EXPECT_THAT(log.messages(), ElementsAre("can not craete project file: " + shell.chosenPath));
    expectNothingLost();

    // XML 1.0 does not allow the character U+0001, so the save that was answered with yes fails,
    // and the scene must then not be ended.
    node.m_psPreScript->set("XML has no \x01");
    shell.answer = kAnswerYes;
    EXPECT_FALSE(scene().terminateScene());
    expectNothingLost();
}

TEST_F(Project, SaveAsMovesTheProjectAndLoadsItFromThere)
{
    load();
    probe("Node");
    options().m_ResourceDirectories = {"FS:./inside", "FS:../beside"};
    QDir(folder.path()).mkdir("sub");

    // The second save stays in the same folder, leaves no sub/project.zor behind and adds the
    // ending .zor to a name without one.
    for (const char* name : {"sub/project.zor", "sub/renamed"}) {
        shell.chosenPath = folder.path(name);
        EXPECT_TRUE(scene().saveScene(true));
    }

    EXPECT_EQ(options().projectFile(), folder.path("sub/renamed.zor"));
    EXPECT_THAT(QDir(folder.path("sub")).entryList(QDir::Files), ElementsAre("renamed.zor"));
    // The project moved one folder down, so the path that leaves its folder gains one more "..".
    // The path inside the project folder stays as it was.
    EXPECT_THAT(options().m_ResourceDirectories, ElementsAre("FS:./inside", "FS:../../beside"));
    EXPECT_THAT(run("Node"), ElementsAre("Node"));
}

} // namespace
} // namespace ZOR
