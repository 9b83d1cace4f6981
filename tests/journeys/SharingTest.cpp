/*
 * Shares pictures through the dialog to a fake web service and compares what arrives there with
 * what was shown. upload() waits for the share button, clicks it, waits for it again and decodes
 * the picture from the newest request. A test either stores the token before it opens the dialog
 * or clicks the login button first. The cases are a photo that must be shrunk, a dialog closed in
 * the middle of sharing, and the colour-splash and collage pages.
 */
#include "Journey.h"
#include "platform/Keyring.h"
#include "platform/Settings.h"
#include "support/net/FakeWebApi.h"
#include "support/ui/Input.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/share/ShareView.h"

#include <QColorSpace>
#include <QLabel>

/// A smaller working size would round the proportions of the picture before it is shared.
struct SFullSizePreference
{
    SFullSizePreference()
    {
        platform::CSettings().setValue(platform::setting::kPrecision, platform::kPrecisionFullSize);
    }
};

// Bases are built in the order listed, so the preference is stored before anything of Journey
// exists.
class SharingJourney : private SFullSizePreference, public Journey
{
protected:
    // A token left by an earlier test would let the dialog start logged in.
    void SetUp() override { platform::forgetSecrets(); }

    QWidget& qzone() const { return test::child(*window->findChild<CShareView*>(), "qzoneTab"); }

    /// Uploads from the open dialog once its tab is ready, and returns what the server got.
    QImage upload() const
    {
        const QWidget& share = test::child(qzone(), "shareBut");
        EXPECT_TRUE(test::waitUntil([&] { return share.isEnabled(); }));
        test::click(qzone(), "shareBut");
        // The button is disabled while an upload runs, so its return marks the end.
        EXPECT_TRUE(test::waitUntil([&] { return share.isEnabled(); }));
        EXPECT_EQ(test::child<QLabel>(qzone(), "messageLabel").text(), "Uploaded success.");
        const auto posts = api.requests("uploadphoto/qzone");
        // A null image tells the caller that nothing arrived.
        return posts.empty() ? QImage() : QImage::fromData(test::fieldOf(posts.back(), "Pic"));
    }

    const test::CFakeWebApi api;
};

TEST_F(SharingJourney, SharesALargePhotoAsASmallerOneInSrgb)
{
    const cv::Mat photo(3000, 4000, CV_8UC3, cv::Scalar(60, 170, 40));
    open({picture("large.jpg", photo)});
    click(ECommand::Share);

    EXPECT_EQ(test::child<QLabel>(qzone(), "imageLabel").pixmap().size(), QSize(480, 359));
    test::click(qzone(), "loginBtn");

    const QImage posted = upload();
    // 4000x3000 is scaled by 0.4 to a longer side of 1600.
    ASSERT_EQ(posted.size(), QSize(1600, 1200));
    EXPECT_TRUE(posted.colorSpace().description().contains("sRGB"));
    // The photo has one colour throughout, so a cut-out of the right size can stand for the shrunk
    // picture.
    EXPECT_LT(test::largestDifference(test::toMat(posted), photo(cv::Rect(0, 0, 1600, 1200))), 8);
}

TEST_F(SharingJourney, SendsNothingWhenClosedWhileThePictureIsWritten)
{
    platform::storeSecret("qzoneToken", "token");
    open({picture("a.png", test::gradient(600, 400))});
    click(ECommand::Share);
    auto& dialog = *window->findChild<CShareView*>();
    ASSERT_TRUE(test::waitUntil([&] { return test::child(qzone(), "shareBut").isEnabled(); }));
    test::click(qzone(), "shareBut");
    // Closed straight after the click, without a pass through the event loop that would let the
    // upload get further.
    dialog.close();
    ASSERT_TRUE(test::waitUntil([&] { return !dialog.isVisible(); }));

    click(ECommand::Share);
    EXPECT_FALSE(upload().isNull());
    // The one request is that of the second dialog, so the first has sent nothing.
    EXPECT_EQ(api.requests("uploadphoto").size(), 1U);
}

TEST_F(SharingJourney, SharesTheColourSplashAndTheCollageAsTheyWouldBeSaved)
{
    platform::storeSecret("qzoneToken", "token");
    open({picture("a.png", cv::Mat(400, 600, CV_8UC3, cv::Scalar(50, 100, 200)))});
    switchTo(kTabColorSplash);
    const QPoint middle = shell().canvas->pictureRect().center();
    // The stroke runs from the middle to the right. The clockwise turn makes it run downwards, so
    // row 330 of the shared picture lies on it and keeps its colour, while row 100 stays grey.
    test::drag(*shell().canvas, middle, middle + QPoint(150, 0));
    click(ECommand::RotateClockwise);
    click(ECommand::Share);
    const cv::Mat splash = test::toMat(upload());
    ASSERT_EQ(splash.size(), cv::Size(400, 600));
    EXPECT_LT(cv::norm(splash.at<cv::Vec3b>(330, 200), cv::Vec3b(50, 100, 200), cv::NORM_INF), 8);
    // The grey of blue 50, green 100 and red 200 is 0.114 * 50 + 0.587 * 100 + 0.299 * 200, about
    // 124.
    EXPECT_LT(cv::norm(splash.at<cv::Vec3b>(100, 200), cv::Vec3b(124, 124, 124), cv::NORM_INF), 8);
    test::click(*window->findChild<CShareView*>(), "closeButton");

    // Sharing is no saving.
    dialogs.expectSaveQuestion(EAnswer::No);
    switchTo(kTabCollage);
    const CSpliceView& collage = *shell().collage->getSpliceView();
    // The collage is not composed at once after the switch, and a null image could not be
    // compared.
    ASSERT_TRUE(test::waitUntil([&] { return !collage.composedImage().isNull(); }));
    click(ECommand::Share);
    const QImage posted = upload();
    const QImage expected = collage.composedImage().scaled(1600, 1600, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    ASSERT_EQ(posted.size(), expected.size());
    EXPECT_LT(test::meanDifference(test::toMat(posted), test::toMat(expected)), 3);
}
