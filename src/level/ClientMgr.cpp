/*
 * Holds the state of the player's place in the game: the current level, the built map with its
 * staff, and the timed streak of wins. Init sets up the shared pool and the listeners, and gives
 * the tables functions through which they ask for the current state. Each loading reads the level
 * from the save again. EnterMap loads the tables of a map, picks its level, tears down the
 * previous map and builds the new one hidden; DisposeModel ends the level that runs on it.
 */
#include "level/ClientMgr.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/ui/Canvas.h"
#include "level/facts/GameHelper.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelKeepWinModel.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "ui/common/BackKey.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

static constexpr const char* PlayedSinceDecoratingKey = "Home_IsPlayANewGameResetDecoFlag";

// HasInstance comes first, so the guard can be asked before the manager exists.
static const Registered<BackKeyGuard> NAMELESS{
    {"在局内，屏蔽返回键", [] { return ClientMgr::HasInstance() && ClientMgr::Instance().IsInTheGame; }, true}};

// At each loading: the save may have come back from the server since the start.
static void ReadSaveAndTables() {
    ClientMgr::Instance().ReadStorage();
    const auto& global = HotelConfigManager::Instance().HotelGlobalConfig;
    ClientMgr::Instance().IsDynamicDifficultyEnabled = global && global->EnableDynamicDifficulty;
}
static const Registered<StartStep> NAMELESS{{"ClientMgr", &ReadSaveAndTables}};

// Makes the one Whereabouts of the game a ClientMgr; the static cast in ClientMgr::Instance relies
// on that.
static const Registered<Whereabouts::Maker> NAMELESS{
    {[] { return std::unique_ptr<Whereabouts>(std::make_unique<ClientMgr>()); }}};

ClientMgr::ClientMgr() = default;
ClientMgr::~ClientMgr() = default;

void ClientMgr::Init() {
    EnterGameTimeStamp = Ferrunkit::Utils::GetTimeStampSeconds();
    // ScenodePool() dereferences this without a test, so Init has to run before anything asks for
    // the pool. It needs the root canvas to be there already.
    _scenodePool = std::make_shared<SimpleScenodePool>(UIRoot::Instance().mRootCanvas->Host());
    ReadStorage();
    UIRoot::Instance().mRoot->GetOrAdd<CheckChain>();
    EventDispatcher::Instance().AddEventListener(EventEnum::OnHomeUIInitOver, {this, &ClientMgr::OnRoomReady});
    EventDispatcher::Instance().AddEventListener(EventEnum::ONBuyNodeSuccess, {this, &ClientMgr::OnBuyNode});
    AnswerTheTables();
}

// A save whose highest level lies below the first one still leads to the first.
void ClientMgr::ReadStorage() { SetCurLevelId(std::max(FirstLevelId, MaxLevel())); }

// Hands over functions instead of values, so the tables see a later change of map or mode at their
// next question.
void ClientMgr::AnswerTheTables() {
    auto& tables = HotelConfigManager::Instance();
    tables.CurMapId.Set({this, [this] { return CurMapId(); }});
    tables.IsExtremeMode.Set({this, [this] { return CurMapMode == eMapMode::Extreme; }});
    tables.LevelFailureCount.Set(&GameHelper::GetLevelFailureCount);
    tables.IsCleanLevel.Set([](int mapId) { return HotelMapModel::Instance().IsCleanLevel(mapId); });
    tables.OverLevelCount.Set([](int mapId) { return HotelMapModel::Instance().GetOverLevelCount(mapId); });
    WorldConfigModel::Instance().RoomDataTransferCheck.Set({this, &ClientMgr::RoomDataTransferCheck});
}

bool ClientMgr::IsUseElevatorEnterAndExit() const {
    // The number is compared with the map's DefaultExitMapWay; the map must also have an elevator
    // built, which is tested first.
    constexpr int byLift = 8;
    return hotelElevator && WorldConfigModel::GetConfigMap(CurMapId())->DefaultExitMapWay == byLift;
}

LevelDifficulty ClientMgr::LevelDifficulty() const { return ::LevelDifficulty::Normal; }
// False as long as no level is there.
bool ClientMgr::IsBuyingChance() const { return LevelCollection && LevelCollection->IsBuyingChance; }

// --- What is saved --------------------------------------------------------------------------------------------------

int ClientMgr::MaxLevel() const { return Save::Hotel().MaxLevel; }
void ClientMgr::SetMaxLevel(int levelId) { Save::Hotel().MaxLevel = levelId; }
int ClientMgr::LastFightLevelId() const { return Save::Hotel().LastLevel; }
void ClientMgr::SetLastFightLevelId(int levelId) { Save::Hotel().LastLevel = levelId; }
bool ClientMgr::ShouldShowLevelReward() const { return Save::Hotel().ShouldShowLevelReward; }
void ClientMgr::SetShouldShowLevelReward(bool should) { Save::Hotel().ShouldShowLevelReward = should; }

bool ClientMgr::IsPlayANewGameResetDecoFlag() const {
    // A key that was never written reads as something other than 1 only by the default of GetInt,
    // and any value but 1 means no.
    return Preferences::Instance().GetInt(PlayedSinceDecoratingKey) == 1;
}

void ClientMgr::SetIsPlayANewGameResetDecoFlag(bool played) {
    Preferences::Instance().SetInt(PlayedSinceDecoratingKey, played);
}

void ClientMgr::DEBUG_SetMaxLevel(int mapId, int levelId) {
    // Changes records that exist; a map without one stays without.
    for (auto map : Save::Hotel().Maps) {
        if (map->MapId == mapId) map->LevelId = levelId;
    }
}

// --- Home and maps --------------------------------------------------------------------------------------------------

void ClientMgr::BeforeEnterHome() {
    // Set before the change of scene and cleared by OnRoomReady once home's UI is set up, so it
    // covers the whole way in.
    LoginIntoGame = true;
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Home});
}

void ClientMgr::UpdateHomeUserTag() {
    std::string creative = Save::Common().Marketing.Creative;
    if (creative.empty()) DebugUtil::Log("Campaign 为空");
    // Upper and lower case don't matter. An empty text contains no "home" and gives false.
    IsHomeUser = LowerCase(creative).find("home") != creative.npos;
}

void ClientMgr::EnterMap(int mapId, bool cache, eMapMode mode) {
    DebugUtil::Log("EnterMap:{0}", mapId);
    // An unknown id falls back to the first map, which is why map->MapId is used from here on and
    // mapId only for the log.
    auto map = WorldConfigModel::GetConfigMap(WorldConfigModel::IsConfigExistMap(mapId) ? mapId : FirstMapId);
    if (!map) return DebugUtil::LogError("ClientMgr.EnterMap错误：获取MapId={0}的配置为null", mapId);
    // Leaves before anything is changed: if the tables can't be loaded, the previous map and its
    // mode stay as they are.
    if (!HotelConfigManager::Instance().InitMapConfigs(map->MapId)) return;
    CurMapMode = mode;
    // For ChallengeCup the current level and the streak aren't touched.
    if (mode != eMapMode::ChallengeCup) {
        // Map 11 begins with level 11001. The larger of this and the latest level is taken.
        int firstLevelId = map->MapId * 1000 + 1;  // also for a record that names none
        SetCurLevelId(std::max(firstLevelId, HotelMapModel::Instance().GetLatestLevelByMap(map->MapId)));
        if (CurLevelId() == firstLevelId)
            ZovuzAD::SendGameEvent("GAME_EVENT_GO_NEWCHAPTER", std::to_string(map->MapId));
        SetKeepWin(CurLevelId());
    }

    // Has to come before the new map is opened, because it clears the staff fields and
    // MapBaseController still refers to the old map here.
    CloseMap();
    UIRoot::Instance().MapCanvasScaler->Match = map->CanvasScalerMatch;
    MapBaseController = UIManager::Instance().OpenMap<HotelMapBaseController>(map->MapFilePath, UIWindowType::Fixed);
    // The old map is closed by now, so after a failure there is none to fall back on.
    if (!MapBaseController)
        return DebugUtil::LogError("ClientMgr.EnterMap错误：打开Map失败，MapFilePath={0}", map->MapFilePath);
    EffectManager::Instance().MapPool = MapBaseController->curScenodePool;
    MapBaseController->Init(map, cache);
    // Runs after Init, so the map is fully built before it is hidden. CloseMap passes true
    // instead, when the map is to go.
    MapBaseController->CloseWindowWithinUIMgr(false);
}

// Its staff and vehicles go with it, but only at the end of the frame: the next map mustn't take them for its own.
void ClientMgr::CloseMap() {
    // The level is disposed of while its map and staff are still referred to; the fields are
    // emptied afterwards.
    DisposeModel();
    Waiter = nullptr;
    Receptionist = nullptr;
    Musician = nullptr;
    Witch = nullptr;
    CleanerRobot = nullptr;
    CyberRobot = nullptr;
    hotelTaxi = nullptr;
    hotelCableCar = nullptr;
    hotelElevator = nullptr;
    if (MapBaseController) MapBaseController->CloseWindowWithinUIMgr(true);
}

void ClientMgr::CheckLevelCahce() {
    if (MapBaseController) MapBaseController->ConstructCache();
}

void ClientMgr::DisposeModel() {
    // Also gives the back key free again, as its guard reads this flag.
    IsInTheGame = false;
    if (LevelCollection) LevelCollection->Dispose();
    LevelCollection = nullptr;
    UpgradeModel = nullptr;
    LevelRewardModel = nullptr;
    MapTimeRewardModel = nullptr;
}

void ClientMgr::SetKeepWin(int levelId) {
    auto& keepWin = HotelKeepWinModel::Instance();
    // Cleared first, so a level outside of the activity doesn't keep the state of the one before.
    InKeepWinActivity = false;
    CurKeepWinStorage = {};
    if (!keepWin.IsKeepWinLevel(levelId)) return;

    // Filled in by GetStorageKeepWin, and true for a record that has just been made.
    bool isNew = false;
    int64_t now = Ferrunkit::Utils::TotalSeconds();
    CurKeepWinStorage =
        keepWin.GetStorageKeepWin(CurMapId(), keepWin.GetKeepWinConfigByLevelId(levelId)->GroupId, isNew);
    if (isNew) {
        CurKeepWinStorage->IsInActivity = true;
        // The time runs from the first entry. With a KeepWinTime of 3600 and a start at 1000 it
        // ends at 4600, and an entry at exactly 4600 is already too late.
        CurKeepWinStorage->EndTime = now + HotelConfigManager::Instance().HotelGlobalConfig->KeepWinTime;
        CommonEvent::DispatchEvent(EventEnum::HOTEL_KEEP_WIN_START);
    } else if (CurKeepWinStorage->EndTime <= now) {
        CurKeepWinStorage->IsInActivity = false;
        CommonEvent::DispatchEvent(EventEnum::HOTEL_KEEP_WIN_END);
    }
    // A record that is neither new nor run out keeps the state it was saved with.
    InKeepWinActivity = CurKeepWinStorage->IsInActivity;
}
