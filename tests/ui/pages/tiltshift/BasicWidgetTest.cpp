/*
 * Clicks the buttons of the tilt-shift page and drags on the picture view, then compares the
 * requests that reach the client spy, written out as text, with the expected ones. The fixture is
 * also the shell host of both the view and the page, so it hands on the page's strength when
 * asked. Taking from the spy empties it, so an expectation covers just what was sent since the
 * last take. The drawing checks grab the view and look for white pixels where a line of the band
 * should run.
 */
#include "ui/pages/tiltshift/BasicWidget.h"

#include "support/ui/ClientSpy.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/Input.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/view/RenderViewWidget.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* kPortrait = "circleTiltShiftPushButton2";
constexpr const char* kArchitecture = "lineTiltShiftPushButton2";
constexpr const char* kLandscape = "lineTiltShiftPushButton";
constexpr const char* kMacro = "circleTiltShiftPushButton";

/// A black picture of 800 x 600 in a view that is 100 pixels larger on each side.
class TiltShiftPanel : public testing::Test, public CFakeShellHost
{
protected:
    // The picture starts at (100, 100) in the view, since (1000 - 800) / 2 and (800 - 600) / 2 are
    // both 100. View point (200, 400) is therefore picture point (100, 300). The final take drops
    // what the setup itself sent.
    TiltShiftPanel() : CFakeShellHost(kTabTiltShift)
    {
        QImage picture(800, 600, QImage::Format_RGB888);
        picture.fill(Qt::black);
        view.resize(1000, 800);
        view.show();
        view.setNullImg(false);
        view.showSize(0, 800, 600, 0, 1.0);
        view.setFitScale();
        view.setCurrentShowImg(picture, true);
        spy.take();
    }

    // Both overrides use the page, which is built last, so nothing may call them before the
    // constructor body runs.
    int getTiltShiftStrengthValue() const override { return page.getStrengthValue(); }
    void setTiltShiftButtonUnchecked() override { page.setTiltShiftButtonUnchecked(); }

    std::string sentOn(const QString& button)
    {
        test::click(page, button);
        return spy.takeText();
    }

    CPictureButton& button(const QString& name) const { return test::child<CPictureButton>(page, name); }
    bool isLineAt(const QPoint& position) { return view.grab().toImage().pixelColor(position) == Qt::white; }

    // The page is given the address of the view and has to stay below it: members are built in
    // this order and destroyed in reverse.
    test::CClientSpy spy;
    CRenderViewWidget view{nullptr, this};
    CBasicWidget page{nullptr, this, &view};
};

} // namespace

TEST_F(TiltShiftPanel, KeepsOnePresetOnAtItsOwnStrength)
{
    // Without a preset a strength button has nothing to act on and sends no request.
    EXPECT_EQ(sentOn("tiltShiftStrength5"), "");
    EXPECT_EQ(sentOn(kPortrait), "set 0=0,36,400,300,180,480 #7 drop");
    EXPECT_TRUE(modified && toApply);
    EXPECT_EQ(sentOn("tiltShiftStrength5"), "set 0=0,66,400,300,180,480 #7 drop");
    // A new preset brings its own strength, here 30, and does not take over the 66 chosen for the
    // one before.
    EXPECT_EQ(sentOn(kLandscape), "set 0=1,30,-1600,300,2400,300,108,300 #7 drop");
    EXPECT_FALSE(button(kPortrait).isChecked());
    EXPECT_TRUE(button("tiltShiftStrength2").isChecked());
    EXPECT_EQ(sentOn(kArchitecture), "set 0=1,30,399,-1699,401,2299,108,300 #7 drop");
    EXPECT_EQ(sentOn("modeReset"), "set 0=1,0,0,0,0,0,0,0 #7 drop");
    EXPECT_FALSE(button(kArchitecture).isChecked());

    EXPECT_EQ(sentOn(kMacro), "set 0=0,96,400,300,120,480 #7 drop");
    // At this point one preset is on and the others are off, so pictures of both states are looked
    // up.
    for (const CPictureButton* each : page.findChildren<CPictureButton*>())
        EXPECT_FALSE(resources::pixmap(each->currentPicture()).isNull()) << qPrintable(each->objectName());
    // A second click on the active preset switches it off, sends zeros and disables the reset and
    // strength buttons.
    EXPECT_EQ(sentOn(kMacro), "set 0=0,0,0,0,0,0 #7 drop");
    EXPECT_FALSE(button("modeReset").isEnabled() || button("tiltShiftStrength8").isEnabled());
}

TEST_F(TiltShiftPanel, TakesAPresetAndAnyStrengthFromTheProgram)
{
    page.setButtonUndo(2, 46);
    EXPECT_TRUE(button(kArchitecture).isChecked() && button("tiltShiftStrength3").isChecked());
    // Preset 0 means none: the strength buttons are disabled, but the last one stays checked
    // because 30 is not applied to them.
    page.setButtonUndo(0, 30);
    EXPECT_FALSE(button(kArchitecture).isChecked() || button("tiltShiftStrength3").isEnabled());
    EXPECT_TRUE(button("tiltShiftStrength3").isChecked());
    EXPECT_EQ(spy.takeText(), "");

    sentOn(kPortrait);
    // The slider may give a strength between those of the buttons, and the place of the circle
    // stays as it was.
    page.onTiltShiftStrengthSliderValueChanged(50);
    EXPECT_EQ(spy.takeText(), "set 0=0,50,400,300,180,480 #7 drop");
    EXPECT_EQ(page.getStrengthValue(), 50);
}

TEST_F(TiltShiftPanel, RendersEveryChangeAndMarksThePictureForIt)
{
    // A finished drag is sent with the effect switched off before the values are set and on again
    // after them.
    const auto stored = [](const std::string& values) { return "enable 0=0; set 0=" + values + " #7; enable 0=1"; };
    sentOn(kLandscape);
    modified = false;
    const std::string unmoved = "1,46,-1600,300,2400,300,108,300";
    EXPECT_EQ(sentOn("tiltShiftStrength3"), "set 0=" + unmoved + " #7 drop");
    // Reads the mark and clears it, so that the check after the loop sees only what the two clicks
    // did.
    EXPECT_TRUE(std::exchange(modified, false));

    // A click on the band, and then one beside it.
    for (const QPoint position : {QPoint(200, 400), QPoint(200, 120)}) {
        // View point (200, 400) lies on the middle of the band. (200, 120) is picture row 20, 280
        // above the centre and so outside the outer line at 150.
        test::drag(view, position, position);
        EXPECT_EQ(spy.takeText(), stored(unmoved)) << "moves nothing";
    }
    EXPECT_FALSE(modified);

    const std::string moved = "1,40,-1590,320,2410,320,108,300";
    test::drag(view, {200, 400}, {210, 420});
    EXPECT_EQ(spy.takeText(), "set 0=" + moved + " #7 drop; " + stored(moved));
    EXPECT_TRUE(modified);
}

TEST_F(TiltShiftPanel, DrawsOnThePictureOnlyAndWhileThePointerIsThere)
{
    sentOn(kLandscape);
    EXPECT_TRUE(isLineAt({150, 340}) && isLineAt({850, 549}));
    // Column 50 is left of the picture, which starts at 100, though the line would run on through
    // it.
    EXPECT_FALSE(isLineAt({50, 340}));
    test::leaveWithPointer(view);
    EXPECT_FALSE(isLineAt({150, 340}));
    test::dragTo(view, {300, 300});
    EXPECT_TRUE(isLineAt({150, 340}));

    view.setScale(1, ZOR::kCmdPreview);
    EXPECT_TRUE(isLineAt({150, 340})) << "the zoom has not changed";
    // A real change of zoom takes the band away and unchecks its preset, without a Set request.
    view.setScale(0.9, ZOR::kCmdPreview);
    EXPECT_FALSE(isLineAt({150, 340}) || button(kLandscape).isChecked());
    EXPECT_TRUE(spy.take(ZOR::ERequest::Set).isEmpty());
}
