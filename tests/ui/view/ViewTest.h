/*
 * Provides the fixture for the view's tests, in which every pixel of the picture tells its own
 * position. open() shows such a picture, the view asks the spy's client for a region, and answer()
 * renders that region and hands it back. A test can then read a pixel from the screen and check
 * with isPixel() which part of the picture is there.
 */
#pragma once

#include "support/Files.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/Input.h"
#include "ui/view/RenderViewWidget.h"

#include <QSignalSpy>
#include <gtest/gtest.h>

/// An 800 x 600 view, with the test in the place of the workers and the main window.
class CViewTest : public testing::Test
{
protected:
    /// Red and green tell a pixel's column and row, in steps of this.
    static constexpr int kStep = 8;

    CViewTest()
    {
        view.resize(800, 600);
        view.show();
    }

    void open(const QSize& size)
    {
        // The steps of 8 keep a coordinate within one colour byte up to 2047; larger pictures
        // would wrap.
        picture = QImage(size, QImage::Format_RGB888);
        for (int y = 0; y < size.height(); ++y) {
            for (int x = 0; x < size.width(); ++x)
                picture.setPixel(x, y, qRgb(x / kStep, y / kStep, 200));
        }
        view.setNullImg(false);
        view.showSize(0, size.width(), size.height(), 0, 1.0);
        view.setFitScale();
        answer();
    }

    /// Renders the last region request, and returns its numbers.
    QList<double> answer()
    {
        const QList<ZOR::SClientRequest> requests = spy.take(ZOR::ERequest::Preview);
        if (requests.isEmpty())
            throw std::runtime_error("no preview was asked for");
        const QList<double> n = requests.last().doubles;
        const QRect region = QRect(int(n[2]), int(n[3]), int(n[4]), int(n[5])).translated(view.cutOrigin());
        const QImage scaled = picture.copy(region).scaled(int(n[0]), int(n[1]));
        // The requested size lies along the picture's own axes, so the turn comes after the
        // scaling: at 90 degrees, 600 x 500 becomes 500 x 600.
        view.setCurrentShowImg(scaled.transformed(QTransform().rotate(-requests.last().value)), true);
        view.setCenter();
        return n;
    }

    void zoom(double scale)
    {
        view.setScale(scale, 0);
        answer();
    }

    QRgb onScreen(const QPoint& position) { return view.grab().toImage().pixel(position); }

    static QPoint placeOf(QRgb colour)
    {
        // Returns the middle of the block, so red 37 gives 37 * 8 + 4 = 300.
        return QPoint(qRed(colour), qGreen(colour)) * kStep + QPoint(kStep, kStep) / 2;
    }

    static testing::AssertionResult isPixel(QRgb colour, const QPoint& expected)
    {
        const QPoint found = placeOf(colour);
        // The blue value rules out the canvas and veiled pixels. The distance allows for the block
        // size and for blending when the picture is scaled.
        if (qBlue(colour) == 200 && (found - expected).manhattanLength() <= 2 * kStep)
            return testing::AssertionSuccess();
        return testing::AssertionFailure() << "found " << found.x() << ',' << found.y() << ", blue " << qBlue(colour);
    }

    test::CClientSpy spy;
    CFakeShellHost host;
    // Declared after the host, whose address it takes, so that it is destroyed first.
    CRenderViewWidget view{nullptr, &host};
    QImage picture;
};
