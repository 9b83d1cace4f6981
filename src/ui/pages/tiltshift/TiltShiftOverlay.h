#pragma once

#include "ui/pages/tiltshift/FocusShape.h"
#include "ui/view/ViewOverlay.h"

#include <memory>

class CRenderViewWidget;
class IShellHost;

/// The circle or the band over the picture. It tells the client about every change, and marks the picture as changed.
/// Hiding it leaves the blur in force; only switching it off removes that. GUI thread only.
class CTiltShiftOverlay : public IViewOverlay
{
public:
    CTiltShiftOverlay(CRenderViewWidget& view, IShellHost& host) : m_view(view), m_host(host) {}

    /// The angle of the next band: 0 is level, 90 upright.
    void setAxesAgle(int angle) { m_nAxesAngle = angle; }
    /// Each lays a fresh shape in the middle of the picture, or removes shape and blur.
    void showLineTiltShift(bool on);
    void showCircleTiltShift(bool on);
    /// Sends the shape that is shown, if any, with another strength.
    void showCircleTiltShiftStrength(int strength);

    bool isShown() const override { return m_pShape != nullptr; }
    void hide() override { m_pShape.reset(); }
    void reset() override;
    void hover(const QPoint& position) override;
    bool press(const QPoint& position) override;
    void drag(const QPoint& position, const QPoint& pressPosition) override;
    void release() override;
    void paint(QPainter& painter) override;

private:
    void setShape(std::unique_ptr<IFocusShape> shape);
    QSize shownSize() const;
    SFocusMapping mapping() const;
    QList<int> parametersAfterMove() const;
    /// Once the shape has moved, its parameters; before that, what was sent last, whose strength may be another.
    QList<int> parametersSincePress() const;
    void send(const QList<int>& parameters);

    CRenderViewWidget& m_view;
    IShellHost& m_host;
    std::unique_ptr<IFocusShape> m_pShape;
    int m_nAxesAngle = 0;
    QList<int> m_lastSent;
    QList<int> m_sentBeforePress;
    /// The parameters of the shape when it was pressed.
    QList<int> m_pressed;
};
