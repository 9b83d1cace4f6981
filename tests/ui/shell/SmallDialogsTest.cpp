/*
 * Drives the small dialogs of the shell as a user would, by clicks, keys and combo boxes, and
 * checks what they leave behind in the settings, in signals and in their own fields. Widgets are
 * looked up by object name, so renaming one in a form breaks these tests. File dialogs block their
 * caller, so the answer to one is scheduled with chooseNext() before the click that opens it. The
 * settings are shared state: a value written before a dialog is built shows up in it.
 */
#include "platform/Settings.h"
#include "support/Wait.h"
#include "support/net/Installation.h"
#include "support/ui/Input.h"
#include "ui/common/Resources.h"
#include "ui/shell/dialogs/InfoDlg.h"
#include "ui/shell/dialogs/SettingsDlg.h"
#include "ui/shell/dialogs/WebLinks.h"
#include "ui/shell/welcome/StartGuide.h"
#include "ui/shell/welcome/StartupLayout.h"

#include <QComboBox>
#include <QDesktopServices>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSignalSpy>
#include <QTextEdit>
#include <QTimer>
#include <QTranslator>
#include <gtest/gtest.h>

using namespace platform::setting;

namespace {

QComboBox& box(const QDialog& dialog, const char* name)
{
    return test::child<QComboBox>(dialog, name);
}

// Reads through a fresh CSettings, so it sees what the dialogs have stored. The tests take an
// invalid QVariant to mean that a key has not been written.
QVariant stored(const char* key)
{
    return platform::CSettings().value(key);
}

/// Types `name` into the next file dialog, after noting where that started.
void chooseNext(const QString& name, QString& startFolder)
{
    // The timer fires inside the event loop of the modal dialog that the next click opens, when
    // the dialog is there to be found. The caller's startFolder is captured by reference and must
    // still exist then.
    QTimer::singleShot(0, [name, &startFolder] {
        auto* chooser = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
        startFolder = chooser->directory().path();
        test::child<QLineEdit>(*chooser, "fileNameEdit").setText(name);
        // An empty name cancels. The slot is invoked by name because accept() is protected in
        // QFileDialog.
        QMetaObject::invokeMethod(chooser, name.isEmpty() ? "reject" : "accept");
    });
}

} // namespace

TEST(Preferences, HandsOverOnOkAndForgetsOnAnyOtherEnd)
{
    platform::CSettings().setValue(kColorSpace, 2);
    CSettingsDlg dialog(nullptr);
    QSignalSpy accepted(&dialog, &CSettingsDlg::preferencesAccepted);
    // Both ways out must drop the change to index 0, so the value read afterwards is 1 again.
    for (const bool byButton : {true, false}) {
        dialog.show();
        box(dialog, "precisionComboBox").setCurrentIndex(0);
        // The cast gives both branches of the conditional the type void.
        byButton ? test::click(dialog, "cancelButton") : void(dialog.close());
        EXPECT_EQ(dialog.getPrecisionModeValue(), 1);
    }
    dialog.show();
    box(dialog, "qualityComboBox").setCurrentIndex(2);
    test::click(dialog, "okButton");
    EXPECT_FALSE(dialog.isVisible());
    // One signal in all also proves that neither Cancel nor closing emitted it. The assertion has
    // to stop the test here, as the next line reads the first entry.
    ASSERT_EQ(accepted.size(), 1);
    EXPECT_EQ(accepted[0], (QVariantList{2, 0, 2, false, 1}));
}

TEST(Preferences, AreChineseOnlyOnAChineseSystem)
{
    // The translation is installed before the dialog is built, so the texts are set in that
    // language from the start.
    const auto textsIn = [](const char* locale) {
        resources::installTranslation(QLocale(locale));
        const CSettingsDlg dialog(nullptr);
        return QStringList{dialog.windowTitle(), test::child<QLabel>(dialog, "label_9").text(),
                           box(dialog, "precisionComboBox").currentText()}
            .join('|');
    };
    EXPECT_EQ(textsIn("zh_CN"), "偏好设置|处理文件精度|最长边 3000 像素（推荐）");
    EXPECT_EQ(textsIn("de_DE"), "Preferences|Processing precision|Up to 3000 pixels (recommended)");
    // The translators are children of the application. Deleting them takes them out of use, so
    // that later tests don't run in a language left over from this one.
    qDeleteAll(qApp->findChildren<QTranslator*>());
}

TEST(SettingsPopUp, HidesAtAClickAndWhenTheFocusLeaves)
{
    QWidget window;
    window.setGeometry(50, 50, 600, 400);
    window.show();
    CInfoDlg popUp(&window);
    QSignalSpy requested(&popUp, &CInfoDlg::settingsRequested);
    for (const char* button : {"settingBtn", "aboutBtn"}) {
        window.activateWindow();
        // The window must have the focus before the pop-up takes it; otherwise a late activation
        // of the window could hide the pop-up in mid-test.
        ASSERT_TRUE(test::waitUntil([&] { return QGuiApplication::focusWindow() == window.windowHandle(); }));
        popUp.showInfo();
        ASSERT_TRUE(test::waitUntil([&] { return popUp.hasFocus(); }));
        EXPECT_EQ(popUp.pos(), window.mapToGlobal(QPoint(512, 88)));
        // The click goes to the native window at the button's centre, so it takes the same way
        // through the pop-up as a real one.
        QTest::mouseClick(popUp.windowHandle(), Qt::LeftButton, {}, test::child(popUp, button).geometry().center());
        EXPECT_FALSE(popUp.isVisible());
    }
    // Two buttons were clicked, but only the settings button may ask for the settings.
    EXPECT_EQ(requested.size(), 1);
    EXPECT_TRUE(test::child(window, "CAboutDlg").isVisible());

    QCoreApplication::processEvents();
    popUp.showInfo();
    ASSERT_TRUE(test::waitUntil([&] { return popUp.hasFocus(); }));
    window.activateWindow();
    EXPECT_TRUE(test::waitUntil([&] { return !popUp.isVisible(); }));
}

TEST(SettingsPopUp, KeepsAFeedbackThatIsBeingWritten)
{
    QWidget window;
    // With no address configured there is nowhere to send a feedback, so the button is disabled.
    EXPECT_FALSE(test::child(CInfoDlg(&window), "suggestionBtn").isEnabled());

    const test::CInstallation installation;
    // The address is written before the pop-up is built, and the button can then be clicked.
    installation.configure("ApiURL=http://127.0.0.1/");
    CInfoDlg popUp(&window);
    // The text field belongs to the window rather than the pop-up and exists before the first
    // click. The same field is used throughout, so its text shows whether a second opening cleared
    // it.
    const auto& message = test::child<QTextEdit>(window, "suggestionTextEdit");
    const auto choose = [&] { test::child<QPushButton>(popUp, "suggestionBtn").click(); };
    choose();
    QTest::keyClicks(message.viewport(), "Faster");
    choose();
    EXPECT_EQ(message.toPlainText(), "Faster");
    // Closing ends the draft: the next opening starts empty, whereas choosing the button again
    // while the field was open kept the text.
    message.window()->close();
    choose();
    EXPECT_EQ(message.toPlainText(), "");
}

TEST(WebLinks, OpenTheConfiguredSiteOrElseTheGuide)
{
    // Any object with a signal that takes an address can stand in for the browser.
    QFileDialog browser;
    QSignalSpy opened(&browser, &QFileDialog::urlSelected);
    for (const char* scheme : {"file", "http"})
        QDesktopServices::setUrlHandler(scheme, &browser, "urlSelected");

    const test::CInstallation installation;
    // Pages -1 to 9 make eleven calls and the blog a twelfth, yet nine addresses are opened: a
    // page without a target must open nothing.
    for (int page = -1; page <= 9; ++page)
        weblinks::openHelp(page);
    weblinks::open(weblinks::EPage::MicroBlog);
    EXPECT_EQ(opened.size(), 9);
    for (const QVariantList& call : opened) {
        const QUrl url = call[0].toUrl();
        // With no site configured the address is a local file, and its fragment must be the id of
        // an element in that file, or the guide would open at the wrong place.
        EXPECT_TRUE(test::contentsOf(url.toLocalFile()).contains("id=\"" + url.fragment().toUtf8() + '"'));
    }

    installation.configure("HomeURL=http://site.test/\n");
    weblinks::openHelp(8);
    EXPECT_EQ(opened.last()[0].toString(), "http://site.test/mac/pintu.html");
    // The handlers point at the local browser object, so they must be removed before it is
    // destroyed.
    for (const char* scheme : {"file", "http"})
        QDesktopServices::unsetUrlHandler(scheme);
}

TEST(Welcome, RemembersWhatWasOpenedAndWhere)
{
    const test::CTemporaryFolder folder;
    const QString file = folder.write("photos/a.jpg", "");
    const QString photos = folder.path("photos");
    QString start;
    CStartupLayout welcome(nullptr);
    EXPECT_EQ(stored(kShowStartup), QVariant(false));

    chooseNext(file, start);
    test::click(welcome, "openImageButton2");
    EXPECT_EQ(welcome.result(), QDialog::Accepted);
    EXPECT_EQ(welcome.m_lstSelectedFiles, QStringList{file});
    EXPECT_EQ(stored(kRecentlyFileFlag), QVariant(false));

    // The empty name cancels this dialog. It must have started in the folder of the file opened
    // before, and the cancelling must leave that stored path as it was.
    chooseNext({}, start);
    test::click(welcome, "openImageButton");
    EXPECT_EQ(start, photos);
    EXPECT_EQ(stored(kLastOpenPath), file);
    EXPECT_TRUE(test::child(welcome, "openImageButton").isEnabled());

    // A folder is reported in m_sSelectedDir with m_bSelectedFiles false, and is remembered under
    // its own key.
    chooseNext(photos, start);
    test::click(welcome, "openImagesButton");
    EXPECT_FALSE(welcome.m_bSelectedFiles);
    EXPECT_EQ(welcome.m_sSelectedDir, photos);
    EXPECT_EQ(stored(kLastOpenDir), photos);
    EXPECT_FALSE(stored(kPrecision).isValid());
}

TEST(StartGuide, StoresItsChoicesOnOkAndItsCheckBoxAtOnce)
{
    CStartGuide guide(nullptr);
    box(guide, "qualityComboBox").setCurrentIndex(2);
    // The check box is stored at the click, so its value survives the close button, while the
    // quality waits for OK.
    test::child<QAbstractButton>(guide, "checkBox").click();
    test::click(guide, "closeButton");
    EXPECT_EQ(stored(kShowStartGuide), QVariant(false));
    EXPECT_FALSE(stored(kQuality).isValid());
    // The guide keeps its choices after being closed, so OK still stores quality 2. It also writes
    // the precision, 1, which was never touched here.
    test::click(guide, "okButton");
    EXPECT_EQ(stored(kQuality).toInt(), 2);
    EXPECT_EQ(stored(kPrecision).toInt(), 1);
}
