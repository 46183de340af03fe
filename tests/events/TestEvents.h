#pragma once
#include <concepts>
#include <string>
#include <vector>

#include "TestGame.h"

namespace Activity {
class EventModel;
}

// The level before which the player stands when these events are first there, or when all are if none is named: as the
// tables have it. Near the end of a hotel it is the first of the next one, so that a test can win a few.
int OpeningLevel(const std::vector<std::string>& types = {});

// Which live events a test has, and how far the player is.
struct TestEventsStart {
    std::vector<std::string> Types;  // each begins a round of the shipped calendar on the first day, at 00:00 UTC
    int Level = 0;                   // that the player plays next; 0: the OpeningLevel of these
    bool HasChains = false;          // true: a run of the game's own chains takes the calendar's place, as for a player
    TestStart Game;                  // its Prepare is done before there is any event
};

// The game at home with just these live events, their files there. It is 22:13 UTC on their first day.
//   TestEvents game("OPS_EVENT_TYPE_GARDEN");
//   game.PassDays(2);
//   game.ToRewardTime();
class TestEvents : public TestGame {
public:
    explicit TestEvents(TestEventsStart start);
    explicit TestEvents(const std::convertible_to<std::string> auto& type)
        : TestEvents(TestEventsStart{.Types = {type}}) {}

    Activity::EventModel& Event(size_t index = 0) const;  // of that place in Types
    static int FirstLevel();                              // before which the player of the running test has begun

    // Time jumps while the game runs, on the server too; then the list is fetched, as after a level.
    void PassSeconds(int64_t seconds);
    void PassDays(int days) { PassSeconds(days * 86'400LL); }
    void ToRewardTime();  // these three to a second after it, by the first event's times
    void ToEnd();
    void ToNextRound();

    void FetchList();  // and waits for the answer and the files; do it after a Restart too
    void GiveTables(const std::string& json, size_t index = 0);  // to the run that goes on; throws when it refuses them

    bool WaitFor(std::string_view path, double seconds = 20);  // until that node is shown

private:
    void PassUntil(uint64_t time);

    std::vector<std::string> _types;
};
