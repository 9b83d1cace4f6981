#pragma once

#include <cstdint>

/// Randomness that is the same in every build.
namespace textures {

/// From 0 to 1, unrelated between any two places.
inline float speck(int x, int y, int seed)
{
    uint32_t bits = uint32_t(x) * 0x9E3779B1u + uint32_t(y) * 0x85EBCA77u + uint32_t(seed) * 0xC2B2AE3Du;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 13) * 0x297A2D39u;
    return float(bits >> 8) / float(1 << 24);
}

/// Smooth, within about -1 to 1, with features one unit apart. With a period it repeats along x.
float noise(float x, float y, int seed, int period = 0);

/// Octaves of noise, each twice as fine and `roughness` times as strong as the one before.
float clouds(float x, float y, int octaves, int seed, float roughness = 0.55f, int period = 0);

/// The plane cut into cells around scattered points.
struct SCell
{
    /// From the cell's point.
    float dx;
    float dy;
    /// 0 on the border with the next cell.
    float inside;
    /// From 0 to 1, the same all over one cell.
    float tone;
};

SCell cellAt(float x, float y, int seed, int period = 0);

class CDice
{
public:
    explicit CDice(int seed) : m_seed(seed) {}

    float operator()(float from, float to) { return from + (to - from) * speck(++m_throws, 0, m_seed); }

    template <typename List>
    auto pick(const List& list)
    {
        return list[int((*this)(0, float(list.size())))];
    }

private:
    int m_seed;
    int m_throws = 0;
};

} // namespace textures
