#pragma once
#include <string>

// The option --check-tables. It waits for the others: one of them may tell which content is meant.
bool IsTableCheckAsked();
int CheckTables(const std::string& contentFolder);  // prints all faults; answers what the program ends with
