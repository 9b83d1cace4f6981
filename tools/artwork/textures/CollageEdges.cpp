#include "Pictures.h"

namespace textures {

namespace {

constexpr int kThickness = 17;
constexpr int kSide = 2 * kThickness + 1;

/// The smallest framed photo: four corners around one clear pixel. It is the border of a print, with a cut edge
/// outside and a faint shade on the photo.
QImage smallestFrame(const SColour& paper)
{
    const auto shader = [&](const SPlace& p) {
        const float depth = p.edge() * kSide;
        if (depth < 14)
            return depth < 1 ? mix(paper, grey(0.5f), 0.45f) : paper;
        return kBlack.withAlpha(0.25f * ramp(kThickness, 13, depth));
    };
    return CSheet({kSide, kSide}, shader).image();
}

} // namespace

Pictures collageEdges()
{
    constexpr int kFar = kThickness + 1;
    const std::pair<const char*, QRect> pieces[]{
        {"lu", {0, 0, kThickness, kThickness}},    {"ru", {kFar, 0, kThickness, kThickness}},
        {"ld", {0, kFar, kThickness, kThickness}}, {"rd", {kFar, kFar, kThickness, kThickness}},
        {"up", {kThickness, 0, 1, kThickness}},    {"down", {kThickness, kFar, 1, kThickness}},
        {"left", {0, kThickness, kThickness, 1}},  {"right", {kFar, kThickness, kThickness, 1}},
    };
    Pictures pictures;
    int number = 0;
    for (const SColour& paper : {rgb(0xfdfdfb), rgb(0x161616), rgb(0xefe3c6)}) {
        ++number;
        for (const auto& piece : pieces)
            pictures.push_back({QString("Frame/%1%2.png").arg(number).arg(piece.first),
                                [=] { return smallestFrame(paper).copy(piece.second); }});
    }
    return pictures;
}

} // namespace textures
