#pragma once

#include <cstdint>
#include <span>

namespace hdr {

/// The constant tables that go with each operator. Which of them are present tells `XDll` which one to run.
struct SToneTables
{
    /// sRGB to linear, for 0 to 1 in steps of 1e-5.
    std::span<const float> linTab{};
    /// Linear to 8-bit sRGB, for 0 to 1 in steps of 1e-5.
    std::span<const uint8_t> srgb8Tab{};
    /// The natural logarithm of `linTab`.
    std::span<const float> logTab{};
    /// exp(-x), for 0 to 20 in steps of 1e-4.
    std::span<const float> expTab{};
    /// x to the eighth, for 0 to 20 in steps of 1e-4.
    std::span<const float> powTab{};

    static SToneTables forBalancer();
    static SToneTables forEnhancer();
    static SToneTables forCompressor();
};

} // namespace hdr
