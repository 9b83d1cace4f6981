/*
 * Checks that the main window copes with small and changed screens. On a small laptop each bar and
 * the last control of several panels must be reachable by scrolling, and a reopened window must
 * return to its place or, where that is off the screen, to one in full sight. Both tests ask
 * runsOnScreens() for the screens they need and end at once when it says no.
 */
#include "Journey.h"

#include "support/Repeat.h"
#include "support/ui/Input.h"

#include <QMenu>
#include <QScreen>
#include <QScrollArea>
#include <QToolButton>

namespace {

/// What a laptop of 1366x768 has left for windows when its texts are enlarged by a quarter.
constexpr QRect kLaptop(0, 0, 1092, 588);
constexpr int kTitleBar = 41;

class Screens : public Journey
{};

/// Whether the user can bring the whole height of `control` into sight.
bool isReachable(QWidget& control)
{
    // All the scrolling is done before anything is measured, since an outer area that moves shifts
    // what lies within it.
    for (QWidget* outer = control.parentWidget(); outer; outer = outer->parentWidget()) {
        if (auto* scroller = qobject_cast<QScrollArea*>(outer))
            scroller->ensureWidgetVisible(&control, 0, 0);
    }
    // Every ancestor is checked, because a control can fit its parent and still be cut off further
    // out.
    for (const QWidget* outer = control.parentWidget(); outer; outer = outer->parentWidget()) {
        const int top = control.mapTo(outer, QPoint()).y();
        if (top < 0 || top + control.height() > outer->height())
            return false;
    }
    // A hidden control has a position too and could pass the loop above.
    return control.isVisible();
}

} // namespace

TEST_F(Screens, EveryControlIsInReachOnASmallLaptop)
{
    if (!test::runsOnScreens({kLaptop}))
        return;
    // 588 - 41 leaves a height of 547. A larger minimum height would stop resize() short, and the
    // next check would fail.
    window->resize(kLaptop.size() - QSize(0, kTitleBar));
    EXPECT_EQ(window->height(), kLaptop.height() - kTitleBar) << "the window cannot be maximised";
    open({picture("a.png", test::gradient(120, 80)), picture("b.png", test::gradient(120, 80))});

    for (const char* part : {"m_pStatusTextToolBar", "m_pDirScrollArea", "directoryLabel"})
        EXPECT_TRUE(isReachable(test::child(*window, part))) << part;
    // It holds the buttons that do not fit.
    const auto& further = test::child<QToolButton>(test::child(*window, "m_pSubToolBar"), "qt_toolbar_ext_button");
    EXPECT_TRUE(further.isVisible());
    // With an empty menu the loop below would pass without having looked at anything.
    ASSERT_FALSE(further.menu()->isEmpty());
    for (const QAction* action : further.menu()->actions())
        EXPECT_FALSE(action->text().contains("Ctrl") || action->isIconVisibleInMenu()) << qPrintable(action->text());

    for (const auto& [tab, lastControl] : {std::pair(kTabQuickAdjust, "resizeButton"),
                                           {kTabEffects, "vignetPushButton"},
                                           {kTabTiltShift, "tiltShiftStrength8"},
                                           {kTabColorSplash, "opacitySlider"}}) {
        switchTo(tab);
        EXPECT_TRUE(isReachable(test::child(panel(), lastControl))) << lastControl;
    }
}

TEST_F(Screens, ReturnsToItsPlaceUnlessThatIsGone)
{
    if (!test::runsOnScreens({{0, 0, 1920, 1080}}))
        return;
    // A screen that grows must not make a maximised window too small for itself, which ends that state.
    window->showMaximized();
    EXPECT_EQ(window->minimumSize(), QSize(1, 1));
    window->showNormal();
    EXPECT_EQ(window->minimumSize(), QSize(1136, 700));
    // The old window is closed before the new one is built, but destroyed only when the result is
    // assigned.
    const auto next = [this] {
        EXPECT_TRUE(window->close());
        return std::make_unique<CMainWindow>(spy.client.m_pBase);
    };
    window->setGeometry(200, 100, 1300, 800);
    // pos() includes the frame, while setGeometry() does not, so the place is compared with the
    // corner of the frame.
    const QRect frame = window->frameGeometry();
    window = next();
    EXPECT_EQ(window->pos(), frame.topLeft());
    EXPECT_EQ(window->size(), QSize(1300, 800));

    // x = 2500 lies beyond a screen 1920 wide, and 3000x2000 is larger than it, so neither the
    // place nor the size can be restored.
    window->setGeometry(2500, 100, 3000, 2000);
    window = next();
    EXPECT_TRUE(window->screen()->availableGeometry().contains(window->geometry()));
}
