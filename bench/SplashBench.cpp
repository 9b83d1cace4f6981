#include "bench/support/Budget.h"
#include "support/Pictures.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/Input.h"
#include "ui/pages/splash/ColorSplesh.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"

namespace {

void moveBrush(benchmark::State& state, int width, int height)
{
    CFakeShellHost host(kTabColorSplash);
    CColorSplesh panel(nullptr);
    CColorSpleshViewWidget canvas(nullptr, &host, &panel);
    canvas.resize(1600, 900);
    canvas.show();
    canvas.setCurrentShowImg(test::toQImage(test::photoLike(width, height)));
    if (!QTest::qWaitForWindowExposed(&canvas)) {
        state.SkipWithError("The canvas was never shown");
        return;
    }

    // The middle of the 1600 x 900 canvas. The events of the press are handled before the loop and
    // so are not timed.
    QTest::mousePress(&canvas, Qt::LeftButton, {}, {800, 450});
    QCoreApplication::processEvents();
    bool away = false;
    for (auto _ : state) {
        // Swaps between two points 80 across and 40 down from each other, so that each pass really
        // moves the brush.
        away = !away;
        test::dragTo(canvas, away ? QPoint(880, 490) : QPoint(800, 450));
        // Handles the pending repaint inside the timed pass.
        QCoreApplication::processEvents();
    }
    QTest::mouseRelease(&canvas, Qt::LeftButton);
}

const bench::CCase kBrush6("splash/brush move to repaint 6 MP", {{1.5, bench::kPass}},
                           [](benchmark::State& state) { moveBrush(state, 3000, 2000); });
const bench::CCase kBrush24("splash/brush move to repaint 24 MP", {{1.5, bench::kPass}},
                            [](benchmark::State& state) { moveBrush(state, 6000, 4000); });

} // namespace
