#pragma once

#include <benchmark/benchmark.h>

#include <functional>
#include <string>
#include <vector>

/// Benchmark cases and their budgets. A budget is a multiple of a yardstick, or of another case, timed in the
/// same run, so that it means the same on any machine.
///
///     const bench::CCase kSharpen("adjust/sharpen 24 MP", {{4, bench::kPass}}, [](benchmark::State& state) {
///         const cv::Mat picture = test::photoLike(6000, 4000);
///         for (auto _ : state)
///             sharpen(picture);
///     });
///
/// Wall time counts. A case that measures something else calls `bench::reportSeconds` after its loop.
namespace bench {

inline constexpr const char* kCodec = "CODEC";
inline constexpr const char* kPass = "PASS";
inline constexpr const char* kMerge = "MERGE";
inline constexpr const char* kTone = "TONE";
/// Not a time: the peak resident memory of the process during the case.
inline constexpr const char* kMebibytes = "MiB";

struct SBudget
{
    double times;
    std::string of;
};

/// Defining one at namespace scope registers it.
class CCase
{
public:
    CCase(std::string name, std::vector<SBudget> budgets, std::function<void(benchmark::State&)> run);

    static std::vector<const CCase*>& all();

    const std::string name;
    const std::vector<SBudget> budgets;
    const std::function<void(benchmark::State&)> run;
};

/// Makes `seconds` the case's figure in place of the time of its loop.
void reportSeconds(benchmark::State& state, double seconds);

} // namespace bench
