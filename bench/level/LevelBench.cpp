#include <ctime>

#include "Bench.h"
#include "Drawing.h"
#include "engine/draw/Screen.h"
#include "level/Census.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "meta/aquarium/FishPoolManager.h"
#include "player/wallet/HotelEnergyModel.h"

constexpr int BusiestLevel = 31005;

// Guests come as fast as the hotel takes them, and never lose patience.
static TestLevelStart Crowded(int guests) {
    auto crowd = [=](HotelLevelConfig& level) {
        int clubGuests = int(std::ranges::count(level.SpaceVisitGuestTags, 1));  // who take no room
        level.GuestCount = guests;
        level.GuestGroupFirst = guests - clubGuests;
        level.GuestTimeline = List(std::vector(size_t(guests), 0.5f));
        level.RoomOrderCount = List(std::vector(size_t(guests), 1));
        level.GeneratorCount = List(std::vector(size_t(guests), 1));
        level.GeneratorCondition = List(std::vector(size_t(guests), level.GeneratorCondition[0]));
        level.GeneratorTimeLimit = List(std::vector(size_t(guests), level.GeneratorTimeLimit[0]));
        level.OverridePatience = {600, 600, 600};
        level.FailType = {};
        level.TimeOut = 3600;
    };
    return {.Change = crowd};
}

// --- Drawing --------------------------------------------------------------------------------------------------------

// The hotel with every room taken and a full line at the desk.
struct FullHouse : TestLevel {
    FullHouse() : TestLevel(BusiestLevel, Crowded(24)) {
        Player(*this).PlayUntil([] { return Level().LevelPassTime > 30 && Map().FreeRoomNow() == 0; });
    }
};

static const bool NAMELESS = CompareDrawing<FullHouse>("a whole frame of a full hotel", 1.5);

// Each wish above a guest may take one more.
static const bool NAMELESS = Limit("drawing calls of a full hotel", 70, [] {
    FullHouse game;
    Easel easel;
    size_t most = 0;
    Player(game).PlayUntil(
        [&] {
            most = std::max(most, Screen::Instance().RecordFrame().size());
            return false;
        },
        20);
    return double(most);
});

// --- Playing --------------------------------------------------------------------------------------------------------

struct Cost {
    double Played, Taken;  // seconds of the game, and of the processor
};

// The best of nine: the one that the machine disturbed least.
static Cost PlayThrough(int guests) {
    Cost best{0, 1e9};
    for (int attempt = 0; attempt < 9; ++attempt) {
        TestLevel game(BusiestLevel, Crowded(guests));
        float from = Clock::Instance().RealTime();
        std::clock_t begun = std::clock();
        Player(game).Play();
        double taken = double(std::clock() - begun) / CLOCKS_PER_SEC;
        if (taken < best.Taken) best = {Clock::Instance().RealTime() - from, taken};
    }
    return best;
}

static const bool NAMELESS = Limit("seconds that 300 s of a level take, with its player", 1, [] {
    Cost cost = PlayThrough(24);
    return cost.Taken / cost.Played * 300;
});

static const bool NAMELESS =
    Limit("what twice the guests cost", 2.2, [] { return PlayThrough(32).Taken / PlayThrough(16).Taken; });

// --- What is left ---------------------------------------------------------------------------------------------------

// Each is the same play, so that pools meet nothing new.
static Census PlayLevels(TestLevel& game, int levels) {
    for (int i = 0; i < levels; ++i) {
        Random::Instance().Seed(1);
        HotelEnergyModel::Instance().SetEnergyFull();
        game.Enter(BusiestLevel);
        Player(game).PlayUntil([&] { return game.Level().LevelPassTime > 60; });
        game.Quit();
    }
    game.Run(10);
    return {};
}

// One moment may have an effect or a routine more than another; what a level leaves would be there ninety times.
static const bool NAMELESS = Limit("nodes, listeners, tweens and routines that 100 levels leave beyond 10", 10, [] {
    constexpr int fish = 5001;
    TestLevel game(BusiestLevel);
    FishAndDeco::FishPoolManager::Instance().AddItem(fish, 1);  // a gift brings it anyway, and home another button
    game.Quit();
    Census early = PlayLevels(game, 10), late = PlayLevels(game, 90);
    double more = 0;
    for (auto count : {&Census::Nodes, &Census::Listeners, &Census::Tweens, &Census::RunningRoutines}) {
        more += std::max(0., double(late.*count) - double(early.*count));
    }
    return more;
});
