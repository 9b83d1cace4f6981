#include "platform/Settings.h"

#include "platform/Folders.h"
#include "platform/PropertyList.h"

#include <QStandardPaths>

namespace platform {
namespace {

QSettings::Format propertyListFormat()
{
    static const QSettings::Format format = QSettings::registerFormat("plist", readPropertyList, writePropertyList);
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
    return value(key, QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation)).toString();
}

QString settingsFilePath()
{
    return settingsPath("settings.plist");
}

} // namespace platform
