#pragma once
#include "config/ContentCheck.h"

// Looks where the columns lead whose names say so, and whether lists that belong together are equally long. For tables
// of features, where the same names stand again and again.
void CheckColumns(ContentCheck::File file, const ConfigTables& tables);
