#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "Bench.h"
#include "app/core/DebugUtil.h"

struct Comparison {
    std::string What;
    double Limit;
};

static std::vector<Comparison>& Comparisons() {
    static std::vector<Comparison> comparisons;
    return comparisons;
}

bool Compare(const char* what, double limit, void (*bare)(benchmark::State&), void (*ours)(benchmark::State&)) {
    Comparisons().push_back({what, limit});
    for (auto& [name, function] : {std::pair("/bare", bare), std::pair("/ours", ours)}) {
        benchmark::RegisterBenchmark((what + std::string(name)).c_str(), function)
            ->Repetitions(15)
            ->MinTime(0.05)
            ->Unit(benchmark::kMillisecond);
    }
    return true;
}

struct Limited {
    std::string What;
    double Most;
    double (*Measure)();
};

static std::vector<Limited>& Limits() {
    static std::vector<Limited> limits;
    return limits;
}

bool Limit(const char* what, double most, double (*measure)()) {
    Limits().push_back({what, most, measure});
    return true;
}

static bool AreWithinLimits(const std::string& filter) {
    bool isGood = true;
    for (auto& [what, most, measure] : Limits()) {
        if (!filter.empty() && filter != "." && what.find(filter) == what.npos) continue;
        double value = measure();
        std::printf("%s: %.3g (at most %g)%s\n", what.c_str(), value, most, value <= most ? "" : "  TOO MUCH");
        isGood &= value <= most;
    }
    return isGood;
}

// Keeps the shortest time of each benchmark: the one that the machine disturbed least.
class Reporter : public benchmark::ConsoleReporter {
public:
    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            if (run.run_type != Run::RT_Iteration) continue;
            double& best = Best.try_emplace(run.run_name.function_name, run.GetAdjustedCPUTime()).first->second;
            best = std::min(best, run.GetAdjustedCPUTime());
        }
    }

    std::map<std::string, double> Best;
};

// As a test, so that the tests' game and player can be used, and an error in the log counts.
TEST_CASE("all is as fast as it must be") {
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    bool isGood = AreWithinLimits(benchmark::GetBenchmarkFilter());
    for (const Comparison& comparison : Comparisons()) {
        double bare = reporter.Best[comparison.What + "/bare"];
        double ours = reporter.Best[comparison.What + "/ours"];
        if (bare == 0 || ours == 0) continue;  // left out by a filter
        bool isWithin = ours <= bare * comparison.Limit;
        std::printf("%s: %.2f ms, %.2f times the bare work (at most %.1f)%s\n", comparison.What.c_str(), ours,
                    ours / bare, comparison.Limit, isWithin ? "" : "  TOO SLOW");
        isGood &= isWithin;
    }
    CHECK(isGood);
}

int main(int count, char** arguments) {
    setenv("LP_NUM_THREADS", "0", 1);  // without a graphics card, the time of drawing counts as ours
    std::vector<char*> all(arguments, arguments + count);
    std::string mixed = "--benchmark_enable_random_interleaving=true";  // a slow moment hits both sides
    all.insert(all.begin() + 1, mixed.data());
    count++;
    benchmark::Initialize(&count, all.data());
    if (benchmark::ReportUnrecognizedArguments(count, all.data())) return 1;
    Ferrunkit::DebugUtil::LogEnable = false;  // as for a player
    return doctest::Context().run();
}
