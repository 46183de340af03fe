#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "app/core/Registered.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"

class Guest;
class TestGame;
class WorkContainer;

// Something that wants a tap, sooner or later.
struct Chore {
    static constexpr float Idle = 0, Routine = 1,
                           Waiting = 2;  // urgencies; one more for each colour that has been lost

    Ref<HotelBaseComponent> Where;
    int ItemId = 0;  // what has to be brought there
    float Urgency = Routine;
    Ref<HotelBaseComponent> From;  // where that is to be had; none: at the station that makes it
};

// What the player makes of one look at the map.
class Sight {
public:
    explicit Sight(HotelMapBaseController& map) : Map(map) {}

    template <class T>
    std::vector<Ref<T>> All() const {  // that are unlocked
        std::vector<Ref<T>> found;
        for (const Ref<HotelBaseComponent>& facility : Map.HotelComponents) {
            if (facility->IsUnlock() && facility->As<T>()) found.push_back(facility->As<T>());
        }
        return found;
    }

    void Want(Chore chore) { Chores.push_back(chore); }
    void Serve(Ref<HotelBaseComponent> where, Ref<Guest> guest);  // if its bubble shows: with what that shows
    static float UrgencyOf(const Node& bubble);

    HotelMapBaseController& Map;
    std::vector<Chore> Chores;
};

// What the player knows of a kind of facility: when it wants a tap. Fetching, and going first where the facility's
// hints would point, is known already. A theme adds its own from a file of its own:
//   static const Registered<PlayerSkill> NAMELESS{{"fountain", [](Sight& sight) { ... sight.Want({fountain}); }}};
struct PlayerSkill {
    std::string_view Name;
    void (*Look)(Sight& sight);
};

// Plays the running level with the pointer alone, at a human pace, going by what is to be seen.
//   TestLevel game(11001);
//   CHECK(Player(game).Play());
class Player {
public:
    explicit Player(TestGame& game) : _game(game) {}

    bool Play();  // until the level is over or offers to go on; true when it is won
    bool PlayUntil(const std::function<bool()>& holds, double seconds = 600);  // or the level is over; then false

    double SecondsPerTap = 0.4;     // more for a slow player
    std::function<double()> Haste;  // how much longer or shorter the next tap takes
    bool MindsRoomTypes = true;
    std::function<bool(const Chore&)> Neglects;  // to lose in a certain way
    int Taps = 0;
    double IdleSeconds = 0, LongestIdle = 0;  // in which nothing that was seen wanted a tap

private:
    bool IsOver() const;
    bool Act();
    bool ChooseRoom();
    Ref<RoomComponent> RoomFor(const Guest& guest) const;
    std::vector<Chore> Look() const;
    void LookAtDesks(Sight& sight) const;
    bool Direct(Employee& worker, std::vector<Chore> steps);
    bool FreeAHand(const std::vector<Chore>& steps);
    bool Tap(HotelBaseComponent& facility);

    TestGame& _game;
    bool _hasSteps = false;                   // at the last look, if only for staff who are busy
    std::vector<Ref<WorkContainer>> _queues;  // of the whole staff: finding them takes longer than a frame
};
