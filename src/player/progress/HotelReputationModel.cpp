/*
 * Keeps each hotel's reputation in the save: experience by room and source, and a star level. The
 * total is summed from the records whenever it is needed, while the level is stored and rises one
 * step at a time. Init has to load the rows first, since they hold the thresholds. New experience
 * takes effect through RefreshReputationUIAndReward, which raises the level, pays for it and opens
 * the window. The levels of the unlocked hotels together then set the share of VIP guests.
 */
#include "player/progress/HotelReputationModel.h"

#include <algorithm>
#include <map>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/StringExtension.h"
#include "config/ContentCheck.h"
#include "config/core/HotelConst.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/data/Preferences.h"
#include "player/Whereabouts.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;
using ReputationRow = HotelReputationModel::Reputation;

static const Registered<StartStep> NAMELESS{{"HotelReputationModel", [] { HotelReputationModel::Instance().Init(); }}};

// Each hotel's last star can be had with the best furniture in all its rooms.
static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    auto& home = DataVisiter::Instance();
    std::map<int, int> best, offered;  // by place; by hotel
    for (auto& style : home.GetRoomItemConfig()) {
        // The part of the item id before the first underscore is the place: "12_3" counts for
        // place 12. An id without one is taken whole.
        int& exp = best[StringExtension::ToInt(style->itemId.substr(0, style->itemId.find('_')))];
        exp = std::max(exp, style->Item_Exp);
    }
    for (auto& [roomId, room] : home.GetRooms()) {
        offered[room->mapId] += room->Item_Exp;
        // One style per place counts, the best; a place without styles adds 0.
        for (auto& place : home.GetRoomNodeCfg(roomId)) offered[room->mapId] += best[place->id];
    }
    auto& tables = Tamberlo::Config::Reputation::ReputationConfigManager::Instance();
    // Loaded here too, so the check doesn't rely on Init having run.
    tables.InitConfig();
    std::map<int, int> wanted, last;  // by hotel; what its last star would lead on to counts no more
    for (auto& row : tables.ReputationList) {
        // Adds what the row before asked for and holds this row's own amount back for the next.
        // Rows for levels 0, 1 and 2 with 100, 200 and 300 give 0, 100 and 300, and the last 300
        // is never added. This needs each hotel's rows in rising order of level.
        wanted[row->MapId] += std::exchange(last[row->MapId], row->ExpToNextLv);
        if (wanted[row->MapId] <= offered[row->MapId]) continue;
        check.Say("Configs/Module/reputation", Format("hotel {0} asks for {1} for star {2}, and its rooms give {3}",
                                                      row->MapId, wanted[row->MapId], row->Level, offered[row->MapId]));
    }
}};

HotelReputationModel::HotelReputationModel() = default;
HotelReputationModel::~HotelReputationModel() = default;

void HotelReputationModel::Init() {
    auto& tables = Tamberlo::Config::Reputation::ReputationConfigManager::Instance();
    tables.InitConfig();
    // Without this a second Init would append each row again, and ExpBelow would count it twice.
    HotelReputationMap.clear();
    for (auto& row : tables.ReputationList) HotelReputationMap[row->MapId].push_back(row);
    for (auto& row : tables.ReputationMapParamList) {
        // If a hotel has more than one row, the first one stays.
        if (!_vipParams.Has(row->MapId)) _vipParams.Set(row->MapId, row);
    }
    for (auto& row : tables.CommentList) {
        if (!HotelCommentConfigMap.Has(row->Id)) HotelCommentConfigMap.Set(row->Id, row);
    }
    EventDispatcher::Instance().ListenOnce(EventEnum::OnEnterRoom, {this, &HotelReputationModel::OnEnterRoom});
}

bool HotelReputationModel::IsUnlockReputation() const { return Save::Hotel().IsReputationUnlock; }

static bool RaiseExp(StorageRoomReputation& room, const std::string& source, int exp) {
    // A source keeps its highest value and is not added up: with 30 saved, 20 changes nothing and
    // 50 brings the total up by 20. A source not seen before is stored even at 0.
    if (room.NodeReputationData.Has(source) && room.NodeReputationData[source] >= exp) return false;
    room.NodeReputationData.Set(source, exp);
    return true;
}

bool HotelReputationModel::OnUnlockReputationCheck() {
    if (IsUnlockReputation()) return false;
    // Has to come before the grant below, because SetOtherReputationExp does nothing while
    // reputation is locked.
    Save::Hotel().IsReputationUnlock = true;
    // The grant is the whole step to the next level, enough to lift a hotel that stands at the
    // start of its level and below its top one.
    int mapId = Whereabouts::Instance().CurMapId(), exp = GetToNextLvExp(mapId);
    SetOtherReputationExp(mapId, CurRoomId(), "OnUnlockReputation", exp);
    CommonEvent::DispatchEvent(EventEnum::OnUnlockReputation);
    DebugUtil::Log("解锁声望！并加经验: {0}", exp);
    return true;
}

// --- Records and rows -----------------------------------------------------------------------------------------------

Shared<StorageReputation> HotelReputationModel::GetHotelReputation(int mapId) {
    // This adds a record to the save for a hotel that has none. The const questions below use Get
    // instead and answer 0 where there is no record.
    auto hotel = Save::Hotel().MapReputationData.GetOrAdd(mapId);
    hotel->MapId = mapId;
    return hotel;
}

Shared<StorageRoomReputation> HotelReputationModel::GetRoomReputation(int mapId, int roomId) {
    auto room = GetHotelReputation(mapId)->RoomReputationData.GetOrAdd(roomId);
    room->RoomId = roomId;
    return room;
}

Row<ReputationRow> HotelReputationModel::GetReputationConfig(int mapId, int level) const {
    if (!HotelReputationMap.Has(mapId)) DebugUtil::Log("没有map:{0},的声望配置", mapId);
    return HotelReputationMap.Get(mapId).First(&Reputation::Level, level);
}

// --- Levels and experience ------------------------------------------------------------------------------------------

int HotelReputationModel::GetCurLv(int mapId) const {
    auto hotel = Save::Hotel().MapReputationData.Get(mapId);
    return hotel ? int(hotel->Level) : 0;
}

int HotelReputationModel::GetMaxLevel(int mapId) const {
    // A hotel without rows gives -1, which even level 0 is not below, so TryUpdateLv never raises
    // it.
    int highest = -1;
    for (auto& row : HotelReputationMap.Get(mapId)) highest = std::max(highest, row->Level);
    return highest;
}

int HotelReputationModel::GetMapTotalExp(int mapId) const {
    auto hotel = Save::Hotel().MapReputationData.Get(mapId);
    if (!hotel) return 0;
    int sum = 0;
    // Furniture and other grants lie in the same records and count alike. Nothing is taken off
    // when a level is reached.
    for (auto [roomId, room] : hotel->RoomReputationData) {
        for (auto [source, exp] : room->NodeReputationData) sum += exp;
    }
    return sum;
}

// What it takes to reach that level.
int HotelReputationModel::ExpBelow(int mapId, int level) const {
    int sum = 0;
    for (auto& row : HotelReputationMap.Get(mapId)) {
        // Sums the steps of the lower levels, in whatever order the rows come: with steps of 100,
        // 200 and 300 from level 0 on, level 2 takes 300.
        if (row->Level < level) sum += row->ExpToNextLv;
    }
    return sum;
}

int HotelReputationModel::GetCurLvExp(int mapId) const {
    // The part of the total that lies above the start of the level: 250 in all at level 1, which
    // began at 100, gives 150. The floor of 0 matters when saved experience has been lowered, as
    // FixRoomRepExpForVersionUpdate can do, while the level stayed.
    return HotelReputationMap.Has(mapId) ? std::max(0, GetMapTotalExp(mapId) - ExpBelow(mapId, GetCurLv(mapId))) : 0;
}

int HotelReputationModel::GetToNextLvExp(int mapId) const {
    auto row = GetMapCurReputationConfig(mapId);
    return row ? row->ExpToNextLv : 0;
}

// Counted from nothing, so it compares with GetMapTotalExp and not with GetCurLvExp: steps of 100
// and 200 make it 300 at level 1.
int HotelReputationModel::GetTotalExpToNextLv(int mapId) const { return ExpBelow(mapId, GetCurLv(mapId) + 1); }

int HotelReputationModel::GetNodeExp(int mapId, int roomId, int64_t nodeId) const {
    auto hotel = Save::Hotel().MapReputationData.Get(mapId);
    auto room = hotel ? hotel->RoomReputationData.Get(roomId) : Shared<StorageRoomReputation>();
    return room ? room->NodeReputationData.Get(std::to_string(nodeId)) : 0;
}

bool HotelReputationModel::CanAddExp(int mapId, int roomId, int64_t nodeId, int exp) const {
    // An equal value adds nothing, the same rule by which RaiseExp refuses it.
    return exp > GetNodeExp(mapId, roomId, nodeId);
}

bool HotelReputationModel::SetMapRoomNodeExp(int mapId, int roomId, int64_t nodeId, int exp) {
    // Saves the experience only: it neither asks whether reputation is unlocked nor raises the
    // level, so the caller has to see to both.
    return RaiseExp(*GetRoomReputation(mapId, roomId), std::to_string(nodeId), exp);
}

bool HotelReputationModel::ShouldAddItemExp(const ReputationStyle& style) const {
    return IsUnlockReputation() && CanAddExp(style.MapId, style.RoomId, style.NodeId, style.Exp);
}

bool HotelReputationModel::OnUnlockRoomItem(const ReputationStyle& style) {
    // The experience is saved first, whatever the level. At the top level the answer is false
    // although it was stored.
    return SetMapRoomNodeExp(style.MapId, style.RoomId, style.NodeId, style.Exp) &&
           GetCurLv(style.MapId) < GetMaxLevel(style.MapId);
}

void HotelReputationModel::SetOtherReputationExp(int mapId, int roomId, const std::string& source, int exp) {
    if (!IsUnlockReputation()) return;
    // The key is the room id followed by the source, such as "3OnUnlockReputation" for room 3. It
    // shares the table with the node ids, which are bare numbers, so the text keeps them apart.
    if (RaiseExp(*GetRoomReputation(mapId, roomId), std::to_string(roomId) + source, exp))
        RefreshReputationUIAndReward(mapId);
}

// --- A new level ----------------------------------------------------------------------------------------------------

bool HotelReputationModel::TryUpdateLv(int mapId) {
    int level = GetCurLv(mapId);
    // One level per call. What is left over stays in the total and counts at the next call: with
    // steps of 100 and 200, a total of 350 gives level 1 now and level 2 when asked again.
    if (level >= GetMaxLevel(mapId) || GetCurLvExp(mapId) < GetToNextLvExp(mapId)) return false;
    GetHotelReputation(mapId)->Level = level + 1;
    Tamberlo::RedPointCenter::Instance().Set("reputation");
    return true;
}

void HotelReputationModel::PayLevel(const Reputation& level) {
    DebugUtil::Log("发声望升级奖励:{0}", level.Level);
    // Ids and amounts belong together by position; the shorter list sets the end, so an id without
    // an amount is not paid.
    for (size_t i = 0; i < std::min(level.RewardIds.size(), level.RewardNums.size()); ++i) {
        HotelItemModel::Instance().AddItem(level.RewardIds[i], level.RewardNums[i], ItemChangeReason::Prestige);
    }
    CommonEvent::DispatchEvent(EventEnum::OnReputationUpLv, level.MapId, level.Level);
}

void HotelReputationModel::RefreshReputationUIAndReward(int mapId, const Action& onShown) {
    CommonUtils::CloseGlobalMask();
    // The row is read after the level was raised, so PayLevel pays the rewards of the level just
    // reached.
    Row<Reputation> level = TryUpdateLv(mapId) ? GetMapCurReputationConfig(mapId) : nullptr;
    // With no new level to show, onShown runs at once; otherwise it is handed to the window along
    // with the row.
    if (!level) return onShown();
    PayLevel(*level);
    UIManager::Instance().OpenWindow(UINameConst::JournalUpgradeUI, {level, onShown});
}

// --- What it does for levels ----------------------------------------------------------------------------------------

Rows<ReputationRow> HotelReputationModel::CurrentRows() const {
    Rows<Reputation> rows;
    for (auto& map : HotelMapModel::Instance().GetAllUnlockMap()) {
        auto row = GetMapCurReputationConfig(map->MapId);
        // Activity maps, and hotels without a row for their present level, don't count towards the
        // VIPs and stars.
        if (row && !HotelMapModel::IsActivityMap(map->MapId)) rows.push_back(row);
    }
    return rows;
}

int HotelReputationModel::GetCurTotalVipNum() const {
    int sum = 0;
    // Each hotel gives the number of its present row alone; those of its lower levels are not
    // added.
    for (auto& row : CurrentRows()) sum += row->VIPNumSum;
    return sum;
}

int HotelReputationModel::GetCurTotalStar() const {
    int sum = 0;
    for (auto& row : CurrentRows()) sum += row->Level;
    return sum;
}

// How far the value has come from one mark to the other, 0 to 1.
static float ShareBetween(int value, int from, int to) {
    // 15 on the way from 10 to 30 gives 0.25. The two tests also cover marks that are equal, so
    // the division never has a zero below it.
    if (value <= from) return 0;
    return value >= to ? 1 : float(value - from) / float(to - from);
}

float HotelReputationModel::GetVipGuestPercent(int levelId) const {
    auto steps = _vipParams.Get(levelId / HotelConst::MapGrade);
    if (!steps) return 0;
    int vips = GetCurTotalVipNum();
    // A base and two ramps that add up. With a base of 5, a first ramp from 10 to 20 VIPs worth 10
    // and a second from 20 to 40 worth 15, 30 VIPs give 5 + 10 + 7.5 = 22.5.
    float percent = float(steps->BasePercent) +
                    ShareBetween(vips, steps->MinVipNum, steps->ExpectVip) * float(steps->ExpectPercent) +
                    ShareBetween(vips, steps->Stage2Vip, steps->PerfectVip) * float(steps->PerfectPercent);
    DebugUtil::Log("声望VIP客人 百分比:{0}", percent);
    return percent;
}

// --- Bringing a room in line ----------------------------------------------------------------------------------------

bool HotelReputationModel::NeedFixForUpdateVersion(int roomId) {
    std::string key = Format("FixForUpdateVersion_Room{0}", roomId);
    if (Preferences::Instance().GetInt(key) != 0) return false;
    // Asking uses the answer up: a room gets true once, and the mark is set before any fix has
    // run. It is kept in Preferences and not with the reputation records.
    Preferences::Instance().SetInt(key, 1);
    return true;
}

void HotelReputationModel::ReputationFixTest(int roomId) {
    if (NeedFixForUpdateVersion(roomId)) FixRoomRepExpForVersionUpdate();
}

void HotelReputationModel::FixRoomRepExpForVersionUpdate() {
    DebugUtil::LogTagged("Reputation Fix Now!", "FixRoomRepExpForVersionUpdate");
    std::map<int64_t, ReputationStyle> bestOfNodes;
    for (const ReputationStyle& style : PurchasedStyles()) {
        // Gives the style just put in or the best one so far for that node, so several purchases
        // for one node leave the one with the most experience.
        ReputationStyle& best = bestOfNodes.try_emplace(style.NodeId, style).first->second;
        if (style.Exp > best.Exp) best = style;
    }
    for (auto& [nodeId, style] : bestOfNodes) {
        auto& saved = GetRoomReputation(style.MapId, style.RoomId)->NodeReputationData;
        std::string key = std::to_string(nodeId);
        // Corrects only nodes that already have a record, and unlike RaiseExp it can also lower
        // them. A node without one stays without.
        if (saved.Has(key) && saved.Get(key) != style.Exp) {
            saved.Set(key, style.Exp);
            DebugUtil::Log("Fix Success:{0}", key);
        }
        // Runs for each node, changed or not. As a call raises one level at most, several nodes
        // can bring several levels.
        RefreshReputationUIAndReward(style.MapId);
    }
}

// --- For the debug tools --------------------------------------------------------------------------------------------

void HotelReputationModel::ClearReputation() { Save::Hotel().MapReputationData.Clear(); }

void HotelReputationModel::DebugAndExp(int exp) {
    int mapId = Whereabouts::Instance().CurMapId();
    auto& saved = GetRoomReputation(mapId, CurRoomId())->NodeReputationData;
    // Adds to what is there, where RaiseExp would keep the higher value, so repeated calls pile
    // up. A negative amount lowers the total but not the level.
    saved.Set("Debug", saved.Get("Debug") + exp);
    RefreshReputationUIAndReward(mapId);
}
