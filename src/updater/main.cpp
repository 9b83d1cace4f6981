#include "platform/Folders.h"
#include "platform/SafeFile.h"
#include "platform/StandardStreams.h"
#include "ui/common/Resources.h"
#include "updater/BegingUpdater.h"

#include <QApplication>
#include <QTranslator>

int main(int argc, char** argv)
{
    platform::outliveStandardStreams();
    // The installation may serve others than the administrator who updates it.
    platform::letOthersReadNewFiles();
    const QApplication application(argc, argv);
    // The message box comes after the progress window has closed.
    QApplication::setQuitOnLastWindowClosed(false);
    resources::applyLook();

    QTranslator translator;
    if (QLocale::system().language() == QLocale::Chinese &&
        translator.load("update_zh_CN.qm", platform::programPath("language")))
        QApplication::installTranslator(&translator);

    return runUpdater();
}
