/*
 * Fills five lookup tables on first use, keeps them for later calls, and hands out the set for
 * each operator. XDll knows the operator by the tables left empty, so adding one to a set can
 * change the choice.
 */
#include "hdr/tone/ToneTables.h"

#include "pixel/Shaping.h"

#include <vector>

namespace hdr {
namespace {

// Both ends are included: 100000 steps of 1e-5 run from 0 to 1, and 200000 of 1e-4 from 0 to 20.
template <typename Entry, typename Function>
std::vector<Entry> tabulate(int last, double step, Function function)
{
    std::vector<Entry> table(last + 1);
    for (int index = 0; index <= last; ++index)
        table[index] = Entry(function(index * step));
    return table;
}

double logOfLinear(double x)
{
    // The logarithm of 0 would be minus infinity, so 0 gets about -18.4 instead.
    return x > 0 ? std::log(float(pixel::srgbToLinear(x))) : std::log(1e-8);
}

} // namespace

SToneTables SToneTables::forBalancer()
{
    static const auto linear = tabulate<float>(100000, 1e-5, pixel::srgbToLinear);
    static const auto srgb = tabulate<uint8_t>(100000, 1e-5, [](double x) { return 255 * pixel::linearToSrgb(x); });
    static const auto log = tabulate<float>(100000, 1e-5, logOfLinear);
    static const auto exp = tabulate<float>(200000, 1e-4, [](double x) { return std::exp(-x); });
    static const auto power = tabulate<float>(200000, 1e-4, [](double x) { return std::pow(x, 8); });
    return {linear, srgb, log, exp, power};
}

SToneTables SToneTables::forEnhancer()
{
    const SToneTables all = forBalancer();
    return {.srgb8Tab = all.srgb8Tab, .powTab = all.powTab};
}

SToneTables SToneTables::forCompressor()
{
    const SToneTables all = forBalancer();
    return {.linTab = all.linTab, .expTab = all.expTab};
}

} // namespace hdr
