#pragma once

#include "engine/IPEElement.h"
#include "engine/property/PropertyDef.h"
#include "engine/property/PropertyValue.h"
#include "engine/property/Signal.h"

#include <map>
#include <unordered_map>

namespace ZOR {

class CBaseObject;
class CObjectManager;

/// Describes one kind of scene object, holds its property definitions, and makes and ends its objects.
/// As it stands it makes the scene's root. Used by its engine's thread only.
class CBaseObjectFactory : public CIPEElement
{
public:
    /// The engine must have its scene manager.
    explicit CBaseObjectFactory(CBase* engine);
    ~CBaseObjectFactory() override;

    const QString& getTypeName() const { return m_sTypeName; }
    const QString& getTypeDisplayName() const { return m_sDisplayName; }
    const QString& getIcon() const { return m_sIcon; }
    unsigned int getObjectType() const { return m_uObjectType; }
    unsigned int getCapabilities() const { return m_uCapabilities; }
    /// The registration number in the scene manager.
    unsigned int getTypeID() const { return m_uTypeID; }
    void setTypeID(unsigned int id) { m_uTypeID = id; }
    int getInstanceCount() const { return static_cast<int>(m_Instances.size()); }
    /// Hints for a host: whether it lists the kind, and whether it lets the user place one in a pipeline.
    bool isListed() const { return m_bListed; }
    bool isPlaceable() const { return m_bPlaceable; }

    /// Returns the definition of that name; one that is already there stays as it is.
    CPropertyDef* addPropertyDefinition(const QString& name, const QString& displayName, const QString& description,
                                        EPropertyType type, bool readable, bool writable, bool tracked);
    /// The name must be defined.
    CPropertyDef* getPropertyDefinition(const QString& name);

    /// The base, "#" and the first number from `start` on that gives a name no object has.
    QString createUniqueID(const QString& base, int start) const;
    void setObjectDirectory(const QString& folder);
    QString getObjectDirectory() const;

    virtual void init() {}
    /// A new factory of the same kind and type id.
    virtual std::unique_ptr<CBaseObjectFactory> duplicate() const;
    /// The object stays the factory's until `destroyObject`. The factory may choose another parent.
    virtual CBaseObject* createObject(CBaseObject** parent, PropertyMap& map);
    virtual CBaseObject* cloneObject(CBaseObject** parent, CBaseObject* source);
    virtual void destroyObject(CBaseObject* object);
    /// Deletes objects that never joined the scene's tree.
    void deleteRemainingObjects();
    virtual bool canInstantiate() { return true; }
    virtual QString getPlaceHolderName() { return {}; }
    virtual void prepareProjectResources() {}
    virtual void onObjectCreated(CBaseObject* /*object*/) {}
    /// Refreshes the option lists of object and entity names.
    virtual void onUpdateObjectNames();
    virtual void onSceneLoadStateChange(const IPropertyBase* /*property*/, const CAny& /*state*/) {}

protected:
    template <typename Object, typename... Arguments>
    Object* construct(const Arguments&... arguments)
    {
        auto object = std::make_unique<Object>(m_pBase, this, arguments...);
        Object* made = object.get();
        adopt(std::move(object));
        return made;
    }
    template <typename Factory>
    std::unique_ptr<CBaseObjectFactory> duplicateAs() const
    {
        auto copy = std::make_unique<Factory>(m_pBase);
        copy->setTypeID(m_uTypeID);
        return copy;
    }
    /// Unregisters the object's name and deletes it.
    void deleteObject(CBaseObject* object);

    CObjectManager* const m_pObjectMgr;
    QString m_sTypeName;
    QString m_sDisplayName;
    QString m_sIcon;
    unsigned int m_uObjectType = 0;
    unsigned int m_uCapabilities = 0;
    bool m_bListed = false;
    bool m_bPlaceable = false;
    /// "NONE" and the names of all objects, and of all image entities; both sorted.
    PropertyOptions m_ObjectNameOptions;
    PropertyOptions m_EntityNameOptions;

private:
    void adopt(std::unique_ptr<CBaseObject> object);

    unsigned int m_uTypeID = 0;
    CSignalScopedConnection m_LoadStateConnection;
    std::map<QString, CPropertyDef> m_Definitions;
    std::unordered_map<const CBaseObject*, std::unique_ptr<CBaseObject>> m_Instances;
};

} // namespace ZOR
