/*
 * Keeps the rules and the flow of the dog puzzle: which maps and levels are open, what they pay,
 * and how an attempt starts, ends and is left. Progress is worked out anew on each question from
 * the config tables and two saved lists, the finished levels and the claimed stage rewards.
 * EnterGame only changes the scene; the scene's state then calls LoadGame, which builds the level
 * and hooks OnAttemptEnd to its outcome. Input is switched on separately, once the level has
 * settled, and UnloadGame takes the built level down again.
 */
#include "events/savedog/Model.h"

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"
#include "engine/scene/World.h"
#include "events/savedog/play/Game.h"
#include "events/savedog/views/LevelWindows.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeRows.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"

namespace SaveDog {

static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};
static const Registered<HomeDetour> NAMELESS{
    {[] { return ClientMgr::Instance().IsMapMain() && Model::Instance().TryEnterFirstLevel(); }}};

static auto& Tables() { return Tamberlo::Config::SaveDog::SaveDogConfigManager::Instance(); }
static auto& Globals() { return *HotelConfigManager::Instance().HotelGlobalConfig; }

// The tables have to be loaded first, because the conditions of the tasks registered here read
// them.
void Model::Init() {
    Tables().InitConfig();
    TaskSystem::Model::Instance().RegiterTaskNode(*this);
}

// Wraps one guide as a queued task. The lambdas copy the guide and the test, since they are called
// long after this function has returned.
static TaskSystem::TaskEntity GuideTask(const char* name, HotelWorldGuideStepEnum guide, bool (*isDueAt)(int level)) {
    auto isDue = [=] {
        return Model::Instance().ActsUnasked && Model::IsUnlock() && isDueAt(ClientMgr::Instance().CurLevelId()) &&
               HotelWorldGuideManager::Instance().CanDoGuide(guide, 0);
    };
    constexpr float IfBrokenOff = 2;
    return {.EntityName = name,
            .TaskCondition = isDue,
            .ExecuteCall = [=] { HotelWorldGuideManager::Instance().CheckGuide(guide, 0); },
            .WaitCall = [=] { return HotelWorldGuideManager::Instance().IsFinished(guide); },
            .Patience = IfBrokenOff};
}

// The two conditions exclude each other. If the puzzle opens with hotel level 12, the first guide
// is due at 12 exactly and the second from 13 on.
std::vector<TaskSystem::TaskEntity> Model::FillTasks() {
    return {GuideTask(GuideTask1, Guide1, [](int level) { return level == FirstHotelLevel(); }),
            GuideTask(GuideTask2, Guide2, [](int level) { return level > FirstHotelLevel(); })};
}

// --- Maps and levels ------------------------------------------------------------------------------------------------

StorageSaveDog& Model::Data() { return Save::Hotel().SaveDog; }
const Rows<Tamberlo::Config::SaveDog::Map>& Model::MapList() { return Tables().MapList; }
int Model::FirstLevel() { return Globals().SaveDogFirstLevel; }

// Reads the first unlock parameter of the first level as a hotel level. Without that row, the
// hotel's own first level stands in.
int Model::FirstHotelLevel() {
    LevelRow first = GetLevelCfg(FirstLevel());
    return first ? first->UnlockParam.front() : ClientMgr::FirstLevelId;
}

LevelRow Model::GetLevelCfg(int levelId) {
    for (const LevelRow& level : Tables().LevelList) {
        if (level->Id == levelId) return level;
    }
    // An unknown id gives an empty row that tests as false, so callers check it before reading a
    // field.
    return {};
}

std::vector<LevelRow> Model::GetLevelListByMap(int mapId) {
    std::vector<LevelRow> levels;
    for (const LevelRow& level : Tables().LevelList) {
        if (level->Map == mapId) levels.push_back(level);
    }
    return levels;
}

// Keeps the order of the table, on which the position reported by ClaimStageRewards depends.
std::vector<LevelRow> Model::GetStageRewardsList(int mapId) {
    auto levels = GetLevelListByMap(mapId);
    std::erase_if(levels, [](const LevelRow& level) { return level->StageItemIds.empty(); });
    return levels;
}

// --- How far the player is ------------------------------------------------------------------------------------------

template <class F>
static int CountLevels(int mapId, F holds) {
    // The projection hands the test an id instead of a row, so IsLevelUnlock and IsLevelFinish can
    // be passed in directly.
    return int(std::ranges::count_if(Model::GetLevelListByMap(mapId), holds, [](auto& level) { return level->Id; }));
}

// The lower bound of 1 makes a map without levels give 0 instead of dividing by zero. With 3 of 12
// levels the result is 0.25.
static float PartOfMap(int levels, int mapId) {
    return float(levels) / float(std::max(Model::GetMapSumLevel(mapId), 1));
}

bool Model::IsUnlock() {
    uint64_t installedAt = Save::Common().InstalledAt;
    // An install time of 0 passes this test. Any other has to be at or after SaveDogUnlock, and
    // the main control has to be unlocked as well.
    if (installedAt != 0 && installedAt < Globals().SaveDogUnlock) return false;
    return ControlCenterModel::IsUnlock(eMainControl::SaveDog);
}

// Looks through the levels of all maps, while CurLevel looks only at the last open one. So this
// can be true even when CurLevel gives nothing.
bool Model::IsPlayEnable() {
    auto isWaiting = [](const LevelRow& level) { return IsLevelUnlock(level->Id) && !IsLevelFinish(level->Id); };
    return IsUnlock() && std::ranges::any_of(Tables().LevelList, isWaiting);
}

MapRow Model::CurMap() {
    MapRow last;
    for (const MapRow& map : MapList()) {
        // Doesn't stop at a closed map: the last open one in table order wins, even if one before
        // it is closed. With none open the row stays empty.
        if (IsMapUnlock(map->Id)) last = map;
    }
    return last;
}

LevelRow Model::CurLevel() {
    MapRow map = CurMap();
    if (!map) return {};
    for (const LevelRow& level : GetLevelListByMap(map->Id)) {
        // Tests only whether the level is finished. The one returned may still be locked, for
        // example by the hotel level it asks for.
        if (!IsLevelFinish(level->Id)) return level;
    }
    return {};
}

bool Model::IsLevelFinish(int levelId) { return Data().FinishedLevel.Contains(levelId); }

bool Model::IsLevelPreFinish(int levelId) {
    constexpr int NoLevel = -1;
    LevelRow level = GetLevelCfg(levelId);
    // A level without a predecessor passes at once, and an unknown id never does.
    return level && (level->Pre == NoLevel || IsLevelFinish(level->Pre));
}

bool Model::IsLevelCheck(int levelId) {
    constexpr int Closed = -1;
    LevelRow level = GetLevelCfg(levelId);
    // A first unlock type of -1 shuts the level whatever its parameters say.
    if (!level || level->UnlockType.front() == Closed) return false;
    return ControlCenterModel::CheckUnlockType(level->UnlockType, level->UnlockParam);
}

bool Model::IsLevelUnlock(int levelId) { return IsLevelPreFinish(levelId) && IsLevelCheck(levelId); }
// One open level is enough. Finished levels count too, as IsLevelUnlock doesn't ask whether a
// level has been cleared.
bool Model::IsMapUnlock(int mapId) { return CountLevels(mapId, &IsLevelUnlock) > 0; }
// A full count divided by itself is exactly 1, so the comparison holds in floats. A map without
// levels gives 0 and is never finished.
bool Model::IsMapFinish(int mapId) { return GetMapProgress(mapId) >= 1; }
bool Model::IsStageRewardsClaimed(int levelId) { return Data().StageRewards.Contains(levelId); }
int Model::GetMapFinishLevelNum(int mapId) { return CountLevels(mapId, &IsLevelFinish); }
int Model::GetMapSumLevel(int mapId) { return int(GetLevelListByMap(mapId).size()); }
float Model::GetMapProgress(int mapId) { return PartOfMap(GetMapFinishLevelNum(mapId), mapId); }

// Counts the levels of the map whose id isn't above this one: with ids 101 to 104, level 103 gives
// 3 / 4 = 0.75. It needs an id that is in the table, and ids that rise along the map.
float Model::GetLevelInMapProgress(int levelId) {
    int mapId = GetLevelCfg(levelId)->Map;
    return PartOfMap(CountLevels(mapId, [=](int other) { return other <= levelId; }), mapId);
}

// --- Rewards --------------------------------------------------------------------------------------------------------

static std::string WithCommas(const List<int>& numbers) {
    std::string text;
    for (int number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
    return text;
}

// Items 5 and 7 with counts 1 and 20 become "5,7|1,20".
static std::string RewardText(const List<int>& itemIds, const List<int>& counts) {
    return WithCommas(itemIds) + "|" + WithCommas(counts);
}

void Model::FinishLevel(int levelId) {
    LevelRow level = GetLevelCfg(levelId);
    // Makes the reward a one-time payment: replaying a cleared level ends here, as does an unknown
    // id.
    if (!level || IsLevelFinish(levelId)) return;
    Data().FinishedLevel.Add(levelId);
    std::string id = std::to_string(levelId);
    ZovuzAD::SendGameEvent("GAME_EVENT_SAVE_DOG_LEVEL_REWARD", id, RewardText(level->ItemIds, level->ItemNums));
    HotelItemModel::Instance().AddItems(level->ItemIds, level->ItemNums, {ItemChangeReason::SaveDogLevelReward, id});
}

bool Model::ClaimStageRewards(int levelId) {
    LevelRow level = GetLevelCfg(levelId);
    if (!level || level->StageItemIds.empty() || !IsLevelFinish(levelId) || IsStageRewardsClaimed(levelId))
        return false;
    auto stages = GetStageRewardsList(level->Map);
    // Reports the place among the map's stage rewards, counted from 0, so the second one is sent
    // as 1.
    ZovuzAD::SendGameEvent("GAME_EVENT_SAVE_DOG_MAP_REWARD", std::to_string(level->Map),
                           std::to_string(std::ranges::find(stages, level) - stages.begin()),
                           RewardText(level->StageItemIds, level->StageItemNums));
    // Noted before the chest is granted, so another call from then on is turned away by the check
    // above.
    Data().StageRewards.Add(levelId);
    Rewards::GrantInChest(Rewards::Of(level->StageItemIds, level->StageItemNums), ItemChangeReason::SaveDogMapReward,
                          ChestType::Blue);
    return true;
}

// --- Playing --------------------------------------------------------------------------------------------------------

static void ReportLevel(const char* event, int levelId, const std::string& result = "") {
    LevelRow current = Model::CurLevel();
    ZovuzAD::SendGameEvent(event, std::to_string(levelId), current ? std::to_string(current->Id) : "", result);
}

static void ReportResult(int levelId, const char* result) {
    ReportLevel("GAME_EVENT_SAVE_DOG_LEVEL_RESULT", levelId, result);
}

static void EnableInput() {
    if (auto game = Game::Instance()) game->inputEnable = true;
}

// A slow first frame may outlast the wait: the level has to be there, too.
static Routine EnableInputAfter(float seconds) {
    co_await Frames(4);
    co_await CommonUtils::DelayWork(seconds, &EnableInput);
}

static void OnAttemptEnd(int levelId, bool isPassed) {
    // Sent before FinishLevel, so the current level in the report is the one from before this win.
    ReportResult(levelId, isPassed ? "pass" : "fail");
    if (!isPassed) return UISaveDogFailed::Open(levelId);
    UISaveDogVictory::Open(levelId);  // first: it shows whether the level had been cleared before
    Model::FinishLevel(levelId);
}

// The level id travels as the scene's argument and comes back through LoadGame. With a transfer,
// input starts when the effect ends; without one, a routine switches it on after a few frames and
// half a second.
void Model::EnterGame(int levelId, bool showTransfer) {
    constexpr float SecondsToSettle = 0.5f;
    ReportLevel("GAME_EVENT_ENTER_SAVE_DOG_LEVEL", levelId);
    SceneFsm& scenes = SceneFsm::Instance();
    if (showTransfer) return scenes.ChangeSceneWithEffect(SceneType::SaveDog, {.OnEnd = &EnableInput}, {levelId});
    scenes.ChangeScene(SceneType::SaveDog, {levelId});
    StartRoutine(EnableInputAfter(SecondsToSettle));
}

static auto LoadTemplate(const std::string& path) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
}

static auto LoadLevel(int levelId) { return LoadTemplate(Format("SaveDog/{0}", levelId)); }

// True means a scene change is under way and home should stand back. Once the first level is
// cleared, this no longer happens.
bool Model::TryEnterFirstLevel() {
    if (!ActsUnasked || !IsUnlock() || IsLevelFinish(FirstLevel())) return false;
    if (!GetLevelCfg(FirstLevel()) || !LoadLevel(FirstLevel())) return false;  // or home could never be reached
    EnterGame(FirstLevel(), false);
    return true;
}

void Model::LoadGame(int levelId) {
    auto main = LoadTemplate("SaveDog/Main"), level = LoadLevel(levelId);
    // Both templates are checked before anything is built, so a failure leaves no half-made level
    // behind on the way home.
    if (!main || !level) {
        Ferrunkit::DebugUtil::LogError("the dog's level {0} has no template", levelId);
        return SceneFsm::Instance().ChangeScene(SceneType::Home);
    }
    _game = main->MakeIn(World::Instance().SceneRoot());
    level->MakeIn(*_game);
    Game& game = *Game::Instance();
    game.audioEnable = !AudioManager::SoundClose();
    game.OnEnd = [levelId](bool isPassed) { OnAttemptEnd(levelId, isPassed); };
    UISaveDogMain::Open(levelId);
}

void Model::UnloadGame() {
    // Nothing is loaded after a failed load or an earlier unload, and then this does nothing.
    if (!_game) return;
    _game->SetActive(false);  // for the rest of this frame, too, it takes no part
    std::exchange(_game, nullptr)->Destroy();
}

// Rebuilds the level within the same scene. No transfer ends here, so input has to be switched on
// by hand, and the event goes out last, when the new attempt is in place.
void Model::Retry(int levelId) {
    UnloadGame();
    LoadGame(levelId);
    EnableInput();
    CommonEvent::DispatchEvent(EventEnum::SaveDogRetry);
}

// The result is reported here because GoHome cuts off the callback that would otherwise report
// one.
void Model::Quit(int levelId) {
    ReportResult(levelId, "quit");
    GoHome();
}

void Model::GoHome(Action onArrived) {
    // The attempt may still end while the transfer plays. Without its callback it can't open a
    // result window or pay on the way home.
    if (auto game = Game::Instance()) game->OnEnd = nullptr;
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {.OnEnd = std::move(onArrived)});
}

void Model::PlayBgm() { AudioManager::PlayMusic("bg_SaveDog/bg_SaveDog"); }

}  // namespace SaveDog
