#include "Journey.h"
#include "platform/Keyring.h"
#include "platform/Settings.h"
#include "support/net/FakeWebApi.h"
#include "support/ui/Input.h"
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

class SharingJourney : private SFullSizePreference, public Journey
{};

TEST_F(SharingJourney, SharesALargePhotoAsASmallerOneInSrgb)
{
    const test::CFakeWebApi api;
    platform::forgetSecrets();
    const cv::Mat photo(3000, 4000, CV_8UC3, cv::Scalar(60, 170, 40));
    open({picture("large.jpg", photo)});
    click(ECommand::Share);

    QWidget& qzone = test::child(*window->findChild<CShareView*>(), "qzoneTab");
    EXPECT_EQ(test::child<QLabel>(qzone, "imageLabel").pixmap().size(), QSize(480, 359));
    test::click(qzone, "loginBtn");
    const QWidget& share = test::child(qzone, "shareBut");
    ASSERT_TRUE(test::waitUntil([&] { return share.isEnabled(); }));
    test::click(qzone, "shareBut");
    ASSERT_TRUE(test::waitUntil([&] { return share.isEnabled(); }));
    EXPECT_EQ(test::child<QLabel>(qzone, "messageLabel").text(), "Uploaded success.");

    const QImage posted = QImage::fromData(test::fieldOf(api.requests("uploadphoto/qzone").at(0), "Pic"));
    ASSERT_EQ(posted.size(), QSize(1600, 1200));
    EXPECT_TRUE(posted.colorSpace().description().contains("sRGB"));
    EXPECT_LT(test::largestDifference(test::toMat(posted), photo(cv::Rect(0, 0, 1600, 1200))), 8);
}
