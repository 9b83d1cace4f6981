#pragma once

#include "ui/pages/tiltshift/FocusShape.h"

/// A sharp disc inside an inner ring, and an outer ring that sets how gradually the blur grows.
class CFocusCircle : public IFocusShape
{
public:
    /// The strengths of the two presets, which also choose the first size of the rings.
    static constexpr int kPortraitStrength = 36;
    static constexpr int kMacroStrength = 96;

    /// In the middle of a picture that is shown at this size.
    CFocusCircle(const QSize& shown, int strength);

    bool grab(const QPoint& position) override;
    bool drag(const QPoint& position, const QPoint& pressPosition, const QSize& picture) override;
    void release() override { m_held = EPart::Nothing; }
    QCursor cursorAt(const QPoint& position) const override;
    QList<int> parameters(const SFocusMapping& mapping, int strength) const override;
    void paint(QPainter& painter) const override;

    /// The parameters of a circle that has just been laid, whose outer radius is a whole multiple of the inner one.
    [[nodiscard]] QList<int> firstParameters(const SFocusMapping& mapping, int strength) const;

private:
    enum class EPart { Nothing, Whole, InnerRing, OuterRing };

    struct SRings
    {
        QPoint centre;
        int inner = 0;
        int outer = 0;
    };

    EPart partAt(const QPoint& position) const;

    SRings m_rings;
    SRings m_atPress;
    EPart m_held = EPart::Nothing;
};
