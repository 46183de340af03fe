#pragma once
#include <map>
#include <string>
#include <vector>

#include "whole/Reach.h"

// Tells which control is the least worn: the one pressed least, or one that has led to a screen with such a control.
// A screen is known by the windows that have something within reach.
class Curiosity {
public:
    const Target& LeastWorn(const std::vector<Target>& inReach) const;  // the first of equals
    void NotePress(const Target& pressed, const std::vector<Target>& inReach);
    void NoteBlindPress(const Target& pressed);  // nobody looks where it leads
    void LoseTrack() { _last = nullptr; }        // what comes next doesn't follow from the last press

private:
    struct Scene {
        size_t Age = 0;  // how many were known before it
        float LeastWear = 0;
    };
    struct Spot {
        int Presses = 0;
        const Scene *On = nullptr, *LeadsTo = nullptr;
    };

    float WearOf(const Target& target) const;
    Scene& SceneOf(const std::vector<Target>& inReach);

    std::map<std::string, Scene> _scenes;
    std::map<std::string, Spot> _spots;
    Spot* _last = nullptr;
};
