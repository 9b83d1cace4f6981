/*
 * Carries a project between the object manager and a file. Saving lets the writer build the whole
 * text, which writeFile parses as a check before it replaces the file. Loading first has
 * readDocument settle whether the file is usable, then fills the options, prepares the resources
 * and creates the objects one by one in file order. Both directions share findXmlFault, so text
 * with a fault that it would report on loading is never saved. The shell supplies the path dialogs
 * and shows the progress.
 */
#include "engine/project/SceneSerializer.h"

#include "engine/Base.h"
#include "engine/ShellSystem.h"
#include "engine/project/ProjectReader.h"
#include "engine/project/ProjectWriter.h"
#include "engine/scene/ObjectManager.h"
#include "platform/SafeFile.h"

#include <QDomDocument>
#include <QFileInfo>
#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

struct SXmlFault
{
    int line = 0;
    int column = 0;
    QString message;
};

/// Deep nesting is a fault too, because a document tree is freed by recursion.
std::optional<SXmlFault> findXmlFault(const QByteArray& bytes)
{
    QXmlStreamReader reader(bytes);
    // Agrees with the false passed to setContent in readDocument, so both parsers take a colon in
    // a name as an ordinary character.
    reader.setNamespaceProcessing(false);
    // The depth is the number of open elements, and kMaxNesting itself is still allowed. Raising
    // an error makes atEnd() true, so the loop ends at the first fault of either kind.
    for (int depth = 0; !reader.atEnd();) {
        const QXmlStreamReader::TokenType token = reader.readNext();
        if (token == QXmlStreamReader::EndElement)
            --depth;
        else if (token == QXmlStreamReader::StartElement && ++depth > kMaxNesting)
            reader.raiseError(u"Elements are nested too deeply."_s);
    }
    if (!reader.hasError())
        return std::nullopt;
    return SXmlFault{static_cast<int>(reader.lineNumber()), static_cast<int>(reader.columnNumber()),
                     reader.errorString()};
}

int depthOf(const CBaseObject* object)
{
    // The object counts itself: null gives 0 and an object without a parent gives 1.
    int depth = 0;
    for (; object; object = object->getParent())
        ++depth;
    return depth;
}

} // namespace

// m_Shell is fetched through m_Scene. Members are initialized in the order of their declaration,
// so m_Scene has to stay declared first. The engine must already have its object manager.
CSceneSerializer::CSceneSerializer(CBase* engine)
    : CBaseSerializer(engine, u"ZOR Scene Serializer"_s, SERIALIZER_CAN_EXPORT | SERIALIZER_CAN_IMPORT),
      m_Scene(*engine->m_pObjectMgr), m_Shell(m_Scene.shell())
{}

int CSceneSerializer::exportData(bool saveAs)
{
    if (saveAs)
        return exportUnderNewName();
    const int result = exportData(m_Scene.getProjectOptions().projectFile(), false);
    // After a failed save the scene still counts as modified.
    if (result == kSerializerDone)
        m_Scene.m_bModified = false;
    return result;
}

int CSceneSerializer::exportUnderNewName()
{
    const QString chosen = m_Shell.displaySaveDialog(u"Save as"_s, {u"ZOR Projcet file"_s, u"*.zor"_s});
    if (chosen.isEmpty())
        return kSerializerCancelled;

    SProjectOptions& options = m_Scene.getProjectOptions();
    // A copy, because `options` refers to the live settings that change next. It supplies the
    // source directory, the old file name and the state to return to.
    const SProjectOptions old = options;
    options.setProjectFile(chosen);
    m_Scene.adjustUserResourceDirectories(old.m_sProjectDir);
    m_Shell.makeDirectory(options.m_sProjectDir);
    m_Shell.copyFilesEx(old.m_sProjectDir + u'*', options.m_sProjectDir);

    // Not simply the chosen path: setProjectFile cuts the last suffix and projectFile appends
    // ".zor", so choosing "demo" or "demo.zor" saves to "demo.zor" either way.
    const QString path = options.projectFile();
    if (const int result = exportData(path, true); result != kSerializerDone) {
        // Otherwise the options would keep naming the new place, and the next plain save would go
        // there.
        options = old;
        return result;
    }
    if (old.m_sProjectName != options.m_sProjectName)
        m_Shell.delFile(options.m_sProjectDir + u'/' + old.m_sProjectName + ".zor"_L1);

    m_Scene.m_bModified = false;
    // Only reached once the new file is written, because from here on the scene exists only in
    // that file until it is loaded again.
    m_Scene.terminateScene();
    m_Scene.loadScene(path);
    return kSerializerDone;
}

int CSceneSerializer::exportData(const QString& path, bool saveAs)
{
    return writeFile(path, getProjectSaveString(m_Scene.getProjectOptions(), m_Scene.getRootObject(), saveAs));
}

int CSceneSerializer::exportEmptyProject(const QString& path)
{
    return writeFile(path, getProjectSaveString(m_Scene.getProjectOptions(), nullptr, false));
}

int CSceneSerializer::writeFile(const QString& path, const QString& text)
{
    // XML cannot carry every character. A file that would not load again must not replace one that does.
    const QByteArray bytes = text.toUtf8();
    if (!findXmlFault(bytes) && platform::writeFileSafely(path, bytes))
        return kSerializerDone;
    m_pBase->m_pLog->logMessage(u"can not craete project file: %1"_s.arg(path));
    return kSerializerFileError;
}

int CSceneSerializer::importData(const QString& givenPath, bool)
{
    const QVector<QString> filters{u"ZOR project file"_s, u"*.zor"_s, u"ZOR project binary file"_s, u"*.ipb"_s};
    const QString path = givenPath.isEmpty() ? m_Shell.displayOpenDialog(u"Open"_s, filters) : givenPath;
    if (path.isEmpty())
        return kSerializerCancelled;

    m_Scene.getProjectOptions().m_sText.clear();
    m_Scene.getProjectOptions().setProjectFile(path);
    return QFileInfo(path).suffix() == "zor"_L1 ? importZOR(path) : kSerializerFileError;
}

int CSceneSerializer::importZOR(const QString& path)
{
    m_Shell.displayProgressDialog(u"加载工程文件"_s, u"取消"_s, 0, 100);
    m_Shell.setProgressDialogValue(0);

    QDomDocument document;
    // Every error that ends the load is found here, before the options are read or an object is
    // made.
    if (const int result = readDocument(path, document); result != kSerializerDone) {
        m_Shell.closeProgressDialog();
        return result;
    }

    const QDomElement root = document.documentElement();
    if (const QDomElement project = root.firstChildElement(u"Project"_s); !project.isNull()) {
        showProgress(5, u"读取项目配置"_s);
        // Has to precede readObjects, which takes its expected number of objects from the
        // parameters loaded here.
        loadProjectOptions(project, m_Scene.getProjectOptions());
        m_Scene.bindParametersFromOptions();
        m_Scene.prepareProjectResources();
    }
    readObjects(root);
    m_Scene.afterLoadScene();
    return kSerializerDone;
}

int CSceneSerializer::readDocument(const QString& path, QDomDocument& document)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return kSerializerFileError;
    const QByteArray bytes = file.readAll();

    const std::optional<SXmlFault> found = findXmlFault(bytes);
    SXmlFault fault = found.value_or(SXmlFault{});
    // After a fault the tree is not built at all, which matters for a document that is nested too
    // deeply. If none was found, setContent fills in the fault itself when it fails.
    if (found || !document.setContent(bytes, false, &fault.message, &fault.line, &fault.column)) {
        m_pBase->m_pLog->logMessage(u"Error: Parse project file error at line %1 column %2:%3"_s.arg(fault.line)
                                        .arg(fault.column)
                                        .arg(fault.message));
        return kSerializerFileError;
    }

    const QDomElement root = document.documentElement();
    if (root.tagName() != "ZOR_PROJECT"_L1)
        return kSerializerNotAProject;
    // A missing version counts as 1. Text that is no number reads as 0 and is refused, as are
    // negative numbers; any positive one is accepted.
    return root.attribute(u"version"_s, u"1"_s).toInt() > 0 ? kSerializerDone : kSerializerBadVersion;
}

void CSceneSerializer::readObjects(const QDomElement& root)
{
    constexpr float kStart = 10;
    constexpr float kShare = 60;
    const QString text = u"正在创建场景物体"_s;
    const auto expected = static_cast<float>(m_Scene.getProjectOptions().objectCount());

    showProgress(kStart, text);
    float count = 0;
    for (const QDomElement& element : childElements(root, u"Object"_s)) {
        // Progress runs from 10 to 70: with 40 objects expected, the tenth gives 10 * 60 / 40 + 10
        // = 25. The cap holds it at 70 if the file has more objects than expected, and the test
        // for 0 avoids a division by zero.
        if (expected > 0)
            showProgress(std::min(++count, expected) * kShare / expected + kStart, text);
        readObject(element);
    }
}

void CSceneSerializer::readObject(const QDomElement& element)
{
    PropertyMap properties = readObjectProperties(element);
    // The XML check cannot catch this, because objects are siblings in the file and nest only by
    // naming a parent. Saving walks the object tree by recursion, so its depth needs a limit as
    // well.
    if (depthOf(m_Scene.findObject(valueIn<QString>(properties, u"parentnode"_s))) >= kMaxNesting) {
        m_pBase->m_pLog->logMessage(
            u"Ignored object '%1': it is nested too deeply"_s.arg(valueIn<QString>(properties, u"name"_s)),
            ELogMessageLevel::Warning);
        return;
    }
    // Custom properties need an object to go to, so they are skipped when none was created.
    // Without a "CustomProperties" element the lookup gives a null element, and nothing is added.
    if (CBaseObject* object = m_Scene.createObject(nullptr, valueIn<QString>(properties, u"typename"_s), properties)) {
        readCustomPropertySet(element.firstChildElement(u"CustomProperties"_s), object->getCustomPropertySet(),
                              *m_pBase->m_pLog);
    }
}

void CSceneSerializer::showProgress(float percent, const QString& text)
{
    m_Shell.setProgressDialogValue(static_cast<int>(percent));
    m_Shell.updateLoadProgress(percent, text);
}

} // namespace ZOR
