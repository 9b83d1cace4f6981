#pragma once

#include "hdr/Progress.h"
#include "hdr/Radiance.h"

#include <memory>
#include <vector>

/// Merges bracketed exposures into radiance. A merger belongs to one thread; any number may work at once.
namespace hdr {

struct MergeData;

void hmDestroyMerger(MergeData* merger);

struct SMergerDeleter
{
    void operator()(MergeData* merger) const { hmDestroyMerger(merger); }
};

using Merger = std::unique_ptr<MergeData, SMergerDeleter>;

inline constexpr unsigned kSrgbResponse = 1;

inline constexpr int kMergeOk = 0;
inline constexpr int kNoResponseSet = -5;
inline constexpr int kResponseAlreadySet = -7;
inline constexpr int kUnknownResponse = -9;
inline constexpr int kPartlyAligned = 253;
inline constexpr int kAlignmentFailed = 254;

/// Null unless the pictures have one size and are all 8-bit or all 16-bit BGR. They may come in any order, are only
/// read, and must live for as long as `hmReads` says so.
Merger hmCreateMerger(const std::vector<cv::Mat>& images);

/// Brings the pictures into register and gives the size of the area that all of them cover.
/// `kPartlyAligned`: some matched no other. They are left out, unless the rest were taken from a tripod and the
/// little that they show agrees. `kAlignmentFailed`: no two matched; the pictures and `size` stay as they were.
int hmAlign(MergeData* merger, cv::Size* size, const Progress& progress);

/// Whether the merger still reads this picture. Once aligned, it has copies in place of most.
bool hmReads(const MergeData* merger, const cv::Mat& image);

int hmSetCurve(MergeData* merger, unsigned id);

/// Makes the merge take each thing that moved from one exposure.
int hmAntiGhost(MergeData* merger);

/// Fills `planes`, which have the size of the common area. `range` receives the dynamic range in stops.
int hmMergeN(MergeData* merger, Planes& planes, float* range, const Progress& progress);

struct SMergeFactors
{
    SLuminanceRange extremes;
    SOffsetEstimate estimate;
};

/// Turns merged planes into colour ratios and `lum`, and raises that to its floor.
SMergeFactors hmCalculateFactor(float range, Planes& planes, cv::Mat1f& lum);

} // namespace hdr
