#include <set>

#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/Upgrades.h"
#include "level/hotels/ShippedHotels.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/figures/SnowMan.h"
#include "level/themes/vending/VendingMachineComponent.h"
#include "player/upgrades/HotelUpgradeModel.h"

namespace {

// The ski resort without a clock, to which only the skiers of the test come.
class TestResort : public TestLevel {
public:
    enum { Snowboard = 207, Skis };

    TestResort() : TestLevel(53003) {
        REQUIRE(RunUntil([] { return Map().AllowClickDesk; }));
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
        _skier = Level().SkiingGuestTimelines.front();
        Level().SkiingGuestTimelines.clear();
    }

    static VendingMachineComponent& Hire() {
        return *Map().GetComponentByType(eHotelComponentType::VendingMachine)->As<VendingMachineComponent>();
    }
    static HotelBaseComponent& Workshop() { return *Hire().TheSupplyMachine; }
    static int OnShelves() {
        return int(std::ranges::count_if(Hire().VendingGoodsItemDatas,
                                         [](auto& slot) { return slot.ItemTransform->IsActive(); }));
    }

    Ref<Guest> AdmitSkier() {
        Ref<Guest> skier = Map().CreateGuest(Level().UseNewGuestId(), Row(HotelTimelineConfig(_skier)), false);
        Level().CurrentGuestList.push_back(skier);
        REQUIRE(RunUntil([=] { return skier->Status == GuestServiceState::CallVendingService; }));
        return skier;
    }
    void Send(HotelBaseComponent& facility) {
        Tap(*facility.ResponseArea);
        const WorkContainer& queue = *ClientMgr::Instance().Waiter->WorkContainer;
        REQUIRE(RunUntil([&] { return queue.WorkListCount() == 0 && !queue.IsWorking(); }));
    }

private:
    HotelTimelineConfig _skier;
};

}  // namespace

TEST_CASE(
    "the ski hire begins empty, sells what its workshop has brought, and sends skiers gliding to the helicopter") {
    TestResort game;
    VendingMachineComponent& hire = game.Hire();
    CHECK(hire.CanWork(nullptr) == eCanWorkReason::NoGuest);
    Ref<Guest> first = game.AdmitSkier(), second = game.AdmitSkier();
    CHECK((first->IsTimeStart() && !first->UseMiniTimer()));
    CHECK((second->IsTimeStart() && second->UseMiniTimer()));

    game.Send(hire);
    CHECK(game.OnShelves() == 0);
    CHECK(first->Status == GuestServiceState::CallVendingService);

    game.Send(game.Workshop());
    CHECK(game.OnShelves() == 2);
    CHECK(game.Workshop().CanWork(nullptr) == eCanWorkReason::NoWork);
    second->CalledVendingItemId = first->CalledVendingItemId;
    game.Send(hire);
    CHECK(game.OnShelves() == 1);
    CHECK_FALSE(second->UseMiniTimer());
    CHECK_MESSAGE(hire.CanWork(nullptr) == eCanWorkReason::NotEnoughMaterial, "the other kind is no help");
    CHECK(game.Workshop().CanWork(nullptr) == eCanWorkReason::OK);

    const char* glide = first->CalledVendingItemId == TestResort::Skis ? "walk_doubleboard" : "walk_singleboard";
    CHECK(game.RunUntil([=] { return first->CAnimationName == glide; }));
    CHECK(game.RunUntil([=] { return !first; }));

    REQUIRE(game.RunUntil([=] { return second->Status == GuestServiceState::WaitVehicle && second->IsMoveing; }, 90));
    CHECK_MESSAGE(second->CAnimationName.find("board") == std::string::npos, "who has given up walks");
    CHECK(hire.CanWork(nullptr) == eCanWorkReason::NoGuest);
}

TEST_CASE("an upgrade leaves a full ski hire full, and empties any other") {
    TestResort game;
    VendingMachineComponent& hire = game.Hire();
    auto upgradeTo = [&](int level) {
        ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(hire.ID())->UpgradeNow(level);
        hire.Upgrade();
    };
    game.Level().VendingMachineFullSupply();
    upgradeTo(1);
    CHECK(game.OnShelves() == 3);
    CHECK(hire.SellItem(TestResort::Snowboard));
    CHECK_FALSE(hire.SellItem(TestResort::Snowboard));
    upgradeTo(2);
    CHECK(game.OnShelves() == 0);
    CHECK(hire.VendingGoodsItemDatas.size() == 4);
}

TEST_CASE("a snowman leaves the snow fort, stands still in a pause, and is gone at the exit or with the level") {
    TestLevel game(53003);
    auto outside = [&] {
        auto snowmen = game.Map().Host().GetAll<SnowMan>(false);
        return snowmen.empty() ? nullptr : snowmen.front();
    };
    Player player(game);
    REQUIRE(player.PlayUntil([&] { return outside() && outside()->IsMoveing; }));
    game.Level().Pause();
    game.Frames(2);
    Vec3 place = outside()->Host().LocalPosition();
    game.Run(5);
    CHECK(outside()->Host().LocalPosition() == place);
    game.Level().Resume();
    CHECK(game.RunUntil([&] { return !outside(); }, 5));

    REQUIRE(player.PlayUntil([&] { return bool(outside()); }));
    game.Level().Pause();
    game.Quit();
    game.Enter(53003);
    CHECK_FALSE(outside());
}

TEST_CASE("the magic carpets carry guests and the waiter up and down, and skiers up on their boards") {
    for (uint64_t seed : {1, 2, 3}) {
        CAPTURE(seed);
        TestLevel game(53005,
                       {.Change = [](auto&) { Upgrades::Grant(UpgradesOfMeasured(53005)); }, .Game = {.Seed = seed}});
        HotelMapBaseController& map = game.Map();
        std::set<std::pair<std::string, bool>> rides;  // who, and whether up
        auto look = [&](const Character& walker, const std::string& who, float factor) {
            bool isCarried = walker.IsOnEscalator && walker.IsBetweenTwoPoints();
            if (isCarried || walker.IsMoveing)
                CHECK(walker.CurrentSpeed == doctest::Approx(walker.NormalSpeed * (isCarried ? factor : 1)));
            if (!isCarried) return;
            rides.emplace(who, walker.CurrentPoint == map.ElevatorUpEnterPoint);
            if (who == "guest") CHECK(walker.CAnimationName.find("walk") == std::string::npos);
            if (who == "skier") CHECK(walker.CAnimationName.find("board") != std::string::npos);
        };
        Player player(game);
        CHECK(player.PlayUntil([&] {
            for (const Ref<Guest>& guest : map.AllGuestsInMap) {
                if (guest) look(*guest, guest->CalledVendingItemId ? "skier" : "guest", 1.2f);
            }
            look(*ClientMgr::Instance().Waiter, "waiter", 1.5f);
            return rides.size() == 5;
        }));
        CHECK(player.Play());
    }
}
