/*
 * Reads and writes the user's settings as a property list through a custom QSettings format. Each
 * object opens its file in that format and enters one group, so that keys given to it later are
 * relative to the group.
 */
#include "platform/Settings.h"

#include "platform/Folders.h"
#include "platform/PropertyList.h"

#include <QDir>
#include <QFileDevice>
#include <QStandardPaths>

namespace platform {
namespace {

bool writeWhole(QIODevice& file, const QSettings::SettingsMap& values)
{
    // QSettings overlooks an error in its own last flush, and would put a part in the place of the old file.
    return writePropertyList(file, values) && static_cast<QFileDevice&>(file).flush();
}

QSettings::Format propertyListFormat()
{
    // Every registration takes one of the few custom formats that Qt has, so it happens once for
    // the process.
    static const QSettings::Format format = QSettings::registerFormat("plist", readPropertyList, writeWhole);
    return format;
}

} // namespace

CSettings::CSettings() : CSettings(settingsFilePath()) {}

CSettings::CSettings(const QString& filePath) : QSettings(filePath, propertyListFormat())
{
    beginGroup("solvanesession");
}

QString CSettings::folder(const char* key) const
{
    const QFileInfo stored(value(key).toString());
    const QString documents = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    // A stored "/a/b.jpg" is no folder, so "/a" is tried next. A relative "b.jpg" has the parent
    // ".", which would pass as the working directory, hence the check for an absolute path.
    for (const QString& folder : {stored.filePath(), stored.isAbsolute() ? stored.path() : QString(), documents}) {
        if (QFileInfo(folder).isDir())
            return folder;
    }
    return QDir::homePath();
}

QString settingsFilePath()
{
    return settingsPath("settings.plist");
}

} // namespace platform
