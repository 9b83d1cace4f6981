/*
 * Makes scene objects of one type, keeps them in a table that owns them, and ends them. Each
 * factory works on its own copy of the standard property definitions, so options and definitions
 * added here do not reach other factories. Cloning turns the source's values into a creation map
 * and then takes the same path as creation. Ending an object unloads it, ends its children, frees
 * its name and only then deletes it.
 */
#include "engine/scene/BaseObjectFactory.h"

#include "engine/Base.h"
#include "engine/scene/ObjectManager.h"

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

const std::map<QString, CPropertyDef>& standardDefinitions()
{
    static const std::map<QString, CPropertyDef> definitions = [] {
        using enum EPropertyType;
        const CPropertyDef rows[] = {
            // key, display name, description, type, readable, writable, tracked
            {"object_id", "", "The Unique ID of Object.", UnsignedInt, false, false, false},
            {"name", "Name", "Object name", String, true, true, true},
            {"layer", "Layer", "Layer object belong to", Int, true, true, true},
            {"typename", "Type", "Object type name", String, true, false, true},
            {"parent", "", "The pointer to parent object.", UnsignedLong, false, false, true},
            {"selected", "", "Is the object selected?.", Bool, false, false, false},
            {"highlighted", "", "Is the object higlighted?.", Bool, false, false, false},
            {"loaded", "", "Is the object loaded?.", Bool, false, false, false},
            {"locked", "", "Is the object locked?.", Bool, false, false, true},
            {"modified", "", "Is the object modified?.", Bool, false, false, true},
            {"destroyed", "", "Is the object destroyed?.", Bool, false, false, true},
            {"pipelinepos", "", "pipeline view position", Point, false, false, true},
            {"enable_work", "Enable Work", "Is the object can work?", Bool, true, true, true},
            {"post_script", "PostScript", "Post script to run", String, true, true, true},
            {"pre_script", "PreScript", "Pre script to run", String, true, true, true},
            {"post_work_object", "PostWorkObject", "Post work object name", String, true, true, true},
            {"last_error_code", "Last Error Code", "last error code", Int, true, false, true},
            {"last_error_msg", "Last Error Msg", "last error msg", String, true, false, true},
        };
        std::map<QString, CPropertyDef> table;
        for (const CPropertyDef& row : rows)
            table.emplace(row.getName(), row);
        return table;
    }();
    return definitions;
}

} // namespace

CBaseObjectFactory::CBaseObjectFactory(CBase* engine)
    : CIPEElement(engine), m_pObjectMgr(engine->m_pObjectMgr), m_sTypeName(u"Base"_s),
      m_Definitions(standardDefinitions())
{
    SOLVANE_ASSERT(m_pObjectMgr != nullptr);
    getPropertyDefinition(u"layer"_s)->setOptions(&m_pObjectMgr->getLayerOptions());
    getPropertyDefinition(u"post_work_object"_s)->setOptions(&m_ObjectNameOptions);

    // The signal keeps a bare pointer to this factory, so the connection must not outlive it.
    CSignal& loadStateSignal = m_pObjectMgr->getPropertySet().getProperty(u"loadstate"_s)->getSignal();
    m_LoadStateConnection = loadStateSignal.connect<&CBaseObjectFactory::onSceneLoadStateChange>(this);
}

CBaseObjectFactory::~CBaseObjectFactory() = default;

CPropertyDef* CBaseObjectFactory::addPropertyDefinition(const QString& name, const QString& displayName,
                                                        const QString& description, EPropertyType type, bool readable,
                                                        bool writable, bool tracked)
{
    // A name that is already defined keeps its first definition: the other arguments are ignored
    // and the existing entry is returned. Map entries stay in place as the map grows, so pointers
    // given out earlier remain valid.
    return &m_Definitions.try_emplace(name, name, displayName, description, type, readable, writable, tracked)
                .first->second;
}

CPropertyDef* CBaseObjectFactory::getPropertyDefinition(const QString& name)
{
    const auto definition = m_Definitions.find(name);
    SOLVANE_ASSERT(definition != m_Definitions.end());
    return &definition->second;
}

QString CBaseObjectFactory::createUniqueID(const QString& base, int start) const
{
    // With "Gear#1" taken, base "Gear" and start 1 give "Gear#2". The name is not reserved, so a
    // second call before it is registered gives the same one. The 64-bit counter can pass the
    // largest `int` without overflow.
    for (qint64 number = start;; ++number) {
        QString name = base + u'#' + QString::number(number);
        if (!m_pObjectMgr->findObject(name))
            return name;
    }
}

void CBaseObjectFactory::setObjectDirectory(const QString& folder)
{
    m_pObjectMgr->getProjectOptions().m_ObjectDirectories.insert(m_sTypeName, folder);
}

QString CBaseObjectFactory::getObjectDirectory() const
{
    return m_pObjectMgr->getProjectOptions().m_ObjectDirectories.value(m_sTypeName);
}

std::unique_ptr<CBaseObjectFactory> CBaseObjectFactory::duplicate() const
{
    return duplicateAs<CBaseObjectFactory>();
}

CBaseObject* CBaseObjectFactory::createObject(CBaseObject**, PropertyMap& map)
{
    CBaseObject* object = construct<CBaseObject>();
    object->createProperties(map);
    // Comes after the map's values, so that a "parent" entry among them cannot leave the object
    // pointing at a parent that does not list it as a child.
    object->m_pParent->init(nullptr);
    return object;
}

CBaseObject* CBaseObjectFactory::cloneObject(CBaseObject** parent, CBaseObject* source)
{
    PropertyMap map;
    source->getPropertyMap(map);
    map.insert(kFreshObjectKey, EMPTY_PROPERTY_VALUE);
    return createObject(parent, map);
}

void CBaseObjectFactory::destroyObject(CBaseObject* object)
{
    // Unloading needs the whole object, since overrides of `unload` are out of reach once its
    // destructor gets to the base. The parent's lists are not touched here; `CBaseObject::destroy`
    // detaches the object beforehand when asked to.
    object->unload();
    object->destroyAllChildren();
    deleteObject(object);
}

void CBaseObjectFactory::adopt(std::unique_ptr<CBaseObject> object)
{
    // Read before the move, because the order in which the arguments of one call are evaluated is
    // not fixed.
    const CBaseObject* key = object.get();
    m_Instances.emplace(key, std::move(object));
}

void CBaseObjectFactory::deleteObject(CBaseObject* object)
{
    // Must precede the deletion, as it reads the name from the object's own property.
    object->unregisterObjectName();
    // Taken out first, so that the table is whole while the destructor's listeners run.
    const auto entry = m_Instances.extract(object);
    SOLVANE_ASSERT(!entry.empty());
}

void CBaseObjectFactory::deleteRemainingObjects()
{
    // Starts from the beginning each time, since a listener to a deletion may end further objects
    // and so invalidate an iterator. Children are not followed: each object goes when its own
    // factory's table is emptied.
    while (!m_Instances.empty())
        deleteObject(m_Instances.begin()->second.get());
}

void CBaseObjectFactory::onUpdateObjectNames()
{
    // Assigned in place, because the "post_work_object" definition was given this member's address
    // in the constructor.
    m_ObjectNameOptions = m_pObjectMgr->getObjectNameOptions();
    m_EntityNameOptions = m_pObjectMgr->getEntityNameOptions();
}

} // namespace ZOR
