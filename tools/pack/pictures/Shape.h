#pragma once
#include <vector>

#include "Picture.h"

// A rectangle of a room, in its units from the top left.
struct Box {
    float X = 0, Y = 0, Width = 0, Height = 0;
    bool operator==(const Box&) const = default;
};

// Where a drawing of a room lies in it.
struct Shape {
    Box Sheet;               // all of the drawing
    Box Seen;                // without its clear edges
    std::vector<Box> Solid;  // what a finger can hit: roughly all but shadows and gaps
};

// Of a picture that has been rendered. What was measured once is kept in the folder.
Shape MeasureShape(Picture picture, const std::filesystem::path& cache);
