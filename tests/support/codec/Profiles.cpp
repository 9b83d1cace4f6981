/*
 * Builds small ICC profiles of several kinds with Little CMS and returns them as the contents of a
 * file. Both table kinds start from the matrix profile and add a tag to it, and the link is a
 * transform from that profile to itself. Each handle is owned by a unique_ptr with the library's
 * matching release function.
 */
#include "support/codec/Profiles.h"

#include <lcms2.h>

#include <array>
#include <memory>

namespace test {
namespace {

using Profile = std::unique_ptr<void, decltype(&cmsCloseProfile)>;
using Pipeline = std::unique_ptr<cmsPipeline, decltype(&cmsPipelineFree)>;
using Curve = std::unique_ptr<cmsToneCurve, decltype(&cmsFreeToneCurve)>;

constexpr double kGamma = 2.2;

Profile matrixProfile()
{
    const cmsCIExyY white{0.3127, 0.3290, 1};
    const cmsCIExyYTRIPLE primaries{{0.64, 0.33, 1}, {0.30, 0.60, 1}, {0.15, 0.06, 1}};
    const Curve curve(cmsBuildGamma(nullptr, kGamma), cmsFreeToneCurve);
    // One curve serves all three channels. The profile keeps its own copy, so the curve can be
    // freed on return.
    std::array<cmsToneCurve*, 3> curves{curve.get(), curve.get(), curve.get()};
    return {cmsCreateRGBProfile(&white, &primaries, curves.data()), cmsCloseProfile};
}

Profile greyProfile()
{
    const Curve curve(cmsBuildGamma(nullptr, kGamma), cmsFreeToneCurve);
    return {cmsCreateGrayProfile(cmsD50_xyY(), curve.get()), cmsCloseProfile};
}

Profile linkProfile()
{
    const Profile source = matrixProfile();
    const std::unique_ptr<void, decltype(&cmsDeleteTransform)> transform(
        cmsCreateTransform(source.get(), TYPE_RGB_16, source.get(), TYPE_RGB_16, INTENT_PERCEPTUAL, 0),
        cmsDeleteTransform);
    // Asks for two grid points on each of three axes, which makes a table of only 8 colours.
    return {cmsTransform2DeviceLink(transform.get(), 4.3, cmsFLAGS_GRIDPOINTS(2)), cmsCloseProfile};
}

/// Its corners alone, as lightness and two chromas.
Profile tableProfile()
{
    // Two points on each of three axes make 8 corners with 3 values each, the 24 numbers below.
    // With 3 points there would have to be 81.
    constexpr int kCorners = 2;
    constexpr std::array<cmsUInt16Number, 24> kColors{0x0000, 0x8080, 0x8080, 0x4B4B, 0xC4C4, 0x3030, 0xE0E0, 0x3131,
                                                      0xD1D1, 0xE8E8, 0x4D4D, 0x7171, 0x8B8B, 0xD0D0, 0xC6C6, 0x9A9A,
                                                      0xDDDD, 0x4343, 0xF9F9, 0x7070, 0xDDDD, 0xFFFF, 0x8080, 0x8080};
    Profile profile = matrixProfile();
    // The matrix profile connects through XYZ, but the table gives Lab, so the header has to say
    // so.
    cmsSetPCS(profile.get(), cmsSigLabData);
    const Pipeline steps(cmsPipelineAlloc(nullptr, 3, 3), cmsPipelineFree);
    // The pipeline takes over the stages and frees them with itself.
    cmsPipelineInsertStage(steps.get(), cmsAT_END, cmsStageAllocCLut16bit(nullptr, kCorners, 3, 3, kColors.data()));
    cmsPipelineInsertStage(steps.get(), cmsAT_END, cmsStageAllocToneCurves(nullptr, 3, nullptr));
    cmsWriteTag(profile.get(), cmsSigAToB0Tag, steps.get());
    return profile;
}

Profile floatTableProfile()
{
    constexpr std::array<double, 9> kNothing{};
    Profile profile = matrixProfile();
    const Pipeline steps(cmsPipelineAlloc(nullptr, 3, 3), cmsPipelineFree);
    // A matrix of zeros without an offset turns all colours into one. A reader that follows this
    // tag therefore gets another result than one that uses the matrix and curves beside it.
    cmsPipelineInsertStage(steps.get(), cmsAT_END, cmsStageAllocMatrix(nullptr, 3, 3, kNothing.data(), nullptr));
    cmsWriteTag(profile.get(), cmsSigDToB0Tag, steps.get());
    return profile;
}

Profile create(EProfile kind)
{
    switch (kind) {
    case EProfile::Table:
        return tableProfile();
    case EProfile::FloatTable:
        return floatTableProfile();
    case EProfile::Grey:
        return greyProfile();
    case EProfile::Link:
        return linkProfile();
    // A kind without a case of its own gets the plain matrix profile.
    default:
        return matrixProfile();
    }
}

} // namespace

QByteArray profileOf(EProfile kind)
{
    const Profile profile = create(kind);
    cmsUInt32Number length = 0;
    // Without a buffer this only reports the length; the second call then fills a buffer of that
    // size.
    cmsSaveProfileToMem(profile.get(), nullptr, &length);
    QByteArray bytes(length, 0);
    cmsSaveProfileToMem(profile.get(), bytes.data(), &length);
    return bytes;
}

} // namespace test
