/*
 * Gives scene objects their standard properties, their place in the tree and their part in a chain
 * of work. Setting a property that has a `_set...` method bound to it runs that method, which can
 * refuse the value or carry the change on to the tree, the manager and the shell. Children are
 * held in an ordered list, a table by name and a list of those displaced by a namesake; whatever
 * adds, detaches or destroys children must keep the three in step.
 */
#include "engine/scene/BaseObject.h"

#include "engine/Base.h"
#include "engine/ShellSystem.h"
#include "engine/console/Console.h"
#include "engine/scene/BaseObjectFactory.h"
#include "engine/scene/ObjectManager.h"

#include <QPointF>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

template <typename T, auto Member>
TPropertySetterFunction<T> setter(CBaseObject* owner)
{
    return TPropertySetterFunction<T>::template bind<Member>(owner);
}

/// How many chains are running inside one another on this thread's stack.
thread_local int t_chainDepth = 0;

/// A lock passes from nodes to entities and on to their children, any number of times. So the outermost call
/// works off a queue, to which the calls that it causes only add.
void spreadLock(QVector<CBaseObject*> objects, bool locked)
{
    // Points at the outermost call's own parameter while that call runs, and is null otherwise.
    // Locking a parent with children B and C starts the queue [B, C]; setting B runs its
    // `_setLocked`, which comes back here and appends B's followers behind C. The stack thus stays
    // shallow however deep the tree is.
    thread_local QVector<CBaseObject*>* pending = nullptr;
    if (pending) {
        pending->append(objects);
        return;
    }
    const QScopedValueRollback spreading(pending, &objects);
    while (!objects.isEmpty())
        objects.takeFirst()->m_pbLocked->set(locked);
}

} // namespace

CBaseObject::CBaseObject(CBase* engine, CBaseObjectFactory* factory)
    : CIPEElement(engine), m_pObjectMgr(engine->m_pObjectMgr), m_pFactory(factory), m_PropertySet(this)
{
    createStandardProperties();
}

CBaseObject::~CBaseObject()
{
    // Listeners to this change meet an object whose derived parts are already destroyed: virtual
    // calls now end in this class. The property set is still whole, as members go after the
    // destructor's body.
    m_PropertySet.setPropertyImpl(u"destroyed"_s, true, EPropertyType::Bool);
    m_pObjectMgr->forgetObject(this);
}

void CBaseObject::createStandardProperties()
{
    // Every key must be among the factory's definitions, which `getPropertyDefinition` asserts.
    // The initial value's type decides the property's type, hence 0U for those held as `unsigned
    // int`.
    const auto add = [this]<typename T>(const QString& key, const T& initial, TPropertySetterFunction<T> onSet = {}) {
        return m_PropertySet.createProperty(m_pFactory->getPropertyDefinition(key), initial, onSet);
    };

    auto parent = std::make_unique<CParentObjectProperty>(m_pFactory->getPropertyDefinition(u"parent"_s), nullptr,
                                                          setter<CBaseObject*, &CBaseObject::_setParent>(this));
    m_pParent = parent.get();
    m_PropertySet.addProperty(std::move(parent));
    m_piObjectID = add(u"object_id"_s, 0U);
    m_psName = add(u"name"_s, QString(), setter<QString, &CBaseObject::_setName>(this));
    m_piLayer = add(u"layer"_s, 0U, setter<unsigned int, &CBaseObject::_setLayer>(this));
    add(u"typename"_s, m_pFactory->getTypeName());
    add(u"destroyed"_s, false);
    m_pPipelinePos = add(u"pipelinepos"_s, QPointF());
    m_pbLoaded = add(u"loaded"_s, false, setter<bool, &CBaseObject::_setLoaded>(this));
    m_pbSelected = add(u"selected"_s, false, setter<bool, &CBaseObject::_setSelected>(this));
    m_pbHighlighted = add(u"highlighted"_s, false, setter<bool, &CBaseObject::_setHighlighted>(this));
    m_pbLocked = add(u"locked"_s, false, setter<bool, &CBaseObject::_setLocked>(this));
    m_pbModified = add(u"modified"_s, false, setter<bool, &CBaseObject::_setModified>(this));
    m_pbEnableWork = add(u"enable_work"_s, true);
    m_psPreScript = add(u"pre_script"_s, QString());
    m_psPostScript = add(u"post_script"_s, QString());
    m_psPostWorkObjectName =
        add(u"post_work_object"_s, u"NONE"_s, setter<QString, &CBaseObject::_setPostWorkObjectName>(this));
    m_piLastError = add(u"last_error_code"_s, 0);
    m_psLastError = add(u"last_error_msg"_s, QString());
}

QString CBaseObject::getTypeName() const
{
    return m_pFactory->getTypeName();
}

QString CBaseObject::getTypeDisplayName() const
{
    return m_pFactory->getTypeDisplayName();
}

unsigned int CBaseObject::getTypeID() const
{
    return m_pFactory->getTypeID();
}

unsigned int CBaseObject::getObjectType() const
{
    return m_pFactory->getObjectType();
}

unsigned int CBaseObject::getBasicObjectType() const
{
    // From the highest band down, so that the first match is the right one: 105 gives 100, 42
    // gives 10 and 7 gives 0.
    for (const unsigned int band : {kTypeLimit, 100U, 10U}) {
        if (getObjectType() >= band)
            return band;
    }
    return 0;
}

bool CBaseObject::supports(unsigned int mask) const
{
    return (m_pFactory->getCapabilities() & mask) != 0;
}

CShellSystem& CBaseObject::shell() const
{
    return m_pObjectMgr->shell();
}

void CBaseObject::registerObjectName()
{
    m_pObjectMgr->registerObjectName(getName(), this);
}

void CBaseObject::unregisterObjectName()
{
    m_pObjectMgr->unregisterObjectName(getName(), this);
}

bool CBaseObject::addCustomProperty(const QString&, const QString& name, const QString& value)
{
    return addCustomProperty(name, value);
}

bool CBaseObject::addCustomProperty(const QString& name, const QString&)
{
    return !m_CustomPropertySet.hasProperty(name);
}

bool CBaseObject::deleteCustomProperty(const QString& name)
{
    if (!m_CustomPropertySet.hasProperty(name))
        return false;
    m_CustomPropertySet.removeProperty(name);
    return true;
}

void CBaseObject::getPropertyMap(PropertyMap& map)
{
    static const QStringList passingState{u"parent"_s, u"selected"_s,  u"modified"_s,
                                          u"loaded"_s, u"destroyed"_s, u"highlighted"_s};
    // Replaces whatever the map held, so an override has to call this before adding entries of its
    // own.
    map = m_PropertySet.getValueMap();
    map.removeIf([](PropertyMap::iterator entry) {
        return passingState.contains(entry.key()) || entry.key().startsWith(FLAG_PROPERTY_PREFIX);
    });
}

void CBaseObject::createProperties(PropertyMap& map)
{
    for (const QString& key : m_PropertySet.initValueMap(map)) {
        const QString expected = CPropertyDef::getTypeName(getProperty(key)->getType());
        m_pBase->m_pLog->logMessage(
            u"Ignored property '%1' of '%2': its type must be %3"_s.arg(key, getName(), expected),
            ELogMessageLevel::Warning);
    }
}

void CBaseObject::work(bool flag)
{
    // Marks this object as running until the call ends, which is how `runPostWorkObject` notices a
    // circle: with A followed by B and B by A, B finds A still marked and stops. The rollback
    // restores the former value rather than false, so a nested call leaves the outer mark in
    // place.
    const QScopedValueRollback running(m_bRunningChain, true);
    const QScopedValueRollback depth(t_chainDepth, t_chainDepth + 1);

    // Being unable to work holds back only the children; the script and the next object still run.
    if (canWork()) {
        // By index, since a child's work may add or remove children.
        for (qsizetype i = 0; i < m_Children.size(); ++i)
            m_Children[i]->work(flag);
    }
    if (const QString script = m_psPostScript->get().trimmed(); !script.isEmpty())
        m_pBase->m_pConsole->exec(script);
    if (m_psPostWorkObjectName->get() != kNoObjectName)
        runPostWorkObject();
}

void CBaseObject::runPostWorkObject()
{
    CBaseObject* next = m_pObjectMgr->findObject(m_psPostWorkObjectName->get());
    if (!next)
        return;
    // The depth counts the nested `work` calls of children too, so a deep tree uses up part of the
    // limit. Each link stays on the stack until the rest of the chain is done, which is why the
    // length must be bounded.
    if (next->m_bRunningChain || t_chainDepth >= kMaxNesting) {
        const QString reason = next->m_bRunningChain ? u"runs in a circle"_s : u"is too long"_s;
        const QString message = u"The chain from '%1' to '%2' %3"_s.arg(getName(), next->getName(), reason);
        m_pObjectMgr->recordFailure(message);
        m_pBase->m_pLog->logMessage(message, ELogMessageLevel::Error);
        return;
    }
    next->work(true);
}

int CBaseObject::getLastError(QString* message) const
{
    if (message)
        *message = m_psLastError->get();
    return m_piLastError->get();
}

void CBaseObject::registerForUpdates()
{
    m_pObjectMgr->registerForUpdates(this);
}

void CBaseObject::unregisterForUpdates()
{
    m_pObjectMgr->unregisterForUpdates(this);
}

void CBaseObject::registerForPostSceneUpdates()
{
    m_pObjectMgr->registerForPostSceneUpdates(this);
}

void CBaseObject::addChild(CBaseObject* child)
{
    // A newcomer with a taken name wins it: with children [A, B], adding another A gives [B, A],
    // and the first A moves to the displaced list. Adding the same child again changes nothing,
    // not even its position.
    CBaseObject* previous = std::exchange(m_ChildrenByName[child->getName()], child);
    if (previous == child)
        return;
    if (previous) {
        m_Children.removeOne(previous);
        m_DisplacedChildren.append(previous);
    }
    // A displaced child that joins again must leave that list, or `destroyAllChildren` would
    // destroy it twice.
    m_DisplacedChildren.removeOne(child);
    m_Children.append(child);
}

void CBaseObject::removeChild(const QString& name)
{
    m_Children.removeOne(m_ChildrenByName.take(name));
}

void CBaseObject::detachChild(CBaseObject* child, const QString& name)
{
    // The name alone is not enough, since a namesake may have taken it. A displaced child only
    // leaves the displaced list, and the table entry goes only if it is this child's.
    if (!m_DisplacedChildren.removeOne(child) && m_ChildrenByName.value(name) == child)
        removeChild(name);
}

void CBaseObject::renameChild(CBaseObject* child, const QString& oldName)
{
    // The child must already bear its new name, because `addChild` files it under `getName()`. A
    // displaced child has position -1 here and stays at the end.
    const qsizetype position = m_Children.indexOf(child);
    detachChild(child, oldName);
    addChild(child);
    // A new name must not change the order of work.
    if (position >= 0 && position < m_Children.size())
        m_Children.move(m_Children.size() - 1, position);
}

CBaseObject* CBaseObject::findChild(const QString& name, bool recursive) const
{
    CBaseObject* found = m_ChildrenByName.value(name);
    for (qsizetype i = 0; recursive && !found && i < m_Children.size(); ++i)
        found = m_Children[i]->findChild(name, true);
    return found;
}

void CBaseObject::getNameList(QVector<QString>& names, unsigned int objectType) const
{
    if (objectType == kAnyObjectType || objectType == getObjectType())
        names.append(getName());
    for (const CBaseObject* child : m_Children)
        child->getNameList(names, objectType);
}

bool CBaseObject::load(bool)
{
    m_pbLoaded->set(true);
    return true;
}

bool CBaseObject::unload()
{
    unloadAllChildren();
    m_pbLoaded->set(false);
    return true;
}

bool CBaseObject::loadAfterParent(bool flag)
{
    // The qualified call matters: an override of `load` that uses this helper would otherwise call
    // itself without end. An object that is neither loaded nor has a parent gives false.
    return isLoaded() || (getParent() && getParent()->load(flag) && CBaseObject::load(flag));
}

bool CBaseObject::unloadIfLoaded()
{
    return !isLoaded() || CBaseObject::unload();
}

void CBaseObject::loadAllChildren(bool flag)
{
    // Walks a copy, since loading a child may change the list.
    for (CBaseObject* child : QList(m_Children)) {
        child->load(true);
        child->loadAllChildren(flag);
    }
}

void CBaseObject::unloadAllChildren()
{
    for (CBaseObject* child : QList(m_Children))
        child->unload();
}

void CBaseObject::destroy(bool detach)
{
    if (detach && getParent())
        getParent()->detachChild(this, getName());
    m_pFactory->destroyObject(this);
}

void CBaseObject::destroyAllChildren()
{
    // The containers are emptied first and the children told not to detach, so that no child
    // alters a list that is being walked.
    m_ChildrenByName.clear();
    for (CBaseObject* child : std::exchange(m_Children, {}) + std::exchange(m_DisplacedChildren, {}))
        child->destroy(false);
}

unsigned int CBaseObject::getTreeItemColour() const
{
    if (isLoaded())
        return isLocked() ? 0x0000FF : 0x000000;
    return isLocked() ? 0x8080FF : 0x808080;
}

bool CBaseObject::getPropertyContextMenu(const QString&, QVector<QString>& menu)
{
    menu.clear();
    return false;
}

bool CBaseObject::getObjectContextMenu(QVector<QString>& menu)
{
    menu.clear();
    return false;
}

bool CBaseObject::getContextObjectList(QVector<SContextObject>& list)
{
    list.clear();
    return false;
}

bool CBaseObject::setNameImpl(const QString& newName)
{
    shell().setTreeItemText(this, newName);
    // The old name is put back for the unloading, so that what a kind does in `unload` still sees
    // the name it was loaded under. Only then does the new name go in for the loading.
    if (isLoaded()) {
        m_psName->init(m_psName->getOld());
        unloadAllChildren();
        unload();
        m_psName->init(newName);
        load(true);
        loadAllChildren(false);
    }
    return true;
}

bool CBaseObject::_setParent(IPropertyBase*, CBaseObject* const& parent)
{
    // Detaching needs the parent from before the change, which `getOld` gives. `setParentImpl`
    // runs between leaving and joining, when neither parent lists this object.
    CBaseObject* oldParent = m_pParent->getOld();
    if (oldParent)
        oldParent->detachChild(this, getName());
    setParentImpl(oldParent, parent);
    if (parent)
        parent->addChild(this);
    shell().moveTreeItem(parent ? parent->m_pTreeItem : nullptr, m_pTreeItem);
    return true;
}

bool CBaseObject::_setName(IPropertyBase*, const QString& name)
{
    const QString oldName = m_psName->getOld();
    const QString newName = name.trimmed();
    // Tested after trimming, so " Gear " counts as "Gear". `setNameImpl` comes last because it may
    // reload the object, which a refused name must not cause.
    if (newName.isEmpty() || newName == oldName || m_pObjectMgr->findObject(newName) || !setNameImpl(newName))
        return false;

    // Stored before the calls below, since `renameChild` files this object under the name that it
    // reads from it.
    m_psName->init(newName);
    m_pObjectMgr->unregisterObjectName(oldName, this);
    m_pObjectMgr->registerObjectName(newName, this);
    if (getParent())
        getParent()->renameChild(this, oldName);
    return true;
}

bool CBaseObject::_setLayer(IPropertyBase*, const unsigned int& layer)
{
    // The default `setLayerImpl` refuses, so this setter accepts a layer only for kinds that
    // override it.
    if (!setLayerImpl(layer))
        return false;
    shell().moveLayerTreeItem(static_cast<int>(layer), this);
    return true;
}

bool CBaseObject::_setLoaded(IPropertyBase*, const bool&)
{
    shell().setTreeItemColour(this, getTreeItemColour());
    return true;
}

bool CBaseObject::_setSelected(IPropertyBase*, const bool& selected)
{
    setSelectedImpl(selected);
    return true;
}

bool CBaseObject::_setHighlighted(IPropertyBase*, const bool& highlighted)
{
    return isLoaded() && setHighlightedImpl(highlighted);
}

bool CBaseObject::_setLocked(IPropertyBase*, const bool& locked)
{
    shell().setTreeItemColour(this, getTreeItemColour());

    QVector<SContextObject> context;
    getContextObjectList(context);
    QVector<CBaseObject*> followers = m_Children;
    for (const SContextObject& entry : context)
        followers.append(entry.object);
    spreadLock(std::move(followers), locked);
    return true;
}

bool CBaseObject::_setModified(IPropertyBase*, const bool& modified)
{
    // One modified object marks the whole scene; clearing the object's flag leaves the scene's as
    // it is.
    if (modified)
        m_pObjectMgr->m_bModified = true;
    return true;
}

bool CBaseObject::_setPostWorkObjectName(IPropertyBase*, const QString&)
{
    runPostWorkObject();
    return true;
}

} // namespace ZOR
