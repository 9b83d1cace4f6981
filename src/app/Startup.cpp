#include "app/Startup.h"

#include "app/CheckUpdateThread.h"
#include "app/RenderServer.h"
#include "app/UpdateOffer.h"
#include "app/UsageReport.h"
#include "client/IPClient.h"
#include "engine/Base.h"
#include "engine/scene/ObjectManager.h"
#include "online/UsageRecorder.h"
#include "pixel/Bands.h"
#include "platform/Folders.h"
#include "platform/InstanceLock.h"
#include "ui/common/Resources.h"
#include "ui/shell/MainWindow.h"

#include <QApplication>
#include <QDir>
#include <QLoggingCategory>
#include <QScopeGuard>
#include <QSplashScreen>
#include <QTimer>

#include <cstdlib>
#include <memory>
#include <tuple>

Q_LOGGING_CATEGORY(lcStartup, "solvane.startup", QtWarningMsg)

namespace {

/// Takes the splash screen away as soon as the window has something to show.
class CSplashUntilPainted : public QSplashScreen
{
public:
    CSplashUntilPainted()
        : QSplashScreen(resources::pixmap("startup/splashScreen_brackground.png"), Qt::WindowStaysOnTopHint)
    {
        setEnabled(false);
        show();
    }

    bool eventFilter(QObject* window, QEvent* event) override
    {
        if (event->type() == QEvent::Paint) {
            window->removeEventFilter(this);
            QTimer::singleShot(0, this, [this] {
                close();
                qCDebug(lcStartup, "window painted");
            });
        }
        return false;
    }

protected:
    bool event(QEvent* event) override
    {
        // Qt 6.8 spends a second here on waiting for the window to appear, which it does only afterwards.
        return event->type() == QEvent::Show ? QWidget::event(event) : QSplashScreen::event(event);
    }
};

int showWindow(QApplication& application, ZOR::CIPClient& client)
{
    CSplashUntilPainted splash;
    CMainWindow window(client.m_pBase);
    window.installEventFilter(&splash);
    window.showMaximized();

    startRenderServer(&application);
    return QApplication::exec();
}

int runEditor(QApplication& application)
{
    constexpr int kPatienceMs = 1000;
    // Where the system refuses one, the program ends now, when there is nothing to lose.
    pixel::startThreads();
    initReport();
    auto client = std::make_unique<ZOR::CIPClient>();
    g_pClient = client.get();
    const int status = showWindow(application, *client);
    online::closeReporter();
    // The scene is never saved, so the engine is not to ask about it.
    client->m_pBase->m_pObjectMgr->m_bModified = false;
    g_pClient = nullptr;
    // What a dead disk keeps cannot be joined. It ends with the process, before anything that it may use is destroyed.
    if (!client->stopsReading(kPatienceMs)) {
        std::ignore = client.release();
        ::on_exit([](int exitStatus, void*) { std::_Exit(exitStatus); }, nullptr);
    }
    return status;
}

} // namespace

int startup(int argc, char** argv)
{
    // The login pages' web view needs this, and it can only be set first.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication application(argc, argv);
    QApplication::setApplicationName("tessalymac");
    QApplication::setOrganizationName("morvale");
    QApplication::setOrganizationDomain("morvale.invalid");
    QDir::setCurrent(platform::programPath());
    qCDebug(lcStartup) << platform::programPath() << platform::settingsFilePath();

    QString reason;
    const platform::ELockResult lock = platform::begin_File_Map(&reason);
    if (lock == platform::ELockResult::HeldByAnother)
        return EXIT_SUCCESS;
    if (lock == platform::ELockResult::Failed) {
        qCritical("Cannot open the lock file %s", qUtf8Printable(reason));
        return EXIT_FAILURE;
    }
    const auto unlock = qScopeGuard(platform::EndUpdateDetected);

    resources::applyLook();
    resources::installTranslation();

    // Read before the check starts, so that what this run finds is offered by the next.
    const bool offer = isUpdateWaiting();
    checkUpdateThread updateCheck;
    updateCheck.start();
    if (offer && offerUpdate(updateCheck))
        return EXIT_SUCCESS;
    return runEditor(application);
}
