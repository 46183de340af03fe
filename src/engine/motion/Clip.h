#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/motion/Tween.h"

// One value of one child over time.
struct ClipTrack {
    enum class What { Position, Scale, Angle, Alpha, Tint, Active, Picture, Size };
    struct Key {
        float At = 0;
        Color Value;                // as many of its parts as the value has
        std::string Name;           // of a sprite
        Ease By = Ease::InOutSine;  // from the key before
    };
    std::string Child;  // path; "" the animated node itself
    What Value = What::Position;
    std::vector<Key> Keys;
};

// A short animation of a node tree, with events at times that call functions of components beside the animator.
struct Clip {
    struct Event {
        float At = 0;
        std::string Function, Argument;
    };
    std::string Name;
    float Length = 0;
    bool Loops = false;
    std::vector<ClipTrack> Tracks;
    std::vector<Event> Events;
};

// Named clips and the ways between them: a resource of its own that fits any tree with children of those names.
//
//   appear 0.3s
//     Root    scale 0: 0.6  0.2: 1.1 out-back  0.3: 1
//     Root    alpha 0: 0    0.1: 1
//     event   0.3 AppearEndEvent
//   idle 2s loop
//     Root/Hand  angle 0: 0  1: 8  2: 0
//   go appear > idle                      when appear has ended
//   go idle > disappear on close          by the trigger "close"; or: on open=true, for a boolean
struct ClipSet {
    struct Way {
        std::string From, To, On;  // From "*": any state; no On: at the end of From
        bool Value = true, IsTrigger = true;
    };
    std::vector<Clip> Clips;  // the first is the standard state
    std::vector<Way> Ways;

    const Clip* Find(std::string_view name) const;
    static std::shared_ptr<const ClipSet> Parse(std::string_view text, std::string* error = nullptr);
};
