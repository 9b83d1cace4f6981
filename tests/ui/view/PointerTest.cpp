/*
 * Sends pointer, drop and worker events to the view and checks what comes out: signals for the
 * panels, requests recorded by the spy, calls on a mocked merge page, or pixels on the screen. The
 * current tab in the fake host decides where much of this goes, so tests change host.tab between
 * events. Pointer and Waiting are two names for the same fixture, which groups the tests by
 * subject.
 */
#include "ViewTest.h"

#include "engine/Log.h"
#include "ui/view/MergePage.h"

#include <QLabel>
#include <QMimeData>
#include <QSlider>
#include <gmock/gmock.h>

namespace {

using Pointer = CViewTest;
using Waiting = CViewTest;

// Replaces the virtual methods of the merge page, so that a test can state which calls must
// arrive. Methods without an expectation do nothing and return false.
class CMockMergePage : public CMergePage
{
public:
    MOCK_METHOD(bool, switchHDRInfo, (), (override));
    MOCK_METHOD(void, startMergeToHDR, (), (override));
    MOCK_METHOD(void, merHdrEnd, (), (override));
    MOCK_METHOD(void, setMsgAndProcessValue, (const QString&, int), (override));
    MOCK_METHOD(void, addImages, (const QStringList&, EListMode), (override));
    MOCK_METHOD(void, addDropPhoto, (const QStringList&), (override));
    MOCK_METHOD(void, deleteAImageLabel, (const QString&), (override));
    MOCK_METHOD(void, onclearAllImages, (), (override));
    MOCK_METHOD(void, updateLayoutAndImageLabelSize, (), (override));
    MOCK_METHOD(bool, isFileListEmpty, (), (const, override));
    MOCK_METHOD(bool, isLoadingImage, (), (const, override));
    MOCK_METHOD(bool, getIsRemoveGhostValue, (), (const, override));
    MOCK_METHOD(bool, getIsAlginValue, (), (const, override));
    MOCK_METHOD(bool, getTheFlashImageIconTimerState_isActive, (), (const, override));
};

// Offers a JPEG, a raw file with a mixed-case suffix, an EXR, a text file and a remote address.
// The drag enters before it drops, in the order Qt delivers the events.
void dropMixedFiles(QWidget& view)
{
    QMimeData data;
    data.setUrls({QUrl::fromLocalFile("/a.jpg"), QUrl::fromLocalFile("/b.Nef"), QUrl::fromLocalFile("/c.exr"),
                  QUrl::fromLocalFile("/d.txt"), QUrl("http://example.org/e.jpg")});
    QDragEnterEvent enter({9, 9}, Qt::CopyAction, &data, Qt::LeftButton, {});
    QApplication::sendEvent(&view, &enter);
    QDropEvent drop({9, 9}, Qt::CopyAction, &data, Qt::LeftButton, {});
    QApplication::sendEvent(&view, &drop);
}

} // namespace

TEST_F(Pointer, ThePickerReadsThePixelUnderThePointerAfterAPan)
{
    open({1600, 1200});
    zoom(1);
    // At scale 1 the view starts at (400, 300) in the picture. The drag by (600, 50) moves that to
    // (-200, 250), so the picture begins at x = 200 in the view, and a click at (500, 300) hits
    // pixel (300, 550).
    test::drag(view, {100, 100}, {700, 150});
    answer();

    QSignalSpy picked(&view, &CRenderViewWidget::colorOfPoint);
    view.m_bMousePickerEnabled = true;
    test::enterWithPointer(view);
    QTest::mouseClick(&view, Qt::LeftButton, {}, {100, 300});
    EXPECT_TRUE(picked.isEmpty()) << "that is the empty canvas beside the picture";
    QTest::mouseClick(&view, Qt::LeftButton, {}, {500, 300});
    ASSERT_EQ(picked.size(), 1);
    EXPECT_TRUE(isPixel(picked[0][0].toUInt(), {300, 550}));
    // The request of the pan went to answer(), so empty text means that picking sent nothing.
    EXPECT_EQ(spy.takeText(), "");
}

TEST_F(Pointer, ColoursReachOnlyThePanelOfTheCurrentTab)
{
    using View = CRenderViewWidget;
    QStringList heard;
    const auto listen = [&](auto signal, const char* name) {
        QObject::connect(&view, signal, [&heard, name] { heard << name; });
    };
    listen(&View::colorOfPoint, "quick pick");
    listen(&View::colorOfRawPoint, "raw pick");
    listen(&View::colorOfHdrPoint, "hdr pick");
    listen(&View::mouseStyleChange, "quick end");
    listen(&View::rawMouseStyleChange, "raw end");
    listen(&View::hdrMouseStyleChange, "hdr end");
    listen(&View::transPostMsg, "quick balance");
    listen(&View::transRawMsg, "raw balance");
    listen(&View::transHdrMsg, "hdr balance");

    open({400, 300});
    view.m_bMousePickerEnabled = true;
    // Each tab gets a left click, a right click and a white balance message. Four tabs are visited
    // but the expected text holds three groups of three, so one of the tabs passes nothing on.
    for (const int tab : {kTabQuickAdjust, kTabFineAdjust, kTabDevelop, kTabHdr}) {
        host.tab = tab;
        QTest::mouseClick(&view, Qt::LeftButton, {}, {400, 300});
        QTest::mouseClick(&view, Qt::RightButton, {}, {400, 300});
        emit spy.client.pipelineInfo(ZOR::kCmdAdjust, ZOR::kWhiteBalanceChannel, "6500,550");
    }
    EXPECT_EQ(heard.join(", "), "quick pick, quick end, quick balance, raw pick, raw end, raw balance, "
                                "hdr pick, hdr end, hdr balance");
}

TEST_F(Pointer, DropsAreFilteredForThePage)
{
    // Four drops reach the view but only two may come out here. The one during the wait is
    // ignored, and the one with the merge page shown goes to that page, without the EXR.
    QSignalSpy dropped(&view, &CRenderViewWidget::dropData);
    dropMixedFiles(view);
    host.tab = kTabDevelop;
    dropMixedFiles(view);
    view.showWaitIcon();
    dropMixedFiles(view);
    view.hideWaitIcon();

    auto* page = new testing::NiceMock<CMockMergePage>;
    view.setMergePage(page);
    view.hideMergeHDRPanel(false);
    EXPECT_CALL(*page, addDropPhoto(QStringList{"/a.jpg", "/b.Nef"}));
    dropMixedFiles(view);

    ASSERT_EQ(dropped.size(), 2);
    EXPECT_EQ(dropped[0][0].toStringList().join(' '), "/a.jpg /b.Nef /c.exr");
    EXPECT_EQ(dropped[1][0].toStringList().join(' '), "/b.Nef /c.exr");
}

TEST_F(Pointer, TheBlendSliderComesWithThePointerAndSendsTheUnaffectedPart)
{
    auto& frame = test::child(view, "m_pFXBlendWidget");
    auto& slider = test::child<QSlider>(view, "m_pFXBlendSlider");
    EXPECT_EQ(frame.pos(), QPoint(236, 530));
    test::enterWithPointer(view);
    EXPECT_FALSE(frame.isVisible());
    host.blendWanted = true;
    test::enterWithPointer(view);
    EXPECT_TRUE(frame.isVisible());
    view.showWaitIcon();
    EXPECT_FALSE(frame.isVisible());
    view.hideWaitIcon();
    EXPECT_TRUE(frame.isVisible());

    slider.setValue(40);
    host.tab = kTabEffects;
    slider.setValue(30);
    EXPECT_EQ(test::child<QLabel>(view, "m_pFXBlendLabel").text(), "30%");
    view.resetFXBlendValue();
    view.resetFXBlendValue();
    host.tab = kTabHdr;
    slider.setValue(20);
    // What is sent is 100 minus the slider: 40 gives 60 and 30 gives 70. The tab selects the
    // number before the equals sign. The first reset sends 0, the second changes nothing and stays
    // silent, and so does the move to 20 on the HDR tab.
    EXPECT_EQ(spy.takeText(), "set 2=60 #1 drop; set 1=70 #1 drop; set 1=0 #1 drop");
    view.resetCut(false);
    EXPECT_EQ(slider.value(), 20);

    test::leaveWithPointer(view);
    EXPECT_FALSE(frame.isVisible());
}

TEST_F(Waiting, OnlyTwoIntegersAreAWhiteBalance)
{
    QSignalSpy balanced(&view, &CRenderViewWidget::transPostMsg);
    // Only the last text has exactly two parts that are both integers, so the other five must emit
    // nothing.
    for (const char* text : {"", "50", "50,", "a,b", "1,2,3", "6500,550"})
        emit spy.client.pipelineInfo(ZOR::kCmdAdjust, ZOR::kCreativeChannel, text);
    ASSERT_EQ(balanced.size(), 1);
    EXPECT_EQ(balanced[0], (QVariantList{6500, 550}));
}

TEST_F(Waiting, NamesWhatTheWorkersReport)
{
    emit spy.client.startLoadTimer(true);
    EXPECT_TRUE(view.isWaiting());
    EXPECT_EQ(view.waitText(), "");
    // With command -1 the number in the message picks the text; in the other rows the command and
    // channel do. The last row follows a row with a text, and so shows that a report without one
    // clears the label.
    const std::tuple<int, int, const char*, const char*> cases[]{
        {-1, 1, "10", "Loading image ..."},   {-1, 1, "11", "Decodeing image ..."},
        {-1, 1, "36", "Demasking image ..."}, {-1, 1, "81", "Convert image ..."},
        {6, 3, "", "Render Image ..."},       {9, 3, "", "Tone Mapping ..."},
        {3, 9, "", "Enhancing image ..."},    {1, 11, "", ""},
    };
    for (const auto& [command, channel, message, text] : cases) {
        emit spy.client.pipelineInfo(command, channel, message);
        EXPECT_EQ(view.waitText(), text);
    }
}

TEST_F(Waiting, ShowsTheThumbnailThenVeilsThePictureWhereAsked)
{
    QImage thumbnail(80, 60, QImage::Format_RGB888);
    thumbnail.fill(Qt::white);
    view.setNullImg(false);
    view.setCurrentBackgroundImg({4000, 3000}, thumbnail);
    view.showWaitIcon();
    EXPECT_EQ(onScreen({2, 2}), qRgb(255, 255, 255));
    view.setApplyHDR(true);
    // White has a blue of 255 and the test picture has 200 everywhere, so a value below 70 can
    // only come from darkening.
    EXPECT_LT(qBlue(onScreen({2, 2})), 70);
    view.hideWaitIcon();

    open({800, 600});
    // An 800 x 600 picture fills the view at scale 1, so positions in the view and in the picture
    // are the same.
    EXPECT_TRUE(isPixel(onScreen({400, 485}), {400, 485}));
    view.showSaveInfo();
    EXPECT_TRUE(isPixel(onScreen({2, 2}), {2, 2}));
    EXPECT_LT(qBlue(onScreen({400, 485})), 70) << "the bar";
    host.tab = kTabHdr;
    EXPECT_LT(qBlue(onScreen({2, 2})), 70);
}

TEST_F(Waiting, MergeProgressGoesToTheMergePageWhileItIsShown)
{
    auto* page = new testing::NiceMock<CMockMergePage>;
    view.setMergePage(page);
    // Once the method has an expectation, a call with other arguments fails the test even on a
    // NiceMock. The "30" sent before the page is shown must therefore not arrive.
    EXPECT_CALL(*page, setMsgAndProcessValue(QString("60"), ZOR::kMergeChannel));
    emit spy.client.pipelineInfo(ZOR::kCmdMerge, ZOR::kMergeChannel, "30");
    view.hideMergeHDRPanel(false);
    emit spy.client.pipelineInfo(ZOR::kCmdMerge, ZOR::kMergeChannel, "60");
}
