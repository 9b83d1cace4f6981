#pragma once

#include "ui/pages/tiltshift/FocusShape.h"

#include <QLine>

/// A sharp band between an inner pair of lines, and an outer pair that sets how gradually the blur grows. Two handles
/// on its centre line turn it.
class CFocusBand : public IFocusShape
{
public:
    /// Through the middle of a picture that is shown at this size. `angle` is in degrees, clockwise from level.
    CFocusBand(const QSize& shown, int angle);

    bool grab(const QPoint& position) override;
    bool drag(const QPoint& position, const QPoint& pressPosition, const QSize& picture) override;
    void release() override { m_held = EPart::Nothing; }
    QCursor cursorAt(const QPoint& position) const override;
    std::optional<QCursor> dragCursor() const override;
    QList<int> parameters(const SFocusMapping& mapping, int strength) const override;
    int strengthAfterMove(int chosen) const override;
    void paint(QPainter& painter) const override;

    [[nodiscard]] int angle() const { return m_angle; }
    /// From one handle to the other.
    [[nodiscard]] QLine handles() const;

private:
    enum class EPart { Nothing, Whole, Handle, InnerLine, OuterLine };

    /// The widths are measured from the centre line.
    struct SLines
    {
        QPoint centre;
        int inner = 0;
        int outer = 0;
    };

    EPart partAt(const QPoint& position) const;
    QLine centreLine(int halfLength) const;
    int distanceFromCentreLine(const QPoint& position) const;

    SLines m_lines;
    SLines m_atPress;
    int m_angle;
    int m_leastInner;
    EPart m_held = EPart::Nothing;
};
