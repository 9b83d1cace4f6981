/*
 * Takes a scene through its life: closing the old one, creating or loading the next, completing it
 * and saving it, besides running the serializers that plug-ins register. loadScene and
 * triggerImportSerializer set the state to loading and put it back to none on failure, while
 * afterLoadScene sets it to loaded. terminateScene may ask about unsaved changes, and a refusal
 * stops a new scene or an import before anything is torn down. Clearing the project options keeps
 * only the object directories.
 */
#include "engine/scene/ObjectManager.h"

#include "engine/Base.h"
#include "engine/ShellSystem.h"
#include "engine/project/SceneSerializer.h"

#include <QColor>
#include <QDir>
#include <QFileInfo>
#include <QVector3D>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

/// The percentage that tells the shell that no load is under way.
constexpr float kNoProgress = -1;

} // namespace

// Looks at the old state before setting the new one, so object names are announced whenever
// loading ends, also when it failed.
void CObjectManager::setLoadState(ELoadState state)
{
    if (getLoadState() == kSceneLoading)
        announceObjectNames();
    m_piLoadState->set(state);
}

void CObjectManager::newScene(const SProjectOptions* options, bool flag)
{
    // Copied first: they may be this scene's own.
    const auto given = options ? std::optional(*options) : std::nullopt;
    // A user who cancels here keeps the scene that is open.
    if (!terminateScene())
        return;

    clearProjectOptions();
    m_ProjectOptions.m_bNewScene = true;
    m_ProjectOptions.m_sProjectDir = shell().getProjectsDirectory();
    if (given) {
        m_ProjectOptions = *given;
    } else if (shell().displayNewSceneDialog(u"New Scene"_s, m_ProjectOptions) != 0) {
        // Any dialog result but 0 drops what was entered. No scene is open at this point, since
        // the old one has been closed.
        clearProjectOptions();
        return;
    }
    bindParametersFromOptions();

    const QString path = m_ProjectOptions.projectFile();
    // The empty project is written to disk and then loaded like an existing one. If the export
    // fails, nothing is loaded and the state stays at none.
    if (CSceneSerializer(m_pBase).exportEmptyProject(path) == kSerializerDone)
        loadScene(path, flag);
}

int CObjectManager::loadScene(const QString& path, bool flag)
{
    const QString file = path.isEmpty() ? path : QFileInfo(path).absoluteFilePath();
    setLoadState(kSceneLoading);
    clearProjectOptions();
    m_PostSceneUpdateList.clear();
    shell().updateLoadProgress(kNoProgress, u"Loading……"_s);

    const int result = CSceneSerializer(m_pBase).importData(file, flag);
    // Only failure is settled here; after a success it is afterLoadScene that moves the state to
    // loaded.
    if (result != kSerializerDone) {
        shell().updateLoadProgress(kNoProgress, u"Please load a project file……"_s);
        setLoadState(kNoScene);
    }
    return result;
}

// Completes a scene whose objects have been read: it supplies a root and a main viewport where
// they are missing, loads the tree from the root down, runs the queued updates and then fills the
// tree view.
bool CObjectManager::afterLoadScene()
{
    if (!m_pRootObject)
        createRootObject();
    addToRecentFiles(m_ProjectOptions.projectFile());
    if (!m_pMainViewport)
        createDefaultViewport();

    shell().updateLoadProgress(70, u"Loading Objects..."_s);
    m_pRootObject->load(true);
    m_pRootObject->loadAllChildren(false);

    shell().updateLoadProgress(80, u"Apply postscene update..."_s);
    // The list may grow and shrink meanwhile.
    while (!m_PostSceneUpdateList.isEmpty())
        m_PostSceneUpdateList.takeFirst()->onPostSceneUpdate();
    fillTreeView();

    shell().updateLoadProgress(100, u"Load project successfully!"_s);
    rebuildLayerOptions();
    setLoadState(kSceneLoaded);
    // Reset at the end, because making the default viewport raises the flag although the user has
    // changed nothing.
    m_bModified = false;
    return true;
}

void CObjectManager::createDefaultViewport()
{
    PropertyMap properties{
        {u"name"_s, u"Viewport"_s},
        {u"object_id"_s, kDefaultViewportId},
        // The rest is for a plug-in that brings its own kind of viewport.
        {u"colour"_s, QColor(0, 0, 0)},
        {u"index"_s, 1},
        {u"camera::position"_s, QVector3D(0, 10, 0)},
    };
    // The built-in factory has already made this the main viewport; the assignment covers a
    // factory that does not. Without a factory of that name it stays null.
    m_pMainViewport = createObject(nullptr, u"Viewport"_s, properties);
}

bool CObjectManager::saveScene(bool saveAs)
{
    m_ProjectOptions.setObjectCount(static_cast<int>(m_ObjectList.size()));
    return CSceneSerializer(m_pBase).exportData(saveAs) == kSerializerDone;
}

// Returns false if the scene has to stay open, either because the user cancelled or because the
// requested save failed. Answering no discards the changes.
bool CObjectManager::terminateScene()
{
    if (getLoadState() == kNoScene)
        return true;
    if (m_bModified) {
        const int answer = shell().displayMessageDialog(u"Save current project?"_s, EDialogType::YesNoCancel);
        if (answer == kAnswerCancel || (answer == kAnswerYes && !saveScene(false)))
            return false;
    }
    // If a load was under way, this announces the object names, so it must come before
    // clearObjects destroys the objects.
    setLoadState(kNoScene);
    shell().presentPropertiesView(nullptr);
    clearObjects();
    shell().clearTreeItems();
    createRootObject();
    return true;
}

void CObjectManager::clearProjectOptions()
{
    SProjectOptions fresh;
    fresh.m_ObjectDirectories = m_ProjectOptions.m_ObjectDirectories;
    m_ProjectOptions = fresh;
    bindParametersFromOptions();
}

void CObjectManager::bindParametersFromOptions()
{
    m_ProjectOptions.setObjectCount(m_ProjectOptions.objectCount());
}

// Expects m_sProjectDir to name the new directory already, while the entries are still relative to
// the old one.
void CObjectManager::adjustUserResourceDirectories(const QString& oldDirectory)
{
    const QDir projectDirectory(m_ProjectOptions.m_sProjectDir);
    for (QString& entry : m_ProjectOptions.m_ResourceDirectories) {
        QString path = entry.mid(SProjectOptions::kPrefixLength);
        // Tested before the single dot, which would match these paths too and skip them.
        if (path.startsWith(".."_L1))
            path = oldDirectory + u'/' + path;
        else if (path.startsWith(u'.'))
            continue; // It lies inside the project, and moves with it.
        // Moving from /a/p to /b/q turns ../res into /a/p/../res and then into ../../a/res. The
        // leading prefix of the entry is kept as it is.
        entry = entry.left(SProjectOptions::kPrefixLength) + projectDirectory.relativeFilePath(path);
    }
}

void CObjectManager::rebuildLayerOptions()
{
    m_LayerOptions.clear();
    for (unsigned int layer = 0; layer < SProjectOptions::kLayerLimit; ++layer)
        m_LayerOptions.append({m_ProjectOptions.m_sLayerNames[layer], layer});
}

void CObjectManager::toggleLayerVisibility(int layer)
{
    if (SProjectOptions::isLayer(layer))
        m_ProjectOptions.m_bLayerVisible[layer] = !m_ProjectOptions.m_bLayerVisible[layer];
}

void CObjectManager::addToRecentFiles(const QString& path)
{
    if (path.isEmpty())
        return;
    // Taking the path out first moves a known one to the front instead of listing it twice: adding
    // b to a, b, c gives b, a, c.
    m_RecentFiles.removeAll(path);
    m_RecentFiles.prepend(path);
}

void CObjectManager::registerSerializer(IPlugin* plugin, CBaseSerializer* serializer)
{
    if (!serializer || m_Serializers.contains(serializer->getName()) || !m_pBase->hasPlugin(plugin))
        return;
    // Read before the insertion, so ids count up from 0 in the order of registration.
    serializer->setID(static_cast<int>(m_Serializers.size()));
    m_Serializers.insert(serializer->getName(), serializer);
}

QStringList CObjectManager::serializersWith(unsigned int flags) const
{
    QStringList names = m_Serializers.keys();
    names.removeIf([&](const QString& name) { return !m_Serializers.value(name)->can(flags); });
    return names;
}

void CObjectManager::getSerializerList(QStringList& names) const
{
    names = m_Serializers.keys();
}

void CObjectManager::getExportSerializerList(QStringList& names) const
{
    names = serializersWith(SERIALIZER_CAN_EXPORT);
}

void CObjectManager::getImportSerializerList(QStringList& names) const
{
    names = serializersWith(SERIALIZER_CAN_IMPORT);
}

bool CObjectManager::triggerExportSerializer(const QString& name)
{
    CBaseSerializer* serializer = m_Serializers.value(name);
    return serializer && serializer->can(SERIALIZER_CAN_EXPORT) && serializer->exportData(false) == kSerializerDone;
}

bool CObjectManager::triggerImportSerializer(const QString& name)
{
    CBaseSerializer* serializer = m_Serializers.value(name);
    if (!serializer || !serializer->can(SERIALIZER_CAN_IMPORT))
        return false;
    // The capability is checked first, so a serializer that cannot import never costs the user the
    // open scene.
    if (serializer->requiresTerminateScene() && !terminateScene())
        return false;

    // Success leaves this state in place, as in loadScene.
    setLoadState(kSceneLoading);
    if (serializer->importData({}, false) == kSerializerDone)
        return true;
    setLoadState(kNoScene);
    return false;
}

} // namespace ZOR
