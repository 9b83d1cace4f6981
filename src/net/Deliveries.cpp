#include "net/Deliveries.h"

#include "platform/Folders.h"
#include "platform/SafeFile.h"

#include <QCryptographicHash>
#include <QFile>
#include <QProcess>
#include <QRegularExpression>

namespace net {
namespace {

QString receiptPath(const QString& name)
{
    return platform::settingsPath(name + ".sha256");
}

QByteArray digestOf(const QByteArray& contents)
{
    return QCryptographicHash::hash(contents, QCryptographicHash::Sha256).toHex();
}

std::optional<QByteArray> vouchedContents(const QString& name)
{
    QFile receipt(receiptPath(name));
    QFile file(platform::programPath(name));
    if (!receipt.open(QIODevice::ReadOnly) || !file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray contents = file.readAll();
    return digestOf(contents) == receipt.readAll() ? std::optional(contents) : std::nullopt;
}

void installPendingUpdater()
{
    constexpr auto kExecutable = QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner | QFile::ReadGroup |
                                 QFile::ExeGroup | QFile::ReadOther | QFile::ExeOther;
    const auto program = vouchedContents(kNewUpdater);
    if (program && platform::writeFileSafely(platform::programPath("update"), *program, kExecutable)) {
        QFile::remove(platform::programPath(kNewUpdater));
        withdraw(kNewUpdater);
    }
}

void runPendingScript()
{
    const auto script = vouchedContents(kSpecialScript);
    // The receipt goes first, so that a script which is interrupted or cannot be deleted never runs again.
    if (!script || !QFile::remove(receiptPath(kSpecialScript)))
        return;
    excute_cmd(*script);
    QFile::remove(platform::programPath(kSpecialScript));
}

} // namespace

bool vouchFor(const QString& name, const QByteArray& contents)
{
    return bool(platform::writeFileSafely(receiptPath(name), digestOf(contents)));
}

void withdraw(const QString& name)
{
    QFile::remove(receiptPath(name));
}

void finishUpdate()
{
    installPendingUpdater();
    runPendingScript();
}

void excute_cmd(const QByteArray& script)
{
    const QRegularExpression commandWord(R"(^(\s*)del(?=\s|$))");
    for (QString line : QString::fromUtf8(script).replace("\r\n", "\n").split('\n', Qt::SkipEmptyParts)) {
        QProcess shell;
        shell.setWorkingDirectory(platform::programPath());
        shell.setProcessChannelMode(QProcess::ForwardedChannels);
        shell.setStandardInputFile(QProcess::nullDevice());
        shell.start("/bin/sh", {"-c", line.replace(commandWord, "\\1rm")});
        shell.waitForFinished(-1);
    }
}

} // namespace net
