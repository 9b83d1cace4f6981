#pragma once

#include "engine/scene/BaseObject.h"
#include "engine/scene/BaseObjectFactory.h"

namespace ZOR {

/// A host's view of the scene. Every loaded scene has at least one, under the root.
class CViewport : public CBaseObject
{
public:
    using CBaseObject::CBaseObject;

    bool load(bool flag) override { return loadAfterParent(flag); }
    bool unload() override { return unloadIfLoaded(); }
    bool getPropertyContextMenu(const QString& key, QVector<QString>& menu) override;

    /// Whether the selection can be focused. An empty one can.
    virtual bool focusSelectedObject();
    virtual void deleteSelectedObject(bool withoutAsking);
    void onObjectDestroyed(CBaseObject* /*object*/) {}

protected:
    bool setNameImpl(const QString& newName) override;
};

/// Each viewport that it makes becomes the main one.
class CViewportFactory : public CBaseObjectFactory
{
public:
    explicit CViewportFactory(CBase* engine);

    std::unique_ptr<CBaseObjectFactory> duplicate() const override { return duplicateAs<CViewportFactory>(); }
    CBaseObject* createObject(CBaseObject** parent, PropertyMap& map) override;
    void destroyObject(CBaseObject* object) override;
};

} // namespace ZOR
