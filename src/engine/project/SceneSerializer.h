#pragma once

#include "engine/project/BaseSerializer.h"

class QDomDocument;
class QDomElement;

namespace ZOR {

class CObjectManager;
class CShellSystem;

/// Reads and writes ".zor" project files (see docs/engine.md). One lives for a single load or save.
/// Every operation returns an ESerializerResult.
class CSceneSerializer : public CBaseSerializer
{
public:
    explicit CSceneSerializer(CBase* engine);

    bool requiresTerminateScene() override { return true; }

    /// Saves the current project; with `saveAs`, where the user chooses, and then loads it from there.
    /// A save that fails changes nothing.
    int exportData(bool saveAs) override;
    int exportData(const QString& path, bool saveAs);
    /// Writes the current options and no objects.
    int exportEmptyProject(const QString& path);

    /// An empty path asks the user for one. A load that fails has made no object.
    int importData(const QString& path, bool flag) override;

private:
    int exportUnderNewName();
    int writeFile(const QString& path, const QString& text);
    int importZOR(const QString& path);
    int readDocument(const QString& path, QDomDocument& document);
    void readObjects(const QDomElement& root);
    void readObject(const QDomElement& element);
    void showProgress(float percent, const QString& text);

    CObjectManager& m_Scene;
    CShellSystem& m_Shell;
};

} // namespace ZOR
