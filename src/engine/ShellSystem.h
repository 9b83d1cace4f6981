#pragma once

#include "engine/IPEElement.h"
#include "engine/console/CmdTarget.h"

#include <QMap>
#include <QVector2D>
#include <QVector>

namespace ZOR {

class CBaseObject;
struct SProjectOptions;

enum class EDialogType { Ok = 0, YesNo = 1, YesNoCancel = 2 };

/// The answers of CShellSystem::displayMessageDialog.
enum EDialogAnswer : int { kAnswerYes = 0, kAnswerNo = 1, kAnswerCancel = 2 };

/// Everything that the engine asks of its host: files, dialogs and views. Each operation has a default that
/// does nothing or declines. The host owns the shell, and deletes it after the engine.
class CShellSystem : public ICmdTarget, public CIPEElement
{
public:
    using CIPEElement::CIPEElement;

    QVariant onCommand(const QString&, int, const SCommandParam*, bool*, QVariant) override { return {}; }

    virtual bool isDummySystem() { return false; }
    virtual void updateWidget(const QString& /*entityName*/, int /*flag*/) {}

    virtual bool fileExists(const QString& /*path*/) { return false; }
    virtual bool copyFileV1(const QString& /*source*/, const QString& /*target*/) { return false; }
    virtual bool copyFilesEx(const QString& /*pattern*/, const QString& /*folder*/) { return false; }
    virtual bool makeDirectory(const QString& /*path*/) { return false; }
    virtual QString getProjectsDirectory() { return QStringLiteral("./"); }
    virtual void delFile(const QString& /*path*/) {}
    virtual void renameFile(const QString& /*from*/, const QString& /*to*/) {}
    virtual void getFileList(const QString& /*path*/, QVector<QString>& /*files*/) {}

    virtual QString displayDirectorySelector(const QString& /*title*/) { return {}; }
    virtual QString displayOpenDialog(const QString& /*title*/, const QVector<QString>& /*filters*/) { return {}; }
    /// Anything but 0 abandons the new scene.
    virtual int displayNewSceneDialog(const QString& /*title*/, SProjectOptions& /*options*/) { return 0; }
    virtual QString displaySaveDialog(const QString& /*title*/, const QVector<QString>& /*filters*/) { return {}; }
    virtual int displayMessageDialog(const QString& /*text*/, EDialogType /*type*/) { return kAnswerNo; }
    virtual int displayCustomDialog(QMap<QString, QString>& /*values*/) { return 0; }
    virtual QString displaySelectResDialog(const QString& /*title*/) { return {}; }
    virtual void updateLoadProgress(float /*percent*/, const QString& /*text*/) {}

    virtual bool hasTreeView() { return false; }
    virtual bool hasPropertiesView() { return false; }
    virtual void presentPropertiesView(CBaseObject* /*object*/) {}
    virtual void presentContextObjectView(CBaseObject* /*object*/) {}
    virtual CBaseObject* getContextParentObject() { return nullptr; }
    virtual void setContextObjectItem(CBaseObject* /*object*/) {}

    virtual void selectTreeItem(CBaseObject* /*object*/) {}
    virtual void insertTreeItem(CBaseObject* /*parent*/, CBaseObject* /*object*/, int /*typeId*/,
                                unsigned int /*colour*/)
    {}
    virtual int moveTreeItem(void* /*newParentItem*/, void* /*item*/) { return 0; }
    virtual void moveLayerTreeItem(int /*layer*/, CBaseObject* /*object*/) {}
    virtual void setTreeItemText(CBaseObject* /*object*/, const QString& /*text*/) {}
    virtual void deleteTreeItem(CBaseObject* /*object*/) {}
    virtual void* createTreeRoot(const QString& /*name*/) { return nullptr; }
    virtual void setTreeItemColour(CBaseObject* /*object*/, unsigned int /*colour*/) {}
    virtual void clearTreeItems() {}

    virtual void setMouseCursor(unsigned int /*cursor*/) {}
    virtual void setMousePosition(QVector2D /*position*/) {}
    virtual void showMouseCursor(bool /*visible*/) {}

    virtual int displayProgressDialog(const QString& /*title*/, const QString& /*cancelText*/, int /*minimum*/,
                                      int /*maximum*/)
    {
        return 0;
    }
    virtual bool isProgressDialogCanceled() { return false; }
    virtual int setProgressDialogValue(int /*value*/) { return 0; }
    virtual int closeProgressDialog() { return 0; }
};

/// The shell of a host that shows nothing of the engine.
class CDummyShellSystem : public CShellSystem
{
public:
    using CShellSystem::CShellSystem;

    bool isDummySystem() override { return true; }
};

} // namespace ZOR
