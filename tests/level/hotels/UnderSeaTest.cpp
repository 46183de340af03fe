#include <map>
#include <set>

#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/layout/MapCheck.h"
#include "level/rooms/RoomComponent.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/clam/ClamComponent.h"
#include "level/themes/robots/CleanerRobot.h"
#include "level/themes/robots/CyberRobot.h"
#include "level/themes/robots/UICleanerRobotEnergyBarController.h"
#include "meta/hud/HotelGameUIController.h"
#include "player/upgrades/HotelUpgradeItem.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/OssaController.h"
#include "ui/window/UIRoot.h"

namespace {

// The hotel under the sea with all that it has, where only the test's own guests come.
class TestDome : public TestLevel {
public:
    enum Area { Desk = 1, Base, KelpBar, Clam, IceBar, Harp, Dynamo, Room1, Room2, Room3, Room4, Club, Chair1 };
    static constexpr int AllOpen = 31005, Pearl = 203;

    explicit TestDome(std::vector<int> boosters = {}) : TestLevel(AllOpen, {.Boosters = std::move(boosters)}) {
        REQUIRE(RunUntil([] { return Map().AllowClickDesk; }));
        Level().FaildConditions = {};
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
    }

    template <class T = HotelBaseComponent>
    static T& At(int area) {
        return *Map().GetComponentByAreaID(area)->As<T>();
    }
    static CleanerRobot& Cleaner() { return *ClientMgr::Instance().CleanerRobot; }
    static CyberRobot& Cyber() { return *ClientMgr::Instance().CyberRobot; }

    void TapOn(int area) { Tap(*At(area).ResponseArea); }
    void Finish(const Employee& worker) {
        const WorkContainer& queue = *worker.WorkContainer;
        REQUIRE(RunUntil([&] { return queue.WorkListCount() == 0 && !queue.IsWorking(); }, 40));
    }
    void Upgrade(Area area) {
        ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(At(area).ID())->UpgradeNow();
        At(area).Upgrade();
        Frames(2);
    }
    void Expect(HotelTimelineConfig guest) {
        guest.Id = Level().UseNewGuestId();
        guest.GroupId = 1;
        guest.PatiencePhase = Guest::MaxPatience;
        Level().HotelTimelineInfos.insert(Level().HotelTimelineInfos.begin(), guest);
    }

    // The first letter of what each cell shows: Full, Half, Empty, Lock.
    std::string Battery() {
        Frames(2);
        std::string cells;
        for (const auto& cell : HotelGameUIController::Get()->CleanerRobotEnergyBar->RobotEnergyCells) {
            for (const Ref<Node>& look : cell->Host().Children()) {
                if (look->IsActive()) cells += look->Name.front();
            }
        }
        return cells;
    }
};

}  // namespace

TEST_CASE("the cleaner's battery shows what is promised and spent, and an empty cleaner charges unasked") {
    TestDome game;
    CHECK(game.Battery() == "FFFLLL");
    game.Map().AllRoomDirty();
    for (int room : {game.Room1, game.Room2, game.Room2}) game.TapOn(room);
    CHECK(game.Battery() == "FHHLLL");

    REQUIRE(game.RunUntil([&] { return game.At<RoomComponent>(game.Room1).IsFree(); }));
    CHECK(game.Battery() == "FHELLL");
    for (int room : {game.Room3, game.Room4}) game.TapOn(room);
    REQUIRE(game.RunUntil([&] { return game.At(game.Base).IsWorking; }));
    CHECK(game.Battery() == "EEELLL");
    CHECK(game.At<RoomComponent>(game.Room4).IsDirty());

    game.Finish(game.Cleaner());
    CHECK(game.Map().GetCanCleanRoomNum() == 0);
    CHECK(game.Battery() == "FFELLL");
}

TEST_CASE("a charge takes the share of its time that is missing, and fills the cleaner unit by unit") {
    TestDome game;
    HotelBaseComponent& base = game.At(game.Base);
    CleanerRobot& robot = game.Cleaner();
    game.TapOn(game.Base);
    CHECK_FALSE(game.RunUntil([&] { return robot.WorkContainer->IsWorking(); }, 0.5));  // it is there, and full

    robot.SetEnergy(1);
    game.TapOn(game.Base);
    REQUIRE(game.RunUntil([&] { return base.IsWorking; }));
    float seconds = base.UpgradeConfig()->TimeCost * 2 / 3;
    for (float energy : {1.f, 2.f}) {
        game.Run(seconds * 0.4);
        CHECK(robot.Energy() == energy);
        CHECK(base.FindObject("vfx_electricity")->IsActive());
    }
    game.Run(seconds * 0.25);
    CHECK(robot.Energy() == 3);
    CHECK_FALSE(base.FindObject("vfx_electricity")->IsActive());
}

TEST_CASE("the cleaner shows how much it has left, and half a unit cleans nothing") {
    TestDome game;
    CleanerRobot& robot = game.Cleaner();
    struct Case {
        float Energy;
        std::string Idle, Run;
    };
    for (const Case& one : {Case{2, "idle1", "run"}, Case{1, "idle2", "run"}, Case{0.5f, "idle3", "run2"}}) {
        robot.SetEnergy(one.Energy);
        for (auto [asked, played] : {std::pair{"idle", one.Idle}, std::pair{"run", one.Run}}) {
            robot.ChangeAnimation(asked);
            CHECK(robot.ossaController->CurrentAnimationName() == played);
        }
    }
    game.Map().SetRoomDirty(game.Room1);
    game.TapOn(game.Room1);
    CHECK(game.RunUntil([&] { return robot.Host().Find("Think")->IsActive(); }));
    game.Finish(robot);
    CHECK(game.At<RoomComponent>(game.Room1).IsDirty());
}

TEST_CASE(
    "the cleaner hurries with the fly shoes, stands still in a pause, and drops its jobs when they are cancelled") {
    TestDome game;
    CleanerRobot& robot = game.Cleaner();
    game.Level().UseItem(601);
    CHECK(robot.CurrentSpeed > robot.InitialSpeed);

    game.Map().AllRoomDirty();
    for (int room : {game.Room1, game.Room2}) game.TapOn(room);
    game.Level().Pause();
    Vec3 place = robot.Host().Position();
    game.Run(1);
    CHECK(robot.Host().Position() == place);
    game.Level().Resume();

    HotelGameUIController::Get()->OnClickClearStepBtn();
    game.Finish(robot);
    CHECK(game.At<RoomComponent>(game.Room1).IsFree());
    CHECK(game.At<RoomComponent>(game.Room2).IsDirty());
}

TEST_CASE("a better base brings a better cleaner, which stands where the old one stood") {
    TestDome game;
    Ref<CleanerRobot> old = game.Cleaner();
    Ref<CyberRobot> cyber = game.Cyber();
    int door = game.At(game.Room3).PointNodeID();
    old->SetPoint(door);
    game.Upgrade(game.Base);
    CHECK_FALSE(old);
    CHECK(game.Cleaner().AvatarName == "robot2");
    CHECK(game.Cleaner().StandsOn(door));
    CHECK(game.Battery() == "FFFFLL");
    CHECK(&game.Cyber() == cyber.Get());
}

TEST_CASE("the clam opens its shells while the cyber robot plays the harp for it") {
    TestDome game;
    auto& clam = game.At<ClamComponent>(game.Clam);
    CHECK_FALSE(clam.ItemOssaControllerList[1]->Host().IsActive());
    game.Upgrade(game.Clam);
    auto shell = [&](size_t i) { return clam.ItemOssaControllerList[i]->CurrentAnimationName(); };
    CHECK_FALSE(game.RunUntil([&] { return clam.IsWorking; }, 1));

    game.TapOn(game.Harp);
    REQUIRE(game.RunUntil([&] { return game.Cyber().CAnimationName == "2_1"; }));
    CHECK_FALSE(clam.IsWorking);
    REQUIRE(game.RunUntil([&] { return clam.Count() == 1; }));
    CHECK(game.Cyber().CAnimationName == "work");
    CHECK(shell(0) == "clam2_2_loop");
    CHECK(shell(1) == "clam2_1_loop");
    REQUIRE(game.RunUntil([&] { return clam.IsFull(); }));
    CHECK(game.Cyber().CAnimationName == "idle");

    Waiter& waiter = *ClientMgr::Instance().Waiter;
    game.TapOn(game.Clam);
    REQUIRE(game.RunUntil([&] { return waiter.HaveItem(game.Pearl); }));
    CHECK(shell(1) == "clam2_1_loop");
    CHECK_FALSE(clam.IsWorking);  // until the robot is asked again
}

TEST_CASE("the cyber robot serves one station at a time, and goes back to its place between levels") {
    TestDome game;
    CyberRobot& robot = game.Cyber();
    HotelBaseComponent &clam = game.At(game.Clam), &iceBar = game.At(game.IceBar);
    game.TapOn(game.Harp);
    REQUIRE(game.RunUntil([&] { return clam.IsWorking; }));

    game.TapOn(game.Dynamo);
    game.Frames(3);
    CHECK_FALSE(clam.IsWorking);
    REQUIRE(robot.IsMoveing);
    game.TapOn(game.Harp);  // it turns round on its way
    REQUIRE(game.RunUntil([&] { return clam.IsWorking; }));
    CHECK(robot.StandsOn(game.At(game.Harp).ShadowNodeId()));
    CHECK(robot.CurForm == 1);
    CHECK_FALSE(iceBar.IsWorking);

    bool isCalledBack = false;
    robot.ChangeForm(3, [&] { isCalledBack = true; });
    game.Run(1);
    CHECK_FALSE(isCalledBack);

    game.Quit();
    game.Enter(game.AllOpen);
    CHECK(game.Cyber().StandsOn(game.Map().GetKeyPoint(eScenePointType::SpawnCyberRobot)));
    CHECK(game.Cyber().CAnimationName == "idle2");
}

TEST_CASE("a visitor floats in, rides the tube to the club, and sits down once the cleaner has done its chair") {
    TestDome game;
    for (int chair = 0; chair < 3; ++chair) game.At<SpaceChairComponent>(game.Chair1 + chair).OnGuestLeave();
    game.Expect({.RoomStayTime = 3, .IsSpaceVisitGuest = true});
    Ref<Guest> guest = game.WaitForGuest(GuestServiceState::GoToSpaceClubCenter);
    CHECK(game.RunUntil([&] { return guest->CAnimationName == "agravity"; }));
    CHECK(game.RunUntil([&] { return guest->IsInSeaPipline && guest->CurrentSpeed > 2 * guest->NormalSpeed; }));
    REQUIRE(game.RunUntil([&] { return guest->IsTimeStart(); }));

    game.TapOn(game.Chair1);
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::InSpaceClubCenter; }));
    CHECK(game.Cleaner().Energy() == 2);
    CHECK(game.Level().Money > 0);
    CHECK(game.RunUntil([&] { return !guest; }));
    CHECK(game.At<SpaceChairComponent>(game.Chair1).IsDirty());
}

TEST_CASE("guests take the lift to their rooms and back, and never jump on their way") {
    constexpr float TopSpeed = 1500;  // the flying car is the fastest
    TestDome game;
    for (int i = 0; i < 3; ++i) game.Expect({.SpawnInterval = 0.5f, .RoomType = 104, .RoomStayTime = 2});
    std::map<int, Vec2> places;
    std::set<int> riders;
    float fastest = 0;
    double lastLook = 0;
    Player(game).PlayUntil([&] {
        double time = Clock::Instance().SinceStart();
        float seconds = float(time - std::exchange(lastLook, time));
        for (const Ref<Guest>& guest : game.Map().AllGuestsInMap) {
            Vec2 now = guest->Host().PlacementIn(game.Map().Host()).Point({}).Flat();
            bool isKnown = seconds > 0 && places.contains(guest->ID);
            if (isKnown) fastest = std::max(fastest, Distance(places[guest->ID], now) / seconds);
            places[guest->ID] = now;
            if (guest->Host().Parent()->Name == "Riders") riders.insert(guest->ID);
        }
        return places.size() == 3 && game.Map().AllGuestsInMap.empty();
    });
    CHECK(riders.size() == 3);
    CHECK(game.Map().AllGuestsInMap.empty());
    CHECK(fastest < TopSpeed);
}

TEST_CASE("the club's chairs and the robot's stations take the look of what they belong to") {
    TestDome game;
    game.Quit();
    for (int area : {game.Base, game.Clam, game.IceBar, game.Club}) {
        ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(game.At(area).ID())->UpgradeNow(2);
    }
    game.Frames(2);
    game.Enter(game.AllOpen);
    for (int area : {game.Harp, game.Dynamo, game.Chair1}) CHECK(game.At(area).CurLevelTrans->Name == "Level2");
    CHECK(game.Battery() == "FFFFFF");
    CHECK(Player(game).Play());
}

TEST_CASE("the check of a hotel names what its robots and its club can't work with") {
    using Tables = MapConfigSet;
    const std::pair<const char*, void (*)(Tables&)> cases[] = {
        {"Base: RobotEnergy at level 0", [](Tables& tables) { tables.HotelConfigsUpgrade[0]->RobotEnergy = 0; }},
        {"responsearea[5].NeedRobotForm", [](Tables& tables) { tables.ResponseAreaConfigs[5]->NeedRobotForm = 0; }},
        {"the cyber robot can't get", [](Tables& tables) { tables.ResponseAreaConfigs[5]->PathNode = 3; }},
        {"level[0].SpaceVisitGuestTags",
         [](Tables& tables) { tables.HotelConfigsLevel[0]->SpaceVisitGuestTags = {1}; }},
    };
    TestGame game;
    auto& tables = HotelConfigManager::Instance();
    for (auto [fault, change] : cases) {
        REQUIRE(tables.InitMapConfigs(31));
        change(tables);
        auto faults = FindMapFaults(*UIRoot::LoadTemplet("TarvikMaps/Map31/Map31")->Make(), tables);
        REQUIRE(!faults.empty());
        for (const std::string& found : faults) CHECK_MESSAGE(found.starts_with(fault), found);
    }
}
