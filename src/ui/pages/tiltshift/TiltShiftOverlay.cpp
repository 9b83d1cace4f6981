/*
 * Turns mouse input and tool settings into parameter lists for the client's kApertureFocus
 * pipeline, and draws the focus shape over the picture. send() passes a list on and remembers it
 * in m_lastSent. A mouse gesture runs press(), drag() and release(), which compare with that list
 * so that an unchanged one is not sent again. Positions arrive in view coordinates and are reduced
 * by the canvas origin before the shape sees them. The mouse methods and paint() use m_pShape
 * unchecked, so they need isShown() to be true.
 */
#include "ui/pages/tiltshift/TiltShiftOverlay.h"

#include "client/IPClient.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/tiltshift/FocusBand.h"
#include "ui/pages/tiltshift/FocusCircle.h"
#include "ui/view/RenderViewWidget.h"

#include <QPainter>

using namespace ZOR;

void CTiltShiftOverlay::showLineTiltShift(bool on)
{
    setShape(on ? std::make_unique<CFocusBand>(shownSize(), m_nAxesAngle) : nullptr);
    // The shape has to be in place by now, because parametersAfterMove() reads m_pShape.
    send(on ? parametersAfterMove() : QList<int>{kFocusLine, 0, 0, 0, 0, 0, 0, 0});
}

void CTiltShiftOverlay::showCircleTiltShift(bool on)
{
    const int strength = m_host.getTiltShiftStrengthValue();
    auto circle = on ? std::make_unique<CFocusCircle>(shownSize(), strength) : nullptr;
    // Sent before setShape(), because the move leaves `circle` empty.
    send(on ? circle->firstParameters(mapping(), strength) : QList<int>{kFocusCircle, 0, 0, 0, 0, 0});
    setShape(std::move(circle));
}

void CTiltShiftOverlay::showCircleTiltShiftStrength(int strength)
{
    m_view.setOverlayVisible(true);
    if (m_pShape)
        send(m_pShape->parameters(mapping(), strength));
}

void CTiltShiftOverlay::setShape(std::unique_ptr<IFocusShape> shape)
{
    m_pShape = std::move(shape);
    m_view.setOverlayVisible(isShown());
}

void CTiltShiftOverlay::reset()
{
    hide();
    m_nAxesAngle = 0;
}

void CTiltShiftOverlay::hover(const QPoint& position)
{
    m_view.setCursor(m_pShape->cursorAt(position - m_view.canvasOrigin()));
}

bool CTiltShiftOverlay::press(const QPoint& position)
{
    hover(position);
    // Both lists are taken before the shape can move. While the shape still yields m_pressed,
    // parametersSincePress() answers with m_sentBeforePress, so a click without a drag keeps a
    // strength sent by showCircleTiltShiftStrength().
    m_sentBeforePress = m_lastSent;
    m_pressed = parametersAfterMove();
    return m_pShape->grab(position - m_view.canvasOrigin());
}

void CTiltShiftOverlay::drag(const QPoint& position, const QPoint& pressPosition)
{
    const QPoint origin = m_view.canvasOrigin();
    if (!m_pShape->drag(position - origin, pressPosition - origin, m_view.shownRect().size()))
        return;
    if (const std::optional<QCursor> cursor = m_pShape->dragCursor())
        m_view.setCursor(*cursor);
    // Dragging back to the starting point yields the pressed parameters again, so the list from
    // before the press is sent once more.
    if (const QList<int> parameters = parametersSincePress(); parameters != m_lastSent)
        send(parameters);
}

void CTiltShiftOverlay::release()
{
    m_pShape->release();
    const QList<int> parameters = parametersSincePress();
    // The last command is only stored. What it stores must have been rendered, or a save would differ from the view.
    if (parameters != m_lastSent)
        send(parameters);
    g_pClient->enablePipeline(kPageTiltShift, kApertureFocus, false);
    g_pClient->setPipeline(kPageTiltShift, kApertureFocus, parameters, kCmdTiltShift, kQueued);
    // The pipeline is off for that one command only; later lists from send() need it on.
    g_pClient->enablePipeline(kPageTiltShift, kApertureFocus, true);
}

void CTiltShiftOverlay::paint(QPainter& painter)
{
    painter.save();
    // The clip is in view coordinates, so it is set before the translation, which would otherwise
    // shift it.
    painter.setClipRect(m_view.shownRect());
    painter.translate(m_view.canvasOrigin());
    painter.setPen(QPen(Qt::white, 2));
    painter.setBrush(Qt::NoBrush);
    m_pShape->paint(painter);
    painter.restore();
}

QSize CTiltShiftOverlay::shownSize() const
{
    const QSizeF size = m_view.shownCanvas();
    // Fractions are cut, so 640.9 becomes 640.
    return {int(size.width()), int(size.height())};
}

SFocusMapping CTiltShiftOverlay::mapping() const
{
    return {m_view, m_view.cutOrigin()};
}

QList<int> CTiltShiftOverlay::parametersAfterMove() const
{
    return m_pShape->parameters(mapping(), m_pShape->strengthAfterMove(m_host.getTiltShiftStrengthValue()));
}

QList<int> CTiltShiftOverlay::parametersSincePress() const
{
    const QList<int> parameters = parametersAfterMove();
    return parameters == m_pressed ? m_sentBeforePress : parameters;
}

void CTiltShiftOverlay::send(const QList<int>& parameters)
{
    m_lastSent = parameters;
    m_host.setMainWindowModified(true);
    m_host.setToApply(true);
    g_pClient->setPipeline(kPageTiltShift, kApertureFocus, parameters, kCmdTiltShift, kDroppable);
}
