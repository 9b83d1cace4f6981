#include "Journey.h"
#include "support/codec/PictureFiles.h"
#include "ui/adjust/EffectThumnail.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/view/RenderViewWidget.h"

#include <opencv2/imgproc.hpp>

using enum ECommand;

namespace {

// The most by which the view may differ from the export, in levels and on average.
constexpr double kAlike = 2;
constexpr double kAlikeInSharpness = 0.3;

/// Black to white in random squares.
cv::Mat squares(cv::Size size, int side)
{
    cv::Mat1b grid(size / side);
    cv::RNG(1).fill(grid, cv::RNG::UNIFORM, 0, 255);
    cv::Mat picture;
    cv::resize(grid, picture, size, 0, 0, cv::INTER_NEAREST);
    cv::cvtColor(picture, picture, cv::COLOR_GRAY2BGR);
    return picture;
}

/// Larger than the view on both axes, also when cropped or turned, and exactly as large as the twin that a tone
/// mapping shows. Its blotches are coarse enough to tell a blur from a weaker one, and its grain is so fine that the
/// darkest and the brightest places are missing from a reduced copy.
cv::Mat photo()
{
    const cv::Size size(1500, 1400);
    return 0.3 * squares(size, 25) + 0.4 * squares(size, 2) + 0.3 * test::photoLike(size.width, size.height);
}

using Step = std::function<void(QWidget& panel)>;

Step slide(const char* slider, int value)
{
    return [=](QWidget& panel) { test::dragSlider(panel, slider, value); };
}

Step push(const char* button)
{
    return [=](QWidget& panel) { test::click(panel, button); };
}

Step pick(const char* list, int position)
{
    return [=](QWidget& panel) {
        QTest::mouseClick(test::child(panel, list).findChildren<CEffectThumnail*>().at(position), Qt::LeftButton);
    };
}

struct SEdit
{
    const char* name;
    EToolTab tab;
    std::vector<Step> steps;
    double tolerance = kAlike;
};

std::ostream& operator<<(std::ostream& out, const SEdit& edit)
{
    return out << edit.name;
}

const SEdit kEdits[] = {
    {"Browse", kTabBrowse, {}},
    {"QuickSharpening", kTabQuickAdjust, {slide("smoothAmountSlider", 100)}, kAlikeInSharpness},
    {"QuickLens", kTabQuickAdjust, {slide("lensAmountSlider", -100), slide("RCSlider", 100)}},
    {"QuickEnhancement", kTabQuickAdjust, {push("imageStrongButton")}},
    {"QuickEffect", kTabQuickAdjust, {pick("FXScrollWidget", 3)}},
    {"FineSmoothing",
     kTabFineAdjust,
     {slide("smoothAmountSlider", -100), slide("radiusSlider", 500)},
     kAlikeInSharpness},
    {"FineLens", kTabFineAdjust, {slide("lensAmountSlider", 100), slide("BYSlider", -100)}},
    {"DevelopSharpening", kTabDevelop, {slide("amountSharpSlider", 100)}, kAlikeInSharpness},
    {"DevelopLens", kTabDevelop, {slide("lensAmountSlider", -100)}},
    {"HdrSharpening", kTabHdr, {slide("amountSharpSlider", 100)}, kAlikeInSharpness},
    {"Effect", kTabEffects, {pick("effectWidget", 25), pick("frameWidget", 20), slide("vignetEffectSlider", 70)}},
    {"EffectWithLevels", kTabEffects, {pick("effectWidget", 18)}},
    {"TiltShiftCircle", kTabTiltShift, {push("circleTiltShiftPushButton")}},
    {"TiltShiftBand", kTabTiltShift, {push("lineTiltShiftPushButton"), push("tiltShiftStrength8")}},
};

/// The second parameter is whether the picture is first cropped and turned. A merge and a picture to be developed
/// are only turned, since the crop belongs to a later page.
class ViewEqualsExport : public Journey, public testing::WithParamInterface<std::tuple<SEdit, bool>>
{
protected:
    void openOn(EToolTab tab)
    {
        const cv::Mat pixels = photo();
        if (tab != kTabHdr && tab != kTabDevelop)
            return open({picture("photo.bmp", pixels)});

        switchTo(tab);
        if (tab == kTabDevelop)
            return open({folder.write("photo.dng", test::dngOf(pixels))});
        drop({picture("dark.bmp", pixels / 2), picture("bright.bmp", pixels)});
        test::click(*window, "startMergeHDRPushButton");
        settle();
    }

    void cropAndGoTo(EToolTab tab)
    {
        test::click(panel(), "cutPushButton");
        ASSERT_TRUE(test::waitUntil([&] { return test::child(panel(), "doCutButton").isEnabled(); }));
        const QRect whole = view().cutFrame();
        const cv::Size uncropped = shown().size();
        test::drag(view(), whole.topLeft(), whole.topLeft() + QPoint(80, 20));
        test::click(panel(), "doCutButton");
        ASSERT_TRUE(comesToShow([&](const cv::Mat& now) { return now.size() != uncropped; }));
        settle();
        if (tab != kTabQuickAdjust)
            dialogs.expectApplyQuestion(EAnswer::Yes);
    }

    /// The visible region in pixels of the turned picture.
    cv::Rect visibleIn(const cv::Mat& whole) const
    {
        const QRect region = view().requestRoi().toRect();
        if (view().m_iRotateAngle == 0)
            return {region.x(), region.y(), region.width(), region.height()};
        return {whole.cols - region.y() - region.height(), region.x(), region.height(), region.width()};
    }

    double differenceFrom(const cv::Mat& whole) const
    {
        const cv::Mat canvas = shown();
        const QRect place = view().requestPlace().toRect() & QRect(0, 0, canvas.cols, canvas.rows);
        const cv::Mat seen = canvas({place.x(), place.y(), place.width(), place.height()});
        return test::meanDifference(seen, whole({visibleIn(whole).tl(), seen.size()}));
    }

    cv::Mat exportedAs(const QString& name) { return test::toMat(QImage(exportAs(name))); }
    CRenderViewWidget& view() const { return *shell().view; }
};

} // namespace

TEST_P(ViewEqualsExport, AtActualSize)
{
    const auto& [edit, reshaped] = GetParam();
    openOn(edit.tab);
    if (reshaped && shell().tab() == kTabQuickAdjust)
        cropAndGoTo(edit.tab);
    if (shell().tab() != edit.tab)
        switchTo(edit.tab);
    if (reshaped)
        click(RotateClockwise);
    const cv::Mat unedited = exportedAs("unedited.bmp");

    click(ZoomOriginal);
    for (const Step& step : edit.steps) {
        step(panel());
        settle();
    }
    const cv::Mat whole = exportedAs("edited.bmp");
    if (!edit.steps.empty()) {
        EXPECT_GT(test::meanDifference(whole, unedited), 2 * edit.tolerance);
    }

    // The middle, and a corner that is pulled into the view.
    const QPoint toCorner((whole.cols - view().width()) / 2 + 200, (whole.rows - view().height()) / 2 + 100);
    for (const QPoint pan : {QPoint(), toCorner}) {
        click(ZoomOriginal);
        test::drag(view(), {20, 20}, QPoint(20, 20) + pan);
        settle();
        EXPECT_LE(differenceFrom(whole), edit.tolerance) << "panned by " << pan.x();
    }
}

// The fitted view renders a frame for a small picture, and the moulding must repeat there as often as in the file.
TEST_F(ViewEqualsExport, WithAFrameInTheFittedView)
{
    for (const cv::Size size :
         {cv::Size(1500, 1000), {1200, 1600}, {1600, 1200}, {1920, 1080}, {1500, 1500}, {1250, 1000}}) {
        open({picture(QString("%1x%2.bmp").arg(size.width).arg(size.height), cv::Mat(size, CV_8UC3, {128, 128, 128}))});
        if (shell().tab() != kTabEffects)
            switchTo(kTabEffects);
        pick("frameWidget", 20)(panel());
        settle();
        const cv::Mat seen = shown();
        cv::Mat reduced;
        cv::resize(exported(), reduced, seen.size(), 0, 0, cv::INTER_AREA);
        EXPECT_LE(test::meanDifference(seen, reduced), kAlike) << size;
    }
}

// This page has a canvas of its own, which draws the view and the export by different roads.
TEST_F(ViewEqualsExport, OnTheSplashCanvas)
{
    openOn(kTabColorSplash);
    cropAndGoTo(kTabColorSplash);
    switchTo(kTabColorSplash);
    click(RotateClockwise);
    const cv::Mat grey = exportedAs("grey.bmp");

    click(ZoomOriginal);
    // At first the painted area is marked in red.
    test::click(panel(), "beforBtn");
    CColorSpleshViewWidget& canvas = *shell().canvas;
    for (int y = 20; y < canvas.height(); y += 100)
        test::drag(canvas, {20, y}, {canvas.width() - 20, y + 50});
    const cv::Mat seen = test::toMat(canvas.grab().toImage());
    const cv::Rect region({-canvas.pictureRect().x(), -canvas.pictureRect().y()}, seen.size());
    EXPECT_GT(test::meanDifference(seen, grey(region)), 2 * kAlike);
    EXPECT_LE(test::meanDifference(seen, exportedAs("painted.bmp")(region)), kAlike);
}

INSTANTIATE_TEST_SUITE_P(, ViewEqualsExport, testing::Combine(testing::ValuesIn(kEdits), testing::Bool()),
                         [](const auto& row) {
                             return std::string(std::get<SEdit>(row.param).name) +
                                    (std::get<bool>(row.param) ? "Reshaped" : "");
                         });
