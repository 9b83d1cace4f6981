/*
 * Drives the main window as a user would, by clicking the buttons behind commands, sending keys
 * and dropping files. Methods that open or export first queue the answers in `dialogs` and then go
 * through click(), so an answer is ready when its dialog comes. Clicks, keys and drops end in
 * settle(), and the next step therefore starts from a window at rest. A wait that runs out throws,
 * which ends the test at the step that got stuck.
 */
#include "Journey.h"

#include "codec/PictureWriter.h"
#include "ui/common/Resources.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QDir>
#include <QLabel>
#include <QMimeData>
#include <QStackedWidget>
#include <QToolButton>

namespace {

void await(const char* what, const std::function<bool()>& done)
{
    if (!test::waitUntil(done))
        throw std::runtime_error(std::string("waited in vain for ") + what);
}

} // namespace

Journey::Journey()
{
    // Look and language are set before the window is built. English is fixed because tests compare
    // the wording of questions.
    resources::applyLook();
    resources::installTranslation(QLocale::English);
    window = std::make_unique<CMainWindow>(spy.client.m_pBase);
    window->resize(1366, 740);
    window->show();
    EXPECT_TRUE(QTest::qWaitForWindowExposed(window.get()));
}

Journey::~Journey() = default;

QString Journey::picture(const QString& name, const cv::Mat& pixels) const
{
    const QString path = folder.path(name);
    // The name may carry a folder, as in 3/in.jpg, so that folder is made first.
    QDir().mkpath(QFileInfo(path).path());
    EXPECT_TRUE(codec::writePicture(pixels, path));
    return path;
}

void Journey::open(const QStringList& paths)
{
    dialogs.expectFileDialog(paths);
    click(ECommand::OpenFile);
}

void Journey::openFolder(const QString& path)
{
    dialogs.expectFileDialog({path});
    click(ECommand::OpenDir);
}

void Journey::drop(const QStringList& paths)
{
    QList<QUrl> urls;
    for (const QString& path : paths)
        urls << QUrl::fromLocalFile(path);
    QMimeData data;
    data.setUrls(urls);

    // The drop is sent to one widget, not to a point of the window, so the widget has to be picked
    // by the current tab.
    QWidget* target = shell().view;
    if (shell().tab() == kTabCollage)
        target = shell().collage->getSpliceView();
    else if (shell().tab() == kTabColorSplash)
        target = shell().canvas;
    test::dropOn(*target, target->rect().center(), data);
    settle();
}

void Journey::click(ECommand command)
{
    clickButtonOf(*shell().commands->action(command));
}

void Journey::switchTo(EToolTab tab)
{
    clickButtonOf(*shell().commands->moduleAction(tab));
}

void Journey::clickButtonOf(QAction& action)
{
    // A disabled button ignores a click. Without this check a test would fail later, at a place
    // that does not name the command.
    EXPECT_TRUE(action.isEnabled() && action.isVisible()) << qPrintable(action.objectName()) << " cannot be clicked";
    const QList<QObject*> holders = action.associatedObjects();
    // An action may be held by other objects than buttons. inherits() also accepts subclasses of
    // QToolButton, which makes the cast below valid.
    const auto button = std::ranges::find_if(holders, [](QObject* holder) { return holder->inherits("QToolButton"); });
    if (button != holders.end())
        QTest::mouseClick(static_cast<QToolButton*>(*button), Qt::LeftButton);
    else
        action.trigger();
    settle();
}

void Journey::press(const QKeySequence& key)
{
    // Without a window manager nobody hands the focus back after a dialog.
    window->activateWindow();
    await("the focus", [this] { return QApplication::activeWindow() == window.get(); });
    QTest::keySequence(window->windowHandle(), key);
    settle();
}

ActionLabel& Journey::thumbnail(int index) const
{
    ActionLabel* item = shell().strip->items().at(index);
    await("a thumbnail", [item] { return item->isIconLoaded(); });
    return *item;
}

void Journey::clickThumbnail(int index)
{
    QTest::mouseClick(&thumbnail(index), Qt::LeftButton);
    settle();
}

QString Journey::exportAs(const QString& name, const QString& filter)
{
    dialogs.expectFileDialog({folder.path(name)}, filter);
    dialogs.expectNote(kNoteSaved);
    click(ECommand::Export);
    return folder.path(name);
}

cv::Mat Journey::exported()
{
    // Counting up gives export1.png, export2.png and so on, so a second export in the same test
    // meets no overwrite question.
    return test::toMat(QImage(exportAs(QString("export%1.png").arg(++m_iExports))));
}

void Journey::expectFailingSave()
{
    // The typed name gets the suffix .jpg, and a folder already has that name. Hence the overwrite
    // question, and after Yes a write that cannot succeed.
    QDir().mkpath(folder.path("blocked.jpg"));
    dialogs.expectFileDialog({folder.path("blocked")});
    dialogs.expectOverwriteQuestion(EAnswer::Yes);
    dialogs.expectNote(kNoteSaveFailed);
}

void Journey::settle()
{
    // Events that the step has posted run first. Otherwise the condition could hold before the
    // step has taken effect.
    QCoreApplication::processEvents();
    await("the window to come to rest", [this] {
        return dialogs.isFinished() && !shell().isBusy() && !shell().state.switching &&
               !shell().workspace->awaitsPreview();
    });
}

cv::Mat Journey::shown() const
{
    return shell().view->m_imgShow.isNull() ? cv::Mat() : test::toMat(shell().view->m_imgShow);
}

bool Journey::comesToShow(const std::function<bool(const cv::Mat&)>& condition) const
{
    // The empty view is ruled out first, so conditions need not handle a matrix without pixels.
    return test::waitUntil([&] { return !shown().empty() && condition(shown()); });
}

QString Journey::fileName() const
{
    return test::child<QLabel>(*window, "directoryLabel").text();
}

bool Journey::isEnabled(ECommand command) const
{
    return shell().commands->action(command)->isEnabled();
}

QWidget& Journey::panel() const
{
    return *test::child<QStackedWidget>(*shell().tabs, "tabWidget").currentWidget();
}

void Journey::screenshot(const QString& path) const
{
    window->grab().save(path);
}
