#include "net/Deliveries.h"

#include "platform/CommandFile.h"
#include "platform/Folders.h"
#include "platform/SafeFile.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QRegularExpression>

namespace net {
namespace {

// The first line of the file is the digest by which a packet that was applied whole is known, the others are commands.
// Below each is a line with a mark: a minus sign that turns into a plus sign.
constexpr const char* kToDo = "\n-\n";
constexpr qsizetype kMarkLength = 2;

/// Ends quietly when it runs again after an interruption.
constexpr const char* kInstallUpdater = "if [ -f tmp.app ]; then chmod 755 tmp.app && mv -f tmp.app update; fi";

QString commandPath()
{
    return platform::programPath("../update.todo");
}

QByteArray digestOf(const QByteArray& versionFile, const QByteArray& commands)
{
    return QCryptographicHash::hash(versionFile + commands, QCryptographicHash::Sha256).toHex();
}

/// The command word "del" stands for "rm".
QByteArray commandsFor(const SDeliveries& deliveries)
{
    QByteArray commands;
    if (deliveries.hasUpdater)
        commands.append(kInstallUpdater).append(kToDo);
    const QRegularExpression commandWord(R"(^(\s*)del(?=\s|$))");
    for (QString line : QString::fromUtf8(deliveries.script).replace("\r\n", "\n").split('\n', Qt::SkipEmptyParts))
        commands.append(line.replace(commandWord, "\\1rm").toUtf8()).append(kToDo);
    return commands;
}

bool isAppliedWhole(const QByteArray& digest, const QByteArray& commands)
{
    QFile versionFile(platform::configPath("version.cfg"));
    return versionFile.open(QIODevice::ReadOnly) && digestOf(versionFile.readAll(), commands) == digest;
}

/// Where the mark of the line stands that begins at `start`; 0 without one.
qsizetype placeBelow(const QByteArray& text, qsizetype start)
{
    return text.indexOf('\n', start) + 1;
}

bool isDone(const QByteArray& text, qsizetype place)
{
    return text.mid(place, 1) == "+";
}

bool excute_cmd(platform::CCommandFile& file, const QByteArray& text, qsizetype start, const std::atomic<bool>* cancel)
{
    for (qsizetype place = 0; (place = placeBelow(text, start)) > 0; start = place + kMarkLength) {
        if (!isDone(text, place) && ((cancel && *cancel) || !file.run(start, place, platform::programPath(), cancel)))
            return false;
    }
    return true;
}

} // namespace

bool leaveToFinish(const SDeliveries& deliveries, const QByteArray& versionFile)
{
    const QByteArray commands = commandsFor(deliveries);
    const QByteArray text = digestOf(versionFile, commands).append(kToDo).append(commands);
    return (commands.isEmpty() || platform::CCommandFile(commandPath()).write(text)) &&
           platform::flushDisk(platform::programPath());
}

bool canInstall()
{
    const auto isWritable = [](const QString& path) { return QFileInfo(path).isWritable(); };
    const QStringList written{platform::programPath(".."), platform::programPath(), platform::configPath(),
                              platform::configPath("version.cfg")};
    // The updater makes this one, unless an administrator's failed try was first.
    const QString packets = platform::programPath("../download");
    return std::ranges::all_of(written, isWritable) && (!QFileInfo::exists(packets) || isWritable(packets));
}

bool isUpdateUnfinished()
{
    return QFile::exists(commandPath());
}

bool finishUpdate(const std::atomic<bool>* cancel)
{
    if (!isUpdateUnfinished())
        return true;
    platform::CCommandFile file(commandPath());
    if (!file.takeOver(cancel))
        return false;

    const QByteArray text = file.text();
    const qsizetype place = placeBelow(text, 0);
    const qsizetype commands = place + kMarkLength;
    if (!isDone(text, place)) {
        if (!isAppliedWhole(text.left(place - 1), text.mid(commands)))
            return QFile::remove(commandPath());
        // No command may run for a version that a power failure can take back.
        if (!platform::flushDisk(platform::programPath()) || !file.mark(place))
            return false;
    }
    return excute_cmd(file, text, commands, cancel) && QFile::remove(commandPath());
}

} // namespace net
