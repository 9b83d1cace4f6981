#pragma once

#include "DialogScript.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/Wait.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/PanelInput.h"
#include "ui/shell/MainWindow.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

class ActionLabel;

/// The real main window on the real client, in an empty profile, worked with clicks and keys.
///
///     TEST_F(Journey, BrightensAPhoto)
///     {
///         open({picture("a.png", test::gradient(600, 400))});
///         test::dragSlider(panel(), "brightnessSlider", 50);
///         EXPECT_GT(cv::mean(exported())[0], ...);
///     }
///
/// Whatever makes a dialog appear is announced first: `dialogs.expectApplyQuestion(EAnswer::Yes); switchTo(..);`.
/// Every step waits until the window is at rest again, and throws when it never is.
class Journey : public testing::Test
{
protected:
    Journey();
    ~Journey() override;

    /// Writes a picture into `folder`, in the format of its suffix, and returns its path.
    QString picture(const QString& name, const cv::Mat& pixels) const;
    void open(const QStringList& paths);
    void openFolder(const QString& path);
    /// Drops files on whatever fills the centre of the window.
    void drop(const QStringList& paths);

    /// Clicks the command's tool button, or triggers its action when it has none.
    void click(ECommand command);
    void switchTo(EToolTab tab);
    void press(const QKeySequence& key);
    /// An item of the strip, once it can be clicked: it takes no click before its icon has come.
    ActionLabel& thumbnail(int index) const;
    void clickThumbnail(int index);

    /// Exports through the save dialog, dismisses the note of success, and returns the path that was typed.
    QString exportAs(const QString& name, const QString& filter = {});
    /// The pixels of an export to a new PNG file.
    cv::Mat exported();
    /// Announces a save dialog that accepts a name under which nothing can be written, and the note of failure.
    void expectFailingSave();

    /// Waits until the expected dialogs are answered, nothing is busy and the view has its preview. The answer to a
    /// moved slider is not waited for: use `comesToShow`.
    void settle();
    /// What the image view shows.
    cv::Mat shown() const;
    [[nodiscard]] bool comesToShow(const std::function<bool(const cv::Mat&)>& condition) const;
    /// Below the strip.
    QString fileName() const;
    bool isEnabled(ECommand command) const;

    const SShell& shell() const { return window->shell(); }
    /// The current page of the tab container, in which to find controls by name.
    QWidget& panel() const;
    /// For looking at: writes a picture of the window.
    void screenshot(const QString& path) const;

    test::CTemporaryFolder folder;
    test::CClientSpy spy;
    std::unique_ptr<CMainWindow> window;
    test::CDialogScript dialogs;

private:
    void clickButtonOf(QAction& action);

    int m_iExports = 0;
};
