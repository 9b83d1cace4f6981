#pragma once

#include <QWheelEvent>

/// Counts the notches of a wheel. A touchpad, and some mice, send each of them in many small events.
class CWheelNotches
{
public:
    /// The notches that the event completes: positive away from the user, and usually 0 on a touchpad.
    int add(const QWheelEvent& event)
    {
        const int delta = event.angleDelta().y();
        // What is left of a gesture must not swallow the first notch of one the other way.
        if (delta * m_iRest < 0)
            m_iRest = 0;
        m_iRest += delta;
        const int notches = m_iRest / QWheelEvent::DefaultDeltasPerStep;
        m_iRest %= QWheelEvent::DefaultDeltasPerStep;
        return notches;
    }

private:
    int m_iRest = 0;
};
