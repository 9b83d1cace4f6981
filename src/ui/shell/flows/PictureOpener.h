#pragma once

#include "ui/shell/ShellPart.h"

#include <QStringList>

/// How pictures get into the strip: opening replaces it, adding and dropping extend it.
class CPictureOpener : public CShellPart
{
public:
    explicit CPictureOpener(SShell& shell);

    /// @name Commands, which ask about unsaved work first
    /// @{
    void onOpenFile();
    void onOpenDir();
    void onAddFiles();
    /// Files dropped on the image view, the colour-splash canvas or the collage.
    void onDropUpdate(const QStringList& paths);
    /// @}

    /// False when the user cancelled the dialog.
    bool openFile();
    void openFile(const QStringList& paths);
    /// Asks for the folder when none is given. False when the user cancelled.
    bool openDir(QString folder = {});
    /// Brings back the strip of the last run.
    void openRecentlyFile();
    /// Adds the files that waited for the save question, and imports the first.
    void DropUpdate();

private:
    QStringList askForFiles(const QString& caption);
    void loadImages(const QStringList& paths, bool showStrip);
    void addImages(const QStringList& paths, bool importIntoEmptyStrip);
    void extendStrip(const QStringList& paths);

    QStringList m_listDropFiles;
};
