#pragma once
#include <functional>

#include "whole/Visitor.h"

class HotelUpgradeItem;

// Plays the game through with the pointer alone, without adverts or purchases: furnishes what the stars pay for, orders
// the cheapest upgrades, and plays the next level. It goes by what it finds at home, so the game may end at any moment.
class Hotelier : public Visitor {
public:
    explicit Hotelier(TestGame& game) : Visitor(game), _game(game) {}

    void PlayUntil(const std::function<bool()>& holds);  // which is asked at home
    void PlayUpTo(int levelId);                          // until the player stands before it

    std::function<bool()> Errand;       // a test's own, before all others; false when it has nothing to do
    std::function<void()> BeforeLevel;  // its window is coming up
    bool SavesStars = false;            // spends them only where a guide leads

    static bool HasFinishedLastRoom();

    std::vector<int> Replayed;         // a level for each try after its first
    std::vector<int> WaitedForEnergy;  // the levels before which none was left

private:
    void DoNextThing();  // GoHome sees it through
    bool GoToNewestRoom();
    bool Furnish();
    bool OrderUpgrades();
    bool Order(const HotelUpgradeItem& facility);
    void PlayNextLevel();

    TestGame& _game;
    int _lastPlayed = 0, _shoppedBefore = 0;  // levels
};
