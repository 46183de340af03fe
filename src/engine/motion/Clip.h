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
    enum class What { Position, Size, Scale, Angle, Alpha, Tint, Active, Picture };
    struct Key {
        float At = 0;
        Color Value;                // as many of its parts as the value has
        std::string Name;           // of a sprite
        Ease By = Ease::InOutSine;  // from the key before
    };
    std::string Child;  // path; "" the animated node itself
    What Value = What::Position;
    std::vector<Key> Keys;

    Color ValueAt(float time) const;
    const Key& KeyAt(float time) const;  // the last one that has come: for what jumps from one to the next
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
    std::vector<Event> Events;  // by their time
};

// Named clips and the ways between them: a resource of its own that fits any tree with children of those names.
//
//   # the first clip is the standard one
//   appear 0.3s
//     Root          scale 0: 0.6  0.2: 1.1 out-back  0.3: 1
//     Root          alpha 0: 0    0.1: 1
//     event 0.3     AppearEndEvent
//   idle 2s loop
//     "Root/Item 1" angle 0: 8    1: -8    2: 8
//   big 0.3s like appear              the same, but for the tracks that follow
//     Root          scale 0: 1      0.3: 2
//   go appear > idle                  when appear has ended
//   go * > disappear on close         from any, by the trigger "close"
//   go idle > shine on ready=true     while that switch is on
//
// A line of a clip names a child ("." is the animated node itself), what changes, and its keys: time, value, and how it
// gets there (linear, in-out-sine if none is given). Two keys at one time make a jump.
//   at x y   size w h   scale s or x y   angle degrees   alpha a   tint #rrggbb   on yes or no   sprite Atlas/name
struct ClipSet {
    struct Way {
        std::string From, To, On;  // From "*": any; no On: at the end of From
        bool IsTrigger = true, Value = true;
    };
    std::vector<Clip> Clips;
    std::vector<Way> Ways;

    const Clip* Find(std::string_view name) const;
    static std::shared_ptr<const ClipSet> Parse(std::string_view text, std::string* error = nullptr);
};
