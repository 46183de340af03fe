// What it costs that live events run: all at once, which no calendar has, beside none.
#include <ctime>

#include "Bench.h"
#include "Drawing.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/common/frame/ModelBase.h"
#include "level/Player.h"
#include "net/server/EventCalendar.h"
#include "whole/Visitor.h"

namespace {

enum class Events { None, All };

std::vector<std::string> TypesOf(Events events) {
    std::vector<std::string> types;
    if (events == Events::None) return types;
    TestGame game;
    const Json& calendar = Ferrunkit::Network::EventCalendar::Instance().Rows;
    for (const Json& row : calendar) types.push_back(row["ActivityType"].Text());
    return types;
}

template <Events Running>
struct Home : TestEvents {
    Home() : TestEvents(TestEventsStart{.Types = Types()}) {
        for (size_t i = 0; i < Types().size(); ++i) REQUIRE(Event(i).GetState() == Activity::State::Open);
        Visitor(*this).GoHome();
        Run(3);
    }
    static const std::vector<std::string>& Types() {
        static const std::vector<std::string> types = TypesOf(Running);
        return types;
    }
};

// In mid-play, with guests in the rooms and marks on their orders.
template <Events Running>
struct Level : Home<Running> {
    Level() {
        EventLevels::Enter(*this);
        REQUIRE(Player(*this).PlayUntil([] { return EventLevels::Level().LevelPassTime > 30; }));
    }
};

// Seconds of the processor for some frames, drawn. The best of many: that which the machine disturbed least.
template <class Game>
double CostOfFrames() {
    constexpr int Attempts = 8, Frames = 2;
    Game game;
    Easel easel;
    double best = 1e9;
    for (int attempt = 0; attempt < Attempts; ++attempt) {
        const std::clock_t begun = std::clock();
        for (int frame = 0; frame < Frames; ++frame) {
            game.Engine().Frame(0.001);  // short ones: the picture stays the same
            Screen::Instance().DrawFrame();
            Easel::WaitForCard();
        }
        best = std::min(best, double(std::clock() - begun) / CLOCKS_PER_SEC);
    }
    return best;
}

template <template <Events> class Scene>
double TimesTheCost() {
    constexpr int Turns = 4;  // a slow moment hits both sides
    double withNone = 1e9, withAll = 1e9;
    for (int turn = 0; turn < Turns; ++turn) {
        withNone = std::min(withNone, CostOfFrames<Scene<Events::None>>());
        withAll = std::min(withAll, CostOfFrames<Scene<Events::All>>());
    }
    return withAll / withNone;
}

}  // namespace

static const bool NAMELESS = Limit("what a frame of home costs with all events", 1.3, &TimesTheCost<Home>);
static const bool NAMELESS = Limit("what a frame of a level costs with all events", 1.3, &TimesTheCost<Level>);
