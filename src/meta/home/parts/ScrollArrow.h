#pragma once
#include "engine/ui/Controls.h"

// Has an arrow at a column's end move it on by what its window shows: up for 1, down for -1.
void TurnsColumn(ScrollRect& column, Node& arrow, int way);
