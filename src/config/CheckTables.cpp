#include "config/CheckTables.h"

#include <cstdio>
#include <cstdlib>

#include "config/ContentCheck.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"

int CheckTables(const std::string& contentFolder) {
    Log::SetSink([](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) std::fprintf(stderr, "error: %.*s\n", int(text.size()), text.data());
    });
    Engine engine({.Headless = true, .ContentFolder = contentFolder});
    std::vector<std::string> problems = ContentCheck::Instance().Run();
    for (const std::string& problem : problems) std::printf("%s\n", problem.c_str());
    if (problems.empty()) std::puts("The tables have no faults.");
    return problems.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}
