#pragma once

#include "engine/scene/BaseObject.h"
#include "engine/scene/BaseObjectFactory.h"

namespace ZOR {

/// The scene's selection. It keeps the objects' "selected" properties and the shell's views in step.
class CMultiSel : public CBaseObject
{
public:
    using Objects = QVector<CBaseObject*>;

    /// Takes a name of its own when the given one is empty or in use.
    CMultiSel(CBase* engine, CBaseObjectFactory* factory, const QString& name);

    bool isSerializable() override { return false; }
    bool canBeAddedToTreeItem() override { return false; }

    bool isEmpty() const { return m_Selection.isEmpty(); }
    bool isSingle() const { return m_Selection.size() == 1; }
    /// The one selected object; otherwise the selection itself.
    CBaseObject* getAsSingle() { return isSingle() ? getFirstObject() : this; }
    CBaseObject* getFirstObject() const { return m_Selection.value(0); }
    bool contains(const CBaseObject* object) const { return m_Selection.contains(object); }
    bool containsOrEqual(const CBaseObject* object) const { return object == this || contains(object); }
    /// The selected objects whose parent is not selected.
    Objects getModifyList() const;

    void add(CBaseObject* object);
    void add(const QVector<QString>& names) { addAll(objectsNamed(names)); }
    void add(const QHash<QString, CBaseObject*>& objects) { addAll(objects.values()); }
    void remove(CBaseObject* object);
    void remove(const QVector<QString>& names) { removeAll(objectsNamed(names)); }
    void remove(const QHash<QString, CBaseObject*>& objects) { removeAll(objects.values()); }
    /// Null selects nothing.
    void setSelection(CBaseObject* object) { replaceAll({object}); }
    void setSelection(const QHash<QString, CBaseObject*>& objects) { replaceAll(objects.values()); }
    /// Destroys the selected objects that allow it, and selects nothing.
    void deleteObjects();
    /// Drops an object that is being deleted.
    void forget(const CBaseObject* object);

private:
    Objects objectsNamed(const QVector<QString>& names) const;
    bool canAdd(const CBaseObject* object) const { return object && !containsOrEqual(object); }
    void addAll(const Objects& objects);
    void removeAll(const Objects& objects);
    void replaceAll(const Objects& objects);
    void _clearSelection();
    void present();

    Objects m_Selection;
    /// Changes are ignored while the selection is being cleared or its objects deleted.
    bool m_bBusy = false;
};

class CMultiSelFactory : public CBaseObjectFactory
{
public:
    explicit CMultiSelFactory(CBase* engine);

    std::unique_ptr<CBaseObjectFactory> duplicate() const override { return duplicateAs<CMultiSelFactory>(); }
    /// Takes only the name and the id from the map.
    CBaseObject* createObject(CBaseObject** parent, PropertyMap& map) override;
};

} // namespace ZOR
