#include "hdr/tone/Colouring.h"

#include "pixel/Shaping.h"

#include <cmath>

namespace hdr {
namespace {

constexpr float kWhite = 255;

/// A negative sample, counted as 0, leaves the others with ratios that no real colour has: a neon speck.
cv::Vec3f realColour(const cv::Vec3f& ratios)
{
    return ratios / std::max(ratios.dot({0.114F, 0.587F, 0.299F}), 1.0F);
}

/// Brings the largest channel near white and never past it. The hue stays; the colour gives way by darkening a little
/// and by paling, and near white by paling alone.
cv::Vec3f rolledOff(const cv::Vec3f& colour, float grey)
{
    // A colour that takes up less than this share of the room above its grey is left as it is.
    constexpr float kKnee = 0.6F;
    const float room = kWhite - grey;
    const float wanted = std::max({colour[0], colour[1], colour[2]}) - grey;
    const float over = wanted - kKnee * room;
    if (over <= 0 || wanted <= 0)
        return colour;
    const float rest = (1 - kKnee) * room;
    const float given = kKnee * room + rest * over / std::sqrt(over * over + rest * rest);

    const cv::Vec3f paler = cv::Vec3f::all(grey) + (colour - cv::Vec3f::all(grey)) * (given / wanted);
    const cv::Vec3f darker = colour * ((grey + given) / (grey + wanted));
    return paler + (darker - paler) * (0.6F * pixel::smoothStep(kWhite, 0.75F * kWhite, grey));
}

enum class EOverflow { Clip, RollOff };

template <EOverflow Overflow, typename Power>
void colourRowWith(SToneJob& job, int y, const float* luminance, Power power)
{
    // Written so that a ratio or a product that is not a number gives 0.
    const auto usable = [](float ratio) { return ratio > 0 ? ratio : 0.0F; };
    const auto sample = [](float value) { return uchar(value > 0 ? std::min(value + 0.5F, kWhite) : 0.0F); };
    const float* blue = job.planes[0][y];
    const float* green = job.planes[1][y];
    const float* red = job.planes[2][y];
    cv::Vec3b* out = job.out8[y];
    const int width = job.out8.cols;
    for (int x = 0; x < width; ++x) {
        cv::Vec3f ratios(usable(blue[x]), usable(green[x]), usable(red[x]));
        if constexpr (Overflow == EOverflow::RollOff)
            ratios = realColour(ratios);
        cv::Vec3f colour = cv::Vec3f(power(ratios[0]), power(ratios[1]), power(ratios[2])) * luminance[x];
        if constexpr (Overflow == EOverflow::RollOff)
            colour = rolledOff(colour, luminance[x]);
        out[x] = {sample(colour[0]), sample(colour[1]), sample(colour[2])};
    }
}

template <EOverflow Overflow>
void colourRowWith(SToneJob& job, int y, const float* luminance)
{
    if (job.power == 0.5F)
        colourRowWith<Overflow>(job, y, luminance, [](float ratio) { return std::sqrt(ratio); });
    else
        colourRowWith<Overflow>(job, y, luminance, [power = job.power](float ratio) { return std::pow(ratio, power); });
}

} // namespace

void colourRow(SToneJob& job, int y, const float* luminance)
{
    colourRowWith<EOverflow::Clip>(job, y, luminance);
}

void colourRowTowardsWhite(SToneJob& job, int y, const float* luminance)
{
    colourRowWith<EOverflow::RollOff>(job, y, luminance);
}

} // namespace hdr
