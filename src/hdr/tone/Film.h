#pragma once

namespace hdr {

/// The film-like curve that gives a compressed picture its snap back. Tones are in stops from middle grey.
class CFilm
{
public:
    /// Runs from nearly black at `darkest` to white at `brightest`, but does not stretch a flat picture that far.
    CFilm(float darkest, float brightest);

    /// Encoded for the display, from 0 to 1.
    float displayed(float stops) const;

private:
    float m_shoulder;
    float m_black;
    float m_white;
};

} // namespace hdr
