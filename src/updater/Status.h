#pragma once

#include <functional>

/// What the download thread tells the window, packed in one number: a result in bits 16 to 23, else a percentage in
/// bits 8 to 15, else a step.
namespace updater {

using StatusCallback = std::function<void(unsigned code)>;

inline constexpr int kPercentShift = 8;
inline constexpr int kResultShift = 16;

enum EStep : unsigned {
    kStepStart,
    kStepPatchList,
    kStepNewVersion,
    kStepDownloading,
    kStepDownloaded,
    kStepChecking,
    kStepUnpacking,
    kStepUnpacked,
    kStepAdding,
    kStepModifying,
    kStepDone,
};

/// Any `net::EHttpResult` is a result too.
enum EResult : unsigned {
    kResultSuccess = 0,
    kResultUpToDate = 2,
    kResultCancelled = 16,
    kResultNoFileName = 17,
    kResultBadPacket = 18,
    kResultNotStored = 19,
    kResultBadList = 20,
};

} // namespace updater
