/*
 * Keeps the rules of the challenge cup over its saved record: when it opens, which hotel is drawn
 * for the day, what a won level pays and how many rooms are finished. Init draws the hotel, may
 * lock the cup again, then brings rooms and cups in line with the save. Later each won cup level
 * goes through OnLevelEnd, which pays tokens and raises the day's win count; that count in turn
 * picks the table row for the next fee and reward.
 */
#include "meta/cup/Model.h"

#include <algorithm>

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/core/Random.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/levelui/CupTerms.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "net/APIManager.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"

using Ferrunkit::DebugUtil;
using Gameplay::RoomManager;

namespace ChallengeCup {

static const Rows<TableRoom>& CupRooms() { return WorldConfigModel::Instance().ChallengeCupRoomList; }

static int LastMainMap() {
    int mapId = WorldConfigModel::GetTheLastMapInGame();
    if (mapId == 0) DebugUtil::LogError("这里出了大问题，检查下 world 表配置");
    return mapId;
}

// Takes a plain function pointer, so the tests passed in can't capture anything. Rooms with an id
// below the current one are skipped: with current room 12, room 11 isn't asked.
static bool AnyRoomAhead(bool (*holds)(PostCardModel::Progress)) {
    return std::ranges::any_of(CupRooms(), [&](const Row<TableRoom>& room) {
        return room->id >= Save::Home().CurrentChallengeCupRoom && holds(Model::GetRoomDecorationData(room->id));
    });
}

// When the game has got another hotel, only those stay in the cup who are in the middle of a room.
static void LockAgainForNewHotel() {
    // The unlock flag is saved, while IsPastAllMain goes by the last map of the present table. A
    // map added there makes it false under a flag that is still true, and just that case goes on.
    if (!Model::GetData().IsUnlockChallengeCup || Model::IsPastAllMain()) return;
    if (AnyRoomAhead([](auto room) { return room.Owned > 0; })) return DebugUtil::Log("还有未装修完的挑战杯房间");
    Model::GetData().IsUnlockChallengeCup = false;
}

// Locking goes before catching up, so a cup that has just been locked opens no rooms. On a new day
// the draw fills the pool itself; the second call fills it when the day's hotel already stands.
void Model::Init() {
    TryRandomHotelId();
    GetRandomHotelsPool();
    EventDispatcher::Instance().ListenOnce(EventEnum::OnEnterRoom, {this, &Model::OnEnterRoom});
    LockAgainForNewHotel();
    if (GetData().IsUnlockChallengeCup) CatchUpWithFinishedRooms();
}

StorageChallengeCup& Model::GetData() { return Save::Hotel().StorageChallengeCup; }

// --- Tables ---------------------------------------------------------------------------------------------------------

template <class T>
static Rows<T> RowsOf(const char* table) {
    Rows<T> rows = Tables::ChallengeCupUserGroupConfigManager::Instance().GetConfig<T>();
    if (rows.empty()) DebugUtil::LogError("ChallengeCup {0} 表错误", table);
    return rows;
}

Row<Tables::Base> Model::GetConfig() {
    auto rows = RowsOf<Tables::Base>("Base");
    return rows.empty() ? nullptr : rows.front();
}

Rows<Tables::LevelData> Model::GetLevelConfig() { return RowsOf<Tables::LevelData>("LevelData"); }
Rows<Tables::CupShow> Model::GetCupShowList() { return RowsOf<Tables::CupShow>("CupShow"); }

// Falls back on the first row when there is no user group or none of the rows matches it; null
// comes only from an empty table.
Row<Tables::Reward> Model::GetChallengeCupReward() {
    auto rewards = RowsOf<Tables::Reward>("Reward");
    if (rewards.empty()) return nullptr;
    auto groups = Tables::ChallengeCupUserGroupConfigManager::Instance().GetConfig<Tables::UserGroupMap>(
        Tamberlo::ConfigHub::CacheOperate::UseCache);
    auto own = groups.empty() ? nullptr : rewards.First(&Tables::Reward::GroupId, groups.front()->RewardGroup);
    return own ? own : rewards.front();
}

int Model::CurrencyId() {
    auto base = GetConfig();
    return base ? base->CurrencyId : 0;
}

// --- Rooms and cups -------------------------------------------------------------------------------------------------

bool Model::CheckChallengeCupEnable() {
    StorageChallengeCup& cup = GetData();
    if (!cup.IsUnlockChallengeCup) {
        if (!IsPastAllMain()) return false;
        DebugUtil::Log("第一次进入挑战杯");
        cup.IsUnlockChallengeCup = true;
        cup.TodaySuccessCount = 0;
    }
    // The count of cups and the rooms must both leave something to do. A room with 5 of 12 pieces
    // counts, one with 12 of 12 doesn't, nor does one without a table row, as 0 < 0 fails.
    return !HasAllCups() && AnyRoomAhead([](auto room) { return room.Owned < room.Total; });
}

bool Model::IsPastAllMain() { return HotelMapModel::Instance().IsCompleteNormalLevel(LastMainMap()); }
bool Model::HasAllCups() { return GetData().CupNumber >= int(CupRooms().size()); }
int Model::CurrentRoomId() { return RoomManager::Instance().GetCurrentStorageChallengeCupRoomId(); }

// The saved count is capped by the table, so 14 saved pieces in a room of 12 read as 12 of 12. A
// room without a row gives 0 of 0.
PostCardModel::Progress Model::GetRoomDecorationData(int roomId) {
    auto row = DataVisiter::Instance().GetRoomCfg(roomId);
    auto saved = Save::Home().Rooms.Get(roomId);
    int total = row ? row->SumNodeCount : 0;
    return {saved ? std::min(int(saved->PurchasedNodeCount), total) : 0, total};
}

Model::RoomOpenState Model::GetRoomState(int roomId) {
    int current = Save::Home().CurrentChallengeCupRoom;
    if (roomId == current) return RoomOpenState::Active;
    return roomId < current ? RoomOpenState::Over : RoomOpenState::Unopened;
}

// The game may have ended between a room's last piece and what follows from it: its cup, and the next room.
void Model::CatchUpWithFinishedRooms() {
    StorageHome& home = Save::Home();
    int finished = 0;
    for (const Row<TableRoom>& room : CupRooms()) {
        bool mayOpen = finished == 0 || IsPastAllMain();
        // Opens a room only once and makes it the current one. The first room may open at any
        // time, later ones only after all main maps. If A is finished and B still shut, B opens in
        // this same pass and, being incomplete, ends the loop with finished at 1.
        if (mayOpen && room->id > home.CurrentMaxChallengeCupUnlockRoom) {
            RoomManager::Instance().GetRoom(room->id)->Unlock();
            home.CurrentMaxChallengeCupUnlockRoom = room->id;
            home.CurrentChallengeCupRoom = room->id;
        }
        if (!RoomManager::Instance().GetRoom(room->id)->IsComplete()) break;
        ++finished;
    }
    // The larger number wins, so a lost cup is added but a saved one is never taken away.
    GetData().CupNumber = std::max(int(GetData().CupNumber), finished);
}

// --- The hotel of the day -------------------------------------------------------------------------------------------

int Model::CurrentMapId() { return GetData().CurrentHotelId; }

const std::vector<Row<Model::Maps>>& Model::GetRandomHotelsPool() {
    constexpr size_t mostHotels = 8;
    if (!_mapsPool.empty()) return _mapsPool;
    // YesterdayHotelId still holds the last drawn hotel here, which keeps a new day's pool from
    // offering it again.
    std::vector<int> barred{GetData().YesterdayHotelId, LastMainMap()};
    if (auto base = GetConfig()) barred.insert(barred.end(), base->HotelNotIn.begin(), base->HotelNotIn.end());
    for (const Row<Maps>& map : WorldConfigModel::GetConfigMaps(false)) {
        if (map->IsInGame && !map->IsActivityMap && !std::ranges::count(barred, map->MapId)) _mapsPool.push_back(map);
    }
    while (_mapsPool.size() > mostHotels) {
        _mapsPool.erase(_mapsPool.begin() + Random::Instance().Range(0, int(_mapsPool.size())));
    }
    return _mapsPool;
}

bool Model::TryRandomHotelId(bool isForced) {
    StorageChallengeCup& cup = GetData();
    auto now = int64_t(Ferrunkit::Network::API::APIManager::Instance().GetServerTime() / 1000);
    // LastInitTime is in seconds, hence the division above, and 0 means that no hotel has been
    // drawn yet.
    if (!isForced && cup.LastInitTime > 0 && Ferrunkit::Utils::IsSameDay(cup.LastInitTime, now)) return false;

    if (const auto& pool = GetRandomHotelsPool(); !pool.empty()) {
        cup.CurrentHotelId = pool[size_t(Random::Instance().Range(0, int(pool.size())))]->MapId;
    } else if (!WorldConfigModel::IsConfigExistMap(cup.CurrentHotelId)) {
        cup.CurrentHotelId = WorldConfigModel::FirstMapId;
    }
    // Takes today's hotel already, for the next day to read: after a draw of 7, a start on the
    // following day builds its pool without 7.
    cup.YesterdayHotelId = CurrentMapId();
    cup.LastInitTime = now;
    cup.TodaySuccessCount = 0;
    cup.TodayHotelShowed = false;
    return true;
}

// With 5 rows, 7 wins give index 4. An empty table gives min(wins, -1) and so 0; the cast to int
// matters, since an unsigned size less 1 would wrap round.
int Model::GetTodaySuccCount() {
    return std::max(0, std::min(int(GetData().TodaySuccessCount), int(GetLevelConfig().size()) - 1));
}

Tables::LevelData Model::NextLevel() {
    auto levels = GetLevelConfig();
    return levels.empty() ? Tables::LevelData() : *levels[size_t(GetTodaySuccCount())];
}

// The tokens are worked out before the count goes up, because the count selects the row of the
// level just won: 20 tokens with a factor of 2 pay 40. CheckChallengeCupEnable stands last as it
// can unlock the cup.
void Model::OnLevelEnd(bool isWon) {
    if (!CupTerms::IsCupMap() || !isWon || !GetConfig() || !CheckChallengeCupEnable()) return;
    auto reward = GetChallengeCupReward();
    DecoCoinAddNum = GetDecoTokenNumber() * (reward ? int(reward->DecoTokenFactor) : 1);  // whole factors only
    ItemChangeReasonArgs reason(ItemChangeReason::ChallengeCup);
    HotelItemModel::Instance().AddItem(CurrencyId(), DecoCoinAddNum, reason.For(CurrencyId()));
    GetData().TodaySuccessCount += 1;
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

void Model::Debug_ForceRefreshHotel() {
    AlreadyChecked = false;
    TryRandomHotelId(true);
}

void Model::Debug_ClearChallengeCupData() {
    // Both ends count: 582 to 607 clears 26 chapters, 5831 to 5831 a single one.
    constexpr std::pair<int, int> chapters[] = {{582, 607}, {737, 748}, {5831, 5831}};
    AlreadyChecked = false;
    GetData().Clear();
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_ChallengeCup);
    for (auto [first, last] : chapters) {
        for (int chapter = first; chapter <= last; ++chapter) DialogueModel::DEBUG_Clear(chapter);
    }
    // With 0 here, CatchUpWithFinishedRooms takes the first room for one that was never opened and
    // unlocks it anew.
    Save::Home().CurrentMaxChallengeCupUnlockRoom = 0;
    Save::Home().CurrentChallengeCupRoom = 0;
    for (const Row<TableRoom>& room : CupRooms()) RoomManager::Instance().GetRoom(room->id)->Reset();
}

void Model::Debug_SetRandomHotelId(int mapId) { GetData().CurrentHotelId = mapId; }

}  // namespace ChallengeCup
