#include "TestGame.h"
#include "app/buses/EventEnum.h"
#include "debug/cheats/DebugModel.h"
#include "events/common/missions/GeneralGameMissionModel.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "meta/TestProgress.h"
#include "net/account/ProfileSync.h"
#include "player/wallet/HotelItemModel.h"

using namespace GeneralGameMission;
using enum RuntimeMissionState;

namespace {

GeneralGameMissionModel& Missions() { return GeneralGameMissionModel::Instance(); }

// A feature whose missions have their place in the list as id.
struct Feature : BaseRuntimeMissionGroup, IMissionPrototypeFactory {
    std::string Tag;
    std::vector<MissionPrototype> Table;
    bool IsOn = true, CompletesItself = true;

    static std::shared_ptr<Feature> Begin(const std::string& tag, std::vector<MissionPrototype> table) {
        auto feature = std::make_shared<Feature>();
        feature->Tag = tag;
        feature->Table = std::move(table);
        Missions().ActivateMissionGroup(feature);
        for (int id = 0; id < int(feature->Table.size()); ++id) Missions().CreateRuntimeMission(tag, "", id, true);
        return feature;
    }
    const RuntimeMission& At(int id) const { return *Missions().FindMission(Tag, id); }

    std::string GroupTag() const override { return Tag; }
    bool IsValid() const override { return IsOn; }
    bool IsAutoSetComplete() const override { return CompletesItself; }
    const IMissionPrototypeFactory* PrototypeFactory() const override { return this; }
    std::optional<MissionPrototype> CreateMissionPrototype(int id) const override {
        if (id >= int(Table.size())) return std::nullopt;
        return Table[size_t(id)];
    }
};

MissionPrototype Counts(std::string monitor, int goal, std::string target = "", std::string condition = "") {
    return {"test", std::move(monitor), std::move(target), std::move(condition), goal};
}

void Buy() { Missions().HandleMissionInteresting({Monitor::Purchased}); }

}  // namespace

TEST_CASE("each thing that happens moves the missions of its monitor, and no others") {
    const struct {
        const char* Monitor;
        BaseEvent Event;
        int Gain;
    } cases[] = {
        {"CostDiamonds", {EventEnum::OnDiamondChanged, {70, -30}}, 30},
        {"CostDiamonds", {EventEnum::OnDiamondChanged, {100, 30}}, 0},
        {"CostDiamonds", {EventEnum::OnDiamondChanged}, 0},
        {"UseGameBoost", {EventEnum::UseBoost, {601, 2}}, 2},
        {"UseGameBoost", {EventEnum::UseGameBoost, {604, 1}}, 1},
        {"HotelUpgrade", {EventEnum::HOTELCOMPONENT_START_UPGRADE}, 1},
        {"RoomComplete", {EventEnum::OnCompleteRoom, {1}}, 1},
        {"RoomNodeComplete", {EventEnum::OnRoomNodeComplete}, 1},
        {"Purchased", {EventEnum::HOTEL_PURCHASE_SUCCESS}, 1},
        {"WatchAdCompleted", {EventEnum::WatchAdComplete}, 1},
        {"LevelGift", {EventEnum::OnLevelGiftChanged}, 0},
    };
    TestGame game;
    Missions().Init();  // as after a new load: nothing counts twice
    std::vector<MissionPrototype> table;
    for (const auto& one : cases) table.push_back(Counts(one.Monitor, 100));
    auto feature = Feature::Begin("test", table);
    for (const auto& one : cases) {
        Missions().Debug_ResetAllRuntimeMissionProgress(false, false);
        EventDispatcher::Instance().DispatchEventImmediately(one.Event);
        for (int id = 0; id < int(table.size()); ++id) {
            INFO(one.Event.Type << " for " << table[id].MonitorName);
            CHECK(feature->At(id).ProgressValue() == (table[id].MonitorName == one.Monitor ? one.Gain : 0));
        }
    }
}

TEST_CASE("a level's facts count under their condition, and a bad row costs only its own mission") {
    TestLevel game(11001);
    auto feature =
        Feature::Begin("test", {Counts("LevelData", 9, "PassLevel", "[[="), Counts("LevelData", 9, "Nonsense"),
                                Counts("LevelData", 99, "CheckIn", "[PassLevel]=0"),
                                Counts("LevelData", 99, "CheckIn", "[PassLevel]=1"),
                                Counts("RefreshCompleteMap", 1, "11"), Counts("RefreshCompleteMap", 1, "x")});
    REQUIRE(Player(game).Play());
    REQUIRE(game.RunUntil([&] { return feature->At(3).ProgressValue() > 0; }));
    CHECK(feature->At(3).ProgressValue() == game.Level().metaData.GetData("CheckIn"));
    for (int id : {0, 1, 2, 4, 5}) CHECK(feature->At(id).ProgressValue() == 0);
}

TEST_CASE("missions that watch how things stand are right as soon as their group is active") {
    TestGame game;
    auto feature = Feature::Begin("test", {Counts("RefreshGotFashion", 3), Counts("RefreshCompleteMap", 1, "11"),
                                           Counts("RefreshFaceBookLogin", 1)});
    auto gain = [](int outfit) { HotelItemModel::Instance().AddItem(outfit, 1, {}, true, nullptr, false); };
    Missions().DisActivateMissionGroup("test");
    gain(2101);
    gain(2102);
    StandAt(11031);  // past the last of the hotel's own levels
    game.Frames(2);
    CHECK(feature->At(0).State() == StateDisActivated);
    CHECK(feature->At(0).ProgressValue() == 0);

    Missions().ActivateMissionGroup(feature);
    CHECK(feature->At(0).ProgressValue() == 2);
    CHECK(feature->At(1).State() == StateCompete);
    CHECK(feature->At(2).IsRunning());
    gain(2103);
    Save::Common().FacebookId = "7";
    CommonEvent::DispatchEvent(EventEnum::AccountBindStateChange);
    game.Frames(2);
    CHECK(feature->At(0).State() == StateCompete);
    CHECK(feature->At(2).State() == StateCompete);
}

TEST_CASE("a mission is completed, finished or failed once, and only from the state before") {
    TestGame game;
    int told = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::SomeGeneralMissionCompleted, [&told](auto&) { ++told; });
    auto feature = Feature::Begin("test", {Counts("CostDiamonds", 20), Counts("CostDiamonds", 30),
                                           Counts("Purchased", 1), Counts("HotelUpgrade", 1)});
    CHECK_FALSE(Missions().TryFinishMission(feature->At(0)));
    Missions().HandleMissionInteresting({Monitor::CostDiamonds, 30});
    game.Frames(2);
    CHECK(told == 1);
    CHECK(feature->At(0).ProgressValue() == 20);
    CHECK_FALSE(Missions().TryFailMission(feature->At(0)));
    CHECK(Missions().TryFinishMission(feature->At(0)));
    CHECK_FALSE(Missions().TryFinishMission(feature->At(0)));
    CHECK_FALSE(Missions().TryFinishMission(99));

    feature->CompletesItself = false;
    CHECK_FALSE(Missions().TryCompleteMission(feature->At(2)));
    Buy();
    CHECK(feature->At(2).State() == StateRunning);
    feature->IsOn = false;
    CHECK_FALSE(Missions().TryCompleteMission(feature->At(2)));
    feature->IsOn = true;
    CHECK(Missions().TryCompleteMission(feature->At(2)));

    CHECK(Missions().TryFailMission(feature->At(3)));
    Missions().HandleMissionInteresting({Monitor::HotelUpgrade});
    CHECK(feature->At(3).ProgressValue() == 0);

    RunCheat("Missions/Reset finished ones too");
    CHECK(feature->At(0).IsRunning());
    CHECK(feature->At(3).State() == StateFail);
}

TEST_CASE("missions outlast a restart and another feature's clearing") {
    TestGame game;
    auto mine = Feature::Begin("mine", {Counts("Purchased", 5)});
    auto other = Feature::Begin("other", {Counts("Purchased", 5)});
    Missions().CreateRuntimeMission("mine", "", 7, true);  // its table has no such row
    Missions().CreateRuntimeMission("nobody", "", 0, true);
    Missions().ClearMissionForGroupTag("other");
    Buy();
    CHECK_FALSE(Missions().HasActivatedGroup("other"));
    CHECK(mine->At(7).MaxProgressValue() == 100);

    game.Restart();
    CHECK(Missions().AllRuntimeMissions().size() == 2);
    CHECK(mine->At(0).State() == StateDisActivated);
    Missions().RegisterMissionDependentModule([mine] { Missions().ActivateMissionGroup(mine); });
    Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::ProfileReplacedEvent>().Trigger();
    Missions().CreateRuntimeMission("mine", "", 8, false);
    Buy();
    CHECK(mine->At(0).ProgressValue() == 2);
    CHECK(mine->At(8).RuntimeId() == 4);
    CHECK(mine->At(8).State() == None);
}
