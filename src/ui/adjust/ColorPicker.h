#pragma once

#include <QCursor>
#include <QLabel>

/// The eyedropper of the white-balance section. A left press arms or disarms it; while it is armed it is
/// a disabled label that still answers the mouse.
class CColorPicker : public QLabel
{
    Q_OBJECT

public:
    /// A disabled widget cannot have a cursor of its own, so the pen is shown on `panel`.
    CColorPicker(QWidget* panel, QWidget* parent);

    void setArmed(bool armed);

signals:
    /// Emitted by every setArmed(), changed or not.
    void armedSet(bool armed);

protected:
    bool event(QEvent* event) override;

private:
    void showCursor(bool pen);

    QWidget* m_pPanel;
    QCursor m_pen;
    bool m_armed = false;
};
