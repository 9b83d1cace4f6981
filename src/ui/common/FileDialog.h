#pragma once

#include <QStringList>

class QFileDialog;
class QWidget;

/// Gives `dialog` name filters that also find DSC_0001.JPG under "*.jpg": a desktop's own dialog may mind the case.
/// Their order stays.
void setNameFilters(QFileDialog& dialog, const QStringList& filters);

/// A name filter such as "Canon RAWs (*.cr2)" with patterns that hold in any letter case.
QString inAnyCase(const QString& filter);

/// Where a file dialog starts: the folder stored under `key`, as `platform::CSettings::folder` finds it. A dialog
/// cannot open in one that has stopped answering, which is replaced by the user's documents folder.
QString startFolder(const char* key);

/// Asks for files to open. `filters` are separated by ";;". Empty when the user cancels.
QStringList askForFiles(QWidget* parent, const QString& caption, const QString& start, const QString& filters);
