/*
 * Takes checked pictures to radiance planes, and those to luminance. A merger must be given its
 * response before it will merge. The exposures then drive a fusion in bands of rows, whose
 * per-pixel notes steer the work on highlights and shadows. Splitting off the luminance needs only
 * the finished planes and the range, not the merger.
 */
#include "hdr/merge/Merge.h"

#include "hdr/merge/Fusion.h"
#include "hdr/merge/Highlights.h"
#include "hdr/merge/MergeData.h"
#include "hdr/merge/Shadows.h"
#include "pixel/Bands.h"

namespace hdr {
namespace {

/// The stops that one exposure holds by itself.
constexpr float kStopsOfOnePicture = 12;
constexpr int kFirstProgress = 30;
constexpr int kLastProgress = 50;

} // namespace

Merger hmCreateMerger(const std::vector<cv::Mat>& images)
{
    if (images.empty() || images[0].empty() || (images[0].type() != CV_8UC3 && images[0].type() != CV_16UC3))
        return {};
    for (const cv::Mat& image : images) {
        if (image.type() != images[0].type() || image.size() != images[0].size())
            return {};
    }
    Merger merger(new MergeData);
    merger->setPictures(images);
    return merger;
}

void hmDestroyMerger(MergeData* merger)
{
    delete merger;
}

// Compares where the underlying buffers start, so a view into the same buffer counts too.
bool hmReads(const MergeData* merger, const cv::Mat& image)
{
    return std::ranges::any_of(merger->brackets,
                               [&](const SBracket& bracket) { return bracket.pixels.datastart == image.datastart; });
}

int hmSetCurve(MergeData* merger, unsigned id)
{
    if (merger->hasResponse)
        return kResponseAlreadySet;
    if (id != kSrgbResponse)
        return kUnknownResponse;
    merger->hasResponse = true;
    return kMergeOk;
}

int hmMergeN(MergeData* merger, Planes& planes, float* range, const Progress& progress)
{
    if (!merger->hasResponse)
        return kNoResponseSet;

    const std::vector<SExposure>& exposures = exposuresOf(*merger);
    *range = float(exposures.back().stops) + kStopsOfOnePicture;

    constexpr int kSteps = 4;
    const int rows = planes[0].rows;
    CPixelNotes notes(planes[0].size());
    for (int step = 0; step < kSteps; ++step) {
        // Each band ends where the next starts, so no row is lost: 10 rows give 0-2, 2-5, 5-7 and
        // 7-10.
        fuseRows(*merger, exposures, {rows * step / kSteps, rows * (step + 1) / kSteps}, planes, notes);
        // Gives 34, 38, 42 and 46, short of the last value because the steps after the loop
        // remain.
        report(progress, kFirstProgress + (kLastProgress - kFirstProgress) * (step + 1) / (kSteps + 1));
    }
    // Needs the notes of all rows, as its cells may straddle two bands.
    patchHighlights(planes, notes, int(exposures.size()));
    calmShadows(planes, notes);
    return kMergeOk;
}

SMergeFactors hmCalculateFactor(float range, Planes& planes, cv::Mat1f& lum)
{
    const SLuminanceRange extremes = splitLuminance(planes, lum);
    const SOffsetEstimate estimate = bestGuessOffset(range, extremes, lum);
    // The extremes were taken before this, so they describe the luminance without its floor.
    pixel::forEachRow(lum.rows, [&](int y) {
        std::transform(lum[y], lum[y] + lum.cols, lum[y], [&](float l) { return std::max(l, estimate.floor); });
    });
    return {extremes, estimate};
}

} // namespace hdr
