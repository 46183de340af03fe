/*
 * Plays the hotels as a good player would and asks for a win and for the use of each facility that
 * can be tapped. A short run enters sample levels with granted upgrades; a long run goes through
 * all levels in order and buys upgrades from what was earned. Both share one onlooker for the
 * whole hotel, which gathers its notes from level to level and is questioned at the end. A last
 * test plays the start of the first hotel slowly.
 */
#include <set>

#include "level/Player.h"
#include "level/Upgrades.h"
#include "level/hotels/ShippedHotels.h"
#include "player/wallet/HotelEnergyModel.h"

namespace {

// Notes which facilities are used, and whether a vehicle has taken somebody away while the level ran.
class Onlooker : public Object {
public:
    std::vector<std::string> Unused;  // facilities of the hotel, so far
    bool HasSeenRide = false;

    Onlooker() {
        for (const char* use : {EventEnum::CLICK_HOTEL_COMPONENT, EventEnum::DO_WORK_DONE}) {
            EventDispatcher::Instance().AddEventListener(use, {this, &Onlooker::OnUse});
        }
    }

    // The list of unused facilities is made anew after each level from the tools used so far, so
    // it shrinks as the hotel is played and the last call gives the result. The false condition
    // only lets LookAtStop watch the play.
    bool Watch(Player player) {
        _travellers.clear();
        player.PlayUntil([this] { return LookAtStop(), false; });
        const bool isWon = player.Play();
        Unused.clear();
        for (const Ref<HotelBaseComponent>& facility : TestLevel::Map().HotelComponents) {
            if (facility->ResponseArea && !_usedTools.contains(facility->ID())) Unused.push_back(facility->HungNode());
        }
        return isWon;
    }

private:
    void OnUse(const BaseEvent& event) {
        if (auto facility = event.Get<Ref<HotelBaseComponent>>()) _usedTools.insert(facility->ID());
    }

    void LookAtStop() {
        using enum GuestServiceState;
        // Guests noted as travellers are held by references that turn null once they are
        // destroyed. If that happens while the level runs, a vehicle took them; the clearing of
        // the map afterwards is kept out by IsStart.
        if (TestLevel::Level().IsStart && std::erase(_travellers, nullptr) > 0) HasSeenRide = true;
        for (const Ref<Guest>& guest : TestLevel::Map().AllGuestsInMap) {
            bool travels =
                guest->Status == WaitVehicle || guest->Status == WaitCableCar || guest->Status == TakeCableCar;
            if (travels && !std::ranges::count(_travellers, guest)) _travellers.push_back(guest);
        }
    }

    std::set<int> _usedTools;
    std::vector<Ref<Guest>> _travellers;
};

// The level is left after the check, so that its message can still read the count reached, the
// target and the mistakes.
void Win(TestLevel& game, Onlooker& onlooker) {
    const HotelLevelCollection& level = game.Level();
    CHECK_MESSAGE(onlooker.Watch(Player(game)),
                  level.GetCurrent() << " of " << level.CompleteTarget << ", mistakes: " << level.FaildReason.size());
    game.Quit();
}

// With the upgrades that the goals were measured with.
void WinSample(const ShippedHotel& hotel, TestLevel& game, Onlooker& onlooker) {
    for (int number : hotel.Sample) {
        CAPTURE(number);
        std::vector<int> upgrades = UpgradesOfMeasured(hotel.LevelId(number));
        // The upgrades are granted while the level is being entered, so they are there before the
        // player begins.
        game.Enter(hotel.LevelId(number), {.Change = [&](HotelLevelConfig&) { Upgrades::Grant(upgrades); }});
        Win(game, onlooker);
    }
}

void BuyWhatIsRecommended() {
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    // Ends when nothing is recommended or the recommended item can't be bought now. Each purchase
    // changes what is recommended, so the question is asked again every time round.
    while (auto item = upgrades.GetUpgradeItemByID(upgrades.GetRecommendID())) {
        if (!item->CanUpgrade()) return;
        upgrades.StartUpgrade(item->Id());
    }
}

// One after the other, with nothing but what the hotel has paid so far, and without a wait for deliveries or energy.
// Luck may cost the first try of a hard level.
void WinOneAfterTheOther(const ShippedHotel& hotel, TestLevel& game, Onlooker& onlooker) {
    for (int levelId = hotel.LevelId(1); levelId <= hotel.LastLevelId(); ++levelId) {
        CAPTURE(levelId);
        game.Enter(levelId);
        // A loss here is not reported. The level is then entered once more, and the second try
        // goes through Win, where a loss fails the test. Facilities used in a lost try count as
        // well.
        const bool isWon = onlooker.Watch(Player(game));
        game.Quit();
        if (!isWon) {
            game.Enter(levelId);
            Win(game, onlooker);
        }
        // Energy must last from level to level without waiting, even where a level took two tries.
        CHECK_FALSE(HotelEnergyModel::Instance().IsEnergyEmpty());
        BuyWhatIsRecommended();
    }
}

void WinLevels(const ShippedHotel& hotel) {
    TestHotels game(hotel);
    Onlooker onlooker;
    (LongRun::IsOn() ? WinOneAfterTheOther : WinSample)(hotel, game, onlooker);

    // In a short run this rests on the sample: it has to hold a level with a ride if the hotel has
    // a vehicle, and to need each facility at least once.
    CHECK(onlooker.HasSeenRide == hotel.HasVehicle);
    for (const std::string& facility : onlooker.Unused) FAIL_CHECK(facility << " is never used");
}

}  // namespace

TEST_CASE("in every hotel the player wins the levels, and uses all that the hotel has") { ForEachHotel(&WinLevels); }

TEST_CASE("the first ten levels are won at a relaxed pace, and without an upgrade") {
    // Number 10 of hotel 11, which is the first row of the shipped hotels.
    constexpr int Tenth = 11010;
    TestHotels game(ShippedHotels[0]);
    // A short run starts at the tenth level and so plays that one alone; a long run plays all up
    // to it.
    for (int levelId = LongRun::IsOn() ? ClientMgr::FirstLevelId : Tenth; levelId <= Tenth; ++levelId) {
        CAPTURE(levelId);
        game.Enter(levelId);
        Player player(game);
        // Set before Play, so that the whole level is played with 1.2 s for each tap.
        player.SecondsPerTap = 1.2;
        CHECK(player.Play());
        game.Quit();
    }
}
