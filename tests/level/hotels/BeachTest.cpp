#include <set>

#include "engine/content/Template.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/layout/MapCheck.h"
#include "level/staff/Waiter.h"
#include "level/themes/fountain/FountainComponent.h"
#include "meta/rooms/RoomManager.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/OssaController.h"
#include "ui/window/UIRoot.h"

namespace {

using BeachState = GuestServiceState;

// The beach hotel with all its things, to which only the guests of the test come.
class TestBeach : public TestLevel {
public:
    enum Tool { Desks = 103, SunHut, FountainTool = 109, Garlands = 112, Kites, Goggles = 115 };
    static constexpr int HotGuests = 4;

    explicit TestBeach(int levelId = 12011) : TestLevel(levelId, {.Change = &WithoutRules}) {
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
        REQUIRE(RunUntil([] { return Map().AllowClickDesk; }));
        REQUIRE(Level().CurrentGuestList.empty());
    }

    static FountainComponent& Fountain() { return *Map().Fountain; }
    static bool Shows(std::string_view path) { return Map().Host().Find(path)->IsActive(); }

    Ref<Guest> Admit(HotelTimelineConfig wishes = {}) {
        wishes.GroupId = std::max(wishes.GroupId, 1);
        wishes.PatiencePhase = Guest::MaxPatience;
        if (wishes.RoomType == 0) wishes.RoomType = SunHut;
        if (wishes.RoomStayTime == 0) wishes.RoomStayTime = 3;
        wishes.Id = Level().UseNewGuestId();
        Level().HotelTimelineInfos.insert(Level().HotelTimelineInfos.begin(), wishes);
        REQUIRE(RunUntil([&] { return bool(Map().GetGuestByID(wishes.Id)); }));
        return Map().GetGuestByID(wishes.Id);
    }
    Ref<Guest> SeatHotGuest() {
        Ref<Guest> guest = Admit({.GroupId = HotGuests});
        REQUIRE(RunUntil([&] { return std::ranges::count(Fountain().GuestsList, guest) > 0; }));
        return guest;
    }

    void TapOn(std::string_view facility) { Tap(*Map().Host().Find(Format("ResponseArea/{0}", facility))); }
    void TurnFountainOn() {
        TapOn("Fountain");
        REQUIRE(RunUntil([] { return Fountain().Status() == eFountainStatus::InCoolingService; }));
    }
    void PlayUntil(const Ref<Guest>& guest, BeachState state) {
        REQUIRE(Player(*this).PlayUntil([&] { return guest->Status == state; }, 90));
    }

private:
    static void WithoutRules(HotelLevelConfig& level) {
        level.TimeOut = 590;
        level.FailType = {};
    }
};

constexpr const char* FountainTimerPath = "Hotel/UILayer/FountainTimer/WorkTimer";

}  // namespace

TEST_CASE("the inn leads on to the beach, whose first level can be won") {
    TestLevel game(11030);
    game.Level().DebugComplete();
    game.Quit();
    game.SeeWhatIsDue();
    Gameplay::RoomManager::Instance().UnlockNextNewRoomOrMap(2);  // the inn's last
    REQUIRE(game.RunUntil([] { return ClientMgr::Instance().CurLevelId() == 12001; }));

    game.Click("BtnNextGoToLevel");
    game.Run(1);
    game.Click("PlayButtonGroup");
    REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
    CHECK(game.Map().CurMapConfig->MapId == 12);
    CHECK(Player(game).Play());
}

TEST_CASE("hot guests are cooled only while the fountain sprays, and then go to the desk") {
    TestBeach beach;
    FountainComponent& fountain = beach.Fountain();
    Ref<Guest> first = beach.SeatHotGuest();
    float needed = first->GroupConfig->HotDuration;
    beach.Run(3);
    CHECK(first->RemainCoolingTime == needed);
    CHECK(first->CAnimationName == "sit");
    CHECK_FALSE(beach.Shows(FountainTimerPath));

    beach.TurnFountainOn();
    CHECK(first->RemainCoolingTime < needed);
    CHECK(beach.Shows(FountainTimerPath));
    CHECK(fountain.CanWork(ClientMgr::Instance().Waiter) == eCanWorkReason::NoWork);
    beach.Level().Pause();
    float left = fountain.RemainServiceTime();
    beach.Run(2);
    CHECK(fountain.RemainServiceTime() == left);
    beach.Level().Resume();

    beach.Run(needed + 0.1);
    CHECK(first->Status == BeachState::GoToCheckIn);
    CHECK(fountain.LevelFigure("Fountain")->CurrentAnimationName() == "1_loop");
    CHECK_FALSE(fountain.RemoveGuest(first));
    CHECK_FALSE(fountain.TryAddGuest(first));

    // The next one comes too late for this turn, and keeps what it has got.
    Ref<Guest> late = beach.SeatHotGuest();
    REQUIRE(beach.RunUntil([&] { return fountain.Status() == eFountainStatus::NoCoolingService; }));
    float rest = late->RemainCoolingTime;
    CHECK((rest > 0 && rest < needed));
    beach.Run(3);
    CHECK(late->RemainCoolingTime == rest);
    CHECK_FALSE(beach.Shows(FountainTimerPath));
    CHECK_FALSE(beach.Shows("Hotel/Fountain/Level0/Fountain/vfx_spray"));
    beach.TurnFountainOn();
    CHECK(beach.RunUntil([&] { return late->Status == BeachState::WaitCheckIn; }));
}

TEST_CASE("an upgraded fountain sprays longer from its next turn on, and a new level finds it dry") {
    TestBeach beach;
    FountainComponent& fountain = beach.Fountain();
    float before = fountain.ServiceTime();
    beach.TurnFountainOn();
    ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(TestBeach::FountainTool)->UpgradeNow(1);
    fountain.Upgrade();
    beach.Run(1);
    CHECK(fountain.RemainServiceTime() == doctest::Approx(before - 1).epsilon(0.01));
    CHECK(fountain.LevelFigure("Fountain")->CurrentAnimationName() == "2_loop");

    beach.Run(before);
    beach.TurnFountainOn();
    CHECK(fountain.RemainServiceTime() > before);
    beach.SeatHotGuest();
    beach.Quit();
    beach.Enter(12011);
    CHECK(beach.Fountain().Status() == eFountainStatus::None);
    CHECK(beach.Fountain().GuestsList.empty());
    CHECK_FALSE(beach.Shows(FountainTimerPath));
}

TEST_CASE("each of two desks serves its own line, and lends its guests patience") {
    auto secondsInGreen = [](int desksPatience) {
        TestBeach beach;
        beach.Map().GetComponentByToolID(TestBeach::Desks)->UpgradeConfig()->Patience = desksPatience;
        Ref<Guest> leaving = beach.Admit();
        beach.PlayUntil(leaving, BeachState::WaitCheckOut);
        Ref<Guest> coming = beach.Admit();
        beach.WaitForGuest(BeachState::WaitCheckIn);
        double start = Clock::Instance().SinceStart();

        beach.TapOn("ReceptionCheckOut");
        CHECK(beach.RunUntil([&] { return leaving->Status == BeachState::WaitVehicle; }));
        CHECK_FALSE(beach.Map().SelectGuest);
        REQUIRE(beach.RunUntil([&] { return coming->CurPatience() < Guest::MaxPatience; }, 40));
        return Clock::Instance().SinceStart() - start;
    };
    CHECK(secondsInGreen(12) > secondsInGreen(0) + 3);
}

TEST_CASE("what a guest gets at a stall is seen on it, but not while it is in its hut or in the taxi") {
    struct Stall {
        int Tool;
        const char* Part;
        bool IsKept;
    };
    for (const Stall& stall :
         {Stall{TestBeach::Kites, "Kite/Kite0", true}, {TestBeach::Goggles, "Hat/VrGlasses", false}}) {
        CAPTURE(stall.Part);
        TestBeach beach;
        Ref<Guest> guest = beach.Admit({.SpecialService = {stall.Tool}});
        auto isSeen = [&] {
            Ref<Node> part = guest->Host().Find(stall.Part);
            return part && part->IsActive();
        };
        beach.PlayUntil(guest, BeachState::DoneFeatureService);
        CHECK(isSeen());
        beach.PlayUntil(guest, BeachState::InRoom);
        beach.Run(0.3);
        CHECK_FALSE(isSeen());
        beach.PlayUntil(guest, BeachState::WaitCheckOut);
        CHECK(isSeen());
        beach.PlayUntil(guest, BeachState::WaitVehicle);
        beach.Frames(1);
        CHECK(isSeen() == stall.IsKept);
        beach.PlayUntil(guest, BeachState::TakeVehicle);
        CHECK_FALSE(isSeen());
    }
}

TEST_CASE("a guest may give up while its stall is worked, and goes on without paying") {
    TestBeach beach;
    Ref<Guest> guest = beach.Admit({.SpecialService = {TestBeach::Garlands}});
    beach.PlayUntil(guest, BeachState::CallFeatureService);
    int money = beach.Level().Money;
    Ref<HotelBaseComponent> stall = beach.Map().GetComponentByToolID(TestBeach::Garlands);
    stall->SetTimeCost(120);
    beach.TapOn("GarlandStall");
    REQUIRE(beach.RunUntil([&] { return stall->IsWorking; }));
    REQUIRE(beach.RunUntil([&] { return guest->Status == BeachState::InRoom; }, 119));
    REQUIRE(beach.RunUntil([&] { return !stall->IsWorking; }, 120));
    CHECK(beach.Level().Money == money);
}

TEST_CASE("the check of tables names what hot guests and bathers would lack") {
    TestBeach beach;
    HotelConfigManager& tables = HotelConfigManager::Instance();
    tables.GetHotelLevelConfigById(12001)->GuestTypeGroup = {TestBeach::HotGuests};
    ResponseAreaConfig& spring = *beach.Map().GetComponentByType(eHotelComponentType::HotSpring)->AreaConfig();
    spring.DependOnArea = 1;

    std::string faults;
    auto map = UIRoot::LoadTemplet("TarvikMaps/Map12/Map12")->Make();
    for (const std::string& fault : FindMapFaults(*map, tables)) faults += fault + "\n";
    for (const char* words : {"level[0].GuestTypeGroup: no fountain", "the spring has no room", "a bather can't get"}) {
        CHECK_MESSAGE(faults.find(words) != faults.npos, words << " in " << faults);
    }
}

TEST_CASE("the coconut bar opens the nuts of its palm, and the drinks look like them") {
    enum { Bar = 102, Palm = 117, Drink = 202 };
    TestBeach game(12005);  // before it has grown
    HotelBaseComponent &bar = *game.Map().GetComponentByToolID(Bar), &palm = *game.Map().GetComponentByToolID(Palm);
    Waiter& waiter = *ClientMgr::Instance().Waiter;
    std::set<std::string> drinks;
    for (int level : {0, 1, 2}) {
        CAPTURE(level);
        if (level > 0) ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(Palm)->UpgradeNow(level);
        palm.Upgrade();
        REQUIRE(game.RunUntil([&] { return palm.Level() == level && palm.Count() == palm.Slots(); }, 15));
        game.TapOn("CoconutBar");
        REQUIRE(game.RunUntil([&] { return waiter.HaveItem(Drink); }, 10));
        CHECK(palm.Count() == palm.Slots() - 1);
        drinks.insert(waiter.GetItem(Drink)->GetImage(false));
        waiter.UseItem(Drink);

        palm.SetCount(0);
        CHECK(bar.CanWork(&waiter) == eCanWorkReason::NotEnoughMaterial);
        CHECK(game.RunUntil([&] { return bar.CanWork(&waiter) == eCanWorkReason::OK; }, 4));
    }
    CHECK(drinks.size() == 3);
}

TEST_CASE("the palm grows by itself with the levels, and stands grown up in a save that is past them") {
    constexpr int Palm = 117;
    for (auto [level, found, grown] : {std::tuple(12004, 0, 0), {12005, 0, 1}, {12012, 2, 2}}) {
        CAPTURE(level);
        TestLevel game(level);
        CHECK(ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(Palm)->Level() == found);
        game.Level().DebugComplete();
        game.Quit();
        CHECK(ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(Palm)->Level() == grown);
    }
}
