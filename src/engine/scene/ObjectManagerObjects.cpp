/*
 * Creates, clones, destroys and indexes the objects of a scene. A new object comes from a factory,
 * gets an id, is tied to its parent, and is then shown, loaded and announced to the factories, in
 * that order. The id map holds one object per id, so creation draws or probes for a free one.
 * Clearing the scene leaves no root; createObject makes one again when it is needed.
 */
#include "engine/scene/ObjectManager.h"

#include "engine/Base.h"
#include "engine/ShellSystem.h"
#include "engine/scene/MultiSel.h"
#include "engine/scene/Viewport.h"

#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace ZOR {

void CObjectManager::createRootObject()
{
    PropertyMap properties{{u"object_id"_s, kRootObjectId}};
    CBaseObject* noParent = nullptr;
    // The first factory makes plain objects, and lives on even if its name was given up.
    m_pRootObject = m_Factories.front()->createObject(&noParent, properties);
    // A plain insert keeps the root's id fixed, where addObjectID would move on to another number
    // if it were taken.
    m_IDList.insert(kRootObjectId, m_pRootObject);
}

CBaseObject* CObjectManager::createObject(CBaseObject* parent, const QString& typeName, PropertyMap& properties,
                                          bool addToTree, bool loadAndSelect)
{
    CBaseObjectFactory* factory = getObjectFactory(typeName);
    if (!factory)
        return nullptr;
    if (!m_pRootObject)
        createRootObject();
    // A parent named in the properties counts only if the caller passed none, and a name that
    // finds nothing falls through to the root.
    if (!parent && properties.contains(u"parentnode"_s))
        parent = findObject(valueIn<QString>(properties, u"parentnode"_s));
    if (!parent)
        parent = m_pRootObject;

    // The factory gets the address of the parent and may change it, as the viewport factory does,
    // so the steps below work with the value it leaves.
    CBaseObject* object = factory->createObject(&parent, properties);
    if (!object)
        return nullptr;
    // An object that already carries an id keeps it if it is free and is moved to the next free
    // one otherwise; 0 means that it has none yet.
    if (object->getObjectID() != 0)
        addObjectID(object->getObjectID(), object);
    else
        object->setObjectID(getUniqueObjectID(object));
    enterObject(object, parent);

    if (addToTree)
        showInTree(object, object->getTreeItemColour());
    if (parent->isLocked())
        object->m_pbLocked->set(true);
    if (loadAndSelect)
        object->load(true);
    finishNewObject(object, loadAndSelect);
    return object;
}

CBaseObject* CObjectManager::cloneObject(CBaseObject* source, bool addToTree, bool loadAndSelect)
{
    CBaseObject* parent = source->getParent();
    CBaseObject* clone = parent ? source->getFactory()->cloneObject(&parent, source) : nullptr;
    if (!clone)
        return nullptr;
    // The clone gets an id of its own, since sharing the source's would replace the source in the
    // id map.
    clone->setObjectID(getUniqueObjectID(clone));
    enterObject(clone, parent);
    // Copied before finishNewObject attaches the listener, so the copying is not reported property
    // by property.
    clone->getCustomPropertySet().initFromSet(source->getCustomPropertySet());

    if (addToTree)
        showInTree(clone, source->getTreeItemColour());
    if (loadAndSelect) {
        clone->load(true);
        clone->loadAllChildren(false);
    }
    finishNewObject(clone, loadAndSelect);
    return clone;
}

CBaseObject* CObjectManager::instanceCloneObject(CBaseObject* source, bool addToTree, bool loadAndSelect)
{
    return cloneObject(source, addToTree, loadAndSelect);
}

void CObjectManager::enterObject(CBaseObject* object, CBaseObject* parent)
{
    // The plain factory leaves the parent out, and an object that does not know its parent could never leave it.
    object->m_pParent->init(parent);
    registerObjectName(object->getName(), object);
    parent->addChild(object);
}

void CObjectManager::showInTree(CBaseObject* object, unsigned int colour)
{
    if (object->canBeAddedToTreeItem())
        shell().insertTreeItem(object->getParent(), object, static_cast<int>(object->getTypeID()), colour);
}

void CObjectManager::finishNewObject(CBaseObject* object, bool select)
{
    object->getPropertySet().addListener(&m_RootListener);
    object->getCustomPropertySet().addListener(&m_RootListener);
    if (select && getSelection())
        m_pSelection->setSelection(object);
    for (CBaseObjectFactory* factory : std::as_const(m_FactoryList))
        factory->onObjectCreated(object);
    m_bModified = true;
}

// Viewports and the selection let go while the object is still whole; only then is it unloaded and
// destroyed. The root is refused here, as only clearObjects takes it down.
void CObjectManager::destroyObject(CBaseObject* object, bool removeTreeItem)
{
    if (object == m_pRootObject)
        return;
    // The test also does the work: once it lets the main viewport through, another one has already
    // taken its place.
    if (object == m_pMainViewport && !handOverMainViewport()) {
        shell().displayMessageDialog(u"不能删除主视图！！"_s, EDialogType::Ok);
        return;
    }
    for (CBaseObject* candidate : getObjectsByType(kViewportType).values()) {
        if (auto* viewport = dynamic_cast<CViewport*>(candidate))
            viewport->onObjectDestroyed(object);
    }
    if (m_pSelection && m_pSelection->contains(object))
        object->m_pbSelected->set(false);
    if (removeTreeItem)
        shell().deleteTreeItem(object);
    object->unload();
    // The shell is turned away from the object while it still exists, so that no view shows it
    // when destroy() runs.
    shell().selectTreeItem(m_pRootObject);
    shell().presentPropertiesView(nullptr);
    shell().presentContextObjectView(nullptr);
    object->destroy(true);
    m_bModified = true;
}

// Changes the main viewport only if there is another to take over; a sole viewport keeps its place
// and the result is false.
bool CObjectManager::handOverMainViewport()
{
    for (CBaseObject* viewport : getObjectsByType(kViewportType)) {
        if (viewport != m_pMainViewport) {
            m_pMainViewport = viewport;
            return true;
        }
    }
    return false;
}

void CObjectManager::forgetObject(const CBaseObject* object)
{
    // The id may by now belong to another object, whose entry must stay.
    if (m_IDList.value(object->getObjectID()) == object)
        removeObjectID(object->getObjectID());
    m_UpdateList.removeOne(object);
    // A leftover entry would make afterLoadScene call an object that is gone.
    m_PostSceneUpdateList.removeAll(object);
    if (object == m_pMainViewport)
        m_pMainViewport = nullptr;
    // Comes before the last test, so that a dying selection is not asked to forget itself.
    if (object == m_pSelection)
        m_pSelection = nullptr;
    if (m_pSelection)
        m_pSelection->forget(object);
}

void CObjectManager::clearObjects()
{
    m_pMainViewport = nullptr;
    m_pDragTarget = nullptr;
    m_UpdateList.clear();
    m_PostSceneUpdateList.clear();
    // The slot is emptied before destroy(), so that code run by the destruction finds no selection
    // instead of a dying one.
    if (CBaseObject* selection = std::exchange(m_pSelection, nullptr))
        selection->destroy(true);
    if (m_pRootObject)
        m_pRootObject->destroy(false);
    m_pRootObject = nullptr;
    for (const auto& factory : m_Factories)
        factory->deleteRemainingObjects();

    // The indexes go last, so that they can still be searched while the objects are destroyed.
    m_ObjectList.clear();
    m_IDList.clear();
    m_ObjectTypeList.fill({});
    m_TypeIDList.fill({});
    // Has to follow the teardown, during which the property listeners may raise the flag.
    m_bModified = false;
}

// Counts upwards to the first free id: with 7 and 8 taken, an object that asks for 7 causes two
// warnings and gets 9.
void CObjectManager::addObjectID(unsigned int id, CBaseObject* object)
{
    for (; m_IDList.contains(id); ++id)
        m_pBase->m_pLog->logMessage(u"Warnning! object id collided in addObjectID(): %1"_s.arg(id));
    object->setObjectID(id);
    m_IDList.insert(id, object);
}

// Draws random numbers until one is neither 0 nor taken, and enters it in the map at once. The
// caller still has to store it in the object.
unsigned int CObjectManager::getUniqueObjectID(CBaseObject* object)
{
    unsigned int id = 0;
    while (id == 0 || m_IDList.contains(id))
        id = QRandomGenerator::global()->generate();
    m_IDList.insert(id, object);
    return id;
}

void CObjectManager::removeObjectID(unsigned int id)
{
    if (id == 0)
        return;
    // The id must be in the map; forgetObject makes sure of that before it calls.
    const auto it = m_IDList.constFind(id);
    SOLVANE_ASSERT(it != m_IDList.cend());
    m_IDList.erase(it);
}

} // namespace ZOR
