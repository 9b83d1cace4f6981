/*
 * Builds small scenes of probes, image entities and viewports, acts on them through the object
 * manager, and checks what is left. Many tests judge the object chain by the list that run()
 * returns, which shows both which objects are reached and in what order. The fixture replaces the
 * scene's shell, so questions, tree entries and presented objects can be read back, and the answer
 * to a dialog is chosen by the test. Tests that depend on a loaded scene call load() at the point
 * that matters to them, sometimes after objects exist.
 */
#include "Probe.h"
#include "ScriptedShell.h"

#include "engine/scene/DragDropHandler.h"
#include "engine/scene/MultiSel.h"
#include "engine/scene/Viewport.h"

namespace ZOR {
namespace {

using test::CProbe;
using testing::ElementsAre;

// The shell is a member and the scene belongs to a base class, so the shell is made after the
// scene it attaches to and goes before it.
class Scene : public testing::Test, public test::CProbeScene
{
protected:
    // Cast to a reference, a main viewport of another class throws std::bad_cast instead of giving
    // a null pointer.
    CViewport& viewport() const { return dynamic_cast<CViewport&>(*scene().getMainViewport()); }
    // Counted by the factory, so an object that has merely left the scene's lists but still exists
    // is noticed.
    int probeCount() const { return scene().getObjectFactory("Probe")->getInstanceCount(); }

    test::CScriptedShell shell{scene()};
};

TEST_F(Scene, FindsObjectsByNameAndType)
{
    CBaseObject& photo = add("ImageEntity", "Photo");
    CProbe& node = probe("Node");

    EXPECT_EQ(scene().findEntity("Photo"), &photo);
    // The name exists, but belongs to a probe and not to an image entity.
    EXPECT_EQ(scene().findEntity("Node"), nullptr);
    EXPECT_EQ(scene().findObject("Node", 20), &node);
    EXPECT_EQ(scene().findObject("Node", 200), nullptr);
    EXPECT_THAT(scene().getObjectsByTypeName("Probe").keys(), ElementsAre("Node"));
    // A negative start is raised to 0. Only the suffix comes back, not a whole name.
    EXPECT_EQ(scene().createUniqueID("Node", {}, -3), "#0");
    probe("Other#5");
    // "Other#5" is taken, so the search that starts at 5 ends at 6.
    EXPECT_EQ(scene().createUniqueID("Node", "Other", 5), "#6");
}

TEST_F(Scene, ATypeNameIsTakenOnceAndATypeIdNeverAgain)
{
    CProbe& survivor = probe("Survivor");
    auto twin = survivor.getFactory()->duplicate();
    EXPECT_EQ(twin->getTypeID(), 5U);

    // std::move only offers the pointer. A refusal must leave it filled, because the same twin is
    // registered again below, once the name is free.
    EXPECT_FALSE(scene().registerObjectFactory(std::move(twin)));
    EXPECT_TRUE(scene().unRegisterObjectFactory(survivor.getFactory()));
    EXPECT_FALSE(scene().canInstantiateObject("Probe"));
    EXPECT_TRUE(scene().registerObjectFactory(std::move(twin))) << "a refused factory stays the caller's";
    // The twin reported 5 before, so the number is given anew on registration and 5 is not used a
    // second time.
    EXPECT_EQ(scene().getTypeID("Probe"), 6U);
    // The survivor outlives the registration of its factory and must still run.
    EXPECT_THAT(run("Survivor"), ElementsAre("Survivor"));
}

TEST_F(Scene, RenamingKeepsThePlaceInTheChainAndRefusesBadNames)
{
    CProbe& top = probe("Top");
    CProbe& first = probe("First", &top);
    probe("Second", &top);
    load();

    // Nothing, blanks only, its own name between blanks, and a sibling's name are among those
    // tried. After each the old name must stand.
    for (const char* refused : {"", "  ", " First ", "Second", "Viewport"}) {
        first.m_psName->set(refused);
        EXPECT_EQ(first.getName(), "First") << refused;
    }
    // The blanks around a good name are cut off, as the searches for "Renamed" show.
    first.m_psName->set(" Renamed ");

    EXPECT_EQ(scene().findObject("First"), nullptr);
    EXPECT_EQ(scene().getRootObject()->findChild("Renamed", true), &first);
    EXPECT_TRUE(first.isLoaded() && scene().m_bModified);
    // A renaming done by removing and adding again would put the child behind "Second".
    EXPECT_THAT(run("Top"), ElementsAre("Top", "Renamed", "Second"));
    top.m_psPostWorkObjectName->setByOptionValue("Renamed");
    EXPECT_EQ(top.m_psPostWorkObjectName->get(), "Renamed");
}

TEST_F(Scene, ANewParentTakesOverTheChild)
{
    CProbe& child = probe("Child", &probe("Old"));
    // Setting the property is all that is done here: the old parent has to let go of the child by
    // itself, or it would run under both.
    child.m_pParent->set(&probe("New"));

    EXPECT_THAT(run("Old"), ElementsAre("Old"));
    EXPECT_THAT(run("New"), ElementsAre("New", "Child"));
}

TEST_F(Scene, ATakenIdMovesOnAndIsFreedWithItsObject)
{
    CProbe& first = probe("First", nullptr, {{"object_id", 9U}});
    // 9 is held by the first object, so the second gets 10, and the warning names the id that was
    // asked for.
    EXPECT_EQ(probe("Second", nullptr, {{"object_id", 9U}}).getObjectID(), 10U);
    EXPECT_THAT(log.messages(), ElementsAre("Warnning! object id collided in addObjectID(): 9"));

    scene().destroyObject(&first);
    // The second object still holds 10, but 9 went free with the first.
    EXPECT_EQ(probe("Third", nullptr, {{"object_id", 9U}}).getObjectID(), 9U);
}

TEST_F(Scene, ACloneHasItsOwnNameAndIdAndTheSameValues)
{
    load();
    CProbe& top = probe("Top");
    CProbe& source = probe("Source", &top, {{"amount", 4}, {"layer", 3}});
    source.getCustomPropertySet().addProperty("note", "keep");

    CBaseObject* clone = scene().cloneObject(&source, true, true);

    // The clone stands behind its source under the same parent. Its name is made from the type and
    // a free number, not from "Source".
    EXPECT_THAT(run("Top"), ElementsAre("Top", "Source=4", "Probe#0=4"));
    EXPECT_NE(clone->getObjectID(), source.getObjectID());
    EXPECT_EQ(clone->m_piLayer->get(), 3U);
    EXPECT_EQ(clone->getCustomPropertySet().findProperty<QString>("note")->get(), "keep");
    EXPECT_TRUE(clone->isLoaded() && top.isLoaded());
    EXPECT_EQ(scene().getSelected(), clone);
    EXPECT_EQ(shell.tree.last(), "Top/Probe#0");
    // The root has no clone, and asking for one gives null.
    EXPECT_EQ(scene().cloneObject(scene().getRootObject(), false, false), nullptr);
}

TEST_F(Scene, ADestroyedObjectAndItsDescendantsLeaveEveryList)
{
    CBaseObject& waiting = add("Node", "Waiting");
    add("Node", "AlsoWaiting", {}, &waiting);
    scene().destroyObject(&waiting);
    // Both waiting objects are gone before loading is completed. Had the scene kept a pointer to
    // either, this call would use it.
    scene().afterLoadScene();

    CProbe& top = probe("Top");
    CProbe& child = probe("Child", &top);
    CProbe& kept = probe("Kept");
    for (CProbe* node : {&top, &child, &kept}) {
        node->registerForUpdates();
        scene().getSelection()->add(node);
    }
    // Renamed before it is destroyed, so that the entry to be removed is the one under the new
    // name.
    child.m_psName->set("Renamed");
    scene().destroyObject(&top);

    // Of three probes, the top and its child are gone. The update below then reaches the remaining
    // one just once.
    EXPECT_EQ(probeCount(), 1);
    EXPECT_EQ(scene().getSelected(), &kept);
    EXPECT_TRUE(scene().updateObject(0.5F));
    EXPECT_EQ(kept.updates, 1);
    EXPECT_EQ(scene().findObject("Renamed"), nullptr);
}

TEST_F(Scene, NamelessPlainAndSameNamedObjectsEndCleanly)
{
    scene().destroyObject(&probe(""));
    EXPECT_EQ(scene().findObject(""), nullptr);

    CProbe& top = probe("Top");
    scene().destroyObject(&add("Base", "Plain", {}, &top));
    // Three children share a name, and the run shows only the last. Destroying the first must not
    // remove that one by their common name.
    CProbe& earlier = probe("Twin", &top, {{"amount", 1}});
    probe("Twin", &top, {{"amount", 2}});
    probe("Twin", &top, {{"amount", 3}});
    scene().destroyObject(&earlier);
    EXPECT_THAT(run("Top"), ElementsAre("Top", "Twin=3"));

    scene().destroyObject(&top);
    // This includes the second twin, which the run did not show but which its parent still has to
    // destroy.
    EXPECT_EQ(probeCount(), 0);
}

TEST_F(Scene, TheSelectionAppearsWithASceneAndIsNoChangeToIt)
{
    EXPECT_EQ(scene().getSelection(), nullptr);
    // Making the selection must neither set the mark of a changed scene nor clear it. The second
    // round also shows that id and name start afresh after a scene has ended.
    for (const bool modified : {false, true}) {
        load();
        scene().m_bModified = modified;

        EXPECT_EQ(scene().getSelection()->getObjectID(), 2000000000U);
        EXPECT_EQ(scene().getSelection()->getName(), "MultiSelection#0");
        EXPECT_EQ(scene().m_bModified, modified);
        scene().terminateScene();
    }
}

TEST_F(Scene, TheViewportDeletesTheSelectionAfterAsking)
{
    load();
    CProbe& top = probe("Top");
    CProbe& other = probe("Other");
    probe("Child", &top);
    CMultiSel& selection = *scene().getSelection();

    // A single selected object is presented itself; with several, the selection is presented in
    // their place.
    selection.setSelection(&other);
    EXPECT_EQ(shell.presented, &other);
    // The unknown name is passed over.
    selection.add(QVector<QString>{"Top", "Child", "Missing"});
    selection.remove(&other);
    EXPECT_EQ(shell.presented, &selection);
    // The child is selected too, but is left out because its parent is in the list.
    EXPECT_THAT(selection.getModifyList(), ElementsAre(&top));
    EXPECT_TRUE(top.m_pbSelected->get() && !other.m_pbSelected->get() && viewport().focusSelectedObject());

    // The shell answers no unless told otherwise, so all three probes stay. After a yes, the top
    // goes and takes its child along.
    viewport().deleteSelectedObject(false);
    EXPECT_EQ(probeCount(), 3);
    shell.answer = kAnswerYes;
    viewport().deleteSelectedObject(false);
    EXPECT_EQ(probeCount(), 1);
    EXPECT_TRUE(selection.isEmpty());
}

TEST_F(Scene, TheLastViewportCannotBeDestroyed)
{
    load();
    CBaseObject* first = scene().getMainViewport();
    // The given parent is not used: a viewport goes under the root, and the newest becomes the
    // main one.
    CBaseObject& second = add("Viewport", "Second", {}, &probe("Ignored"));
    EXPECT_EQ(second.getParent(), scene().getRootObject());
    EXPECT_EQ(scene().getMainViewport(), &second);

    scene().destroyObject(&second);
    scene().destroyObject(first);

    EXPECT_EQ(scene().getMainViewport(), first);
    EXPECT_EQ(first->getObjectID(), 2000000002U);
    // Only the second call leads to this message, since the first still left a viewport to take
    // over.
    EXPECT_THAT(shell.questions, ElementsAre("不能删除主视图！！"));
}

TEST_F(Scene, PassesDragsToTheirHandlerOnceLoaded)
{
    struct : IDragDropHandler
    {
        bool dragEnter() override { return calls << "enter", true; }
        void dragLeave() override { calls << "leave"; }
        // The answer differs from the scene's own for an unknown widget, which is true, so the two
        // can be told apart.
        bool dragMove(unsigned int, const QPoint&) override { return calls << "move", false; }
        void drop(const QPoint&) override { calls << "drop"; }
        QStringList calls;
    } handler;
    // Only the address matters, as the key under which the handler is found.
    int widget = 0;
    scene().registerDragDropHandler(&widget, &handler);

    EXPECT_FALSE(scene().onDragEnter(&widget));
    load();
    EXPECT_TRUE(scene().onDragEnter(&widget));
    EXPECT_FALSE(scene().onDragMove(&widget, 0, {}));
    EXPECT_TRUE(scene().onDragMove(&handler, 0, {}));
    scene().onDragLeave();
    scene().onDragDropped(&widget, {});
    // After the drop there is nothing left to leave, so the handler hears of only one leaving.
    scene().onDragLeave();

    EXPECT_THAT(handler.calls, ElementsAre("enter", "move", "leave", "drop"));
}

TEST_F(Scene, UpdatesAnEntityOnlyWithPixelsThatItCanTake)
{
    auto& entity = add<CImageEntity>("ImageEntity", "Photo");
    auto& small = add<CImageEntity>("ImageEntity", "Small");
    // Two rows of one pixel, each with three bytes and one of padding to fill four.
    const char rows[] = {10, 20, 30, 0, 30, 40, 50, 0};

    ASSERT_EQ(scene().updateEntity(1, 2, 8, "Photo", rows), &entity);
    ASSERT_EQ(scene().updateEntity(1, 1, "Small", &entity), &small);
    // Two rows shrunk to one give their mean: 10 and 30 make 20, 20 and 40 make 30, 30 and 50 make
    // 40.
    EXPECT_EQ(pixel::viewOf(small.getImage(0)).at<cv::Vec3b>(0, 0), cv::Vec3b(20, 30, 40));

    entity.addImage(entity.picture());
    EXPECT_EQ(scene().updateEntity(1, 1, 8, "Photo", rows), nullptr) << "a stack of pictures keeps its size";
    EXPECT_EQ(scene().updateEntity(0, 1, 8, "Small", rows), nullptr);
    EXPECT_EQ(scene().updateEntity(1, 1, 8, "Missing", rows), nullptr);
    EXPECT_EQ(entity.getHeight(), 2);
    // Only the unknown name is worth a warning; the other two refusals return null without one.
    EXPECT_THAT(log.messages(ELogMessageLevel::Warning), ElementsAre("Can not find image entity:Missing"));
}

} // namespace
} // namespace ZOR
