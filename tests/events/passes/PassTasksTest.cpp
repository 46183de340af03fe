#include <set>

#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/passes/PassGame.h"
#include "level/Player.h"
#include "level/Upgrades.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"

namespace {

using namespace BattleTask;
using Fact = LevelMetaData::DataType;

constexpr int SpecialTask = 51;
constexpr int64_t Hour = 3600;

int IdIn(TaskType type, int slot) { return PassGame::BT().GetTaskData(type, slot, false)->Id; }
TaskStatus StatusIn(TaskType type, int slot) { return PassGame::BT().GetTaskStatus(IdIn(type, slot)); }
BattleTaskUpdateInfo Look() { return PassGame::BT().ApplyUpdate(PassGame::BT().GetUpdateInfo()); }

std::vector<int> Ids(const BattleTaskUpdateInfo& update, TaskUpdate kind) {
    std::vector<int> ids;
    for (const BattleTaskItemInfo& entry : update.GetInfo(kind)) ids.push_back(entry.id);
    return ids;
}

int PointsWon() {
    int points = PassGame::BP().Exp();
    for (int level = 0; level < PassGame::BP().GetCurrentLevel(); ++level) points += PassGame::BP().GetExpNeeded(level);
    return points;
}

// Five daily tasks at once, far from their targets: wins, likes, likes without a win, diamonds, upgrades.
const PassGame::Tables EachKind = {{"bttype", R"([{"Id": 1, "SlotCount": 5}])"},
                                   {"btgenerate", R"([{"Id": 1, "Type": "Init", "Group": [1]}])"},
                                   {"bttask", R"([{"Id": 1, "Type": 1, "GroupId": 1, "TargetId": 1, "TargetValue": 999},
                   {"Id": 2, "Type": 1, "GroupId": 1, "TargetId": 2, "TargetValue": 999},
                   {"Id": 3, "Type": 1, "GroupId": 1, "TargetId": 3, "TargetValue": 999},
                   {"Id": 4, "Type": 1, "GroupId": 1, "TargetId": 4, "TargetValue": 12},
                   {"Id": 5, "Type": 1, "GroupId": 1, "TargetId": 5, "TargetValue": 9}])"},
                                   {"bttarget", R"([{"Id": 1, "Type1": "LevelData", "Type2": "PassLevel"},
                     {"Id": 2, "Type1": "LevelData", "Type2": "Likes"},
                     {"Id": 3, "Type1": "LevelData", "Type2": "Likes", "Condition": "[PassLevel]=0"},
                     {"Id": 4, "Type1": "CostDiamonds"},
                     {"Id": 5, "Type1": "UpgradeTimes"}])"}};

std::array<int, 5> Values() {
    std::array<int, 5> values{};
    for (int id = 1; id <= 5; ++id) values[id - 1] = PassGame::BT().GetTaskValue(id, false);
    return values;
}

// A daily task that a level doesn't move is swapped.
void RepeatLastLevel(int times) {
    BattleTaskModel& tasks = PassGame::BT();
    const int levelId = ClientMgr::Instance().LastFightLevelId();
    for (int level = 0; level < times; ++level) {
        Look();
        tasks.OnLevelStart({"", {levelId}});
        tasks.OnLevelEnd(levelId, true);
        for (int slot = 0; slot < tasks.GetSlotCount(TaskType::Daily); ++slot) {
            int id = IdIn(TaskType::Daily, slot);
            if (tasks.GetTaskValue(id, false) == 0) tasks.RefreshDaily(id, TaskGenerateReason::Ad);
        }
        Look();
    }
}

}  // namespace

TEST_CASE("tasks count won and left levels, diamonds spent and upgrades, while the pass is open") {
    PassGame game;
    game.BeginWith(EachKind);
    auto play = [&](int likes, bool wins) {
        EventLevels::Enter(game);
        EventLevels::Level().metaData.AddData(Fact::Likes, likes);
        if (wins) EventLevels::Win(game);
        EventLevels::GoHome(game);
        game.CloseWindows();
    };
    play(7, true);
    CHECK(Values() == std::array{1, 7, 0, 0, 0});
    play(4, false);
    CHECK(Values() == std::array{1, 11, 4, 0, 0});

    HotelDiamondModel::Instance().AddDiamond(50, ItemChangeReason::Debug);
    for (int cost : {5, 9}) HotelDiamondModel::Instance().CostDiamond(cost, ItemChangeReason::Debug);
    for (bool isGain : {true, false}) CommonEvent::DispatchEvent(EventEnum::HOTELCOMPONENT_UPGRADE, 101, isGain);
    game.Frames(2);
    CHECK(Values() == std::array{1, 11, 4, 12, 1});

    game.ToRewardTime();
    CommonEvent::DispatchEvent(EventEnum::HOTELCOMPONENT_UPGRADE, 101, true);
    game.Frames(2);
    CHECK(Values()[4] == 1);
    CHECK(game.BT().GetTaskStatus(5) == TaskStatus::End);
}

TEST_CASE("a won level counts for the tasks in the step that stores the win") {
    PassGame game;
    game.BeginWith(EachKind);
    EventLevels::Enter(game);
    EventLevels::Level().DebugComplete();
    REQUIRE(ClientMgr::Instance().LastLevelSuccess);
    CHECK(Values()[0] == 1);
}

TEST_CASE("a pass with tasks tells of tokens in a level only while it is played, and not in the cup") {
    PassGame game;
    Passes::TaskPass& pass = game.Pass();
    ClientMgr& client = ClientMgr::Instance();
    const int levelId = client.CurLevelId();
    std::set<int> drawn;
    for (int draw = 0; draw < 60; ++draw) drawn.insert(pass.GetLevelCoinCnt(levelId));
    CHECK(drawn == std::set{1, 2, 3});
    CHECK(pass.NeedWarning(levelId, 1));
    CHECK_FALSE(pass.NeedWarning(levelId, 0));
    for (eMapMode mode : {eMapMode::Extreme, eMapMode::ChallengeCup, eMapMode::Main}) {
        client.CurMapMode = mode;
        CHECK(pass.CanShowLevelStartTip() == (mode == eMapMode::Main));
    }

    game.ToRewardTime();
    CHECK(pass.GetLevelCoinCnt(levelId) == 0);
    CHECK_FALSE(pass.NeedWarning(levelId, 1));
    CHECK_FALSE(pass.CanShowLevelStartTip());
}

TEST_CASE("upgrades are a task only while there are as many left") {
    constexpr int twoUpgrades = 14, draws = 40;
    PassGame game;
    auto isDrawn = [&] {
        for (int draw = 0; draw < draws; ++draw) {
            REQUIRE(game.Pass().Debug_Clear() == "ok");
            if (game.BT().GetTaskData(twoUpgrades, false)) return true;
        }
        return false;
    };
    REQUIRE(isDrawn());
    for (auto& facility : ClientMgr::Instance().UpgradeModel->GetAllCanUgradItems()) {
        facility->UpgradeNow(facility->MaxLevel());
    }
    game.Frames(2);

    game.BT().GetTaskData(twoUpgrades, false)->CurValue = 1;
    Activity::Record run = game.RunWith({});
    game.Pass().DropEntity();
    CommonEvent::DispatchEvent(EventEnum::HOTELCOMPONENT_UPGRADE, 101, true);  // the last one, while the game starts
    game.Frames(2);
    game.Pass().InitFromServerData(run);
    REQUIRE(game.BT().GetTaskData(twoUpgrades, false));
    CHECK(game.BT().GetTaskData(twoUpgrades, false)->CurValue == 2);

    game.BT().GetTaskData(twoUpgrades, false)->CurValue = 0;  // as if it had opened since
    game.GiveTables({});
    CHECK_FALSE(game.BT().GetTaskData(twoUpgrades, false));
    std::set<int> groups;
    for (int slot = 0; slot < 3; ++slot) groups.insert(game.BT().GetConfigTask(IdIn(TaskType::Daily, slot))->GroupId);
    CHECK(groups == std::set{1, 2, 3});
    CHECK_FALSE(isDrawn());
}

TEST_CASE("the special task begins with the pass, and counts from the level after the one that opens it") {
    const std::string type = "OPS_EVENT_TYPE_BP_CHRISTMAS_2022";
    TestEvents game({.Types = {type}, .Level = OpeningLevel({type}) - 1});
    BattleTaskModel& tasks = PassGame::BT();
    CHECK_FALSE(PassGame::Pass().IsActivityOpened());
    game.PassSeconds(7 * Hour);
    EventLevels::Enter(game);
    EventLevels::Win(game);
    REQUIRE(PassGame::Pass().IsActivityOpened());
    CHECK(StatusIn(TaskType::Special, 0) == TaskStatus::Doing);
    CHECK(tasks.GetTaskValue(SpecialTask, false) == 0);
    CHECK(tasks.GetTaskData(SpecialTask, false)->DestroyTime - PassGame::BP().GetServerTime() > 5 * Hour * 1000);
}

TEST_CASE("what is upgraded before the pass opens to the player counts for no task") {
    const std::string type = "OPS_EVENT_TYPE_BP_CHRISTMAS_2022";
    TestEvents game({.Types = {type}, .Level = OpeningLevel({type}) - 1});
    PassGame::Pass().GetData().Clear();
    PassGame::GiveTables(EachKind);
    CommonEvent::DispatchEvent(EventEnum::HOTELCOMPONENT_UPGRADE, 101, true);
    EventLevels::Enter(game);
    EventLevels::Win(game);
    REQUIRE(PassGame::Pass().IsActivityOpened());
    PassGame::GiveTables(EachKind);  // the server's list, as after each level
    CHECK(Values()[4] == 0);
}

TEST_CASE("an upgrade that comes before the server has told of the run is counted then") {
    PassGame game;
    game.BeginWith(EachKind);
    Activity::Record run = game.RunWith(EachKind);
    game.Pass().DropEntity();
    CommonEvent::DispatchEvent(EventEnum::HOTELCOMPONENT_UPGRADE, 101, true);
    game.Frames(2);
    CHECK(Values()[4] == 0);
    game.Pass().InitFromServerData(run);
    game.Pass().InitFromServerData(run);
    CHECK(Values()[4] == 1);
}

TEST_CASE("finished tasks are paid in the step that takes them away, and their successors wait for their time") {
    PassGame game;
    BattleTaskModel& tasks = game.BT();
    CHECK(game.Pass().GetData().BattleTask.Total == 6);
    CHECK_FALSE(tasks.GetUpdateInfo().AnythingChanged());
    REQUIRE(RunCheat("Christmas pass/Add to all tasks", "9999"));
    tasks.UpdateSnapshot();  // seen, but not yet paid
    REQUIRE(tasks.IsAnyTaskFinished());
    BattleTaskUpdateInfo update = tasks.GetUpdateInfo();
    CHECK(Ids(update, TaskUpdate::Remove).size() == 6);
    CHECK(Ids(update, TaskUpdate::Update).empty());

    CHECK(Ids(tasks.ApplyUpdate(update), TaskUpdate::Create).size() == 6);
    CHECK(Ids(tasks.ApplyUpdate(update), TaskUpdate::Create).empty());
    const int points = tasks.GetExp(update);
    CHECK(points == 40 + 55 + 70 + 60 + 60 + 40);
    game.Restart();
    game.Resume();
    CHECK(PointsWon() == points);
    CHECK(game.Pass().GetData().BattleTask.Total == 12);
    for (TaskType type : TaskTypes) CHECK(StatusIn(type, 0) == TaskStatus::Wait);
    game.BT().Debug_AddProgress("9999");
    CHECK_FALSE(game.BT().IsAnyTaskFinished());

    SUBCASE("an advert opens a daily one, the golden pass those of the season") {
        game.BT().UnlockDaily(IdIn(TaskType::Daily, 1));
        game.BP().SetStatus(BattlePass::BpStatus::Golden, false);
        CHECK(StatusIn(TaskType::Daily, 0) == TaskStatus::Wait);
        CHECK(StatusIn(TaskType::Daily, 1) == TaskStatus::Doing);
        CHECK(StatusIn(TaskType::Season, 0) == TaskStatus::Doing);
        CHECK(Ids(Look(), TaskUpdate::Shown) == std::vector{IdIn(TaskType::Daily, 1), IdIn(TaskType::Season, 0)});
    }
    SUBCASE("midnight opens both, and the special one takes its pause") {
        game.PassSeconds(2 * Hour);
        CHECK(StatusIn(TaskType::Daily, 0) == TaskStatus::Doing);
        CHECK(StatusIn(TaskType::Season, 1) == TaskStatus::Doing);
        CHECK(StatusIn(TaskType::Special, 0) == TaskStatus::Wait);
        game.PassSeconds(4 * Hour);
        CHECK(StatusIn(TaskType::Special, 0) == TaskStatus::Doing);
    }
}

TEST_CASE("a special task that runs out is paid only if it was finished") {
    for (bool isFinished : {false, true}) {
        INFO(isFinished);
        PassGame game;
        game.BT().GetTaskData(SpecialTask, false)->CurValue = isFinished ? 2 : 1;
        const int64_t end = game.BT().GetTaskData(SpecialTask, false)->DestroyTime;
        game.PassSeconds(7 * Hour);
        CHECK(game.BT().GetTaskStatus(SpecialTask) == (isFinished ? TaskStatus::Doing : TaskStatus::Expire));
        CHECK(Ids(Look(), TaskUpdate::Expire).size() == (isFinished ? 0 : 1));
        CHECK(PointsWon() == (isFinished ? 40 : 0));
        int64_t pauseFrom = isFinished ? game.BP().GetServerTime() : end;
        CHECK(game.BT().GetTaskData(SpecialTask, false)->UnlockTime == pauseFrom + 6 * Hour * 1000);
    }
}

TEST_CASE("a locked task tells where it opens, and its time begins then") {
    PassGame game;
    game.BeginWith({{"bttype", R"([{"Id": 3, "SlotCount": 1, "OpenType": [1], "OpenTypeParam": [11025]}])"}});
    CHECK(game.BT().GetTaskStatus(SpecialTask) == TaskStatus::Locked);
    CHECK(game.BT().GetTaskLockedString(SpecialTask).ends_with("level 25"));
    game.PassSeconds(7 * Hour);
    game.GiveTables({{"bttype", R"([{"Id": 3, "SlotCount": 1}])"}});
    CHECK(game.BT().GetTaskStatus(SpecialTask) == TaskStatus::Doing);
    CHECK(game.BT().GetTaskData(SpecialTask, false)->DestroyTime == game.BP().GetServerTime() + 6 * Hour * 1000);
}

TEST_CASE("a daily task is swapped in the step that pays for it, by the rule that holds for that time") {
    PassGame game;
    PassGame::Tables tables{
        {"bttype", R"([{"Id": 1, "SlotCount": 1}])"},
        {"btgenerate",
         R"([{"Id": 1, "Type": "Init", "Group": [1]}, {"Id": 2, "Type": "Ad", "Group": [1, 2], "GroupWeight": [1]},
                           {"Id": 3, "Type": "Diamond", "Times": 5, "Group": [3]},
                           {"Id": 4, "Type": "Diamond", "Times": 0, "Group": [1, 2]},
                           {"Id": 5, "Type": "Diamond", "Times": 3, "Group": [1, 2], "GroupWeight": [0, 1]}])"}};
    game.BeginWith(tables);
    BattleTaskModel& tasks = game.BT();
    game.GiveTables(tables);  // a new list of the server, under an open window
    HotelDiamondModel::Instance().SetDiamondNumber(6 * tasks.GetRefreshPrice() + 1);
    std::vector<int> groups;
    for (int times = 0; times < 6; ++times) {
        int old = IdIn(TaskType::Daily, 0);
        tasks.Debug_AddProgress("1");
        tasks.RefreshDaily(old, TaskGenerateReason::Diamond);
        int id = IdIn(TaskType::Daily, 0);
        CHECK(id != old);
        CHECK(tasks.GetTaskValue(id, false) == 0);
        groups.push_back(tasks.GetConfigTask(id)->GroupId);
    }
    CHECK(groups == std::vector{2, 2, 3, 3, 2, 1});
    CHECK_FALSE(tasks.GetUpdateInfo().AnythingChanged());

    const int kept = IdIn(TaskType::Daily, 0);
    tasks.RefreshDaily(kept, TaskGenerateReason::Diamond);
    CHECK(game.Owned(game.Diamonds) == 1);
    game.ExpectError("err config in BTGenerate:2");
    tasks.RefreshDaily(kept, TaskGenerateReason::Ad);
    CHECK(IdIn(TaskType::Daily, 0) == kept);

    game.ExpectError("err config in BTGenerate:Normal");  // the task is paid all the same
    tasks.Debug_AddProgress("9999");
    CHECK(Ids(Look(), TaskUpdate::Create) == std::vector{NoTask});
    CHECK(PointsWon() == tasks.GetTaskExp(kept));
}

// Without money, and with adverts only to swap a task. One level is played for real, and stands for all.
TEST_CASE("eight levels a day finish the pass on one of its last days, and three a day get half way") {
    PassGame game;
    Upgrades::GrantAll();
    EventLevels::Enter(game);
    REQUIRE(Player(game).Play());
    game.Frames(3);

    auto levelsByDay = [&](int morning, int evening) {
        std::vector<int> reached;
        game.ToNextRound();
        for (int day = 0; day < 5; ++day) {
            for (int levels : {morning, evening, 0}) {
                game.PassSeconds(8 * Hour - 60);
                RepeatLastLevel(levels);
            }
            reached.push_back(game.BP().GetCurrentLevel());
        }
        return reached;
    };
    std::vector<int> keen = levelsByDay(4, 4), casual = levelsByDay(0, 3);
    CHECK(keen[2] < game.BP().LevelMax());
    CHECK(keen[4] >= game.BP().LevelMax());
    CHECK(casual[4] >= game.BP().LevelMax() / 2);
    CHECK(casual[4] < game.BP().LevelMax());
}

TEST_CASE("a task for one kind of gift counts those of a level that is won") {
    PassGame game;
    PassGame::Tables tables = EachKind;
    tables["bttarget"] = R"([{"Id": 1, "Type1": "LevelGift", "Type2": "LG2"}])";
    game.BeginWith(tables);
    for (auto end : {EventLevels::Lose, EventLevels::Win}) {
        EventLevels::Enter(game);
        EventLevels::Level().metaData.AddData(Fact::LevelGift1, 5);
        EventLevels::Level().metaData.AddData(Fact::LevelGift2, 3);
        end(game);
        EventLevels::GoHome(game);
    }
    CHECK(game.BT().GetTaskValue(1, false) == 3);
}
