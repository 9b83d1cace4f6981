/*
 * Gathers facts about the machine and the program's version, and starts the usage recorder with
 * them. The version and the station name come from configuration and are joined into one field.
 */
#include "app/UsageReport.h"

#include "net/VersionFile.h"
#include "online/UsageRecorder.h"
#include "platform/Folders.h"
#include "platform/MachineFacts.h"

#include <QFile>
#include <QSettings>

void initReport()
{
    const QByteArray address = platform::GetMacAddress().toUtf8();
    const QByteArray processor = platform::GetCpuId().toUtf8();
    const QByteArray memory = QByteArray::number(qint64{platform::getMemSize()});
    // Version 1.2.3 from station "web" gives "1.2.3-web"; without a station the hyphen stays, as
    // "1.2.3-".
    const QByteArray version = (GetProVer() + '-' + getDownloadStation()).toUtf8();
    // The record has two system versions; this is the one for every system but one.
    const char* const system = "MV_10_6";
    online::initWithEnvInfo(QFile::encodeName(platform::settingsPath()), net::get_setting("ReportURL", "").c_str(),
                            {address, processor, memory, system, "Tessaly", version});
}

QString GetProVer()
{
    return QString::fromStdString(net::get_setting("Version", "0.0.0"));
}

QString getDownloadStation()
{
    // QSettings reads a missing file as an empty one, so the name is then an empty string.
    const QSettings file(platform::configPath("downloadstation.cfg"), QSettings::IniFormat);
    return file.value("Station/StationName").toString();
}
