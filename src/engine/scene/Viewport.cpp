/*
 * Lets a viewport act on the selection, and makes and destroys viewports. Focus and deletion
 * depend on the capabilities of the selected object, and deletion asks the user first unless told
 * not to. New viewports are loaded by the factory itself before the manager enters them in the
 * scene.
 */
#include "engine/scene/Viewport.h"

#include "engine/ShellSystem.h"
#include "engine/scene/MultiSel.h"
#include "engine/scene/ObjectManager.h"

using namespace Qt::StringLiterals;

namespace ZOR {

bool CViewport::getPropertyContextMenu(const QString&, QVector<QString>& menu)
{
    menu.clear();
    return true;
}

bool CViewport::focusSelectedObject()
{
    const CBaseObject* selected = m_pObjectMgr->getSelected();
    return !selected || selected->supports(kCanFocus);
}

void CViewport::deleteSelectedObject(bool withoutAsking)
{
    const CBaseObject* selected = m_pObjectMgr->getSelected();
    if (!selected || !selected->supports(kCanDelete))
        return;
    const QString question = u"Are you sure you want to delete all selected objects?"_s;
    if (withoutAsking || shell().displayMessageDialog(question, EDialogType::YesNo) == kAnswerYes)
        m_pObjectMgr->getSelection()->deleteObjects();
}

// Refuses a name that already leads to an object, and changes the text in the tree only for a name
// that it accepts.
bool CViewport::setNameImpl(const QString& newName)
{
    if (m_pObjectMgr->findObject(newName))
        return false;
    shell().setTreeItemText(this, newName);
    return true;
}

CViewportFactory::CViewportFactory(CBase* engine) : CBaseObjectFactory(engine)
{
    m_sTypeName = u"Viewport"_s;
    m_sDisplayName = u"View port"_s;
    m_sIcon = u"images/viewport.svg"_s;
    m_uObjectType = kViewportType;
    m_uCapabilities = kCanDelete;
    getPropertyDefinition(u"layer"_s)->setAccess(false, false);
}

// Overwrites the caller's parent with the root, so that createObject in the manager, which goes on
// with that pointer, adds the viewport there too.
CBaseObject* CViewportFactory::createObject(CBaseObject** parent, PropertyMap& map)
{
    CViewport* viewport = construct<CViewport>();
    m_pObjectMgr->setMainViewport(viewport);
    *parent = m_pObjectMgr->getRootObject();
    viewport->createProperties(map);
    viewport->m_pParent->init(*parent);
    // Happens whatever the caller's loadAndSelect says.
    viewport->load(true);
    viewport->registerForPostSceneUpdates();
    return viewport;
}

void CViewportFactory::destroyObject(CBaseObject* object)
{
    // The children go while their parent is still loaded, and the memory is released last.
    object->destroyAllChildren();
    object->unload();
    deleteObject(object);
}

} // namespace ZOR
