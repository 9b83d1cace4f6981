// Makes the three colour profiles from the published primaries, white points and curves of their spaces.

#include <lcms2.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <memory>
#include <string>
#include <vector>

namespace {

constexpr cmsCIExyY kD65{0.3127, 0.3290, 1};
constexpr cmsCIExyY kD50{0.3457, 0.3585, 1};

struct SSpace
{
    // The same bytes go to each of these paths, which are relative to the stage folder.
    std::vector<const char*> files;
    const char* description;
    cmsCIExyY white;
    cmsCIExyYTRIPLE primaries;
    /// The ICC number of a parametric curve plus one, and its parameters.
    int curveType;
    // Type 4 reads all five numbers. Type 1 reads just the exponent, so the rest stay zero there.
    std::array<double, 5> curve;
};

const std::array kSpaces{
    SSpace{{"bin/sRGB.icc", "Resources/sRGB.icc"},
           "sRGB",
           kD65,
           {{0.64, 0.33, 1}, {0.30, 0.60, 1}, {0.15, 0.06, 1}},
           4,
           {2.4, 1 / 1.055, 0.055 / 1.055, 1 / 12.92, 0.04045}},
    SSpace{{"bin/AdobeRGB.icc"},
           "Compatible with Adobe RGB (1998)",
           kD65,
           {{0.64, 0.33, 1}, {0.21, 0.71, 1}, {0.15, 0.06, 1}},
           1,
           {563.0 / 256}},
    SSpace{{"bin/Prophoto.icc"},
           "ProPhoto RGB",
           kD50,
           {{0.7347, 0.2653, 1}, {0.1596, 0.8404, 1}, {0.0366, 0.0001, 1}},
           1,
           {1.8}},
};

// A null object is never passed to `free`, so a failed creation needs no cleaning up.
template <typename Object, typename Free>
auto owned(Object* object, Free free)
{
    return std::unique_ptr<Object, Free>(object, free);
}

bool describe(cmsHPROFILE profile, const char* description)
{
    const auto text = owned(cmsMLUalloc(nullptr, 1), cmsMLUfree);
    return cmsMLUsetASCII(text.get(), "en", "US", description) &&
           cmsWriteTag(profile, cmsSigProfileDescriptionTag, text.get());
}

/// Empty on failure.
std::string profileOf(const SSpace& space)
{
    const auto curve =
        owned(cmsBuildParametricToneCurve(nullptr, space.curveType, space.curve.data()), cmsFreeToneCurve);
    // The three channels share one curve, which has a single owner and is freed once.
    const std::array curves{curve.get(), curve.get(), curve.get()};
    const auto profile = owned(cmsCreateRGBProfile(&space.white, &space.primaries, curves.data()), cmsCloseProfile);
    // Saving takes two passes: without a buffer the call only reports the length, then the second
    // call fills a string of that size.
    cmsUInt32Number length = 0;
    if (!profile || !describe(profile.get(), space.description) ||
        !cmsSaveProfileToMem(profile.get(), nullptr, &length))
        return {};
    std::string bytes(length, '\0');
    if (!cmsSaveProfileToMem(profile.get(), bytes.data(), &length))
        return {};

    // A fixed date of creation, so that every build embeds the same bytes in saved pictures.
    constexpr int kDateOffset = 24;
    constexpr std::array<unsigned char, 12> kDate{2026 >> 8, 2026 & 0xFF, 0, 1, 0, 1};
    // The header stores six big-endian 16-bit numbers, from year to second. The time is left at
    // zero, and the 128-byte header always has room for these 12 bytes at offset 24.
    std::ranges::copy(kDate, bytes.begin() + kDateOffset);
    return bytes;
}

} // namespace

// Returns 2 for wrong usage and 1 at the first file that fails. The folders `bin` and `Resources`
// must already exist in the stage folder, because opening a stream does not create them.
int main(int argc, char** argv)
{
    if (argc != 2) {
        std::cerr << "usage: " << argv[0] << " <stage folder>\n";
        return 2;
    }
    for (const SSpace& space : kSpaces) {
        const std::string bytes = profileOf(space);
        for (const char* name : space.files) {
            std::ofstream file(std::filesystem::path(argv[1]) / name, std::ios::binary);
            // Flushing makes a full disk show up here, while the name is still known, and not
            // unnoticed in the destructor.
            if (bytes.empty() || !(file << bytes << std::flush)) {
                std::cerr << "cannot write " << name << '\n';
                return 1;
            }
        }
    }
}
