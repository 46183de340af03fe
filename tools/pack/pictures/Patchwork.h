#pragma once
#include <vector>

#include "engine/draw/Texture.h"

// A picture of flat colours, cut into its patches: the areas of one colour that hang together.
class Patchwork {
public:
    struct Patch {
        int Left = 0, Top = 0, Right = 0, Bottom = 0;  // the last two lie outside
        int Area = 0;
        int CenterX = 0, CenterY = 0, Radius = 0;  // of the largest circle within it
    };

    // Patches without room for a circle of this radius are shared out among their neighbours.
    Patchwork(const Pixels& flat, int smallestRadius);

    const std::vector<Patch>& Patches() const { return _patches; }  // from the top left
    int At(int x, int y) const { return _owners[size_t(y * _width + x)]; }
    // The lines where two patches meet, smoothed, from one crossing to the next. One without any ends where it began.
    std::vector<std::vector<Vec2>> Seams() const;

private:
    void FindPatches(const Pixels& flat);
    void ShareOut(int smallestRadius);
    void Spread(std::vector<int> from, const Pixels* withinColorOf);
    void Measure(int count);
    void FindCenters(const std::vector<int>& distances);
    std::vector<int> DistancesFromEdges() const;

    int _width, _height;
    std::vector<int> _owners;  // for each pixel
    std::vector<Patch> _patches;
};
