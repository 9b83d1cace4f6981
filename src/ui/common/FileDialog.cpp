#include "ui/common/FileDialog.h"

#include "platform/MachineFacts.h"
#include "platform/Settings.h"
#include "ui/common/SlowDisk.h"

#include <QDialogButtonBox>
#include <QDir>
#include <QFileDialog>
#include <QLineEdit>
#include <QMutex>
#include <QSemaphore>
#include <QSet>
#include <QSettings>
#include <QStandardPaths>
#include <QUrl>

#include <filesystem>
#include <tuple>

namespace {

/// What Qt's own dialog remembers, for all Qt programs of the user: the last folder, the places at its side, and the
/// recent ones above the files.
constexpr const char* kLastVisited = "FileDialog/lastVisited";
constexpr const char* kShortcuts = "FileDialog/shortcuts";
constexpr const char* kHistory = "FileDialog/history";

class CQtSettings : public QSettings
{
public:
    CQtSettings() : QSettings(QSettings::UserScope, "QtProject") {}

    QStringList urls(const char* key) const { return value(key).toStringList(); }
};

struct SPlace
{
    const char* key;
    qsizetype index;
    QString url;
};

/// The places whose disks do not answer. All are asked at once, so that many take no longer than one.
QList<SPlace> silentOnes(QList<SPlace> places)
{
    struct SAnswers
    {
        QMutex mutex;
        QSet<QString> urls;
        QSemaphore count;
    };
    constexpr int kPatienceMs = 1000;
    const auto answers = std::make_shared<SAnswers>();
    QSet<QString> asked;
    for (const SPlace& place : places)
        asked << place.url;
    for (const QString& url : asked) {
        slow_disk::startAside([answers, url] {
            // The system may still know the facts of a folder on a disk that has stopped, but not the space left there.
            std::error_code unused;
            std::ignore = std::filesystem::space(QFileInfo(QUrl(url).toLocalFile()).filesystemFilePath(), unused);
            const QMutexLocker lock(&answers->mutex);
            answers->urls << url;
            answers->count.release();
        });
    }
    answers->count.tryAcquire(int(asked.size()), kPatienceMs);
    const QMutexLocker lock(&answers->mutex);
    places.removeIf([&](const SPlace& place) { return answers->urls.contains(place.url); });
    return places;
}

QList<SPlace> rememberedPlaces()
{
    const CQtSettings settings;
    QList<SPlace> places;
    for (const char* key : {kLastVisited, kShortcuts, kHistory}) {
        const QStringList urls = settings.urls(key);
        for (qsizetype index = 0; index < urls.size(); ++index)
            places << SPlace{key, index, urls[index]};
    }
    return places;
}

void takeOut(const QList<SPlace>& places)
{
    CQtSettings settings;
    for (const SPlace& place : places) {
        QStringList urls = settings.urls(place.key);
        urls.removeAll(place.url);
        settings.setValue(place.key, urls);
    }
}

void putBack(const QList<SPlace>& places)
{
    CQtSettings settings;
    for (const SPlace& place : places) {
        QStringList urls = settings.urls(place.key);
        if (urls.contains(place.url))
            continue;
        urls.insert(std::min(place.index, urls.size()), place.url);
        settings.setValue(place.key, urls);
    }
}

void finish(QFileDialog* dialog, const QList<SPlace>& silent)
{
    // Within the program Qt keeps the last folder apart from its settings, and the next dialog would look at it first.
    const QString visited = dialog->directoryUrl().toString();
    dialog->setHistory(dialog->history());
    // To tell whether its buttons are enabled, Qt's own dialog would look at the file that was chosen.
    if (auto* buttons = dialog->findChild<QDialogButtonBox*>())
        buttons->clear();
    dialog->setDirectory(QString());

    // Qt's own dialog looks at the neighbours of the folder that it shows, on a thread of its own for which its
    // destructor waits. When a disk that has stopped answering keeps that thread, the dialog is left behind with it.
    if (platform::isKeptByDisk("QFileInfoGather"))
        dialog->setParent(nullptr);
    else
        delete dialog;

    putBack(silent);
    CQtSettings settings;
    settings.setValue(kHistory, settings.urls(kHistory).filter("file:"));
    settings.setValue(kLastVisited, visited);
}

} // namespace

FileDialogPtr makeFileDialog(QWidget* parent, const QString& caption, const QString& folder, const QString& name)
{
    const SPlace start{nullptr, 0, QUrl::fromLocalFile(folder).toString()};
    QList<SPlace> silent = silentOnes(rememberedPlaces() << start);
    const bool isStartSilent = silent.removeIf([](const SPlace& place) { return !place.key; }) > 0;

    takeOut(silent);
    const QDir shown(isStartSilent ? QDir::homePath() : folder);
    auto* made = new QFileDialog(parent, caption, shown.filePath(name));
    // Already now, as the program may be ended while the dialog is open.
    putBack(silent);
    return {made, [silent](QFileDialog* dialog) { finish(dialog, silent); }};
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
