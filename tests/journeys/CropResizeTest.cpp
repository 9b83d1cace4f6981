/*
 * Crops, resizes and enhances a photo through the controls of the panel and compares the exports
 * with pictures that OpenCV computes from the same source. crop() and resize() work like a user's
 * hand and can be mixed in any order, as each opens its own section first. The tests are about how
 * these steps build on each other: which can be undone or reset, and to what size and content the
 * picture then returns. One test takes the memory away in the middle of an enhancement.
 */
#include "Journey.h"

#include "ui/view/RenderViewWidget.h"

#include <opencv2/core.hpp>
#include <opencv2/imgproc.hpp>

using enum ECommand;

namespace {

/// The picture is small enough to be shown pixel for pixel, turned or not.
class CropJourney : public Journey
{
protected:
    void SetUp() override { open({picture("photo.png", original)}); }

    void use(const QString& button)
    {
        test::click(panel(), button);
        settle();
    }

    // Leaves an open section alone, since a click on its title would not open it again.
    void openSection(const QString& title)
    {
        if (!test::child<QAbstractButton>(panel(), title).isChecked())
            use(title);
    }

    /// Drags two corners of the frame to a part of the picture as it is shown, and applies it.
    void crop(const cv::Rect& part)
    {
        openSection("cutPushButton");
        CRenderViewWidget& view = *shell().view;
        // The frame has to lie around the whole picture before its corners can be taken hold of,
        // and it gets there some time after the section opens.
        ASSERT_TRUE(test::waitUntil([&] { return view.cutFrame() == view.shownRect() && enabled("doCutButton"); }));
        // A copy, because the first drag moves the frame while both targets are counted from the
        // old corner.
        const QRect whole = view.cutFrame();
        test::drag(view, whole.topLeft(), whole.topLeft() + QPoint(part.x, part.y));
        // Both corners of a QRect belong to it, hence the - 1: a part at x = 30 that is 300 wide
        // ends at column 329.
        test::drag(view, whole.bottomRight(), whole.topLeft() + QPoint(part.br().x - 1, part.br().y - 1));
        use("doCutButton");
        ASSERT_TRUE(comesToShow([&](const cv::Mat& preview) { return preview.size() == part.size(); }));
    }

    // Does not check the outcome, because a test may ask for a size that is refused.
    void resize(int width, int height)
    {
        openSection("resizeButton");
        test::enter(panel(), "resizeWidthEdit", QString::number(width));
        test::enter(panel(), "resizeHeightEdit", QString::number(height));
        use("resizeOKButton");
    }

    static cv::Mat resized(const cv::Mat& picture, cv::Size size)
    {
        cv::Mat result;
        cv::resize(picture, result, size, 0, 0, cv::INTER_AREA);
        return result;
    }

    bool enabled(const QString& name) const { return test::child(panel(), name).isEnabled(); }

    const cv::Mat original = test::photoLike(480, 360);
};

/// While it lives, there is no memory for a picture of floats.
class CMemoryShortage : public cv::MatAllocator
{
public:
    // m_pUsual is set before this body runs, so it holds the allocator from before the exchange.
    CMemoryShortage() { cv::Mat::setDefaultAllocator(this); }
    ~CMemoryShortage() override { cv::Mat::setDefaultAllocator(m_pUsual); }

    cv::UMatData* allocate(int dims, const int* sizes, int type, void* data, size_t* step, cv::AccessFlag flags,
                           cv::UMatUsageFlags usage) const override
    {
        // The depth leaves out the number of channels, so float pictures with three channels are
        // refused as well. Pictures of bytes still get their memory.
        if (CV_MAT_DEPTH(type) == CV_32F)
            throw std::bad_alloc();
        return m_pUsual->allocate(dims, sizes, type, data, step, flags, usage);
    }

    bool allocate(cv::UMatData*, cv::AccessFlag, cv::UMatUsageFlags) const override { return false; }
    // Nothing to free: the blocks come from m_pUsual, and OpenCV gives them back to the allocator
    // that made them.
    void deallocate(cv::UMatData*) const override {}

private:
    cv::MatAllocator* m_pUsual = cv::Mat::getDefaultAllocator();
};

} // namespace

TEST_F(CropJourney, ExportsExactlyWhatWasFramedAtTheAskedSize)
{
    cv::Mat turned;
    cv::rotate(original, turned, cv::ROTATE_90_CLOCKWISE);
    const cv::Rect first(30, 50, 300, 380);
    const cv::Rect second(40, 20, 200, 320);
    click(RotateClockwise);
    crop(first);
    crop(second);
    click(Undo);
    EXPECT_EQ(test::largestDifference(exported(), turned(first)), 0);
    click(Redo);
    EXPECT_TRUE(window->isMainWindowModified());
    // The second frame counts from the corner of the first, so this is the part at (70, 70) of the
    // turned picture, 200 by 320.
    const cv::Mat framed = turned(first)(second);
    EXPECT_EQ(test::largestDifference(exported(), framed), 0);

    openSection("resizeButton");
    dialogs.expectNote(kNoteWrongSize);
    resize(49, 160);
    EXPECT_FALSE(window->isMainWindowModified());
    resize(100, 160);
    // Half of 200 by 320. Scaling may differ by one level from rounding, while the crops above
    // have to match exactly.
    EXPECT_LE(test::largestDifference(exported(), resized(framed, {100, 160})), 1);
}

TEST_F(CropJourney, DiscardsEnhancementResizeAndCropTogether)
{
    use("imageStrongButton");
    resize(400, 300);
    crop({20, 30, 200, 150});
    dialogs.expectApplyQuestion(EAnswer::No);
    switchTo(kTabEffects);
    // Exact equality shows that no step was left behind, not even the resize that the crop was
    // made from.
    EXPECT_EQ(test::largestDifference(exported(), original), 0);
}

TEST_F(CropJourney, ResizesTheUnenhancedCropAndKeepsTheLevel)
{
    const cv::Rect part(40, 40, 400, 300);
    use("imageStrongButton");
    crop(part);
    resize(200, 150);
    // The crop cannot be reset while a resize rests on it.
    EXPECT_FALSE(enabled("cutResetPushButton"));
    const cv::Mat plain = resized(original(part), {200, 150});
    const cv::Mat enhanced = exported();
    ASSERT_EQ(enhanced.size(), plain.size());
    // The enhancement has to survive the resize, so the export must differ clearly from the plain
    // one.
    EXPECT_GT(test::meanDifference(enhanced, plain), 2);

    use("imageEnhanceReset");
    EXPECT_LE(test::largestDifference(exported(), plain), 1);
    use("resizeResetPushButton");
    EXPECT_EQ(test::largestDifference(exported(), original(part)), 0);
}

TEST_F(CropJourney, AnEnhancementThatRunsOutOfMemorySaysSoAndIsNotInForce)
{
    use("imageSeekButton");
    {
        // use() settles before the block ends, so the enhancement runs entirely under the shortage
        // and the later steps have memory again.
        const CMemoryShortage shortage;
        dialogs.expectNote(kNoteCannotLoad);
        use("imageStrongButton");
    }
    // Both levels can be chosen and there is nothing to reset, so the earlier enhancement is not
    // in force either.
    EXPECT_TRUE(enabled("imageStrongButton") && enabled("imageSeekButton") && !enabled("imageEnhanceReset"));
    EXPECT_TRUE(comesToShow([&](const cv::Mat& now) { return test::largestDifference(now, original) == 0; }));
    resize(240, 180);
    EXPECT_LE(test::largestDifference(exported(), resized(original, {240, 180})), 1);
}

TEST_F(CropJourney, UndoesAResizeToTheNearestEarlierOne)
{
    auto& lock = test::child<QAbstractButton>(panel(), "resizeCheckBox");
    lock.click();
    resize(400, 300);
    use("imageSeekButton");
    // 200 by 200 does not keep the 4:3 of the photo, so the lock is opened first. The undo has to
    // close it again along with the size.
    lock.click();
    resize(200, 200);
    click(Undo);
    EXPECT_TRUE(lock.isChecked() && enabled("resizeResetPushButton"));
    EXPECT_EQ(exported().size(), cv::Size(400, 300));
    // Two steps are left, the enhancement and the first resize.
    click(Undo);
    click(Undo);
    EXPECT_FALSE(lock.isChecked() || enabled("resizeResetPushButton") || isEnabled(Undo));
    EXPECT_EQ(test::largestDifference(exported(), original), 0);
}

TEST_F(CropJourney, StartsAResizeFromWhateverCropIsInForce)
{
    resize(400, 300);
    crop({0, 0, 200, 200});
    EXPECT_FALSE(enabled("resizeResetPushButton"));
    click(Undo);
    // With the crop taken back there is nothing more to undo, although a resize came before it.
    EXPECT_FALSE(isEnabled(Undo) || enabled("cutResetPushButton"));
    resize(100, 75);
    use("resizeResetPushButton");
    // The reset returns to 400 by 300, the size that the last resize started from, and not to the
    // 480 by 360 of the file.
    EXPECT_LE(test::largestDifference(exported(), resized(original, {400, 300})), 1);
}
