#pragma once

#include <QStringList>

#include <memory>

class QFileDialog;
class QWidget;

/// Qt's own dialog looks at the neighbours of the folder that it shows, on a thread of its own for which its destructor
/// waits. When a disk that has stopped answering keeps that thread, the dialog is left behind with it.
struct SFileDialogDeleter
{
    void operator()(QFileDialog* dialog) const;
};
using FileDialogPtr = std::unique_ptr<QFileDialog, SFileDialogDeleter>;

FileDialogPtr makeFileDialog(QWidget* parent, const QString& caption, const QString& start);

/// Gives `dialog` name filters that also find DSC_0001.JPG under "*.jpg": a desktop's own dialog may mind the case.
/// Their order stays.
void setNameFilters(QFileDialog& dialog, const QStringList& filters);

/// A name filter such as "Canon RAWs (*.cr2)" with patterns that hold in any letter case.
QString inAnyCase(const QString& filter);

/// Where a file dialog starts: the folder stored under `key`, as `platform::CSettings::folder` finds it. A dialog
/// cannot open in one that has stopped answering, which is replaced by the user's documents folder.
QString startFolder(const char* key);

/// Empty when the user cancels.
QString askForFolder(QWidget* parent, const QString& caption, const QString& start);

/// Asks for files to open. `filters` are separated by ";;". Empty when the user cancels.
QStringList askForFiles(QWidget* parent, const QString& caption, const QString& start, const QString& filters);
