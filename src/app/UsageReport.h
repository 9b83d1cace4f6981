#pragma once

class QString;

/// Starts the usage recorder with the facts about this machine and this program.
void initReport();

/// The installed version, as "1.2.3".
QString GetProVer();

/// The channel through which this copy was distributed; empty when config/downloadstation.cfg names none.
QString getDownloadStation();
