#pragma once

#include "engine/console/CmdTarget.h"
#include "engine/project/ProjectOptions.h"
#include "engine/scene/BaseObject.h"
#include "engine/scene/RootPropertySetListener.h"

#include <QPoint>

#include <array>
#include <optional>

namespace pixel {
struct ColorMap;
}

namespace ZOR {

class CBaseSerializer;
class CImageEntity;
class CMultiSel;
class IDragDropHandler;
class IPlugin;

using ObjectTable = QHash<QString, CBaseObject*>;

/// The scene of an engine instance: its factories, its tree of objects, its project and its colour map.
/// Used by its engine's thread only.
class CObjectManager : public ICmdTarget, public CIPEElement
{
public:
    /// Becomes the engine's scene manager.
    explicit CObjectManager(CBase* base);
    ~CObjectManager() override;

    // Lookup

    /// Null when no object of that name has the object type.
    CBaseObject* findObject(const QString& name, unsigned int type = kAnyObjectType) const;
    /// Null when no object of that name is a T: `find<CRotate>("Rotate")`.
    template <typename T>
    T* find(const QString& name) const
    {
        return dynamic_cast<T*>(findObject(name));
    }
    CBaseObject* getRootObject() const { return m_pRootObject; }
    const ObjectTable& getAllObjects() const { return m_ObjectList; }
    /// An unknown type or type name gives the table of type 0.
    const ObjectTable& getObjectsByType(unsigned int type) const;
    const ObjectTable& getObjectsByTypeName(const QString& typeName) const;
    void getObjectList(unsigned int type, QVector<CBaseObject*>& objects) const;
    void getObjectList(const QString& typeName, QVector<CBaseObject*>& objects) const;

    // Image entities and the colour map

    CImageEntity* findEntity(const QString& name) const;
    /// Copies three-channel pixels, rows padded to four bytes, into the entity. Null when that fails.
    CImageEntity* updateEntity(int width, int height, int depth, const QString& name, const char* data);
    /// Gives the entity the source's first picture at that size. Null when that fails.
    CImageEntity* updateEntity(int width, int height, const QString& name, CImageEntity* source);
    /// The map in which the adjustment nodes collect their settings. Do not keep it between runs.
    pixel::ColorMap& colorMap() const { return *m_pColorMap; }
    /// Starts over with an identity map.
    void prepareAlgColorMap();

    // Failures

    /// Called by a node that fails. Only the first failure since `takeFailure` is kept.
    void recordFailure(const QString& message);
    /// The first failure of any node since the last call. Call it before a run, and again after it for the outcome.
    std::optional<QString> takeFailure();

    // Scene life cycle

    /// Adds a project file's objects to the scene. Returns an ESerializerResult: 1 is success.
    int loadScene(const QString& path, bool flag = false);
    /// Writes an empty project and loads it. Without options the shell is asked for them.
    void newScene(const SProjectOptions* options, bool flag = false);
    bool saveScene(bool saveAs);
    /// False, with the scene kept, when the user cancels or the save that they asked for fails.
    bool terminateScene();
    /// For a serializer, once it has created all objects.
    bool afterLoadScene();
    /// Ends every object, the root too.
    void clearObjects();
    int getLoadState() const { return m_piLoadState->get(); }
    bool isSceneLoaded() const { return getLoadState() == kSceneLoaded; }
    /// Holds "loadstate" and "update".
    CPropertySet& getPropertySet() { return m_PropertySet; }

    /// The scene has unsaved changes. Other threads raise it too, through the entities that they share.
    std::atomic<bool> m_bModified = false;

    // Objects

    /// Without a parent the object goes under the map's "parentnode", else under the root. Null for an unknown type.
    CBaseObject* createObject(CBaseObject* parent, const QString& typeName, PropertyMap& properties,
                              bool addToTree = false, bool loadAndSelect = false);
    CBaseObject* cloneObject(CBaseObject* source, bool addToTree, bool loadAndSelect);
    CBaseObject* instanceCloneObject(CBaseObject* source, bool addToTree, bool loadAndSelect);
    /// Ends the object and its descendants. The root and the only viewport stay.
    void destroyObject(CBaseObject* object, bool removeTreeItem = true);
    /// Drops every pointer to an object that is being deleted.
    void forgetObject(const CBaseObject* object);

    void registerObjectName(const QString& name, CBaseObject* object);
    void unregisterObjectName(const QString& name, CBaseObject* object);
    /// A suffix such as "#3" that gives a free name after `base` and, unless it is empty, after `other`.
    QString createUniqueID(const QString& base, const QString& other, int start) const;
    /// "NONE" and the names of all objects, or of all image entities, sorted.
    const PropertyOptions& getObjectNameOptions();
    const PropertyOptions& getEntityNameOptions();

    /// A taken id moves on to the next free one.
    void addObjectID(unsigned int id, CBaseObject* object);
    unsigned int getUniqueObjectID(CBaseObject* object);
    void removeObjectID(unsigned int id);

    void registerForUpdates(CBaseObject* object);
    void unregisterForUpdates(CBaseObject* object);
    /// A time step for the registered objects; true when one of them changed.
    bool updateObject(float step);
    /// Calls the object's `onPostSceneUpdate` at the end of the load, or at once in a loaded scene.
    void registerForPostSceneUpdates(CBaseObject* object);

    // Factories

    /// Takes the factory only when it returns true; false when the type name is taken.
    bool registerObjectFactory(std::unique_ptr<CBaseObjectFactory>&& factory);
    /// The plug-in must be installed.
    bool registerObjectFactory(IPlugin* plugin, std::unique_ptr<CBaseObjectFactory>&& factory);
    /// Frees the type name. The factory lives on for the objects that it has made.
    bool unRegisterObjectFactory(CBaseObjectFactory* factory);
    bool unRegisterObjectFactory(IPlugin* plugin, CBaseObjectFactory* factory);
    CBaseObjectFactory* getObjectFactory(const QString& typeName) const;
    /// 0 for an unknown name.
    unsigned int getTypeID(const QString& typeName) const;
    bool canInstantiateObject(const QString& typeName) const;
    void initObjectFactories();
    void prepareProjectResources();

    // Project options and serializers

    SProjectOptions& getProjectOptions() { return m_ProjectOptions; }
    /// Resets all but the object directories.
    void clearProjectOptions();
    /// Makes sure that the options have their "object_count" parameter, an int.
    void bindParametersFromOptions();
    /// Keeps the resource directories pointing at the same places after the project has moved.
    void adjustUserResourceDirectories(const QString& oldDirectory);
    const PropertyOptions& getLayerOptions() const { return m_LayerOptions; }
    void toggleLayerVisibility(int layer);

    void initRecentFiles(const QVector<QString>& files) { m_RecentFiles = files; }
    void getRecentFiles(QVector<QString>& files) const { files = m_RecentFiles; }
    void addToRecentFiles(const QString& path);

    /// The serializer stays the plug-in's. A second one of the same name is ignored.
    void registerSerializer(IPlugin* plugin, CBaseSerializer* serializer);
    void getSerializerList(QStringList& names) const;
    void getExportSerializerList(QStringList& names) const;
    void getImportSerializerList(QStringList& names) const;
    bool triggerExportSerializer(const QString& name);
    bool triggerImportSerializer(const QString& name);

    // For a host that shows the scene

    void setShellSystem(CShellSystem* shell) { m_pShellSystem = shell; }
    CShellSystem* getShellSystem() const { return m_pShellSystem; }
    /// The host's shell or, while there is none, one that does nothing.
    CShellSystem& shell() const;
    QVariant onCommand(const QString&, int, const SCommandParam*, bool*, QVariant) override { return true; }

    CBaseObject* getMainViewport() const { return m_pMainViewport; }
    void setMainViewport(CBaseObject* viewport) { m_pMainViewport = viewport; }
    /// Made on first demand; null while there is no scene.
    CMultiSel* getSelection();
    /// Null for an empty selection, the object for a single one, else the selection itself.
    CBaseObject* getSelected() const;
    void setSelected(CBaseObject* object);
    void fillTreeView();
    void recurseFillTreeView(CBaseObject* object);

    void registerDragDropHandler(void* key, IDragDropHandler* handler) { m_DragDropHandlers.insert(key, handler); }
    void unregisterDragDropHandler(void* key) { m_DragDropHandlers.remove(key); }
    bool onDragEnter(void* key);
    bool onDragMove(void* key, unsigned int value, QPoint position);
    void onDragLeave();
    void onDragDropped(void* key, QPoint position);

private:
    struct SColorMapDeleter
    {
        void operator()(pixel::ColorMap* map) const;
    };

    void registerAllFactories();
    void createRootObject();
    void createDefaultViewport();
    void rebuildLayerOptions();
    void announceObjectNames();
    void enterObject(CBaseObject* object, CBaseObject* parent);
    void showInTree(CBaseObject* object, unsigned int colour);
    void finishNewObject(CBaseObject* object, bool select);
    bool handOverMainViewport();
    void setLoadState(ELoadState state);
    QStringList serializersWith(unsigned int flags) const;
    CImageEntity* entityToUpdate(const QString& name) const;

    CPropertyDef m_LoadStateDef;
    CPropertyDef m_UpdateDef;
    CPropertySet m_PropertySet;
    TProperty<int>* m_piLoadState;
    TProperty<float>* m_pfUpdate;

    CShellSystem* m_pShellSystem;
    std::unique_ptr<CShellSystem> m_pIdleShell;
    std::unique_ptr<pixel::ColorMap, SColorMapDeleter> m_pColorMap;
    CRootPropertySetListener m_RootListener;
    std::optional<QString> m_Failure;

    SProjectOptions m_ProjectOptions;
    PropertyOptions m_LayerOptions;
    QVector<QString> m_RecentFiles;
    QMap<QString, CBaseSerializer*> m_Serializers;

    /// Every factory ever registered, and those that still are.
    std::vector<std::unique_ptr<CBaseObjectFactory>> m_Factories;
    QMap<QString, CBaseObjectFactory*> m_FactoryList;
    unsigned int m_iFactoryCount = 0;

    CBaseObject* m_pRootObject = nullptr;
    CBaseObject* m_pMainViewport = nullptr;
    CMultiSel* m_pSelection = nullptr;
    ObjectTable m_ObjectList;
    std::array<ObjectTable, kTypeLimit> m_ObjectTypeList;
    std::array<ObjectTable, kTypeLimit> m_TypeIDList;
    QHash<unsigned int, CBaseObject*> m_IDList;
    QVector<CBaseObject*> m_UpdateList;
    QVector<CBaseObject*> m_PostSceneUpdateList;
    /// Sorted on demand, once for all factories.
    std::optional<PropertyOptions> m_ObjectNameOptions;
    std::optional<PropertyOptions> m_EntityNameOptions;

    QHash<void*, IDragDropHandler*> m_DragDropHandlers;
    void* m_pDragTarget = nullptr;
};

} // namespace ZOR
