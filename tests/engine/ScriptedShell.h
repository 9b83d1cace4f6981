/*
 * Stands in for the user interface in tests: answers are set in its public fields before the scene
 * acts, and what the scene reported is read from them afterwards.
 */
#pragma once

#include "engine/ShellSystem.h"
#include "engine/scene/ObjectManager.h"

#include <QFile>

namespace test {

/// Takes over a scene's shell: it answers dialogs as told, really deletes files, and notes what it is shown.
class CScriptedShell : public ZOR::CShellSystem
{
public:
    // The scene is given a plain pointer to this object, which therefore has to stay in place
    // while the scene uses its shell.
    explicit CScriptedShell(ZOR::CObjectManager& scene) : CShellSystem(scene.m_pBase) { scene.setShellSystem(this); }

    int displayMessageDialog(const QString& text, ZOR::EDialogType) override
    {
        questions << text;
        return answer;
    }
    QString displaySaveDialog(const QString&, const QVector<QString>&) override { return chosenPath; }
    void delFile(const QString& path) override { QFile::remove(path); }
    void updateLoadProgress(float percent, const QString&) override { progress << percent; }
    void presentPropertiesView(ZOR::CBaseObject* object) override { presented = object; }
    void insertTreeItem(ZOR::CBaseObject* parent, ZOR::CBaseObject* object, int, unsigned int) override
    {
        // The parent must not be null, as its name is part of the entry.
        tree << parent->getName() + '/' + object->getName();
    }

    // Refusing is the default, so a test has to agree to a deletion explicitly.
    int answer = ZOR::kAnswerNo;
    QString chosenPath;
    QStringList questions;
    QList<float> progress;
    QStringList tree;
    ZOR::CBaseObject* presented = nullptr;
};

} // namespace test
