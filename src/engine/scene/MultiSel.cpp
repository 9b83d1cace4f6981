/*
 * Holds the list of selected objects and carries each change of it to the objects' flags and then
 * to the shell. Adding, removing and replacing run through addAll, removeAll and replaceAll, which
 * end in present. These three and deleteObjects return at once while m_bBusy is set, so calls that
 * come back during a clear or a deletion leave the list alone. The factory makes the selection as
 * an object of the scene and owns it.
 */
#include "engine/scene/MultiSel.h"

#include "engine/ShellSystem.h"
#include "engine/scene/ObjectManager.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

constexpr unsigned int kSelectionCapabilities = 0xBF;

} // namespace

CMultiSel::CMultiSel(CBase* engine, CBaseObjectFactory* factory, const QString& name) : CBaseObject(engine, factory)
{
    const QString base = u"MultiSelection"_s;
    const bool isFree = !name.isEmpty() && !m_pObjectMgr->findObject(name);
    // createUniqueID raises the -1 to 0, so the first name tried is "MultiSelection#0".
    m_psName->init(isFree ? name : base + m_pObjectMgr->createUniqueID(base, {}, -1));
    registerObjectName();
}

CMultiSel::Objects CMultiSel::getModifyList() const
{
    Objects topmost = m_Selection;
    // The test reads m_Selection, not the shrinking copy, so order does not matter. It looks one
    // level up: with A over B over C, and A and C selected, C stays.
    topmost.removeIf([this](const CBaseObject* object) { return contains(object->getParent()); });
    return topmost;
}

CMultiSel::Objects CMultiSel::objectsNamed(const QVector<QString>& names) const
{
    // An unknown name leaves a null in the list, which canAdd and removeOne later pass over.
    Objects objects;
    for (const QString& name : names)
        objects.append(m_pObjectMgr->findObject(name));
    return objects;
}

void CMultiSel::add(CBaseObject* object)
{
    if (canAdd(object))
        addAll({object});
}

void CMultiSel::remove(CBaseObject* object)
{
    if (contains(object))
        removeAll({object});
}

void CMultiSel::addAll(const Objects& objects)
{
    if (m_bBusy)
        return;
    for (CBaseObject* object : objects) {
        // Testing inside the loop also catches duplicates: of {A, A} the second is already in the
        // list.
        if (!canAdd(object))
            continue;
        m_Selection.append(object);
        object->m_pbSelected->set(true);
    }
    present();
}

void CMultiSel::removeAll(const Objects& objects)
{
    if (m_bBusy)
        return;
    for (CBaseObject* object : objects) {
        if (m_Selection.removeOne(object))
            object->m_pbSelected->set(false);
    }
    present();
}

void CMultiSel::replaceAll(const Objects& objects)
{
    if (m_bBusy)
        return;
    // The busy flag is down again when this returns; otherwise addAll would do nothing.
    _clearSelection();
    addAll(objects);
}

void CMultiSel::_clearSelection()
{
    const QScopedValueRollback busy(m_bBusy, true);
    for (CBaseObject* object : std::exchange(m_Selection, {}))
        object->m_pbSelected->set(false);
}

void CMultiSel::deleteObjects()
{
    if (m_bBusy)
        return;
    const QScopedValueRollback busy(m_bBusy, true);
    // Destroying an object also takes its selected descendants out of the list.
    while (!m_Selection.isEmpty()) {
        CBaseObject* object = m_Selection.takeFirst();
        object->m_pbSelected->set(false);
        if (object->supports(kCanDelete))
            m_pObjectMgr->destroyObject(object);
    }
}

void CMultiSel::forget(const CBaseObject* object)
{
    // There is no busy test, as objects must also drop out during deleteObjects.
    m_Selection.removeOne(object);
}

void CMultiSel::present()
{
    CBaseObject* shown = isEmpty() ? nullptr : getAsSingle();
    // For an empty selection the tree falls back to the root, while both views get null.
    shell().selectTreeItem(shown ? shown : m_pObjectMgr->getRootObject());
    shell().presentPropertiesView(shown);
    shell().presentContextObjectView(shown);
}

CMultiSelFactory::CMultiSelFactory(CBase* engine) : CBaseObjectFactory(engine)
{
    m_sTypeName = u"Multi Selection"_s;
    m_sDisplayName = u"Multi Objects"_s;
    m_sIcon = u"icons/multisel.svg"_s;
    m_uObjectType = kMultiSelType;
    m_uCapabilities = kSelectionCapabilities;
    getPropertyDefinition(u"layer"_s)->setAccess(false, false);
    getPropertyDefinition(u"name"_s)->setAccess(true, false);
}

CBaseObject* CMultiSelFactory::createObject(CBaseObject** parent, PropertyMap& map)
{
    CMultiSel* selection = construct<CMultiSel>(valueIn<QString>(map, u"name"_s));
    selection->setObjectID(valueIn<unsigned int>(map, u"object_id"_s));
    selection->m_pParent->init(*parent);
    return selection;
}

} // namespace ZOR
