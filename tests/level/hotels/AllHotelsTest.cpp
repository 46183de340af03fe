// What holds for every hotel. One of them alone: -sf='*AllHotels*' -sc='53*'
#include <set>

#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/WildPlay.h"
#include "level/rooms/RoomComponent.h"
#include "meta/upgrades/HotelUpgradeModel.h"

namespace {

// One row for each hotel to be played. The last test of the file compares the rows with the maps
// of the game, so a hotel that is added there needs a row here.
struct ShippedHotel {
    int MapId;
    const char* Name;
    bool HasVehicle = true;                  // other than a lift
    std::set<std::string> NeverTapped = {};  // facilities with a tap area that a good player can do without

    // Hotel 53 and number 7 give level 53007.
    int LevelId(int number) const { return MapId * 1000 + number; }
    int LastLevelId() const { return LevelId(WorldConfigModel::GetMapLevelCount(MapId)); }
};

const ShippedHotel ShippedHotels[] = {
    {11, "inn", false},

    {12, "beach"},

    {13, "city", false},

    {21, "mountain lodge"},

    {22, "honeymoon"},

    {31, "under the sea"},

    {34, "oasis"},

    {43, "garden"},

    {44, "haunted house"},

    {53, "ski resort"},
};

// Each hotel is a subcase, so doctest runs the whole test case again for it and no state is
// carried from one hotel to the next. The number comes first in the name, which lets a filter pick
// one hotel.
void ForEachHotel(void (*test)(const ShippedHotel& hotel)) {
    for (const ShippedHotel& hotel : ShippedHotels) {
        SUBCASE(Format("{0} {1}", hotel.MapId, hotel.Name).c_str()) { test(hotel); }
    }
}

// Notes which facilities are used, and whether a vehicle has taken somebody away while the level ran.
class Onlooker : public Object {
public:
    // Grows over all the levels that this onlooker watches, while the travellers are forgotten at
    // the start of each.
    std::set<int> UsedTools;
    bool HasSeenRide = false;

    Onlooker() {
        // A facility counts as used when it is tapped or when its work is done, so one that works
        // by itself counts too.
        for (const char* use : {EventEnum::CLICK_HOTEL_COMPONENT, EventEnum::DO_WORK_DONE}) {
            EventDispatcher::Instance().AddEventListener(use, {this, &Onlooker::OnUse});
        }
    }

    // The condition is always false and never ends the play; it serves as a hook that looks at the
    // map as the play goes on. Play then tells whether the level was won.
    bool Watch(Player player) {
        _travellers.clear();
        player.PlayUntil([this] { return LookAtStop(), false; });
        return player.Play();
    }

private:
    void OnUse(const BaseEvent& event) {
        // An event that carries no facility gives an empty reference and is passed over.
        if (auto facility = event.Get<Ref<HotelBaseComponent>>()) UsedTools.insert(facility->ID());
    }

    void LookAtStop() {
        using enum GuestServiceState;
        // A reference turns null when its guest is destroyed. A guest last seen on the way to a
        // vehicle that is gone while the level still runs has been taken away; guests cleared off
        // after the level do not count.
        if (TestLevel::Level().IsStart && std::erase(_travellers, nullptr) > 0) HasSeenRide = true;
        for (const Ref<Guest>& guest : TestLevel::Map().AllGuestsInMap) {
            bool travels =
                guest->Status == WaitVehicle || guest->Status == WaitCableCar || guest->Status == TakeCableCar;
            // A guest travels for many frames but is noted once.
            if (travels && !std::ranges::count(_travellers, guest)) _travellers.push_back(guest);
        }
    }

    std::vector<Ref<Guest>> _travellers;
};

// One onlooker sees all levels of the hotel, so a facility needs to be used in just one of them to
// pass.
void WinAllLevels(const ShippedHotel& hotel) {
    TestLevel game(hotel.LevelId(1));
    Onlooker onlooker;
    for (int levelId = hotel.LevelId(1); levelId <= hotel.LastLevelId(); ++levelId) {
        CAPTURE(levelId);
        // The constructor of TestLevel has already entered the first level.
        if (levelId != hotel.LevelId(1)) game.Enter(levelId);
        CHECK(onlooker.Watch(Player(game)));
        game.Quit();
    }

    // Works both ways: a hotel marked as having no vehicle fails if a ride is seen.
    CHECK(onlooker.HasSeenRide == hotel.HasVehicle);
    for (const Ref<HotelBaseComponent>& facility : game.Map().HotelComponents) {
        // Facilities without a tap area can't be used by the player, so nothing is asked of them.
        if (!facility->ResponseArea || hotel.NeverTapped.contains(facility->HungNode())) continue;
        CHECK_MESSAGE(onlooker.UsedTools.contains(facility->ID()), facility->HungNode() << " is never used");
    }
}

// Runs as the change to a level that is being entered; the level's own row is left as it is.
void BuyEverything(HotelLevelConfig&) {
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    for (const auto& [id, rows] : upgrades.Cfgs()) {
        while (upgrades.IsUnlock(id) && !upgrades.IsMaxLevel(id)) upgrades.GetUpgradeItemByID(id)->UpgradeNow();
    }
}

// Once as the upgrades arrive on the map that stands, once on a map that is built with them.
void WinFullyUpgraded(const ShippedHotel& hotel) {
    TestLevel game(hotel.LevelId(1));
    // The purchases of the first round are kept, so in the second the hook finds nothing left to
    // buy.
    for (bool arrive : {true, false}) {
        CAPTURE(arrive);
        game.Quit();
        game.Enter(hotel.LastLevelId(), {.Change = &BuyEverything, .IsRunning = false});
        REQUIRE(game.RunUntil([] { return TestLevel::Level().IsStart; }, 120));
        for (const Ref<HotelBaseComponent>& facility : game.Map().HotelComponents) {
            auto best = ClientMgr::Instance().UpgradeModel->GetMaxConfig(facility->ID());
            // A facility without upgrade rows has no best level to compare with.
            if (best) CHECK_MESSAGE(facility->Level() == best->Level, facility->HungNode());
        }
        CHECK(Player(game).Play());
    }
}

void WinLoopLevel(const ShippedHotel& hotel) {
    TestLevel game(hotel.LevelId(1));
    game.Quit();
    // The number after the last one is still a level that can be entered, and winning it moves the
    // player on by one more.
    game.Enter(hotel.LastLevelId() + 1);
    CHECK(Player(game).Play());
    CHECK(ClientMgr::Instance().CurLevelId() == hotel.LastLevelId() + 2);
}

void DoNothing(const ShippedHotel& hotel) {
    TestLevel game(hotel.LevelId(1));
    game.Quit();
    game.Enter(hotel.LastLevelId());
    Player idler(game);
    // Every chore is neglected, so the player never acts and the level has to end in a loss by
    // itself.
    idler.Neglects = [](const Chore&) { return true; };
    CHECK_FALSE(idler.Play());
}

// Nothing is forbidden, and there is time enough: such a level ends only when its last guest has been seen off.
void MakeLenient(HotelLevelConfig& level) {
    level.TimeOut = 580;
    level.ObjectiveValue = 0;
    level.FailType = {};
}

void PlayWildlyAndGoOn(const ShippedHotel& hotel) {
    // Well below the 580 s that MakeLenient allows: a guest that is stuck would hold the level up
    // past this limit and fail the check at the end.
    constexpr float LongestLevel = 400;
    TestLevel game(hotel.LevelId(1));  // the tables tell which is the last
    game.Quit();
    // Seeded with the number of the hotel, so a failure comes back in the same way at the next
    // run.
    Random chance(uint64_t(hotel.MapId));
    for (double seconds : {12, 31, 55}) {
        game.Enter(hotel.LastLevelId(), {.Change = &MakeLenient});
        PlayWildly(game, chance, seconds);
        // The level is left while it is paused, so a pause that outlived it would stop the next
        // one.
        game.Level().Pause();
        game.Quit();
    }

    // After three levels that were broken off midway, the new one must start with no guest on the
    // map and no room taken.
    game.Enter(hotel.LastLevelId(), {.Change = &MakeLenient});
    CHECK(game.Map().AllGuestsInMap.empty());
    for (const auto& room : game.Map().GetAllRooms()) CHECK_FALSE(room->SomeOne);
    PlayWildly(game, chance, 45);
    // A good player takes over from the wild one and must still be able to finish.
    CHECK(Player(game).Play());
    CHECK(game.Level().LevelPassTime < LongestLevel);
}

}  // namespace

TEST_CASE("in every hotel the player wins each level, and uses all that the hotel has") { ForEachHotel(&WinAllLevels); }

TEST_CASE("in every hotel the last level is won with all upgrades") { ForEachHotel(&WinFullyUpgraded); }

TEST_CASE("in every hotel the player wins the first level that comes again") { ForEachHotel(&WinLoopLevel); }

TEST_CASE("in every hotel a level is lost by doing nothing") { ForEachHotel(&DoNothing); }

TEST_CASE("in every hotel wild taps, pauses and restarts leave nobody stuck") { ForEachHotel(&PlayWildlyAndGoOn); }

TEST_CASE("no hotel of the game goes unplayed here") {
    TestGame game;
    for (const auto& map : WorldConfigModel::GetConfigMaps(true)) {
        // Maps that are listed but not in the game need no row.
        if (!map->IsInGame) continue;
        CHECK_MESSAGE(std::ranges::count(ShippedHotels, map->MapId, &ShippedHotel::MapId), "hotel " << map->MapId);
    }
}
