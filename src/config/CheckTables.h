#pragma once
#include <string>

// The option --check-tables: prints all faults, and answers what the program ends with.
int CheckTables(const std::string& contentFolder);
