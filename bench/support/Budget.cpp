/*
 * Runs the registered cases and holds each to its budgets. `main` picks the cases by name,
 * `CRunner` measures them and the cases that their budgets name, and `measure` drives Google
 * Benchmark with a reporter that keeps one time. A result is stored under the name of its case, so
 * a yardstick shared by many budgets is timed once. The exit code is 0 when at least one case ran
 * and none was over budget.
 */
#include "bench/support/Budget.h"

#include "support/Sandbox.h"

#include <QApplication>

#include <algorithm>
#include <cstdio>
#include <fcntl.h>
#include <fstream>
#include <malloc.h>
#include <map>
#include <optional>
#include <unistd.h>

namespace bench {
namespace {

constexpr const char* kReportedSeconds = "seconds";

struct SMeasure
{
    double seconds = 0;
    double peakMebibytes = 0;
};

/// Empty when the run succeeded. Google Benchmark 1.8 renamed both fields.
template <typename Run>
std::string errorOf(const Run& run)
{
    if constexpr (requires { run.skipped; })
        return run.skipped ? run.skip_message : "";
    else
        return run.error_occurred ? run.error_message : "";
}

/// Keeps the fastest repetition: whatever else the machine does can only add time.
class CFastestRun : public benchmark::BenchmarkReporter
{
public:
    // Returning false here would stop the benchmarks from running.
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs) {
            if (const std::string found = errorOf(run); !found.empty()) {
                // An error in one repetition is enough: `measure` rejects the case even if others
                // gave a time.
                error = found;
            } else if (run.run_type == Run::RT_Iteration) {
                const auto reported = run.counters.find(kReportedSeconds);
                // The accumulated time is a sum over the iterations, so 2 s for 40 of them is 0.05
                // s. A figure from `reportSeconds` is taken as it is.
                const double time = reported != run.counters.end() ? reported->second.value
                                                                   : run.real_accumulated_time / double(run.iterations);
                seconds = std::min(seconds.value_or(time), time);
            }
        }
    }

    std::optional<double> seconds;
    std::string error;
};

void resetPeakMemory()
{
    // Gives freed heap memory back first. Otherwise what earlier cases left behind would still be
    // resident and count in the new peak.
    malloc_trim(0);
    // Writing 5 makes the kernel set the peak back to the present resident size.
    std::ofstream("/proc/self/clear_refs") << "5";
}

double peakMebibytes()
{
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);) {
        // The line gives the peak in kB after these six characters: 1572864 kB becomes 1536.
        // `std::stod` skips the blanks and stops at the unit.
        if (line.starts_with("VmHWM:"))
            return std::stod(line.substr(6)) / 1024;
    }
    return 0;
}

/// The client's engine prints its log, which would bury the table.
void withoutOutput(const std::function<void()>& work)
{
    std::fflush(stdout);
    const int terminal = ::dup(STDOUT_FILENO);
    const int nowhere = ::open("/dev/null", O_WRONLY);
    ::dup2(nowhere, STDOUT_FILENO);
    work();
    std::fflush(stdout);
    ::dup2(terminal, STDOUT_FILENO);
    ::close(nowhere);
    ::close(terminal);
}

std::optional<SMeasure> measure(const CCase& subject)
{
    // Removes the case measured before, which would otherwise run again with this one.
    benchmark::ClearRegisteredBenchmarks();
    benchmark::RegisterBenchmark(subject.name.c_str(), subject.run)->UseRealTime()->MinTime(0.1)->Repetitions(9);
    resetPeakMemory();
    CFastestRun reporter;
    withoutOutput([&] { benchmark::RunSpecifiedBenchmarks(&reporter); });
    if (!reporter.error.empty() || !reporter.seconds) {
        std::printf("%-58s FAILED: %s\n", subject.name.c_str(), reporter.error.c_str());
        return {};
    }
    return SMeasure{*reporter.seconds, peakMebibytes()};
}

/// Measures each case at most once, when it or a budget that names it is asked for.
class CRunner
{
public:
    bool isWithinBudgets(const CCase& subject)
    {
        const auto own = measured(subject.name);
        if (!own)
            return false;
        bool within = true;
        for (const SBudget& budget : subject.budgets) {
            const auto figure = figureOf(*own, budget);
            // A missing figure, from an unit that failed or is not registered, counts as over
            // budget.
            const bool good = figure && *figure <= budget.times;
            std::printf("%-58s %8.1f ms %8.2f of %6g %s%s\n", subject.name.c_str(), own->seconds * 1000,
                        figure.value_or(0), budget.times, budget.of.c_str(), good ? "" : "  OVER BUDGET");
            within = within && good;
        }
        std::fflush(stdout);
        return within;
    }

private:
    // A time budget is a ratio: 120 ms against a unit of 40 ms is 3. The yardsticks are looked up
    // by name like other cases, so they have to be registered as well.
    std::optional<double> figureOf(const SMeasure& own, const SBudget& budget)
    {
        if (budget.of == kMebibytes)
            return own.peakMebibytes;
        const auto unit = measured(budget.of);
        return unit ? std::optional(own.seconds / unit->seconds) : std::nullopt;
    }

    std::optional<SMeasure> measured(const std::string& name)
    {
        // The entry is made before the measuring, so a case that failed or an unknown name stays
        // empty and is not tried again.
        const auto [entry, isNew] = m_measures.try_emplace(name);
        const auto subject = std::ranges::find(CCase::all(), name, &CCase::name);
        if (isNew && subject != CCase::all().end()) {
            entry->second = measure(**subject);
            // `isWithinBudgets` prints a line for each budget, so a case without one is printed
            // here.
            if (entry->second && (*subject)->budgets.empty())
                std::printf("%-58s %8.1f ms\n", name.c_str(), entry->second->seconds * 1000);
        }
        return entry->second;
    }

    std::map<std::string, std::optional<SMeasure>> m_measures;
};

} // namespace

// Stores the address of the object, which must therefore stay in place for as long as the list is
// used.
CCase::CCase(std::string name, std::vector<SBudget> budgets, std::function<void(benchmark::State&)> run)
    : name(std::move(name)), budgets(std::move(budgets)), run(std::move(run))
{
    all().push_back(this);
}

std::vector<const CCase*>& CCase::all()
{
    // Created on first use, because cases in several source files register before `main` in no
    // fixed order.
    static std::vector<const CCase*> cases;
    return cases;
}

void reportSeconds(benchmark::State& state, double seconds)
{
    state.counters[kReportedSeconds] = seconds;
}

} // namespace bench

int main(int argc, char** argv)
{
    // Takes its own flags out of `argv`, so that what is left in front is the filter. An empty
    // filter is found in each name and selects all cases.
    benchmark::Initialize(&argc, argv);
    const std::string filter = argc > 1 ? argv[1] : "";

    test::enterStage();
    const test::CTemporaryHome home;
    // Has to be set before the application object exists.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    const QApplication application(argc, argv);

    bench::CRunner runner;
    int ran = 0;
    int over = 0;
    for (const bench::CCase* subject : bench::CCase::all()) {
        if (subject->name.find(filter) != std::string::npos) {
            ++ran;
            over += !runner.isWithinBudgets(*subject);
        }
    }
    std::printf("%d cases, %d over budget\n", ran, over);
    // A filter that matches nothing also fails, so a misspelt name does not pass for a success.
    return ran > 0 && over == 0 ? 0 : 1;
}
