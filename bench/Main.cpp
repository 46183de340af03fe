#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "Bench.h"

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

int main(int count, char** arguments) {
    std::vector<char*> all(arguments, arguments + count);
    std::string mixed = "--benchmark_enable_random_interleaving=true";  // a slow moment hits both sides
    all.insert(all.begin() + 1, mixed.data());
    count++;
    benchmark::Initialize(&count, all.data());
    if (benchmark::ReportUnrecognizedArguments(count, all.data())) return 1;
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    bool isGood = true;
    for (const Comparison& comparison : Comparisons()) {
        double bare = reporter.Best[comparison.What + "/bare"];
        double ours = reporter.Best[comparison.What + "/ours"];
        if (bare == 0 || ours == 0) continue;  // left out by a filter
        bool isWithin = ours <= bare * comparison.Limit;
        std::printf("%s: %.2f ms, %.2f times the bare work (at most %.1f)%s\n", comparison.What.c_str(), ours,
                    ours / bare, comparison.Limit, isWithin ? "" : "  TOO SLOW");
        isGood &= isWithin;
    }
    return isGood ? 0 : 1;
}
