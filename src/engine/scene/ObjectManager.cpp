// The scene manager's factories, tables and host services. ObjectManagerObjects.cpp makes and ends objects,
// ObjectManagerScene.cpp loads and ends scenes, and ObjectManagerImages.cpp deals with pictures.

#include "engine/scene/ObjectManager.h"

#include "engine/Base.h"
#include "engine/ShellSystem.h"
#include "engine/node/NodeFactory.h"
#include "engine/scene/DragDropHandler.h"
#include "engine/scene/MultiSel.h"
#include "engine/scene/Viewport.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

// The order sets the type ids, which registration counts up from 0: the base factory gets 0 and
// the selection's factory 1.
constexpr std::array<FactoryMaker, 4> kEngineTypes{makeFactory<CBaseObjectFactory>, makeFactory<CMultiSelFactory>,
                                                   makeFactory<CViewportFactory>, makeFactory<CNodeFactory>};

PropertyOptions sortedNameOptions(const ObjectTable& objects)
{
    // "NONE" is sorted in with the rest and need not come first: "Blur" and "Zoom" give "Blur",
    // "NONE", "Zoom".
    QStringList names = objects.keys() << kNoObjectName;
    names.sort();
    PropertyOptions options;
    options.reserve(names.size());
    for (const QString& name : names)
        options.append({name, name});
    return options;
}

} // namespace

// The property set is given the addresses of the two definitions. They are declared ahead of it,
// so they are built before it and destroyed after it.
CObjectManager::CObjectManager(CBase* base)
    : CIPEElement(base), m_LoadStateDef(u"loadstate"_s, {}, {}, EPropertyType::Int, false, false, false),
      m_UpdateDef(u"update"_s, {}, {}, EPropertyType::Real, false, false, false),
      m_piLoadState(m_PropertySet.createProperty<int>(&m_LoadStateDef, kNoScene)),
      m_pfUpdate(m_PropertySet.createProperty(&m_UpdateDef, -1.0F)), m_pShellSystem(base->getShellSystem()),
      m_pIdleShell(std::make_unique<CDummyShellSystem>(base)), m_RootListener(m_bModified)
{
    // The engine must know its manager before the factories are made, since their constructor
    // requires it. The root comes last because a factory has to make it.
    base->setObjectManager(this);
    clearProjectOptions();
    rebuildLayerOptions();
    registerAllFactories();
    prepareAlgColorMap();
    createRootObject();
}

CObjectManager::~CObjectManager()
{
    // The user may cancel here, which keeps the scene, so clearObjects follows in any case.
    // Objects belong to their factories and must end before those do, and the list of raw pointers
    // is emptied before its owners. Another manager may have taken this one's place in the engine,
    // hence the final test.
    terminateScene();
    clearObjects();
    m_FactoryList.clear();
    m_Factories.clear();
    if (m_pBase->m_pObjectMgr == this)
        m_pBase->setObjectManager(nullptr);
}

void CObjectManager::registerAllFactories()
{
    // The engine's own types go first, so a built-in type with the same type name is the one
    // refused.
    for (const FactoryMaker make : kEngineTypes)
        registerObjectFactory(make(m_pBase));
    for (const FactoryMaker make : m_pBase->getBuiltInTypes())
        registerObjectFactory(make(m_pBase));
}

bool CObjectManager::registerObjectFactory(std::unique_ptr<CBaseObjectFactory>&& factory)
{
    if (!factory || m_FactoryList.contains(factory->getTypeName()))
        return false;
    // The counter moves on for accepted factories and does not go back when one is unregistered,
    // so an id is not given out twice. The raw pointer has to be stored before the move empties
    // `factory`.
    factory->setTypeID(m_iFactoryCount++);
    m_FactoryList.insert(factory->getTypeName(), factory.get());
    m_Factories.push_back(std::move(factory));
    return true;
}

bool CObjectManager::registerObjectFactory(IPlugin* plugin, std::unique_ptr<CBaseObjectFactory>&& factory)
{
    return m_pBase->hasPlugin(plugin) && registerObjectFactory(std::move(factory));
}

bool CObjectManager::unRegisterObjectFactory(CBaseObjectFactory* factory)
{
    return factory && m_FactoryList.remove(factory->getTypeName()) > 0;
}

bool CObjectManager::unRegisterObjectFactory(IPlugin* plugin, CBaseObjectFactory* factory)
{
    return m_pBase->hasPlugin(plugin) && unRegisterObjectFactory(factory);
}

CBaseObjectFactory* CObjectManager::getObjectFactory(const QString& typeName) const
{
    return m_FactoryList.value(typeName);
}

unsigned int CObjectManager::getTypeID(const QString& typeName) const
{
    const CBaseObjectFactory* factory = getObjectFactory(typeName);
    // 0 is also the id of the first factory registered. To tell an unknown name from that type,
    // ask getObjectFactory.
    return factory ? factory->getTypeID() : 0;
}

bool CObjectManager::canInstantiateObject(const QString& typeName) const
{
    CBaseObjectFactory* factory = getObjectFactory(typeName);
    return factory && factory->canInstantiate();
}

void CObjectManager::initObjectFactories()
{
    // The map runs in order of type name, not of registration, so a factory cannot count on the
    // engine's types having been initialised first.
    for (CBaseObjectFactory* factory : std::as_const(m_FactoryList))
        factory->init();
}

void CObjectManager::prepareProjectResources()
{
    for (CBaseObjectFactory* factory : std::as_const(m_FactoryList))
        factory->prepareProjectResources();
}

CBaseObject* CObjectManager::findObject(const QString& name, unsigned int type) const
{
    if (type == kAnyObjectType)
        return m_ObjectList.value(name);
    return type < kTypeLimit ? m_ObjectTypeList[type].value(name) : nullptr;
}

const ObjectTable& CObjectManager::getObjectsByType(unsigned int type) const
{
    // This is the live table, not a copy. Creating or destroying objects changes it, so do neither
    // while iterating over it.
    return m_ObjectTypeList[type < kTypeLimit ? type : 0];
}

const ObjectTable& CObjectManager::getObjectsByTypeName(const QString& typeName) const
{
    const unsigned int id = getTypeID(typeName);
    return m_TypeIDList[id < kTypeLimit ? id : 0];
}

void CObjectManager::getObjectList(unsigned int type, QVector<CBaseObject*>& objects) const
{
    objects.clear();
    // Unlike getObjectsByType, a type out of range gives an empty list here and not the table of
    // type 0. So does the selection's type.
    if (type != kMultiSelType && type < kTypeLimit)
        objects = m_ObjectTypeList[type].values();
}

void CObjectManager::getObjectList(const QString& typeName, QVector<CBaseObject*>& objects) const
{
    objects = getObjectsByTypeName(typeName).values();
}

void CObjectManager::registerObjectName(const QString& name, CBaseObject* object)
{
    // An object already entered under this name would be replaced without notice, so the caller
    // has to bring a free one. Types and ids from kTypeLimit on are found by name alone.
    m_ObjectList.insert(name, object);
    if (object->getObjectType() < kTypeLimit)
        m_ObjectTypeList[object->getObjectType()].insert(name, object);
    if (object->getTypeID() < kTypeLimit)
        m_TypeIDList[object->getTypeID()].insert(name, object);
    // The cached lists must go before the announcement, or a factory that asks for them would get
    // the old names.
    m_ObjectNameOptions.reset();
    m_EntityNameOptions.reset();

    // A load announces all its names at once, when it ends.
    if (getLoadState() != kSceneLoading)
        announceObjectNames();
}

void CObjectManager::unregisterObjectName(const QString& name, CBaseObject* object)
{
    // The name must be the one used for registering, and the object's type and type id unchanged
    // since, or entries stay behind.
    m_ObjectList.remove(name);
    if (object->getObjectType() < kTypeLimit)
        m_ObjectTypeList[object->getObjectType()].remove(name);
    if (object->getTypeID() < kTypeLimit)
        m_TypeIDList[object->getTypeID()].remove(name);
    m_ObjectNameOptions.reset();
    m_EntityNameOptions.reset();
}

void CObjectManager::announceObjectNames()
{
    for (CBaseObjectFactory* factory : std::as_const(m_FactoryList))
        factory->onUpdateObjectNames();
}

const PropertyOptions& CObjectManager::getObjectNameOptions()
{
    // The reference holds until the next name is registered or unregistered, which discards the
    // list. Copy it to keep it longer.
    if (!m_ObjectNameOptions)
        m_ObjectNameOptions = sortedNameOptions(m_ObjectList);
    return *m_ObjectNameOptions;
}

const PropertyOptions& CObjectManager::getEntityNameOptions()
{
    if (!m_EntityNameOptions)
        m_EntityNameOptions = sortedNameOptions(m_ObjectTypeList[kImageEntityType]);
    return *m_EntityNameOptions;
}

QString CObjectManager::createUniqueID(const QString& base, const QString& other, int start) const
{
    // With base "Blur", start 2 and "Blur#2" taken, the result is "#3". Only the suffix is
    // returned, and nothing is reserved: until the name is registered, a second call gives the
    // same answer.
    for (qint64 number = std::max(start, 0);; ++number) {
        QString suffix = u'#' + QString::number(number);
        if (!findObject(base + suffix) && (other.isEmpty() || !findObject(other + suffix)))
            return suffix;
    }
}

void CObjectManager::recordFailure(const QString& message)
{
    if (!m_Failure)
        m_Failure = message;
}

std::optional<QString> CObjectManager::takeFailure()
{
    return std::exchange(m_Failure, std::nullopt);
}

void CObjectManager::registerForUpdates(CBaseObject* object)
{
    // A single entry per object means one update per step, and lets one unregister call end them.
    if (!m_UpdateList.contains(object))
        m_UpdateList.append(object);
}

void CObjectManager::unregisterForUpdates(CBaseObject* object)
{
    m_UpdateList.removeOne(object);
}

bool CObjectManager::updateObject(float step)
{
    m_pfUpdate->set(step);
    bool changed = false;
    // The loop runs over a copy because an update may change the list. An object registered
    // meanwhile waits for the next step.
    for (CBaseObject* object : QList(m_UpdateList)) {
        // An earlier update may have unregistered or destroyed it.
        if (m_UpdateList.contains(object))
            changed |= object->update(step);
    }
    // The flag is only raised here, so a step without changes does not hide earlier unsaved ones.
    if (changed)
        m_bModified = true;
    return changed;
}

void CObjectManager::registerForPostSceneUpdates(CBaseObject* object)
{
    if (isSceneLoaded())
        object->onPostSceneUpdate();
    else
        m_PostSceneUpdateList.append(object);
}

CShellSystem& CObjectManager::shell() const
{
    return m_pShellSystem ? *m_pShellSystem : *m_pIdleShell;
}

CMultiSel* CObjectManager::getSelection()
{
    // Any state but kNoScene will do, so the selection can also be made during a load. If creation
    // gives null, the next call tries again.
    if (!m_pSelection && getLoadState() != kNoScene) {
        // Making the selection is no change to the scene, and must not hide one either.
        const bool wasModified = m_bModified;
        PropertyMap properties{{u"object_id"_s, kSelectionId}};
        m_pSelection = dynamic_cast<CMultiSel*>(createObject(nullptr, u"Multi Selection"_s, properties));
        m_bModified = wasModified;
    }
    return m_pSelection;
}

CBaseObject* CObjectManager::getSelected() const
{
    return m_pSelection && !m_pSelection->isEmpty() ? m_pSelection->getAsSingle() : nullptr;
}

void CObjectManager::setSelected(CBaseObject* object)
{
    if (!m_pSelection)
        return;
    // This extends the selection and does not replace it.
    if (object)
        m_pSelection->add(object);
    else
        m_pSelection->m_pbSelected->set(false);
}

void CObjectManager::fillTreeView()
{
    shell().clearTreeItems();
    m_pRootObject->m_pTreeItem = shell().createTreeRoot(m_ProjectOptions.m_sProjectName);
    recurseFillTreeView(m_pRootObject);
}

void CObjectManager::recurseFillTreeView(CBaseObject* object)
{
    for (CBaseObject* child : object->getChildren()) {
        // A child that is left out takes its whole subtree with it, as the recursion is skipped
        // too.
        if (child->getObjectType() >= kTypeLimit || !child->canBeAddedToTreeItem())
            continue;
        // The child's item has to exist before its own children are inserted under it.
        shell().insertTreeItem(object, child, static_cast<int>(child->getTypeID()), child->getTreeItemColour());
        recurseFillTreeView(child);
    }
}

bool CObjectManager::onDragEnter(void* key)
{
    IDragDropHandler* handler = m_DragDropHandlers.value(key);
    if (!isSceneLoaded() || !handler)
        return false;
    // onDragLeave is given no key, so the target is remembered here, even if the handler then
    // refuses the drag.
    m_pDragTarget = key;
    return handler->dragEnter();
}

bool CObjectManager::onDragMove(void* key, unsigned int value, QPoint position)
{
    IDragDropHandler* handler = m_DragDropHandlers.value(key);
    // Without a handler the answer is true, whereas onDragEnter gives false.
    return !handler || handler->dragMove(value, position);
}

void CObjectManager::onDragLeave()
{
    // The handler is looked up afresh, so one unregistered during the drag is not called.
    if (IDragDropHandler* handler = m_DragDropHandlers.value(m_pDragTarget))
        handler->dragLeave();
    m_pDragTarget = nullptr;
}

void CObjectManager::onDragDropped(void* key, QPoint position)
{
    if (IDragDropHandler* handler = m_DragDropHandlers.value(key))
        handler->drop(position);
    // With the target cleared, a leave that follows the drop reaches no handler.
    m_pDragTarget = nullptr;
}

} // namespace ZOR
