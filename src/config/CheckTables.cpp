#include <cstdio>
#include <cstdlib>

#include "app/core/CommandLine.h"
#include "config/ContentCheck.h"
#include "engine/Engine.h"

static int CheckTables() {
    Engine engine({.Headless = true});
    std::vector<std::string> problems = ContentCheck::Instance().Run();
    for (const std::string& problem : problems) std::printf("%s\n", problem.c_str());
    return problems.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}

static const CommandOption NAMELESS{"check-tables", "", "lists the faults of the shipped tables, and ends",
                                    [](auto&) { std::exit(CheckTables()); }};
