/*
 * Checks at a screen scale of 1.5 that tool bar icons come out at the density of the screen, and
 * that a collage template is drawn from its double-size picture.
 */
#include "Journey.h"

#include "platform/Folders.h"
#include "support/Repeat.h"
#include "support/ui/Input.h"

#include <QApplication>
#include <QToolButton>

namespace {

constexpr double kScale = 1.5;

} // namespace

TEST_F(Journey, ShrinksTheDoubleDensityPicturesForAScaleInBetween)
{
    // Qt reads this variable when the application starts, so a run without it only starts the
    // repeat and ends.
    if (qEnvironmentVariable("QT_SCALE_FACTOR").toDouble() != kScale) {
        test::repeatWith("QT_SCALE_FACTOR", QString::number(kScale));
        return;
    }

    for (const char* bar : {"m_pMainToolBar", "m_pSubToolBar", "m_pStatusTextToolBar"}) {
        for (const QToolButton* button : test::child(*window, bar).findChildren<QToolButton*>()) {
            if (!button->defaultAction())
                continue;
            const QIcon::Mode mode = button->isEnabled() ? QIcon::Normal : QIcon::Disabled;
            EXPECT_NEAR(button->icon().pixmap(button->iconSize(), kScale, mode).devicePixelRatio(), kScale, 0.05)
                << qPrintable(button->defaultAction()->objectName());
        }
    }

    switchTo(kTabCollage);
    const QImage shown = test::child(*window, "template6").grab().toImage();
    const auto differenceFrom = [&](const QString& name) {
        const QImage icon = QImage(platform::resourcePath("template6/" + name))
                                .scaled(shown.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        // Compares x from 20 to 99 and y from 30 to 79, which leaves out the edge of the button.
        const cv::Rect page(20, 30, 80, 50);
        return test::meanDifference(test::toMat(shown)(page), test::toMat(icon)(page));
    };
    // Being nearer to one picture than to the other needs no fixed tolerance.
    EXPECT_LT(differenceFrom("icon@2x.png"), differenceFrom("icon.png"));
}
