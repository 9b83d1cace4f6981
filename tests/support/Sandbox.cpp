#include "support/Sandbox.h"

#include "platform/Folders.h"

#include <QDir>

#include <unistd.h>

namespace test {

namespace {

/// Without a display Qt complains of every window that has a least size, which would bury what else is printed.
void silencePlatformLimits()
{
    static const QtMessageHandler print =
        qInstallMessageHandler([](QtMsgType type, const QMessageLogContext& context, const QString& text) {
            if (!text.startsWith("This plugin does not support"))
                print(type, context, text);
        });
}

} // namespace

void enterStage()
{
    platform::setProgramFolder(platform::programPath("../stage/bin"));
    QDir::setCurrent(platform::programPath());

    qputenv("QT_QPA_PLATFORM", qEnvironmentVariable("SOLVANE_TEST_PLATFORM", "offscreen").toUtf8());
    silencePlatformLimits();
    qputenv("LC_ALL", "C.UTF-8");
    qunsetenv("LANGUAGE");
    // Keeps the tests away from the user's keyring.
    qputenv("DBUS_SESSION_BUS_ADDRESS", "disabled:");
    if (::geteuid() == 0)
        qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
}

CTemporaryHome::CTemporaryHome()
{
    const QByteArray home = QFile::encodeName(m_folder.path());
    qputenv("HOME", home);
    qputenv("XDG_RUNTIME_DIR", home);
    for (const char* name : {"XDG_CONFIG_HOME", "XDG_CACHE_HOME", "XDG_DATA_HOME"})
        qunsetenv(name);
}

} // namespace test
