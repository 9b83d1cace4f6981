#pragma once

#include "engine/IPEElement.h"
#include "engine/property/CustomPropertySet.h"
#include "engine/property/ParentObjectProperty.h"
#include "engine/scene/SceneConstants.h"

#include <QHash>

namespace ZOR {

class CBaseObject;
class CBaseObjectFactory;
class CObjectManager;
class CShellSystem;

enum EContextKind : int { kInputEntity = 1, kOutputEntity = 2 };

/// An object that another one reads or writes.
struct SContextObject
{
    int kind;
    CBaseObject* object;
    QString description;
};

/// The base of everything in a scene: the standard properties, the place in the tree and the work chain.
/// Its factory makes and ends it, on behalf of the scene manager. Used by its engine's thread only.
class CBaseObject : public CIPEElement
{
public:
    CBaseObject(CBase* engine, CBaseObjectFactory* factory);
    ~CBaseObject() override;

    // Identity

    QString getName() const { return m_psName->get(); }
    unsigned int getObjectID() const { return m_piObjectID->get(); }
    void setObjectID(unsigned int id) { m_piObjectID->init(id); }
    CBaseObjectFactory* getFactory() const { return m_pFactory; }
    QString getTypeName() const;
    QString getTypeDisplayName() const;
    unsigned int getTypeID() const;
    unsigned int getObjectType() const;
    /// The first number of the object type's band: 0, 10, 100 or 128.
    unsigned int getBasicObjectType() const;
    bool supports(unsigned int mask) const;
    void registerObjectName();
    void unregisterObjectName();

    // Properties

    bool hasProperty(const QString& key) const { return m_PropertySet.hasProperty(key); }
    /// The key must exist.
    IPropertyBase* getProperty(const QString& key) const { return m_PropertySet.getProperty(key); }
    /// Null when there is no property of that key and type: `node->findProperty<int>("angle_value")`.
    template <HeldType T>
    TProperty<T>* findProperty(const QString& key) const
    {
        return m_PropertySet.findProperty<T>(key);
    }
    CPropertySet& getPropertySet() { return m_PropertySet; }
    CCustomPropertySet& getCustomPropertySet() { return m_CustomPropertySet; }
    /// These two only tell whether the name is free. Add through `getCustomPropertySet`.
    bool addCustomProperty(const QString& group, const QString& name, const QString& value);
    bool addCustomProperty(const QString& name, const QString& value);
    bool deleteCustomProperty(const QString& name);

    /// The values that a clone or a project file takes: no parent, no passing state, no custom properties.
    virtual void getPropertyMap(PropertyMap& map);
    /// Stores the creation map's values without running setters. Derived classes first make their own.
    virtual void createProperties(PropertyMap& map);

    // Work

    /// Runs what comes after this object: its children (if it can work), its "post_script" and its
    /// "post_work_object". A node calls this after its own step.
    virtual void work(bool flag);
    virtual void enableWork(bool enable) { m_pbEnableWork->set(enable); }
    virtual bool canWork() const { return m_pbEnableWork->get(); }
    /// Returns "last_error_code" and copies "last_error_msg".
    int getLastError(QString* message = nullptr) const;

    void registerForUpdates();
    void unregisterForUpdates();
    void registerForPostSceneUpdates();
    /// A time step; true when the object changed.
    virtual bool update(float /*step*/) { return false; }
    virtual int onPostSceneUpdate() { return 0; }

    // Tree

    CBaseObject* getParent() const { return m_pParent->get(); }
    /// In the order in which they joined, which is the order in which they work.
    const QVector<CBaseObject*>& getChildren() const { return m_Children; }
    /// A child that had the same name no longer counts as one.
    void addChild(CBaseObject* child);
    void removeChild(const QString& name);
    CBaseObject* findChild(const QString& name, bool recursive) const;
    /// Appends the names of this object and its descendants that have the object type (0 for any).
    void getNameList(QVector<QString>& names, unsigned int objectType) const;

    bool isLoaded() const { return m_pbLoaded->get(); }
    bool isLocked() const { return m_pbLocked->get(); }
    virtual bool load(bool flag);
    virtual bool unload();
    void loadAllChildren(bool flag);
    void unloadAllChildren();
    /// Ends the object and its descendants. With `detach` it first leaves its parent.
    void destroy(bool detach);
    void destroyAllChildren();

    // For a host that shows the scene

    unsigned int getTreeItemColour() const;
    virtual void* getHandle() { return nullptr; }
    virtual void onSave(bool /*saveAs*/) {}
    virtual bool isSerializable() { return true; }
    virtual bool canBeAddedToTreeItem() { return true; }
    virtual void prepareBeforePresentProperties() {}
    virtual void onPropertySelected(const QString& /*key*/) {}
    virtual bool getPropertyContextMenu(const QString& key, QVector<QString>& menu);
    virtual void onPropertyContextMenu(const QString& /*key*/, int /*index*/) {}
    virtual bool getObjectContextMenu(QVector<QString>& menu);
    virtual bool isIgnoreDefaultObjectContextMenu() const { return false; }
    virtual void onObjectContextMenu(int /*index*/) {}
    virtual bool getContextObjectList(QVector<SContextObject>& list);
    virtual void onContextObjectList(const QVector<CBaseObject*>& /*objects*/) {}

    /// The host's tree-view item.
    void* m_pTreeItem = nullptr;

    // The standard properties. The property set owns them.
    CParentObjectProperty* m_pParent = nullptr;
    TProperty<unsigned int>* m_piObjectID = nullptr;
    TProperty<QString>* m_psName = nullptr;
    TProperty<unsigned int>* m_piLayer = nullptr;
    TProperty<bool>* m_pbLocked = nullptr;
    TProperty<bool>* m_pbLoaded = nullptr;
    TProperty<bool>* m_pbSelected = nullptr;
    TProperty<bool>* m_pbHighlighted = nullptr;
    TProperty<bool>* m_pbEnableWork = nullptr;
    TProperty<QPointF>* m_pPipelinePos = nullptr;
    TProperty<bool>* m_pbModified = nullptr;
    TProperty<QString>* m_psPostScript = nullptr;
    TProperty<QString>* m_psPreScript = nullptr;
    TProperty<QString>* m_psLastError = nullptr;
    TProperty<int>* m_piLastError = nullptr;
    TProperty<QString>* m_psPostWorkObjectName = nullptr;

protected:
    virtual void setParentImpl(CBaseObject* /*oldParent*/, CBaseObject* /*newParent*/) {}
    /// Reloads a loaded object under its new name.
    virtual bool setNameImpl(const QString& newName);
    virtual bool setLayerImpl(unsigned int /*layer*/) { return false; }
    virtual bool setHighlightedImpl(bool /*highlighted*/) { return true; }
    virtual void setSelectedImpl(bool /*selected*/) {}

    /// `load` and `unload` for kinds that need their ancestors loaded, and do nothing when already in that state.
    bool loadAfterParent(bool flag);
    bool unloadIfLoaded();
    CShellSystem& shell() const;

    CObjectManager* const m_pObjectMgr;
    CBaseObjectFactory* const m_pFactory;
    CCustomPropertySet m_CustomPropertySet;
    CPropertySet m_PropertySet;

private:
    void createStandardProperties();
    void runPostWorkObject();
    void detachChild(CBaseObject* child, const QString& name);
    void renameChild(CBaseObject* child, const QString& oldName);

    bool _setParent(IPropertyBase* property, CBaseObject* const& parent);
    bool _setName(IPropertyBase* property, const QString& name);
    bool _setLayer(IPropertyBase* property, const unsigned int& layer);
    bool _setLoaded(IPropertyBase* property, const bool& loaded);
    bool _setSelected(IPropertyBase* property, const bool& selected);
    bool _setHighlighted(IPropertyBase* property, const bool& highlighted);
    bool _setLocked(IPropertyBase* property, const bool& locked);
    bool _setModified(IPropertyBase* property, const bool& modified);
    bool _setPostWorkObjectName(IPropertyBase* property, const QString& name);

    QVector<CBaseObject*> m_Children;
    QHash<QString, CBaseObject*> m_ChildrenByName;
    /// Children that lost their place to a later one of the same name. They still end with this object.
    QVector<CBaseObject*> m_DisplacedChildren;
    bool m_bRunningChain = false;
};

} // namespace ZOR
