#include "ui/common/FileDialog.h"

#include "platform/MachineFacts.h"
#include "platform/Settings.h"
#include "ui/common/SlowDisk.h"

#include <QFileDialog>
#include <QLineEdit>
#include <QStandardPaths>

void SFileDialogDeleter::operator()(QFileDialog* dialog) const
{
    if (platform::isKeptByDisk("QFileInfoGather"))
        dialog->setParent(nullptr);
    else
        delete dialog;
}

FileDialogPtr makeFileDialog(QWidget* parent, const QString& caption, const QString& start)
{
    return FileDialogPtr(new QFileDialog(parent, caption, start));
}

void setNameFilters(QFileDialog& dialog, const QStringList& filters)
{
    dialog.setSupportedSchemes({"file"});
    // Qt's own dialog has widgets. It ignores the case, and shows the patterns.
    if (dialog.findChild<QLineEdit*>()) {
        dialog.setNameFilters(filters);
        return;
    }
    QStringList patterns;
    for (const QString& filter : filters)
        patterns << inAnyCase(filter.trimmed());
    dialog.setNameFilters(patterns);
}

QString inAnyCase(const QString& filter)
{
    QString result;
    bool inPatterns = false;
    for (const QChar letter : filter) {
        inPatterns |= letter == '(';
        if (inPatterns && letter.isLetter())
            result += QString("[%1%2]").arg(letter.toLower()).arg(letter.toUpper());
        else
            result += letter;
    }
    return result;
}

QString startFolder(const char* key)
{
    return slow_disk::ask([key] { return platform::CSettings().folder(key); })
        .value_or(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation));
}

QString askForFolder(QWidget* parent, const QString& caption, const QString& start)
{
    const FileDialogPtr dialog = makeFileDialog(parent, caption, start);
    dialog->setFileMode(QFileDialog::Directory);
    dialog->setOption(QFileDialog::ShowDirsOnly);
    dialog->setSupportedSchemes({"file"});
    return dialog->exec() == QDialog::Accepted ? dialog->selectedFiles().value(0) : QString();
}

QStringList askForFiles(QWidget* parent, const QString& caption, const QString& start, const QString& filters)
{
    const FileDialogPtr dialog = makeFileDialog(parent, caption, start);
    dialog->setFileMode(QFileDialog::ExistingFiles);
    setNameFilters(*dialog, filters.split(";;"));
    return dialog->exec() == QDialog::Accepted ? dialog->selectedFiles() : QStringList();
}
