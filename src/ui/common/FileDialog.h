#pragma once

#include <QStringList>

#include <functional>
#include <memory>

class QFileDialog;
class QWidget;

using FileDialogPtr = std::unique_ptr<QFileDialog, std::function<void(QFileDialog*)>>;

/// Every file dialog is made here. Qt's own looks at the folders that it remembers, wherever it is told to start, and
/// would never open when one of their disks has stopped answering. So it does without those, and starts in the user's
/// home when `folder` is one of them. `name` is the file that it proposes.
FileDialogPtr makeFileDialog(QWidget* parent, const QString& caption, const QString& folder, const QString& name = {});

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
