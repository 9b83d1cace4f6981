#pragma once

#include <QPointer>
#include <QWidget>

/// Knows which slider, curve or picture the mouse is dragging, and lets go of it when the release would come too late
/// or never: a dialog takes the release for itself, and a disabled control does not hear it. GUI thread only.
///
/// It watches the whole application, so no control has to know of it.
class CHeldControl : public QObject
{
public:
    explicit CHeldControl(QObject* parent);

    /// Ends the drag, if there is one, as a release at the pointer's last place does.
    void letGo();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    /// True for an event that the widget must not see.
    bool follow(QWidget& widget, const QMouseEvent& event);

    QPointer<QWidget> m_pHeld;
    Qt::MouseButton m_button = Qt::NoButton;
    QPointF m_position;
    /// Has had its release, and must not get the real one too.
    QPointer<QWidget> m_pLetGo;
};
