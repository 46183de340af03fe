#pragma once
#include <vector>

class PointNode;

// How a search guesses the rest of the way.
enum class PathEstimate {
    Diagonal,  // prefers points that lie aslant of the end; its ways need not be the shortest
    Straight,
};

// A* over the points' links; it stops as soon as it sees the end. From start to end, or empty.
std::vector<PointNode*> SearchPath(PointNode& start, PointNode& end, PathEstimate estimate);
