#pragma once
#include <map>
#include <string>

#include "whole/Hotelier.h"
#include "whole/Reach.h"

namespace Activity {
class EventBase;
}

// A hotelier who also takes part in live events, with the pointer alone. In an event's windows it tries whatever can
// be pressed, the ways out last: so it claims what is due, watches videos, and buys what is offered.
class Regular : public Hotelier {
public:
    explicit Regular(TestGame& game);

    void PlayLevels(int count);
    bool Open(Activity::EventBase& event);  // from home, by its button; false when that brings nothing up
    void Explore(int taps);                 // what has come up, and home again

    int Purchases = 0;

private:
    void TakeABooster();
    bool AttendToWhatGoesOn();
    bool Paint();
    bool Cook();
    bool TapSomething();
    static bool HasStrayed();

    TestGame& _game;
    std::map<std::string, int> _tapsEver, _tapsOfVisit;  // by target
};
