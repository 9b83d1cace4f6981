#pragma once

#include "effects/pipeline/Executer.h"
#include "pixel/LensLaw.h"

namespace effects::pr {

/// A weight that is about 1 at the centre of the whole picture and follows (1 + distance²)^±2 away from it.
class ColorVignetting
{
public:
    /// `setting.x` is the amount in percent, negative to fall towards the edges. `setting.y` scales the radius, the
    /// picture's longer side, by hundredths of an octave. A weight of 1 is 1 << bits.
    ColorVignetting(PRPoint setting, int bits, const PRROI& roi);

    int weightAt(int x, int y) const;

    /// The stage that keeps the weight of each colour and makes up the rest with `edge`.
    Stage fadeTo(PRColor edge) const;
    /// The stage that gives each colour the weight as its alpha.
    Stage asAlpha() const;

private:
    pixel::CLensLaw m_law;
    int m_bits;
    PRPoint m_centre;
};

} // namespace effects::pr
